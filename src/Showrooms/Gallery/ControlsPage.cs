/*
 * Puts working controls on one page to try by hand: settings, a long list, a sideways list and
 * text fields. Most callbacks go through the local function Tell, which writes what happened into
 * the one text at the bottom. That text is made first, because the controls' callbacks capture it,
 * and is placed last.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Everything that can be pressed, dragged and typed in; what it does is written below it.</summary>
static class ControlsPage
{
    public static Widget Build()
    {
        var told = new Text("Use something", 34) { Name = "Told" };
        void Tell(string what) => told.Value = what;
        // Joins the three lure toggles into one choice, with "Spoon" on at the start and "Jig" not
        // selectable.
        var lures = new ToggleGroup();
        // Thirty rows are far more than a height of 560 can hold, so the list has to be dragged to
        // reach the last.
        var list = new ScrollView(new Column(10) { Align = Align.Stretch }) { Size = new(400, 560) };
        // Each button's callback captures its own number, so "Row 7" reports row 7 when pressed.
        list.Fill(
            Enumerable.Range(1, 30),
            number => new Button($"Row {number}", Face.Blue, pressed: () => Tell($"Row {number} pressed")) { LabelSize = 32 }
        );
        return new Column(30)
        {
            new Row(32)
            {
                // The three blocks differ in height, so they are lined up at their top edges.
                Align = Align.Start,
                Children =
                {
                    new Panel(34)
                    {
                        // The slider's value runs as a fraction and is written as a percentage, so
                        // .6 reads as 60 %. The lure toggles have no callback, so choosing one
                        // leaves the text below as it was.
                        Align = Align.Start,
                        Children =
                        {
                            new Heading("Settings"),
                            new Switch("Music", true, on => Tell(on ? "Music on" : "Music off")),
                            new Row
                            {
                                new Text("Volume", 34, Font.Body),
                                new Slider(.6f, changed: value => Tell($"Volume {value:P0}")) { Name = "Volume", Width = 370 },
                            },
                            new Toggle("Show this every time", true, on => Tell(on ? "Every time" : "Never again")),
                            new Row(30)
                            {
                                new Toggle("Spoon", true) { Group = lures },
                                new Toggle("Spinner") { Group = lures },
                                new Toggle("Jig") { Group = lures, Interactable = false },
                            },
                            new TextField("Your name", 16, name => Tell($"Hello {name}")) { Name = "Name", Width = 516 },
                        },
                    },
                    new Card { Radius = 32, Children = { new Heading("Drag me"), list } },
                    new Card
                    {
                        Radius = 32,
                        Children =
                        {
                            new Heading("Sideways"),
                            new ScrollView(sideways: true)
                            {
                                Size = new(350, 180),
                                Children =
                                {
                                    Enumerable
                                        .Range(0, 9)
                                        .Select(static number => new Inset
                                        {
                                            Size = new(150, 160),
                                            Colour = Palette.PictureCell,
                                            Children = { new Heading($"{number + 1}") },
                                        }),
                                },
                            },
                            new TextField("A letter", 200)
                            {
                                Size = new(350, 330),
                                ManyLines = true,
                                Name = "Letter",
                            },
                        },
                    },
                },
            },
            new Row(40)
            {
                told,
                new Button("Developer window", pressed: DeveloperSample.Open) { LabelSize = 32 },
            },
        };
    }
}
