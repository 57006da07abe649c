using Vantor.Config;
using Vantor.Engine;

public static class ShopFeature
{
    public static void Register()
    {
        Scenes.Register(ShopController.SceneName, ShopController.Build);
        StoreItemUtil.PurchaseResultFactory = new HalvikPurchaseResultFactory();
    }
}
