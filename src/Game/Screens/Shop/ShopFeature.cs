using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

public static class ShopFeature
{
    public static void Register()
    {
        Scenes.Register(ShopController.SceneName, ShopController.Build);
        StoreItemUtil.PurchaseResultFactory = new HalvikPurchaseResultFactory();
        NotificationCenter.DefaultCenter.AddObserver(PayOnce, Currency.CurrencySpentNotification);
    }

    /// <summary>The button that was paid with often offers the next, dearer thing at once, which a double click must not buy too.</summary>
    static void PayOnce(Notification spent) => PointerRouter.RefuseSecondClick();
}
