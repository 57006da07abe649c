/*
 * Builds the widgets of the daily prize dialog and chooses what stands below its cards. Build
 * makes the dialog and BuildCard fills it: the grid of cards first, then a footer that holds the
 * hints, offers and buttons together, then the framed card around both. The rest of the class
 * decides when things change and hands ShowBelowCards the one part to show, or null while nothing
 * can be chosen. The buttons lead straight back there, through WatchVideo, PurchaseRetry,
 * SpendSilver and Dismiss.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

public sealed partial class PickOneDialog
{
    const float Gap = 20,
        ButtonHeight = 88;

    /// <summary>
    /// Columns scales both axes, so the table has as many rows as columns: 3 * 310 + 2 * 20 = 970
    /// wide and 3 * 220 + 2 * 20 = 700 high.
    /// </summary>
    static readonly Vector2 TableSize = PickOneDialogOption.CardSize * Columns + new Vector2(Gap * (Columns - 1));

    readonly Sentence pickHint = new("", 40),
        revealHint = new("And here is what the others held.", 40);
    readonly Row footer = new(22) { Height = ButtonHeight + 10 };
    Button closeButton = null!,
        fullJar = null!;

    /// <summary>The grid of the cards. They are placed by code, which takes the positions from it.</summary>
    public Grid FishContainer { get; } = new(Columns, Gap) { CellSize = PickOneDialogOption.CardSize, Size = TableSize };
    public Text[] RetryCountLabels { get; } = [new("", 40), new("", 40)];
    public Row RetryWithVideoOptions { get; } = new(36);
    public Row RetryWithPaymentOptions { get; } = new(36);
    public Row NoRetryOptions { get; } = new(36);

    public static SceneObject Build() => new PickOneDialog().BuildCard();

    SceneObject BuildCard()
    {
        for (var i = 1; i <= DailySpinData.NumberOfOptions; i++)
            cards.Add(new PickOneDialogOption($"Card {i}", PickedOne));
        FishContainer.Add(cards);
        RetryWithVideoOptions.Add([RetryCount(RetryCountLabels[0]), Offer("Watch and pick again", Icons.Video, WatchVideo)]);
        RetryWithPaymentOptions.Add([
            RetryCount(RetryCountLabels[1]),
            Offer($"Pick again for {RetryCost} <icon=pearls>", null, PurchaseRetry, "Pay"),
        ]);
        NoRetryOptions.Add([new Sentence("That was the last pick of the day.", 38), Offer("Done", Icons.Check, Dismiss)]);
        fullJar = new Button("", Face.Blue, pressed: SpendSilver)
        {
            Name = "Spend silver",
            Size = new(290, ButtonHeight),
            Children =
            {
                new Column(-4)
                {
                    new Text("Your jar is full", 34),
                    new Note("Make room in the shop", 24) { Wrap = false },
                },
            },
        };
        footer.Add([pickHint, revealHint, RetryWithVideoOptions, RetryWithPaymentOptions, NoRetryOptions, fullJar]);
        ShowBelowCards(null);

        var table = new Inset
        {
            Colour = Palette.Deep,
            Radius = 32,
            Padding = 22,
            Children = { FishContainer },
        };
        var root = this.OnCard(Template, GameName, closed: Dismiss, width: TableSize.X + 104, content: [table, footer]);
        var card = DialogBox!.Require<Card>();
        (card.Padding, card.Gap, card.At) = (new Edges(30, 78, 30, 22), 16, Place.Center(up: -24));
        // AllowClosing hides and shows this button around a pick, so it has to be found before the
        // first one.
        closeButton = card.Object.Find("Close")!.Require<RoundButton>();
        return root;
    }

    static Column RetryCount(Text label) => new(0) { new Note("Extra pick", 26), label };

    static Button Offer(string label, Sprite? icon, Action pressed, string? name = null) =>
        new(label, Face.Orange, icon, pressed)
        {
            Name = name ?? label,
            Height = ButtonHeight,
            LabelSize = 44,
            IsFinal = true,
        };

    /// <summary>
    /// Shows one of the hints or groups of buttons below the cards, or none. Before a pick and before its price is paid, the player
    /// learns that the jar has no room for the prize.
    /// </summary>
    void ShowBelowCards(Widget? part)
    {
        // Parts are compared by their scene object, so null matches no child and empties the
        // footer. The fullJar button is a child as well, which is why its own state is settled
        // after the loop.
        foreach (var other in footer.Object.Children)
            other.Active = other == part?.Object;
        // Without a save game the comparison of null with true gives false, so the jar counts as
        // not full.
        var isFull = SaveGame?.Currency.Basic.MaxedOut == true;
        fullJar.Shown = isFull && (part == pickHint || part == RetryWithVideoOptions || part == RetryWithPaymentOptions);
        pickHint.Value = isFull ? "Pick a card. Silver would be lost now." : "Pick a card for today's prize. One is very good.";
    }
}
