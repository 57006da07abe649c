using Vantor.Config;
using Vantor.Engine.Interface;

/// Sells a licence or opens a place: what it does, and the price beside it.
public sealed class BuyPlaceButton : Button
{
    readonly string what;

    public BuyPlaceButton(string label, Action pressed) : base(label, Face.Orange, null, pressed) => (what, Name, Height, LabelSize) = (label, label, 88, 44);

    public static bool IsForSale(IStoreItem? item, SaveGame saveGame) => item != null && item.GetUnlocked(saveGame) && !item.GetHidden(saveGame);

    /// Hides itself without an item.
    public void Show(IStoreItem? item) => (Shown, Label) = (item != null, $"{what}  {item?.DisplayPrice}");
}
