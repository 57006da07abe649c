using Vantor.Orvane;

namespace Halvik.Desktop;

/// Stands in for the advertisers: every video is over at once, and how it went was chosen when the game was started.
public sealed class LocalAds(IncentivizedAdResult result) : IAdNetwork
{
    public static IncentivizedAdResult Parse(string text) => text switch
    {
        "ok" => IncentivizedAdResult.Completed,
        "nofill" => IncentivizedAdResult.ContentUnavailable,
        "cancel" => IncentivizedAdResult.Canceled,
        _ => throw new FormatException(),
    };

    public void ShowVideo(string adPoint, Action<IncentivizedAdResult> finished) => finished(result);
    public void ShowInterstitial(string adPoint, Action closed) => closed();
}
