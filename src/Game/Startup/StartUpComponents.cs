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

/// Lets a game that hears no time from anywhere go by the device's clock: without any server time game rules live in 1970.
public sealed class DeviceClockFallback : Component
{
    const float TimeServerPatience = 5;

    public void DoInitialization()
    {
        var nobodyToAsk =
            TimeManager.TimeServers.Count == 0 || Network.Condition == NetworkCondition.Down || App.Reachability == Reachability.None;
        if (nobodyToAsk)
            TimeManager.Instance.TrustDeviceClock();
        else
            ThreadingUtil.Instance.RunLater(TimeManager.Instance.TrustDeviceClock, TimeServerPatience);
    }
}
