using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>Whoever has advertisements to show.</summary>
public interface IAdNetwork
{
    /// <summary>There is one for the whole game: everybody who listens hears what the others do with it.</summary>
    IFullScreenAd RewardedVideo { get; }

    /// <summary>How long no rewarded video will come, because the player has seen all of them; zero otherwise.</summary>
    TimeSpan RewardedVideoPause { get; }

    IFullScreenAd CreateInterstitial();
}

/// <summary>
/// Holds one advertisement at a time. Events come on the main thread, never inside the call that causes them.
/// Every load ends in `Loaded` or `FailedToLoad`; a show is `Opening`, perhaps `Rewarded`, and always `Closed`.
/// </summary>
public interface IFullScreenAd
{
    event Action? Loaded;
    event Action<string>? FailedToLoad;
    event Action? Opening;
    event Action<AdReward?>? Rewarded;
    event Action? Closed;

    bool IsLoaded { get; }

    /// <summary>Who delivered it, for analytics.</summary>
    string NetworkName { get; }

    void Load(AdRequestBuilder request, string adUnit);
    void Show();
}

/// <summary>What a network pays on top of the game's own reward.</summary>
public sealed record AdReward(string Type, double Amount);

/// <summary>The program chooses once who fills the game's advertisements and offers. Without anybody there are none.</summary>
public static class AdDoors
{
    static AdDoors() => FreshStart.Add(static () => (Network, OfferWall, TestDeviceIDs) = (null, null, []));

    /// <summary>Devices to which a network sends test interstitials only.</summary>
    public static IReadOnlyList<string> TestDeviceIDs { get; set; } = [];
    public static IAdNetwork? Network { get; set; }
    public static Vantor.Util.IOfferWall? OfferWall { get; set; }
}
