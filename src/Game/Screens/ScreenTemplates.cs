using Vantor.Engine;
using Vantor.Ui;
using Vantor.Util;

/// Every dialog and other part of a screen that is loaded by its name: `PrefabLoader.Load(name, …)`, `new PrefabDialogMessage(name)`.
public static class ScreenTemplates
{
    static readonly (string Name, Func<SceneObject> Build)[] All =
    [
        (WaitDialog.Template, WaitDialog.Build),
        ("ConfirmDialog", ConfirmDialog.Build),
        ("SignBackInDialog", SignInErrorDialog.Build),
        ("TutorialOrLogin", StartDialog.Build),
        ("CloudSavingDialog", StartDialog.BuildCloudSaving),
        ("CurrencyInfo", CurrencyInfoDialog.Build),
        ("NotEnoughPremiumDialog", ShopOfferDialogs.BuildNotEnoughPremium),
        ("NotEnoughBasicDialog", ShopOfferDialogs.BuildNotEnoughBasic),
        ("StoreOfferDialog", ShopOfferDialogs.BuildStoreOffer),
        ("StaticAd", StaticAd.Build),
        ("LureWonDialog", LureWonDialog.Build),
    ];

    public static IEnumerable<string> Names => All.Select(static template => template.Name);

    /// Makes them loadable, with the scenes, and names the one for alerts and questions.
    public static void Register()
    {
        var templates = new TemplateBundle("screens");
        foreach (var (name, build) in All)
            templates.Add(name, build);
        PrefabLoader.AddAssetBundle(templates);
        PrefabLoader.AddAssetBundle(new SceneTableBundle("scenes"));
        AbstractDialog.InitializeWithDialogPrefab(new Dialog().OnCard("Dialog").Require<Dialog>());
    }
}
