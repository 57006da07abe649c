/*
 * Presents one lure on a card, with its preview, facts, fitting fish and stock, and the buttons to
 * buy or use it. The two actions come from the page, which calls Show with its current lure and
 * filter. Show sets the buttons and texts for null too, but goes on to the facts only when there
 * is a lure. The static helpers choose the wording and the fish.
 */
using Vantor.Config;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>All about the selected lure, and the buttons that buy and use it.</summary>
public sealed class LureDetails : Card
{
    const float Inner = 420,
        ButtonHeight = 88;

    readonly Heading name = new("", 50)
    {
        Width = Inner,
        Wrap = false,
        ShrinkToFit = true,
        Align = TextAlign.Left,
    };
    readonly Note description = new("", 28)
    {
        Size = new(Inner, 84),
        Align = TextAlign.Left,
        ShrinkToFit = true,
    };
    readonly LurePatternDisplayer pattern = new(46) { Padding = new Edges(0, 0, 0, 12) };
    readonly GearFactRow depth = new(Inner);
    readonly Text bestFor = new("", 28)
    {
        Width = Inner,
        Wrap = false,
        ShrinkToFit = true,
        Align = TextAlign.Left,
    };
    readonly Row favourites = new(10) { Height = 78 };
    readonly Column facts = new(8) { Align = Align.Start };
    readonly Note remark = new("", 28)
    {
        Width = Inner,
        Wrap = false,
        ShrinkToFit = true,
    };

    public LureDetails(Action buy, Action use)
        : base(8)
    {
        Name = "Details";
        At = Place.TopRight(8, 14);
        Size = new(Inner + 48, 884);
        Padding = new Edges(24, 24, 24, 32);
        Align = Align.Start;
        Pack = Align.Start;
        BuyButton = new PriceButton("Buy", Face.Orange, buy, ButtonHeight)
        {
            Name = "Buy",
            Grow = 1,
            LabelSize = 36,
            IsPressedInARow = true,
        };
        UseButton = new UseButton(use, ButtonHeight) { Width = 150, LabelSize = 36 };
        facts.Children.Add([new Text("Jig pattern", 28), pattern, bestFor, favourites, depth]);
        Children.Add([
            new Inset(0)
            {
                Colour = Palette.Teal.WithAlpha(.55f),
                Padding = 0,
                Children = { SelectedPreview },
            },
            name,
            description,
            facts,
            new Row(0) { Grow = 1 },
            remark,
            new Row(14) { Width = Inner, Children = { BuyButton, UseButton } },
        ]);
    }

    /// <summary>
    /// Property initialisers run before the constructor body, so the constructor can already place
    /// this among the children.
    /// </summary>
    public LurePreview SelectedPreview { get; } = new() { Name = "Preview", Size = new(Inner, 240) };
    public PriceButton BuyButton { get; }
    public UseButton UseButton { get; }

    /// <summary>
    /// Shows a lure; null for an empty card. The fish that it suits best are taken from those given, after the one that the player
    /// wants.
    /// </summary>
    public void Show(ShopVisit visit, LureShelf shelf, Lure? lure, IEnumerable<Fish> fish, Fish? wanted)
    {
        var seller = lure == null ? null : shelf.SellerOf(lure);
        (name.Value, description.Value, facts.Shown) = (lure?.Name ?? "", lure?.Description ?? "", lure != null);
        SelectedPreview.Preview(lure);
        BuyButton.Price.Shown = seller != null;
        // Needs a seller that is unlocked. A missing Product does not block the sale, but an
        // Invalid one does.
        BuyButton.Interactable =
            seller?.GetUnlocked(visit.SaveGame) == true && seller.Product is not { Validity: InAppPurchaseValidity.Invalid };
        UseButton.Show(visit, lure?.ID ?? "", lure != null && shelf.Owns(lure), lure != null && visit.TackleBox?.IsInUse(lure) == true);
        remark.Value = lure == null ? "" : Remark(visit.SaveGame, shelf, lure, seller);
        if (seller != null)
            BuyButton.Price.Show(seller);
        // Comes after Price.Show, so that IsLong is asked about this seller's price. A long price
        // takes the room of the label.
        BuyButton.Label = seller != null && BuyButton.Price.IsLong ? "" : "Buy";
        if (lure == null)
            return;
        pattern.SetLure(visit.SaveGame, lure);
        depth.Show(GearFacts.Of(lure)[0]);
        // Null on land, without a tip sheet, when the tip names another lure, or when its fish is
        // not among those given.
        var ofTheWeek = FishOfTheWeek(visit, lure, fish);
        // The weekly line gives way to a filter by another fish: with the filter on A and the tip
        // for B, the text is about A.
        bestFor.Value =
            ofTheWeek != null && (wanted ?? ofTheWeek) == ofTheWeek ? $"{ofTheWeek.Name} love it this week"
            : wanted == null ? BestFor(lure)
            : Temptation(wanted, shelf.Appeal(lure, wanted));
        // Most attracted first. Several fish can share a kind.
        var tempted = fish.Where(one => lure.BestFor.Contains(one.FishType)).OrderByDescending(lure.AttractionForFish).ToArray();
        // Union drops repeats and keeps the order: the wanted fish, the weekly one, the best of
        // each kind, then the rest. If A1, A2, A3 and B1 are tempted and there is no wanted or
        // weekly fish, A1, B1 and A2 are shown. The wanted fish appears even when BestFor lacks
        // its kind.
        favourites.Fill(
            new[] { wanted, ofTheWeek }
                .OfType<Fish>()
                .Union(tempted.DistinctBy(static one => one.FishType))
                .Union(tempted)
                .Take(3)
                .Select(Portrait)
                .DefaultIfEmpty(new Note("None of them in this water", 28)),
            static cell => cell
        );
    }

    /// <summary>The fish of this water that the player's Halvik Report names for the lure.</summary>
    static Fish? FishOfTheWeek(ShopVisit visit, Lure lure, IEnumerable<Fish> fish) =>
        visit.CurrentGame is { } outing
        && visit.SaveGame.Expirables.HasTipSheet(outing.ReferenceTime)
        && VeveduZoz.Instance.WeeklyLakeBonuses.GetFromLake(outing.Lake.ID, outing.ReferenceTime) is { } tip
        && tip.LureID == lure.ID
            ? fish.FirstOrDefault(one => one.ID == tip.AffectedFish)
            : null;

    /// <summary>
    /// The limits are exclusive: .9 still gives "like it", and .6 gives "may give it a look". The
    /// appeal is a share of the best lure on sale, not an absolute strength.
    /// </summary>
    static string Temptation(Fish fish, float appeal) =>
        appeal switch
        {
            > .9f => $"{fish.Name} can't resist it",
            > .6f => $"{fish.Name} like it",
            _ => $"{fish.Name} may give it a look",
        };

    /// <summary>
    /// Takes the name of a kind from the first fish of that type in the catalogue. Two kinds give
    /// "Best for A and B", and no kinds give an empty text.
    /// </summary>
    public static string BestFor(Lure lure) =>
        string.Join(
            " and ",
            lure.BestFor.Select(static type => VeveduZoz.Instance.Fish.FirstOrDefault(fish => fish.FishType == type)?.KindName)
        )
            is { Length: > 0 } kinds
            ? $"Best for {kinds}"
            : "";

    static string Remark(SaveGame saveGame, LureShelf shelf, Lure lure, HalvikStoreItemBundle? seller)
    {
        // A level still to be reached replaces the other remarks, even when the player owns some.
        if (shelf.UnlockLevelOf(lure) is { } level)
            return $"UNLOCKS AT LEVEL {level}";
        // A pack of 5 with 12 owned gives "Pack of 5. You have 12."; an amount of 1 is not
        // mentioned. Trim removes the space that is left when none is owned.
        var pack = (int?)seller?.Contents.GetInventory(lure.ID)?.Amount is > 1 and var amount ? $"Pack of {amount}. " : "";
        return (shelf.Owns(lure) ? $"{pack}You have {saveGame.Inventory[lure.ID]}." : pack).Trim();
    }

    static Widget Portrait(Fish fish)
    {
        var picture = new Picture { Size = new(123, 66) };
        fish.LoadIcon(picture);
        return new Inset(0)
        {
            Colour = Palette.PictureCell,
            Padding = (5, 6),
            Children = { picture },
        };
    }
}
