/*
 * Keeps a table that pairs template names with the methods that build their scene objects.
 * MakeBundle copies the table into an asset bundle, and Names lists its keys. Callers and table
 * share nothing but the text of a name, so a rename must be made on both sides.
 */
using Vantor.Engine;
using Vantor.Util;

/// Every dialog and other part of a screen that is loaded by its name: `PrefabLoader.Load(name, …)`, `new PrefabDialogMessage(name)`.
public static class ScreenTemplates
{
    /// <summary>
    /// The names need not match the classes: "SignBackInDialog", which FacebookSigninErrorFlow asks
    /// for, is built by SignInErrorDialog.
    /// </summary>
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
        (CompletedChallengeDialog.Template, CompletedChallengeDialog.Build),
        (KeepHotspotDialog.Template, KeepHotspotDialog.Build),
    ];

    public static IEnumerable<string> Names => All.Select(static template => template.Name);

    public static AssetBundle MakeBundle()
    {
        var bundle = new TemplateBundle("screens");
        foreach (var (name, build) in All)
            bundle.Add(name, build);
        return bundle;
    }
}
