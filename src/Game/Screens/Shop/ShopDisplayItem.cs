using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The parts that all entries of the pages have: name, picture, banner and a button with the price. Each kind lays them out in its own way.
/// </summary>
public abstract class ShopDisplayItem : Inset
{
    public const string ShopItemPurchasedNotification = "ShopItemPurchased";
    public const string PurchasedItemKey = "item";

    protected ShopDisplayItem(float gap, float nameSize, float buttonHeight)
        : base(gap)
    {
        Colour = Colour.Clear;
        Title = new Text("", nameSize) { Wrap = false, ShrinkToFit = true };
        BuyButton = new PriceButton("Buy", Face.Orange, Purchase, buttonHeight);
    }

    public HalvikStoreItemBundle DisplayedItem { get; private set; } = null!;
    public PriceButton BuyButton { get; }

    protected ShopVisit Visit { get; private set; } = null!;
    protected Text Title { get; }
    protected Picture Image { get; } = new();
    protected SaleBanner Banner { get; } = new(26) { At = Place.On(.5f, 1, 0, -6) };

    public virtual void Initialize(ShopVisit visit, HalvikStoreItemBundle item)
    {
        if (item != DisplayedItem)
            item.LoadIcon(Image.Await());
        (Visit, DisplayedItem) = (visit, item);
        Title.Value = item.Name?.Trim() ?? "";
        Banner.Initialize(item);
        BuyButton.Name = $"Buy {item.ID}";
        BuyButton.Price.Show(item);
        BuyButton.Label = BuyButton.Price.IsLong ? "" : "Buy";
        BuyButton.Interactable = item.GetUnlocked(visit.SaveGame) && item.Product is not { Validity: InAppPurchaseValidity.Invalid };
    }

    public void Purchase()
    {
        var item = DisplayedItem;
        Visit.Buy(
            item,
            this,
            () =>
            {
                PurchaseFinished(item);
                Praise(Image);
            }
        );
    }

    /// <summary>Called after a purchase, before the page is refreshed.</summary>
    protected virtual void PurchaseFinished(HalvikStoreItemBundle bought) { }

    /// <summary>Lets the picture of what was bought jump.</summary>
    public static void Praise(Widget picture)
    {
        if (!picture.Exists())
            return;
        var runner = picture.GetActionRunner();
        runner.UnscaledTime = true;
        runner.AddAction(Tween.Scale(picture.Transform, .3f, [1, 1.4f, 1]));
    }
}

/// <summary>The button that puts gear into use, and marks what is in use already. It is only shown during an outing.</summary>
public sealed class UseButton : Button
{
    public UseButton(Action pressed, float height)
        : base("Use", Face.Blue, pressed: pressed) => Height = height;

    public void Show(ShopVisit visit, string itemID, bool isOwned, bool isInUse)
    {
        (Name, Shown, Interactable) = ($"Use {itemID}", visit.CurrentGame != null, isOwned);
        (Label, Face) = isOwned && isInUse ? ("In use", Face.Green) : ("Use", Face.Blue);
    }
}
