using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Decides when the game shows advertisements by itself: after a catch, and on the way back to the map. `AdManager` may still
/// refuse them when the last one was too recent.
/// </summary>
public static class AppAdManager
{
    public const string AfterCatchAdPointName = "afterCatch";
    public const string ExitFishingAdPointName = "exitFishing";
    const string CatchIntervalKey = "catchInterval";
    const int DefaultMinLevelForAds = 4;

    static int fishCaughtSinceLastAd;

    /// <summary>When the last advertisement on the way to the map was shown, in milliseconds of running time; 0 before the first.</summary>
    static long timeOfLastExitFishingAd;

    static AppAdManager() => FreshStart.Add(static () => (fishCaughtSinceLastAd, timeOfLastExitFishingAd) = (0, 0));

    public static void Initialize() => AppAdMobVideoLoader.Initialize();

    /// <summary>Whether the player is a beginner, and so sees no such advertisements.</summary>
    public static bool ShouldSkipUnrewardedAds(SaveGame saveGame) =>
        VeveduZoz.Instance.GetBoolValue("SkipUnrewardedAds", null, false)
        || saveGame.GameData.Player.Level < VeveduZoz.Instance.GetIntValue("MinLevelForAds", null, DefaultMinLevelForAds);

    /// <summary>Whether there may be an advertisement after a catch, which players who have spent much recently do not see.</summary>
    public static bool CanShowAfterCatchInterstitial(SaveGame saveGame, DateTime referenceTime) =>
        !ShouldSkipUnrewardedAds(saveGame) && !saveGame.Expirables.HasMadeRecentLargePurchase(referenceTime);

    public static bool CanShowExitFishingInterstitial(SaveGame saveGame) =>
        !ShouldSkipUnrewardedAds(saveGame) && !ShouldSkipExitFishingBecauseOfTime();

    public static bool ShouldSkipExitFishingBecauseOfTime()
    {
        var now = TimeUtil.AppRunningTime;
        return now < Delay("ExitFishingAdDelayAfterLogin")
            || (timeOfLastExitFishingAd != 0 && now - timeOfLastExitFishingAd < Delay("ExitFishingAdDelayAfterLastAd"));

        static long Delay(string minutes) => VeveduZoz.Instance.GetIntValue(minutes, null, 0) * TimeSpan.MillisecondsPerMinute;
    }

    public static void LoadAfterCatch(SaveGame saveGame, DateTime referenceTime)
    {
        if (CanShowAfterCatchInterstitial(saveGame, referenceTime))
            AdManager.Instance.EnsureInterstitialLoading(AfterCatchAdPointName);
    }

    /// <summary>
    /// Shows an advertisement after a catch. `onComplete` runs once; when this returns true that may be later, after the close.
    /// </summary>
    public static bool ShowAfterCatch(SaveGame saveGame, DateTime referenceTime, Action onComplete)
    {
        IssueManager.StartTrackingIssue(IssueManager.IssueType.Ads);
        Note($"Checking to see if ad should show after catch. Fish caught since last ad: {++fishCaughtSinceLastAd}");
        if (CanShowAfterCatchInterstitial(saveGame, referenceTime))
        {
            Note("Eligible for showing ad after catch");
            if (fishCaughtSinceLastAd >= AdManager.GetConfigForAdPoint(AfterCatchAdPointName).Get(CatchIntervalKey, 1))
            {
                Note("Showing ad after catch.");
                fishCaughtSinceLastAd = 0;
                AdManager.Instance.ShowInterstitial(AfterCatchAdPointName, onComplete);
                return true;
            }
        }
        Note("Not enough fish caught to show ad after catch.");
        onComplete();
        return false;

        static void Note(string line) => IssueManager.LogIssue(IssueManager.IssueType.Ads, line);
    }

    public static void LoadExitFishing(SaveGame saveGame)
    {
        if (CanShowExitFishingInterstitial(saveGame))
            AdManager.Instance.EnsureInterstitialLoading(ExitFishingAdPointName);
    }

    /// <summary>Shows an advertisement on the way to the map, which loads behind it.</summary>
    public static void ShowExitFishing(SaveGame saveGame)
    {
        if (!CanShowExitFishingInterstitial(saveGame))
            return;
        timeOfLastExitFishingAd = TimeUtil.AppRunningTime;
        AdManager.Instance.ShowInterstitial(ExitFishingAdPointName);
    }
}

/// <summary>The game's ad units for rewarded videos.</summary>
public static class AppAdMobVideoLoader
{
    public static AdMobVideoLoader.AdMobIdentifiers GetAdMobIds() => new("house/video", "house/test-video");

    public static void Initialize()
    {
        AdMobVideoLoader.Initialize(GetAdMobIds(), preloadAd: true);
        AdMobVideoLoader.DidStartLoadAd += static () =>
            AdMobVideoLoader.Instance!.DebugLog($"Loading Ad with ID {AdMobVideoLoader.Instance.AdUnitInUse}");
    }
}
