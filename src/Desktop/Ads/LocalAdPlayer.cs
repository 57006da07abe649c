using System.Collections;
using Vantor;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// One full-screen advertisement of the stand-in network, plain or rewarded: loads after a moment and plays in a `FilmWindow`.
/// </summary>
sealed class LocalAdPlayer : IFullScreenAd
{
    /// <summary>How long loading takes, and the other times, in seconds.</summary>
    const float LoadTime = .3f,
        SlowLoadTime = 5;

    readonly LocalAds network;
    readonly bool isRewarded;
    bool isLoading,
        isAskedFor;

    /// <summary>Notes for testers about the request that was answered; null while nothing is loaded.</summary>
    string? loadedMarks;

    public LocalAdPlayer(LocalAds network, bool isRewarded)
    {
        (this.network, this.isRewarded) = (network, isRewarded);
        if (isRewarded)
            IncentivizedVideoLoader.OnVideoLoad += () => isAskedFor = !IsLoaded;
    }

    public event Action? Loaded;
    public event Action<string>? FailedToLoad;
    public event Action? Opening;
    public event Action<AdReward?>? Rewarded;
    public event Action? Closed;

    public bool IsLoaded => loadedMarks != null;
    public string NetworkName => "house";

    /// <summary>Loads an advertisement. A request that comes while another is under way shares its answer.</summary>
    public void Load(AdRequestBuilder request, string adUnit)
    {
        if (isLoading)
            return;
        isLoading = true;
        ThreadingUtil.Instance.RunLater(Answer(adUnit.Contains("test", StringComparison.OrdinalIgnoreCase) ? "TEST" : ""));
    }

    IEnumerator Answer(string marks)
    {
        yield return Wait.RealSeconds(LoadTime);
        yield return Wait.Until(() => network.Behavior != AdMode.Cancel);
        if (network.Behavior == AdMode.Slow && !IsLoaded)
        {
            yield return Wait.Until(() => isAskedFor || !isRewarded);
            yield return Wait.RealSeconds(SlowLoadTime);
        }
        (isLoading, isAskedFor) = (false, false);
        if (!IsLoaded && WhyNot() is { } error)
        {
            FailedToLoad?.Invoke(error);
            yield break;
        }
        loadedMarks ??= marks;
        Loaded?.Invoke();
    }

    string? WhyNot() =>
        network.Behavior == AdMode.Error ? "Internal error"
        : network.Behavior == AdMode.NoFill || (isRewarded && network.RewardedVideoPause > TimeSpan.Zero) ? "No fill"
        : null;

    public void Show()
    {
        if (loadedMarks is not { } marks)
            return;
        loadedMarks = null;
        ThreadingUtil.Instance.RunLater(() => Opening?.Invoke());
        if (network.Behavior == AdMode.Ok)
            ThreadingUtil.Instance.RunLater(EndAtOnce);
        else
            FilmWindow.Open(network.NextFilm(), isRewarded ? Reward : null, () => Closed?.Invoke(), marks);
    }

    void Reward() => Rewarded?.Invoke(null);

    void EndAtOnce()
    {
        if (isRewarded)
            Reward();
        Closed?.Invoke();
    }
}
