using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>A source of advertisements.</summary>
public interface IAdNetwork
{
    /// <summary>The rewarded video, of which there is one for the whole game. Its events tell of every use, whoever started it.</summary>
    IFullScreenAd RewardedVideo { get; }

    /// <summary>How long there will be no rewarded video, because the player has seen all of them; zero otherwise.</summary>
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

    /// <summary>The name of the network that delivered it, for analytics.</summary>
    string NetworkName { get; }

    void Load(AdRequestBuilder request, string adUnit);
    void Show();
}

/// <summary>What a network pays on top of the game's own reward.</summary>
public sealed record AdReward(string Type, double Amount);

/// <summary>The sources of advertisements and offers, which the program chooses once. Without them there are none.</summary>
public static class AdDoors
{
    static AdDoors() => FreshStart.Add(static () => (Network, OfferWall, TestDeviceIDs) = (null, null, []));

    /// <summary>Devices to which a network sends test interstitials only.</summary>
    public static IReadOnlyList<string> TestDeviceIDs { get; set; } = [];
    public static IAdNetwork? Network { get; set; }
    public static Vantor.Util.IOfferWall? OfferWall { get; set; }
}
