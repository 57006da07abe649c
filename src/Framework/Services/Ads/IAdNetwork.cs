using Vantor.Engine;

namespace Vantor.Orvane;

/// Whoever has advertisements to show.
public interface IAdNetwork
{
    /// There is one for the whole game: everybody who listens hears what the others do with it.
    IFullScreenAd RewardedVideo { get; }

    /// How long no rewarded video will come, because the player has seen all of them; zero otherwise.
    TimeSpan RewardedVideoPause { get; }

    IFullScreenAd CreateInterstitial();
}

/// Holds one advertisement at a time. Events come on the main thread, never inside the call that causes them.
/// Every load ends in `Loaded` or `FailedToLoad`; a show is `Opening`, perhaps `Rewarded`, and always `Closed`.
public interface IFullScreenAd
{
    event Action? Loaded;
    event Action<string>? FailedToLoad;
    event Action? Opening;
    event Action<AdReward?>? Rewarded;
    event Action? Closed;

    bool IsLoaded { get; }

    /// Who delivered it, for analytics.
    string NetworkName { get; }

    void Load(AdRequestBuilder request, string adUnit);
    void Show();
}

/// What a network pays on top of the game's own reward.
public sealed record AdReward(string Type, double Amount);

/// The program chooses once who fills the game's advertisements and offers. Without anybody there are none.
public static class AdDoors
{
    static AdDoors() => FreshStart.Add(static () => (Network, OfferWall, TestDeviceIDs) = (null, null, []));

    /// Devices to which a network sends test interstitials only.
    public static IReadOnlyList<string> TestDeviceIDs { get; set; } = [];
    public static IAdNetwork? Network { get; set; }
    public static Vantor.Util.IOfferWall? OfferWall { get; set; }
}
