/*
 * Builds one fixed card of widgets and refills it for whichever ware is picked. The constructor
 * lays out picture, texts, lure section, facts and buy button, and Show then writes a ware into
 * them. Show has to run before the button is pressed, because the press hands the last shown ware
 * to the callback. ShowLure fills the section that only lures have, and Praise animates the
 * picture without touching the contents.
 */
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

/// All about one thing in the shop, and the button that buys it.
public sealed class WareDetails : Card
{
    /// <summary>
    /// Width shared by the texts, the picture frame and the button. The card adds 60 and is 474
    /// wide; the picture, at 394, fits the frame's 414 less 6 of padding on either side.
    /// </summary>
    const float Inner = 414;

    readonly Picture picture = new() { Size = new(Inner - 20, 158) };
    readonly Heading name = new("", 50)
    {
        Width = Inner,
        Wrap = false,
        ShrinkToFit = true,
        Align = TextAlign.Left,
    };
    readonly Note description = new("", 28) { Width = Inner, Align = TextAlign.Left };
    readonly Row pattern = new(8) { Pack = Align.Start };
    readonly Grid facts = new(2, 8) { CellSize = new(140, 34) };
    readonly Row favourites = new(10);
    readonly Column lure = new(10) { Align = Align.Start };
    readonly Button buy = new("Buy", Face.Orange) { Name = "Buy", Size = new(Inner, 96) };
    readonly Price price = new(Icons.Silver, "", 48);
    readonly Note remark = new("", 28) { Width = Inner };
    /// <summary>
    /// Null until the first Show. The button's handler reads this field at the moment of the press,
    /// so it buys the ware on display and not an earlier one.
    /// </summary>
    Ware ware = null!;

    public WareDetails(Action<Ware> bought)
        : base(14)
    {
        (Name, At, Width, Height, Align, Pack) = ("Details", Place.TopRight(48, 150), Inner + 60, 884, Align.Start, Align.Start);
        buy.Children.Add(price);
        buy.Pressed = () => bought(ware);
        lure.Children.Add([new Text("Jig pattern", 30), pattern, new Text("Loved by", 30), favourites]);
        Children.Add([
            new Inset(0)
            {
                Colour = Palette.Teal.WithAlpha(.55f),
                Size = new(Inner, 172),
                Padding = 6,
                Children = { picture },
            },
            new Column(2) { Align = Align.Start, Children = { name, description } },
            lure,
            facts,
            new Column(0) { Grow = 1 },
            remark,
            buy,
        ]);
    }

    public void Show(Ware shown, SaveGame saveGame, int shortage)
    {
        ware = shown;
        var (sale, item) = (shown.Sale, shown.Item);
        (name.Value, description.Value) = (sale.Name ?? "", sale.QuantityDescription ?? item?.Description ?? sale.Description);
        WareCard.ShowPicture(shown, picture);
        lure.Shown = item is Lure;
        // The pattern is known only when every step is discovered: of 4 steps, 3 discovered still
        // hide all the tiles.
        if (item is Lure bait)
            ShowLure(bait, saveGame.GameData.Equipment.GetLureStepsDiscovered(bait.ID) >= bait.Pattern.Length);
        facts.Fill(
            GearFacts
                .Of(item)
                .SelectMany(static fact =>
                    new Widget[]
                    {
                        new Text(fact.Name, 30) { Align = TextAlign.Left },
                        new Pips(fact.Value),
                    }
                ),
            static part => part
        );

        price.Show(sale);
        price.Amount.Colour = Palette.Cream;
        // A ware that is for sale but too dear keeps its button in view, though it cannot be
        // pressed; the remark then names the missing amount.
        buy.Shown = shown.Status == WareStatus.ForSale;
        buy.Interactable = shortage == 0;
        // Status is judged before money, so an owned ware never asks for more silver. A positive
        // shortage needs a sale with a virtual currency, whose value is read without a null check.
        remark.Value = shown.Status switch
        {
            WareStatus.Owned => "It is in your tackle box.",
            WareStatus.Full => item == null ? "Your jar is full." : "Your spool is full.",
            WareStatus.Locked => $"Opens at level {shown.UnlockLevel}.",
            _ when shortage > 0 => $"You need {sale.VirtualCurrency!.Value.ToString(shortage, shortStr: false)} more.",
            _ => shown.Count > 0 ? $"You have {shown.Count}." : "",
        };
    }

    void ShowLure(Lure bait, bool isPatternKnown)
    {
        pattern.Fill(bait.Pattern, step => new JigTile(step, isPatternKnown ? JigTileState.Shown : JigTileState.Unknown, size: 54));
        favourites.Fill(
            GearFacts.FavouritesOf(bait),
            static fish =>
            {
                var picture = new Picture { Size = new(118, 66) };
                fish.LoadIcon(picture);
                return new Inset(0)
                {
                    Colour = Palette.PictureCell,
                    Padding = (5, 6),
                    Children = { picture },
                };
            }
        );
    }

    /// The picture jumps for joy.
    public void Praise()
    {
        // Unscaled time lets the jump play even while game time is slowed or stopped.
        var runner = picture.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(Tween.Scale(picture.Transform, .3f, [1, 1.4f, 1]));
    }
}
