/*
 * Builds the card of the reward notice and fits its size to the content. Build creates the dialog,
 * and BuildCard makes the header of each state, the two lists and the payout box. Initialize can
 * only run after that: it activates the header of its state, fills the lists from their pattern
 * cells, sets the payout and calls FitLists last, because the height left for the lists depends on
 * whether the payout is shown.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

public sealed partial class RewardNotificationDialog
{
    const int Columns = 6;
    const float CellWidth = 176,
        CellHeight = 146,
        Gap = 14,
        HeadingHeight = 46,
        TallestLists = 500,
        PayoutHeight = 100;

    readonly LevelRing ring = new(radius: 54);
    readonly Meter meter = new(face: Face.Gold, height: 26) { Width = 380 };
    readonly AwardPictures giftPictures = new(170);
    ScrollView lists = null!;

    public Graphic Border { get; } = new Frame();
    public Text Level { get; } = new("", 52);
    public Text LevelTitle { get; } = new("", 34, Font.Bold) { IsNote = true };
    public Text NextLevelProgress { get; } = new("", 30, Font.Bold);
    public Grid UnlockedLocationsContainer { get; } = MakeList("New places");
    public Grid UnlockedShopContainer { get; } = MakeList("New in the shop");
    public Inset PayoutContainer { get; } =
        new(14)
        {
            Padding = 14,
            Colour = Palette.PaperCell.WithAlpha(.75f),
            Radius = 24,
        };
    public Text Payouts { get; } = new("", 44);
    /// <summary>
    /// Used in turn by level: level 1 is green, level 5 gold, and level 6 green again.
    /// </summary>
    public Colour[] BorderLevelColors { get; } = [Palette.Green, Palette.Teal, Palette.Blue, Palette.PearlInk, Palette.Gold];
    /// <summary>
    /// Empty until BuildCard has run, then one entry for each State; Initialize looks its state up
    /// with First, which throws without a match.
    /// </summary>
    public HeaderType[] Headers { get; private set; } = [];

    public static SceneObject Build() => new RewardNotificationDialog().BuildCard();

    SceneObject BuildCard()
    {
        var nextLevel = new Row(34)
        {
            ring,
            new Column(0) { Align = Align.Start, Children = { Level, LevelTitle } },
            new Column(8)
            {
                new Row(8) { new Picture(Icons.Reputation, 34), NextLevelProgress },
                meter,
            },
        };
        var missed = new Sentence("Your level is high enough for all of this. Have a look!", 38);
        Headers =
        [
            new(State.NextLevel, "Next level", [nextLevel]),
            new(State.MissedUnlocks, "Still waiting for you", [missed]),
            new(State.FreeGift, "A present for you", [giftPictures]),
        ];
        // The gift pictures are also the header content of FreeGift, so in the other states the
        // box shows the Payouts text without them.
        PayoutContainer.Add([giftPictures, Payouts]);
        lists = new ScrollView(new Column(Gap) { UnlockedLocationsContainer, UnlockedShopContainer });
        var root = this.OnCard(
            Template,
            width: Columns * (CellWidth + Gap) + 130,
            content: [nextLevel, missed, lists, PayoutContainer, Border],
            buttons: [new Button("OK", Face.Orange, pressed: Yes)]
        );
        // One present follows the other under the hand, and what it brings is kept anyway.
        Buttons[0].IsFinal = false;
        (DialogBox!.Require<Card>().Gap, DialogBox.Box.At) = (16, Place.Center(up: -20));
        Border.Object.SiblingIndex = 0;
        return root;
    }

    /// <summary>
    /// Child 0 is the heading and child 1 the pattern cell. SetupUnlockedItems relies on that
    /// order, because it fills Children[1] and clones it for further items. The top padding keeps
    /// room for the heading.
    /// </summary>
    static Grid MakeList(string heading) =>
        new(Columns, Gap)
        {
            CellSize = new(CellWidth, CellHeight),
            CentersLastRow = true,
            Padding = new Edges(0, HeadingHeight, 0, 0),
            Children =
            {
                new Text(heading, 32) { At = Place.Top(), Wrap = false },
                new Inset(2)
                {
                    Colour = Palette.PictureCell,
                    Padding = 6,
                    Children =
                    {
                        new Picture { Size = new(CellWidth - 24, 78) },
                        new Text("", 26) { Size = new(CellWidth - 12, 54), ShrinkToFit = true },
                    },
                },
            },
        };

    /// <summary>Lists that would push the card off the screen scroll. Without any the card is as narrow as other dialogs.</summary>
    void FitLists(params int[] counts)
    {
        // Each list that has items takes its heading and its rows, rounded up. With 7 places and 3
        // wares that is 46 + 2 * 160 and 46 + 160, together 572, which is then cut to 500, or to
        // 400 beside a payout.
        var height = counts
            .Where(static count => count > 0)
            .Sum(static count => HeadingHeight + (count + Columns - 1) / Columns * (CellHeight + Gap));
        (lists.Shown, lists.Height) = (height > 0, Math.Min(height, TallestLists - (PayoutContainer.Shown ? PayoutHeight : 0)));
        // Replaces the width of 1270 set in BuildCard, which is meant for six columns.
        if (height == 0)
            DialogBox!.Box.Width = DialogCard.Width + 80;
    }

    sealed class Frame : Graphic
    {
        public Frame() => At = Place.Fill(14);

        protected override void Paint(Painter painter, Area area) => painter.Ring(area, 26, 6, Colour);
    }
}
