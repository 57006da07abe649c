using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// Who is in the shop and where they came from; buys for them and puts gear into use.
public sealed class ShopVisit(SaveGame saveGame, Game? currentGame, string source, Group input)
{
    public SaveGame SaveGame => saveGame;

    /// Null on land.
    public Game? CurrentGame => currentGame;
    public TackleBox? TackleBox { get; } = currentGame == null ? null : new(currentGame, saveGame);

    /// On land every family is for sale; in the boat only what this water allows.
    public bool Offers(string? family) => currentGame?.GearAllowed(family) ?? true;

    /// The pages take no input meanwhile. `bought` runs before everybody hears of the purchase, perhaps after the shop has closed.
    public void Buy(StoreItemBundle item, object sender, Action? bought = null)
    {
        input.TakesPointer = false;
        var isWaiting = false;
        try
        {
            item.Purchase(saveGame, source).HandlePurchaseResult(saveGame, Succeed, GiveInputBack, null);
            isWaiting = true;
        }
        finally
        {
            if (!isWaiting)
                GiveInputBack();
        }

        void GiveInputBack() => input.TakesPointer = true;

        void Succeed()
        {
            GiveInputBack();
            AwardSoundManager.PlaySoundForClaimingAward(item.Contents);
            bought?.Invoke();
            NotificationCenter.DefaultCenter.PostNotification(
                ShopDisplayItem.ShopItemPurchasedNotification,
                sender,
                new() { [ShopDisplayItem.PurchasedItemKey] = item }
            );
        }
    }

    /// One step back: the shop closes if it opened on this page.
    public static void GoBack() => Overlay.ActiveOverlay.OrNull()?.PressedBack();
}
