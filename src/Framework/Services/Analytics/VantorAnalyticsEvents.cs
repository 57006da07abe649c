/*
 * Turns happenings in the game into named events and player properties. The public methods build
 * the arguments and mostly pass them to the statically imported SetVariable, LogEvent and
 * LogTransaction of AnalyticsManager. A back end takes an event when their target bits overlap, so
 * the chosen target decides who gets it. Displayed, failed and clicked advertisements come
 * together in one LogAdInteraction, and several purchase and currency methods share LogAction. The
 * only state is the reward source that StartIncentivizedAd stores and CurrencyFromAds takes out.
 */
using System.Globalization;
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;
using static Vantor.Analytics.AnalyticsManager;
using static Vantor.Analytics.AnalyticsTarget;

namespace Vantor.Analytics;

/// <summary>The framework's catalogue of events and user properties.</summary>
public static class VantorAnalyticsEvents
{
    /// <summary>
    /// Names as callers pass them; a back end may rewrite them, as Firebase makes games_played of
    /// "Games Played". Changing a text therefore starts a different property.
    /// </summary>
    public static class Properties
    {
        public const string Level = "Level";
        public const string GamesPlayed = "Games Played";
        public const string MostRecentPurchaseDate = "Most Recent Purchase Date";
        public const string TestUser = "Test User";
        public const string CurrencySuffix = "_currency";
        public const string AppVersion = "App Version";
        public const string PurchaseCount = "Purchase Count";
    }

    /// <summary>The rewarded advertisement that is expected to pay each currency.</summary>
    static readonly Dictionary<CurrencyType, string> activeIncentivizedAdSource = [];

    /// <summary>
    /// An entry lives from StartIncentivizedAd to the next CurrencyFromAds of its type, which
    /// removes it, so a second payout without a new start reports "Unknown". A second start before
    /// the payout replaces the source.
    /// </summary>
    static VantorAnalyticsEvents() => FreshStart.Add(activeIncentivizedAdSource.Clear);

    /// <summary>
    /// The null check comes first, so without a native bridge the device is not asked and counts as
    /// "Production".
    /// </summary>
    public static string ProductionOrTest() => NativeBridge.Instance != null && TestDevice.IsTestDevice() ? "Test" : "Production";

    // User properties

    public static void SetLevel(int level) => SetVariable(Properties.Level, level.ToStringInvariant());

    public static void SetGamesPlayed(int games) => SetVariable(Properties.GamesPlayed, games.ToStringInvariant());

    public static void SetMostRecentPurchaseDate(string date) => SetVariable(Properties.MostRecentPurchaseDate, date);

    /// <summary>
    /// False passes null, which clears the property instead of storing the text "false".
    /// </summary>
    public static void SetTestUser(bool isTestUser) => SetVariable(Properties.TestUser, isTestUser ? "true" : null);

    /// <summary>
    /// The whole name is in lower case: a type called Gems would give gems_currency.
    /// </summary>
    public static void SetCurrency(CurrencyType type, int amount) =>
        SetVariable(type.ToString().ToLowerInvariant() + Properties.CurrencySuffix, amount.ToStringInvariant());

    public static void SetAppVersion(string version) => SetVariable(Properties.AppVersion, version);

    public static void SetVerifiedPurchaseCount(int count) => SetVariable(Properties.PurchaseCount, count.ToStringInvariant());

    // Launch, support and prompts

    public static void AppLaunchStarted() => LogEvent(Firebase, "App Launch Started");

    public static void LoadingScreenShown() => LogEvent(Firebase, "Loading Screen Shown");

    public static void AppSuccessfullyLaunched() => LogEvent(Firebase, "App Successfully Launched");

    public static void SupportPrivacyPolicyClicked() => LogEvent(Firebase, "Privacy Policy Clicked");

    public static void SupportRequestCancelledInProgress() => LogEvent(Firebase, "Support Request Cancelled In Progress");

    public static void SupportRequestSent() => LogEvent(Firebase, "Support Request Sent");

    public static void RatingsPromptShown(bool useStoreKit) => LogEvent(Firebase, "Ratings Prompt Shown", ("useStorekit", useStoreKit));

    public static void RatingsPromptResponse(string rate) => LogEvent(Firebase, "Ratings Prompt Result", ("rate", rate));

    public static void NewUpdatePromptShown(bool force, string newVersion) =>
        LogEvent(Firebase, "New Update Prompt Shown", ("force", force), ("newVersion", newVersion));

    public static void UpdateFeedbackPromptShown(string versionNumber) =>
        LogEvent(Firebase, "Update Feedback Prompt Shown", ("versionNumber", versionNumber));

    /// <summary>
    /// Logs the answer to the update prompt. The numbers are the same for both prompts: Update 0, Later 1, Support 2, Dismiss
    /// 3.
    /// </summary>
    public static void NewUpdatePromptResponse(int result) =>
        LogEvent(
            Firebase,
            "New Update Prompt Result",
            (
                "result",
                result switch
                {
                    0 => "update",
                    1 => "later",
                    3 => "dismiss",
                    _ => "unknown",
                }
            )
        );

    /// <summary>
    /// Of the shared numbers only 2 and 3 have a text here, so 0 and 1 also give "unknown".
    /// </summary>
    public static void UpdateFeedbackPromptResponse(int result) =>
        LogEvent(
            Firebase,
            "Update Feedback Prompt Result",
            (
                "result",
                result switch
                {
                    2 => "support",
                    3 => "dismiss",
                    _ => "unknown",
                }
            )
        );

    /// <summary>
    /// Both events carry only the Facebook bit, 4, which overlaps neither Engine 1, Firebase 8 nor
    /// Console 17. ToFacebook leaves the parameter out when the value is null but still makes the
    /// event; an empty raw text skips the second event altogether.
    /// </summary>
    public static void SetReferrer(string formatted, string raw)
    {
        LogEvent(EventParameters.ToFacebook("Set Referrer", "value", formatted));
        if (raw != "")
            LogEvent(EventParameters.ToFacebook("Set Full Referrer", "value", raw));
    }

    // Purchases

    public static void InAppPurchaseStarted(string productID) => LogAction(GoogleFacebook, "In App Purchase Started", productID, null);

    public static void InAppPurchaseCompleted(Product product, PurchaseReceipt? receipt)
    {
        LogTransaction(product, receipt);
        // Year, English month name and day by the game's clock; the invariant culture keeps the
        // text independent of the device's language.
        SetMostRecentPurchaseDate(GameTime.Now.ToString("yyyy MMMM dd", CultureInfo.InvariantCulture));
    }

    public static void StoreItemPurchased(IStoreItem storeItem, int quantity)
    {
        // The quantity becomes GoogleAmount, which the console back end writes as its steps. The
        // item itself is the value, because GetFormattedParameters lets a back end replace an
        // IItem with its own form of id.
        var purchase = new EventParameters(All, "Store Item Purchased", quantity, new() { ["storeItemID"] = storeItem });
        // Without a virtual currency the event has no price and "af_spent_credits" is not sent.
        // With one, AppsFlyer is a target of both events, since All includes its bit.
        if (storeItem.VirtualCurrency?.ToString() is { } currency)
        {
            (purchase["currency"], purchase["price"]) = (currency, storeItem.Price);
            LogEvent(
                AppsFlyer,
                "af_spent_credits",
                ("af_content_type", storeItem.Tags.FirstOrDefault()),
                ("af_content_id", storeItem.ID),
                ("af_price", storeItem.Price),
                ("af_virtual_currency_name", currency)
            );
        }
        LogEvent(purchase);
    }

    // Advertisements

    public static void AdRequested(string typeName)
    {
        // The type goes to Firebase alone; the engine's event has no parameters.
        LogEvent(EngineFacebook, "Ad Requested");
        LogEvent(Firebase, "Ad Requested", ("Event Type", typeName));
    }

    /// <summary>
    /// The type is part of the event's name, and a null message leaves the "error" parameter out.
    /// </summary>
    public static void AdRequestFailed(string typeName, string? errorMessage) =>
        LogEvent(EventParameters.ToFacebook($"Ad Misc Fail - {typeName}", "error", errorMessage));

    public static void AdRequestError(string typeName, string? errorMessage) =>
        LogEvent(EventParameters.ToFacebook($"Ad Addl Error - {typeName}", "error", errorMessage));

    public static void AdFilled(string typeName) => LogEvent(Firebase, "Ad Filled", ("adTypeName", typeName));

    public static void AdNotFilled(string typeName, string? errorMessage)
    {
        LogEvent(Firebase, "Ad Not Filled", ("adTypeName", typeName));
        LogEvent(EventParameters.ToFacebook($"Ad Not Filled - {typeName}", "error", errorMessage));
    }

    public static void AdDisplayed(AdPoint adPoint, AnalyticsAdCategory category) => LogFillRate(adPoint, category, success: true);

    public static void AdNotDisplayed(AdPoint adPoint, AnalyticsAdCategory category) => LogFillRate(adPoint, category, success: false);

    public static void AdClicked(AdPoint adPoint, AnalyticsAdCategory category) => LogAdInteraction("Clicked", adPoint, category);

    static void LogFillRate(AdPoint adPoint, AnalyticsAdCategory category, bool success) =>
        LogAdInteraction(success ? "Displayed" : "Not Displayed", adPoint, category);

    /// <summary>
    /// Reads the ad point for the full overload. Only an InterstitialAdPoint with Incentivized set
    /// counts as incentivized.
    /// </summary>
    static void LogAdInteraction(string interactionType, AdPoint adPoint, AnalyticsAdCategory category) =>
        LogAdInteraction(
            interactionType,
            banner: adPoint is BannerAdPoint,
            incentivized: adPoint is InterstitialAdPoint { Incentivized: true },
            adPoint.AdContentID,
            adPoint.AdContentName,
            adPoint.AdPointName,
            adPoint.AdType,
            adPoint.AdNetwork,
            category
        );

    /// <summary>
    /// Serves callers without an ad point, so the category alone tells banner and incentivized.
    /// Content id 0 and a null name mean that "adContentID" is left out and the network name is the
    /// type alone.
    /// </summary>
    public static void AdDisplayed(string? adPointName, string? typeName, string? adNetwork, AnalyticsAdCategory category) =>
        LogAdInteraction(
            "Displayed",
            category == AnalyticsAdCategory.Banner,
            category == AnalyticsAdCategory.Incentivized,
            0,
            null,
            adPointName,
            typeName,
            adNetwork,
            category
        );

    /// <summary>Logs what became of an advertisement: "Displayed", "Not Displayed" or "Clicked".</summary>
    public static void LogAdInteraction(
        string interactionType,
        bool banner,
        bool incentivized,
        int contentID,
        string? contentName,
        string? adPointName,
        string? typeName,
        string? mediatedNetwork,
        AnalyticsAdCategory category
    )
    {
        // The target, 13, shares bit 1 with the console's 17, so the console back end is offered
        // this event as well and counts it if the settings list its name. The incentivized flag is
        // stored as the text "True" or "False".
        var interaction = new EventParameters(EngineFacebookFirebase, $"Ad {interactionType}")
        {
            ["adDisplayType"] = banner ? "Banner" : "Interstitial",
            ["adPointName"] = adPointName,
            ["adTypeName"] = typeName,
            ["adIsIncentivized"] = incentivized.ToString(),
        };
        if (contentID > 0)
            interaction["adContentID"] = contentID;
        LogEvent(interaction);
        // "Not Displayed" has no AppsFlyer event. Type X with content Y gives the network name
        // X:Y, or X alone when the content name is empty.
        if (interactionType is "Clicked" or "Displayed")
            LogEvent(
                AppsFlyer,
                interactionType == "Clicked" ? "af_ad_click" : "af_ad_view",
                ("af_ad_revenue_network_name", string.IsNullOrEmpty(contentName) ? typeName : $"{typeName}:{contentName}"),
                ("af_ad_revenue_ad_type", category.ToString()),
                ("af_ad_revenue_mediated_network_name", mediatedNetwork),
                ("af_ad_revenue_placement_id", adPointName)
            );
        // An undefined category would print as a bare number, as in "99 Ad Clicked", so it is left
        // out. The target is 17, so the engine's back end takes this second event too, while
        // Firebase with 8 does not.
        if (Enum.IsDefined(category))
            LogEvent(AnalyticsTarget.Console, $"{category} Ad {interactionType}");
    }

    /// <summary>Notes the source of a reward, which the next payout of that currency names. This sends no event.</summary>
    public static void StartIncentivizedAd(CurrencyType type, string source) => activeIncentivizedAdSource[type] = source;

    // Currencies and rewards

    public static void CurrencyFromAds(CurrencyType type, int amount) =>
        LogEvent(
            All,
            $"{type} Currency from Ads",
            amount,
            ("label", ProductionOrTest()),
            ("adTypeName", activeIncentivizedAdSource.Remove(type, out var source) ? source : "Unknown"),
            ("amount", amount)
        );

    public static void CurrencyGained(CurrencyType type, string source, Currency.CurrencySourceType sourceType, int amount)
    {
        // The wording completes the event's name: Purchased with a type called Gems gives "Gems
        // Currency Purchased", with the source as its action. Other source types give null and
        // send nothing.
        var how = sourceType switch
        {
            Currency.CurrencySourceType.Purchased => "Purchased",
            Currency.CurrencySourceType.Withdrawn => "from Trust",
            Currency.CurrencySourceType.EarnedFromPromoCode => "from Promo",
            Currency.CurrencySourceType.EarnedInGame => "Earned",
            _ => null,
        };
        if (how != null)
            LogAction(All, $"{type} Currency {how}", source, amount);
    }

    public static void CurrencySpent(CurrencyType type, string source, int amount) =>
        LogAction(All, $"{type} Currency Spent", source, amount);

    /// <summary>
    /// The 1 is passed as the amount, one code for each call, and not as a named parameter.
    /// </summary>
    public static void PromoCodeRedeemed(TransactionData transaction, string category) =>
        LogEvent(GoogleFacebook, "Code Redeemed", 1, ("code", transaction.Identifier), ("category", category));

    public static void UnlockedAchievement(string achievementID)
    {
        LogEvent(AppsFlyer, "af_achievement_unlocked", ("af_achievement_id", achievementID));
        LogEvent(Firebase, "unlock_achievement", ("achievement_id", achievementID));
        // This goes straight into the diary, so it is added whatever instance AnalyticsManager
        // holds, and without a user id.
        EngineAnalyticsAdapter.AchievementUnlocked(achievementID);
    }

    /// <summary>
    /// A null amount leaves GoogleAmount at 0 and the "amount" parameter out, while an amount of 0
    /// is still sent as a parameter. The console back end counts either as one step. An empty
    /// action is left out, but the label is set in each case.
    /// </summary>
    static void LogAction(AnalyticsTarget target, string eventName, string? action, long? amount)
    {
        var logged = new EventParameters(target, eventName, amount, []);
        if (!string.IsNullOrEmpty(action))
            logged["action"] = action;
        logged["label"] = ProductionOrTest();
        if (amount != null)
            logged["amount"] = amount;
        LogEvent(logged);
    }
}
