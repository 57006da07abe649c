/*
 * Registers the dialogs of this feature under the names by which they are loaded. Register hands
 * each build function to ScreenTemplates, with a sample for those that need data when shown alone.
 * The Sample overloads fill a built dialog through its own properties and methods, and the type
 * argument of Add picks the overload.
 */
using Vantor.Util;

namespace Halvik;

public static class DialogsFeature
{
    public static void Register()
    {
        ScreenTemplates.Add("CloudSavingDialog", StartDialog.BuildCloudSaving);
        ScreenTemplates.Add<ConfirmDialog>("ConfirmDialog", ConfirmDialog.Build, Sample);
        // These numbers fill the meter to 3250 / 5000 = .65.
        ScreenTemplates.Add<CurrencyInfoDialog>("CurrencyInfo", CurrencyInfoDialog.Build, static info => info.Show(3250, 5000, 6000, 42));
        ScreenTemplates.Add(KeepHotspotDialog.Template, KeepHotspotDialog.Build);
        ScreenTemplates.Add<LureWonDialog>("LureWonDialog", LureWonDialog.Build, Sample);
        ScreenTemplates.Add("NotEnoughBasicDialog", ShopOfferDialogs.BuildNotEnoughBasic);
        ScreenTemplates.Add("NotEnoughPremiumDialog", ShopOfferDialogs.BuildNotEnoughPremium);
        ScreenTemplates.Add<SignInErrorDialog>("SignBackInDialog", SignInErrorDialog.Build, Sample);
        // Buttons keeps the order of the array, not that on the screen, so index 0 is the "Buy"
        // button, whose label gives way to the price.
        ScreenTemplates.Add<Dialog>(
            "StoreOfferDialog",
            ShopOfferDialogs.BuildStoreOffer,
            static offer => offer.Buttons[0].Label = "Free, once a day"
        );
        ScreenTemplates.Add("TutorialOrLogin", StartDialog.Build);
        ScreenTemplates.Add<WaitDialog>(WaitDialog.Template, WaitDialog.Build, Sample);
    }

    static void Sample(ConfirmDialog dialog)
    {
        dialog.CriticalMessage = "Your unsaved progress will be lost.";
        // Build leaves the message empty and therefore hidden; setting it also makes it visible.
        dialog.Message = "Are you sure you want to switch accounts?";
    }

    /// <summary>
    /// Goes through Initialize with a made-up lure, so the sample takes the same path as a real
    /// one.
    /// </summary>
    static void Sample(LureWonDialog dialog) =>
        dialog.Initialize(
            new Lure(
                new ObjectDictionary
                {
                    ["id"] = "sample",
                    ["name"] = "Slate Fin",
                    ["icon"] = "lure_SlateFin",
                    ["gameResources"] = "LureSlateFin",
                },
                0
            )
        );

    static void Sample(SignInErrorDialog dialog)
    {
        dialog.ProfileName = "Runa Halvik";
        dialog.LastSynced = new DateTime(2026, 12, 24, 18, 30, 0);
        dialog.DontLoginOptionTitle = "Continue without saving";
    }

    static void Sample(WaitDialog dialog)
    {
        dialog.TitleText = "Early Bird Cup";
        dialog.Message = "Registering entry with tournament officials...";
    }
}
