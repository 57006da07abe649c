/*
 * Shows four panels of interface parts in a grid, each made by a method of its own. Build first
 * makes sure that there is a current save game, which Measures writes the choice of units to. The
 * panels share nothing else. Their moving parts live on in components and in the functions handed
 * to switches, buttons and the list.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Countdowns, units, pages that snap, and a list that fills itself.</summary>
public static class WidgetsRoom
{
    public static void Build(Scene scene)
    {
        // A save that is already current is kept and a new one made only when there is none.
        // Measures casts and uses it without a check, so this has to come first.
        SaveGameExtensions.CurrentSaveGame ??= SaveGame.CreateNew();
        scene.Add(
            new Canvas("Widgets")
            {
                Children =
                {
                    new Backdrop(),
                    new TopBar("Widgets"),
                    new Grid(2, 30)
                    {
                        At = Place.Top(138),
                        CellSize = new(880, 440),
                        Children = { Countdowns(), Measures(), Pages(), Rows() },
                    },
                },
            }
        );
    }

    static Panel Countdowns()
    {
        // Read once, so that all four timers count from the same moment. The samples cover
        // different cases: 1 day, 1 hour, 1 minute and 1 second comes to more than 24 hours, three
        // seconds run out while one watches, and zero is over from the start.
        var now = GameTime.Now;
        (string Name, TimeSpan Left, string Format, string Expired)[] timers =
        [
            ("License", new(1, 1, 1, 1), "{0}:{1:D2}:{2:D2}", ""),
            ("Early Bird Cup", new(0, 2, 30), "Starts in {0}:{1:D2}:{2:D2}", ""),
            ("Next surprise", TimeSpan.FromSeconds(3), "{0}:{1:D2}:{2:D2}", "Ready!"),
            ("Now", TimeSpan.Zero, "{0}:{1:D2}:{2:D2}", "Over"),
        ];
        var panel = new Panel(18) { Align = Align.Stretch, Children = { new Heading("Countdowns", 44) } };
        foreach (var (name, left, format, expired) in timers)
            panel.Add(
                new Row
                {
                    Spread = true,
                    Children =
                    {
                        new Text(name, 38, Font.Body),
                        new Text("", 42)
                        {
                            Colour = Palette.Amount,
                            Components =
                            {
                                new CountdownTimer
                                {
                                    ToDate = now + left,
                                    Format = format,
                                    ExpiredMessage = expired,
                                },
                            },
                        },
                    },
                }
            );
        return panel;
    }

    static Panel Measures()
    {
        var texts = new Column(10);
        // Stores the choice in the save before the lines are made. They are plain strings
        // formatted on the spot, so they have to be filled again after each change.
        void Show(bool metric)
        {
            ((SaveGame)SaveGameExtensions.CurrentSaveGame!).PreferencesData.ImperialUnits = !metric;
            texts.Fill(
                [("Perch", 1.3f, 11.5f), ("Pike", 22.4f, 44f), ("Wels catfish", 180f, 96f)],
                static fish => new Text(
                    $"{fish.Item1}: {Units.GetWeightString(fish.Item2, 1, 1, true)}, {Units.GetLengthString(fish.Item3, 1, 0, true)}",
                    40,
                    Font.Body
                )
            );
        }
        // Fills the column for the first time and agrees with the switch below, which starts at
        // false. It also sets the current save to imperial units.
        Show(metric: false);
        return new Panel(22)
        {
            Children =
            {
                new Heading("Weights and lengths", 44),
                texts,
                new Switch("Metric", false, Show),
                new Note($"Photo album: {DataSizeUtil.FormatDataSize(1536)}"),
            },
        };
    }

    static Panel Pages()
    {
        // The view and each page are both 760 by 270 and the row has no gap, so one page fills the
        // view and the third starts at 1520. Change these sizes together.
        var pages = new ScrollView(new Row(0), sideways: true)
        {
            Name = "Pages",
            Size = new(760, 270),
            Components = { new HorizontalScrollSnap { Speed = 2 } },
        };
        foreach (
            var (picture, name) in new[]
            {
                (Icons.FishSmall, "One"),
                (Icons.FishMedium, "Two"),
                (Icons.FishLarge, "Three"),
                (Icons.FishTrophy, "Four"),
            }
        )
            pages.Children.Add(new Column(10) { Size = new(760, 270), Children = { new Picture(picture, 150), new Text(name, 44) } });
        var heading = new Heading("Pages", 44);
        // Sits on the heading, although the button sets it off. "Bow" leads from Still to Bowing,
        // where the heading swells to 1.3 and is back to its size after .4 seconds, and the way
        // back to Still names no trigger.
        var bow = heading.Object.Add(new Animator());
        bow.State("Still");
        bow.State("Bowing", new Clip(.4f) { { "", Change.Scale, (0, 1), (.2f, 1.3f), (.4f, 1) } });
        bow.Go("Still", "Bowing", "Bow");
        bow.Go("Bowing", "Still");
        // Belongs to the button's components but points to the heading's animator, which is how a
        // press reaches another widget.
        var link = new AnimatorLink { LinkedAnimator = bow };
        // Made before the row, since the checkbox takes it as the button that depends on it,
        // though it stands to the checkbox's right.
        var done = new Button("Done", Face.Orange, pressed: () => link.SetTrigger("Bow")) { Height = 56, Components = { link } };
        return new Panel(16)
        {
            new Row(40) { heading, new Checkbox("I have seen all four", contingentButton: done), done },
            pages,
        };
    }

    static Panel Rows()
    {
        var made = new Text("", 34) { Colour = Palette.Amount };
        // Counts how often a row is made, not how many are in view, so the label tells how lazily
        // the list is filled.
        var count = 0;
        var rows = new LazyScrollViewContentGenerator();
        var list = new ScrollView(new Column(10) { Align = Align.Stretch })
        {
            Name = "Rows",
            Size = new(760, 250),
            Components = { rows },
        };
        // The generator is a component of the list and also needs the list as its view, so the
        // link can only be closed once both exist.
        rows.View = list;
        // Hands over 30 functions instead of 30 rows. Each makes its row, from "Catch 1" to "Catch
        // 30", only when it is called.
        rows.Initialize(
            new ListBasedContentProvider<SceneObject>(
                Enumerable
                    .Range(1, 30)
                    .Select<int, Func<SceneObject>>(number =>
                        () =>
                        {
                            made.Value = $"{++count} of 30 made";
                            return new Inset { Padding = 12, Children = { new Text($"Catch {number}", 34, Font.Body) } };
                        }
                    )
            )
        );
        return new Panel(16) { Children = { new Heading("Long lists", 44), list, made } };
    }
}
