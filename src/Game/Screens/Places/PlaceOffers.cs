using Vantor.Config;
using Vantor.Engine.Interface;

/// What has to be paid before a place can be fished.
static class PlaceOffers
{
    /// Null when the item is not for sale to this player.
    public static Button? Sell(string? itemID, SaveGame saveGame, Face face, string label, string source, Action bought) =>
        Sell(VeveduZoz.Instance.Store.Get(itemID), saveGame, face, label, source, bought);

    public static Button? Sell(IStoreItem? item, SaveGame saveGame, Face face, string label, string source, Action bought) =>
        item == null || !item.GetUnlocked(saveGame) || item.GetHidden(saveGame)
            ? null
            : Make(
                $"{label}  {item.DisplayPrice}",
                face,
                null,
                () => item.Purchase(saveGame, source).HandlePurchaseResult(saveGame, bought, null, null)
            );

    public static Button Make(string label, Face face, Sprite? icon, Action pressed) =>
        new(label, face, icon, pressed) { Height = 92, LabelSize = 46 };

    /// Says why nothing can be done yet.
    public static Row Closed(int unlockLevel) =>
        new(12)
        {
            new Picture(Icons.Lock, 36) { Colour = Palette.InkNote },
            new Note($"Opens at level {unlockLevel}", 32),
        };
}
