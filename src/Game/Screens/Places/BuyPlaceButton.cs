using Vantor.Config;
using Vantor.Engine.Interface;

/// Sells a licence or opens a place: what it does, and the price beside it.
public sealed class BuyPlaceButton : Button
{
    readonly PriceView price = new(44);
    readonly SaleBanner banner = new(22) { At = Place.On(1, 1, -50, 0) };

    public BuyPlaceButton(string label, Action pressed)
        : base(label, Face.Orange, null, pressed)
    {
        (Name, Height, LabelSize) = (label, 88, 44);
        Children.Add([price, banner]);
    }

    /// The price needs the room that a button leaves at its sides.
    protected override void OnCreate()
    {
        base.OnCreate();
        Padding = (14, 0);
    }

    public static bool IsForSale(IStoreItem? item, SaveGame saveGame) =>
        item != null && item.GetUnlocked(saveGame) && !item.GetHidden(saveGame);

    /// Hides itself without an item.
    public void Show(IStoreItem? item)
    {
        Shown = item != null;
        banner.Initialize(item);
        if (item != null)
            price.Show(item);
    }
}
