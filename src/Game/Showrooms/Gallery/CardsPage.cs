/*
 * Builds a gallery page with a shelf of ware cards on the left and a question card on the right.
 * The shelf is filled from a fixed list: one function makes an empty card, another puts a ware
 * into it. The question's callbacks write to a text within the same card.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;

/// A shelf of a shop, filled from a list, and a question.
static class CardsPage
{
    /// <summary>
    /// The price counts in silver unless InPearls is set.
    /// </summary>
    sealed record Ware(string Name, Sprite Picture, int Price, bool InPearls = false, bool IsNew = false);

    static readonly Ware[] Wares =
    [
        new("Ember Diver", Icons.Lure, 480), new("Silver Leaf", Icons.Hook, 220), new("Bell Spinner", Icons.Reel, 310),
        new("Red Chugger", Icons.Bait, 540), new("Gold Rush", Icons.Star, 18, InPearls: true), new("Pad Hopper", Icons.Boat, 620, IsNew: true),
    ];

    sealed class WareCard : Card
    {
        /// <summary>
        /// The parts that differ between wares are kept as fields, so that Show can change them
        /// without building the card anew.
        /// </summary>
        readonly Picture picture = new(null, 110);
        readonly Text name = new("", 33) { ShrinkToFit = true, Width = 210, Wrap = false };
        readonly Price price = new(Icons.Silver, "");
        readonly Sticker isNew = new("New") { At = Place.On(.9f, .93f) };

        public WareCard() : base(14)
        {
            (Radius, Padding, Grain, IsFlat, Width) = (24, 12, false, true, 246);
            Children.Add(new Inset { Colour = Palette.PictureCell, Width = 222, Padding = 13, Children = { picture } });
            Children.Add(name);
            Children.Add(price);
            Children.Add(isNew);
        }

        /// <summary>
        /// Sets every varying part, also the sticker's visibility, so that nothing of an earlier
        /// ware would remain if a card were shown another one.
        /// </summary>
        public void Show(Ware ware)
        {
            picture.Sprite = ware.Picture;
            name.Value = ware.Name;
            price.Icon.Sprite = ware.InPearls ? Icons.Pearls : Icons.Silver;
            // Whole number with the group separators of the current culture; 480 stays "480".
            price.Amount.Value = ware.Price.ToString("N0");
            isNew.Shown = ware.IsNew;
        }
    }

    public static Widget Build()
    {
        var shelf = new Grid(3, 18);
        // The functions are static and capture nothing: all that a card shows must come from its
        // ware.
        shelf.Fill(Wares, static () => new WareCard(), static (card, ware) => card.Show(ware));
        var answer = new Text("Nothing yet", 38) { At = Place.Bottom(-70) };
        return new Row(60)
        {
            shelf,
            new Card("Row back?", closed: () => answer.Value = "Closed")
            {
                Children =
                {
                    new Sentence("There are 6 minutes left.<br>The <color=#AE400C>3 fish</color> in your net go to market."),
                    new Row(28)
                    {
                        new Button("Row home", Face.Blue, Icons.Home, () => answer.Value = "Going home") { LabelSize = 42 },
                        new Button("Stay", Face.Orange, Icons.Hook, () => answer.Value = "Staying out") { LabelSize = 42 },
                    },
                    answer,
                },
            },
        };
    }
}
