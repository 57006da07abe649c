using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

/// When the game shows advertisements that nobody asked for.
public static class AppAdManager
{
    const string AfterCatchAdPointName = "afterCatch";
    const int DefaultMinLevelForAds = 4;

    static int fishCaughtSinceLastAd;

    static AppAdManager() => FreshStart.Add(static () => fishCaughtSinceLastAd = 0);

    /// Catches from one to the next.
    public static int CatchInterval { get; set; } = 1;

    /// Beginners see none, nor does anybody who has spent much lately.
    public static bool CanShowAfterCatchInterstitial(SaveGame saveGame, DateTime referenceTime) =>
        !VeveduZoz.Instance.GetBoolValue("SkipUnrewardedAds", null, false)
        && saveGame.GameData.Player.Level >= VeveduZoz.Instance.GetIntValue("MinLevelForAds", null, DefaultMinLevelForAds)
        && !saveGame.Expirables.HasMadeRecentLargePurchase(referenceTime);

    /// The game goes on with `onComplete`: at once, or when the advertisement is closed; then the answer is true.
    public static bool ShowAfterCatch(LakeController lake, Action onComplete)
    {
        IssueManager.StartTrackingIssue(IssueManager.IssueType.Ads);
        fishCaughtSinceLastAd++;
        IssueManager.LogIssue(
            IssueManager.IssueType.Ads,
            $"Checking to see if ad should show after catch. Fish caught since last ad: {fishCaughtSinceLastAd}"
        );
        if (
            AdDoors.Network is { } network
            && fishCaughtSinceLastAd >= CatchInterval
            && CanShowAfterCatchInterstitial(lake.SaveGame, lake.Game.ReferenceTime)
        )
        {
            IssueManager.LogIssue(IssueManager.IssueType.Ads, "Showing ad after catch.");
            fishCaughtSinceLastAd = 0;
            network.ShowInterstitial(AfterCatchAdPointName, () => ThreadingUtil.Instance.RunOnEngineMainThread(onComplete));
            return true;
        }
        IssueManager.LogIssue(IssueManager.IssueType.Ads, "Not enough fish caught to show ad after catch.");
        onComplete();
        return false;
    }
}
