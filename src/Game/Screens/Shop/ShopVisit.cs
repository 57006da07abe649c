using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>A player's visit to the shop: it knows where they came from, buys for them and puts gear into use.</summary>
public sealed class ShopVisit(SaveGame saveGame, Game? currentGame, string source, Group input)
{
    public SaveGame SaveGame => saveGame;

    /// <summary>The outing; null on land.</summary>
    public Game? CurrentGame => currentGame;
    public TackleBox? TackleBox { get; } = currentGame == null ? null : new(currentGame, saveGame);

    /// <summary>Whether a family of gear is sold. On land every one is; during an outing only what the lake allows.</summary>
    public bool Offers(string? family) => currentGame?.GearAllowed(family) ?? true;

    /// <summary>
    /// Buys an item. The pages take no input meanwhile. `bought` runs before the notification of the purchase, perhaps after
    /// the shop has closed.
    /// </summary>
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

    /// <summary>Goes back a page; the shop closes if it opened on this one.</summary>
    public static void GoBack() => Overlay.ActiveOverlay.OrNull()?.PressedBack();

    /// <summary>Leads back to the outing from whichever page.</summary>
    public static void Leave() => Overlay.ActiveOverlay.OrNull()?.ActiveShop.OrNull()?.Leave();
}
