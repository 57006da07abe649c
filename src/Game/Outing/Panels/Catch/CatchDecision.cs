/*
 * Shows weight, length and previous bests of a catch, the ice slots, and the two buttons that
 * release or keep the fish. For a new catch Show fills and hides the page, while ShowSlots and
 * ShowPayouts supply what depends on the save game. Enter then slides the page in, and
 * ShowContinueButtons reveals slots and buttons separately. The choices go out through the Release
 * and Keep callbacks; the tiles report back to CountFreeSlots, which decides whether the keep
 * button works.
 */
using System.Numerics;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>The second page of a catch: what it is, and the choice between releasing and keeping it.</summary>
public sealed class CatchDecision : Column
{
    const float MoveTime = .3f;
    const float Breadth = 760;

    /// <summary>The width of the prices on the button: a legendary fish pays in three currencies, which must fit one line.</summary>
    const float AwardWidth = 300;

    /// <summary>
    /// Both share one height, so the page moves sideways; Outside lies one whole Breadth to the
    /// left.
    /// </summary>
    static readonly Vector2 Inside = new(56, -62),
        Outside = new(-Breadth, -62);

    readonly Group group = new(),
        buttonsGroup = new();
    readonly Heading name = new("", 60)
    {
        ShrinkToFit = true,
        Wrap = false,
        Width = Breadth - 150,
        Align = TextAlign.Left,
    };
    readonly Note place = new("", 30);
    readonly Sticker size = new("", Face.Orange, 40),
        newRecord = new("New record", Face.Gold, 40);
    readonly Text weight = new("", 54),
        length = new("", 54);
    readonly Note bestWeight = new("", 26),
        bestLength = new("", 26);
    readonly List<SlotTile> cells;
    readonly FishRedeemer redeemer = new();
    readonly Note freeSlots = new("", 28),
        releaseRemark = new("", 25) { Wrap = false };
    readonly AwardRow releaseAward =
            new(32)
            {
                TakesSurfaceInk = true,
                MostWidth = AwardWidth,
                Height = 44,
            },
        maximumAward =
            new(32)
            {
                TakesSurfaceInk = true,
                MostWidth = AwardWidth,
                Height = 44,
            };
    readonly Column continueButtons = new(22);
    readonly TapMarker tapHere = new() { At = Place.Fill(), Shown = false };
    readonly ShareController share = new();
    readonly Button keep;
    /// <summary>
    /// Index of the first available tile, or -1 when there is none. The keep button passes it on,
    /// and CountFreeSlots disables that button while it is -1.
    /// </summary>
    int firstFree = -1;

    public required Action Release { get; init; }
    public required Action<int> Keep { get; init; }

    public CatchDecision()
        : base(22)
    {
        (At, Width, Shown) = (Place.Left(), Breadth, false);
        Components.Add(group);
        Children.Add(
            new Card(14)
            {
                Width = Breadth,
                Align = Align.Start,
                Children =
                {
                    new Column(-4) { Align = Align.Start, Children = { name, place } },
                    new Row(18) { Fact(Icons.Scale, "Weight", weight, bestWeight), Fact(Icons.Ruler, "Length", length, bestLength) },
                    new Row(16) { At = Place.TopRight(-16, -46), Children = { newRecord, size } },
                    new RoundButton(Icons.Share, Face.Blue, share.PressedShareFacebook, radius: 40)
                    {
                        Name = "Share",
                        At = Place.TopRight(24, 44),
                        Components = { share },
                    },
                },
            }
        );
        // Pressing a tile keeps the fish in that very slot, unlike the keep button, which takes
        // the first free one. The lambda reads Keep when pressed, because the required properties
        // are set after this constructor has run.
        cells =
        [
            .. Enumerable
                .Range(0, FishCaughtData.MaxRecentFishCount)
                .Select(slot => new SlotTile(slot, free => Keep!(free)) { Changed = CountFreeSlots }),
        ];
        redeemer.Table = continueButtons;
        continueButtons.Components.Add(buttonsGroup);
        continueButtons.Children.Add(
            new Panel(14)
            {
                Width = Breadth,
                Padding = (26, 18),
                Children =
                {
                    new Row(14)
                    {
                        // The panel's breadth less its padding of 26 on either side: 760 - 52 =
                        // 708.
                        Width = Breadth - 52,
                        Spread = true,
                        Children =
                        {
                            new Row(12) { new Picture(Icons.Net, 42), new Text("Tidehaul", 42) },
                            freeSlots,
                        },
                    },
                    new Row(11) { Components = { redeemer }, Children = { cells } },
                },
            }
        );
        continueButtons.Children.Add(
            new Row(22)
            {
                (ReleaseButton = Choice("Release", releaseRemark, Face.Blue, releaseAward, () => Release!())),
                (keep = Choice("Keep", new Note("On ice it grows to", 25), Face.Orange, maximumAward, () => Keep!(firstFree))),
            }
        );
        keep.Children.Add(tapHere);
        Children.Add(continueButtons);
    }

    /// <summary>
    /// Also handed to CurrencyFlights.Pay when a release is paid.
    /// </summary>
    public Button ReleaseButton { get; }
    public bool IsNewRecord
    {
        set => newRecord.Shown = value;
    }

    /// <summary>
    /// Two such boxes are 341 wide each, and with the row's gap of 18 they take 700 of the 760.
    /// </summary>
    static Widget Fact(Sprite icon, string title, Text value, Note best) =>
        new Inset(-2)
        {
            Colour = Palette.PaperCell,
            Width = (Breadth - 78) / 2,
            Padding = (22, 12),
            Radius = 22,
            Align = Align.Start,
            Children =
            {
                new Row(10)
                {
                    new Picture(icon, 32) { Colour = Palette.Blue },
                    new Text(title, 30, Font.Bold) { Colour = Palette.InkNote },
                },
                value,
                best,
            },
        };

    /// <summary>
    /// Two buttons of 369 and the gap of 22 between them fill the 760 exactly, so that gap must
    /// match the row's. The button's own label stays blank, as title, remark and award are stacked
    /// in a column instead.
    /// </summary>
    static Button Choice(string title, Note remark, Face face, AwardRow award, Action pressed)
    {
        var button = new Button("", face, pressed: pressed)
        {
            Name = title,
            Size = new((Breadth - 22) / 2, 168),
            IsFinal = true,
        };
        button.Children.Add(new Column(0) { new Text(title, 50), remark, award });
        return button;
    }

    /// <summary>
    /// Prepares the page for a new catch and leaves it hidden until Enter. A null record means that
    /// the player has none to compare with, so the weight line says it is the first and the length
    /// line stays blank.
    /// </summary>
    public void Show(FishEntry fish, FishEntry? record, string fishName, Game outing)
    {
        var species = fish.ReferenceFish!;
        share.SetFish(fish);
        name.Value = fishName;
        // The heading carries a legendary fish's own name, so its species is told here in place of
        // the location.
        place.Value = fish.IsLegendary ? $"{species.Name}, {outing.Lake.Name}" : $"{outing.Location.Name}, {outing.Lake.Name}";
        size.Text.Value = fish.Size.FishLevel.ToString();
        size.Shown = fish.Size.FishLevel >= FishSize.Level.Monster;
        weight.Value = Units.GetWeightString(species.Weight[fish], 2, 2, true);
        length.Value = Units.GetLengthString(species.Length[fish], 1, 0, true);
        bestWeight.Value =
            record == null ? "Your first here" : $"Previous best: {Units.GetWeightString(species.Weight[record], 2, 2, true)}";
        bestLength.Value = record == null ? "" : $"Previous best: {Units.GetLengthString(species.Length[record], 1, 0, true)}";
        // Clears what the last catch left visible. The record sticker comes back through
        // IsNewRecord, once the measurement has found a record.
        Shown = continueButtons.Shown = newRecord.Shown = false;
        this.GetActionRunner().RemoveAllActions();
    }

    /// <summary>
    /// Slides in from x = -760, overshoots to 96 and settles at 56, while the group fades in.
    /// CatchStatistics.Leave calls this when the first page has gone.
    /// </summary>
    public void Enter()
    {
        Shown = true;
        this.AddEntrance(
            Tween.Opacity(group, MoveTime, [0, 1]) & Tween.Position(Box, MoveTime, [Outside, Inside + new Vector2(40, 0), Inside])
        );
    }

    /// <summary>Leaves only keeping as a choice, as a lesson wants it. Without room for the fish, it can still be released.</summary>
    public void InsistOnKeeping(bool insists)
    {
        // Relies on the keep button's state as CountFreeSlots last left it, so the slots must be
        // shown before. A later change of the slots does not update the marker or the release
        // button until this is called again.
        tapHere.Shown = insists && keep.Interactable;
        ReleaseButton.Interactable = !tapHere.Shown;
    }

    /// <summary>
    /// The buttons have a group of their own, so they fade in independently of the page's entrance.
    /// </summary>
    public void ShowContinueButtons()
    {
        continueButtons.Shown = true;
        continueButtons.AddEntrance(Tween.Opacity(buttonsGroup, MoveTime, [0, 1]));
    }

    /// <summary>Shows what the fish pays. A full jar takes no silver for a release.</summary>
    public void ShowPayouts(AwardData? release, AwardData maximum, bool isJarFull)
    {
        releaseRemark.Value = isJarFull ? "Your jar is full: no silver" : "Paid at once";
        releaseAward.Show(release);
        maximumAward.Show(maximum);
    }

    /// <summary>
    /// Called for a new catch and again after a fish was put on ice, so that the tiles match the
    /// save game.
    /// </summary>
    public void ShowSlots(SaveGame saveGame)
    {
        redeemer.SaveGame = saveGame;
        foreach (var cell in cells)
            cell.Initialize(saveGame);
    }

    void CountFreeSlots()
    {
        firstFree = cells.FindIndex(static cell => cell.Status == TidehaulManager.SlotStatus.Available);
        keep.Interactable = firstFree >= 0;
        // Locked tiles count in neither number. Of four tiles with two locked, one taken and one
        // available, the text is "1 of 2 free"; with none available it is "Full".
        var (free, open) = (
            cells.Count(cell => cell.Status == TidehaulManager.SlotStatus.Available),
            cells.Count(cell => cell.Status != TidehaulManager.SlotStatus.Locked)
        );
        freeSlots.Value = free > 0 ? $"{free} of {open} free" : "Full";
    }

    /// <summary>
    /// The slot is the tile's index, the same number that was given to Keep.
    /// </summary>
    public void AnimateFishIntoPlace(int slot) => cells[slot].AnimateFishIntoPlace(delay: 0);
}
