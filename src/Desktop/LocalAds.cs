using Vantor.Orvane;

namespace Halvik.Desktop;

/// Stands in for the advertisers: every video is over at once, and how it went was chosen when the game was started.
public sealed class LocalAds(IncentivizedAdResult result) : IAdNetwork
{
    static readonly Option<IncentivizedAdResult> Answer = new(
        "--ads",
        "ok|nofill|cancel",
        "how advertisements end",
        Parse,
        IncentivizedAdResult.Completed
    );
    public static readonly StandIn StandIn = new(static options => AdDoors.Network = new LocalAds(options.Get(Answer)), Answer);

    static IncentivizedAdResult Parse(string text) =>
        text switch
        {
            "ok" => IncentivizedAdResult.Completed,
            "nofill" => IncentivizedAdResult.ContentUnavailable,
            "cancel" => IncentivizedAdResult.Canceled,
            _ => throw new FormatException(),
        };

    public void ShowVideo(string adPoint, Action<IncentivizedAdResult> finished) => finished(result);

    public void ShowInterstitial(string adPoint, Action closed) => closed();
}
