using Vantor.Orvane;
using Vantor.Util;

/// A video that the player watches for a reward. The answer comes on the main thread, never inside the call.
public sealed class AppIncentivizedVideoLoader(string adPointName, Action<IncentivizedAdResult> callback)
{
    public bool Loading { get; private set; }

    /// One at a time.
    public void LoadVideo()
    {
        if (Loading)
            return;
        Loading = true;
        if (AdDoors.Network is { } network)
            network.ShowVideo(adPointName, Finish);
        else
            Finish(IncentivizedAdResult.ContentUnavailable);
    }

    void Finish(IncentivizedAdResult result) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            if (!Loading)
                return;
            Loading = false;
            callback(result);
        });
}
