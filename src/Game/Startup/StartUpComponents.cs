using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// Lets the catalogue's rules ask about the game.
public sealed class EvaluatorVariablesInitialization : Component
{
    public void DoInitialization() => RuleVocabulary.Register();
}

/// Opens links to saves, the one that launched the game first. By then there is a save game to replace.
public sealed class RecoveryLinks : Component
{
    public void DoInitialization() => RecoveryManager.Start();
}

/// The way to the game's backend. While there is none, the device's clock stands in for the time that it would bring:
/// without any server time game rules live in 1970.
public sealed class OrvaneBehaviour : Component
{
    const float TimeServerPatience = 5;

    public void DoInitialization()
    {
        Unbuilt.Call("Orvane.Initialize");

        AnalyticsManager.AnalyticsInstance = new CompoundAnalytics();

        var nobodyToAsk = TimeManager.TimeServers.Count == 0 || ApplicationUtils.InternetReachability == Reachability.None;
        if (nobodyToAsk)
            TrustDeviceClock();
        else
            ThreadingUtil.Instance.RunLater(TrustDeviceClock, TimeServerPatience);
    }

    static void TrustDeviceClock()
    {
        if (!TimeUtil.HasServerTime)
            TimeManager.Instance.SetReceivedTimestampFromServer(
                TimeManager.CurrentTimeMillis(),
                TimeManager.GetElapsedRealtime(),
                TimeManager.FavoredTimestampSource
            );
    }
}
