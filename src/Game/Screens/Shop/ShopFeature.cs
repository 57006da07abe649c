/*
 * Hooks the shop into the engine by registering its scene builder and installing the factory for
 * purchase results.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

public static class ShopFeature
{
    public static void Register()
    {
        Scenes.Register(ShopController.SceneName, ShopController.Build);
        StoreItemUtil.PurchaseResultFactory = new HalvikPurchaseResultFactory();
    }
}
