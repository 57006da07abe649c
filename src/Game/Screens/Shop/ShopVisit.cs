using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// <summary>Who is in the shop and where they came from; buys for them and puts gear into use.</summary>
public sealed class ShopVisit(SaveGame saveGame, Game? currentGame, string source, Group input)
{
    public SaveGame SaveGame => saveGame;

    /// <summary>Null on land.</summary>
    public Game? CurrentGame => currentGame;
    public TackleBox? TackleBox { get; } = currentGame == null ? null : new(currentGame, saveGame);

    /// <summary>On land every family is for sale; in the boat only what this water allows.</summary>
    public bool Offers(string? family) => currentGame?.GearAllowed(family) ?? true;

    /// <summary>
    /// The pages take no input meanwhile. `bought` runs before everybody hears of the purchase, perhaps after the shop has closed.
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

    /// <summary>One step back: the shop closes if it opened on this page.</summary>
    public static void GoBack() => Overlay.ActiveOverlay.OrNull()?.PressedBack();
}
