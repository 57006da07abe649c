using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// <summary>Lets the catalogue's rules ask about the game.</summary>
public sealed class EvaluatorVariablesInitialization : Component
{
    public void DoInitialization() => RuleVocabulary.Register();
}

/// <summary>Opens links to saves, the one that launched the game first. By then there is a save game to replace.</summary>
public sealed class RecoveryLinks : Component
{
    public void DoInitialization() => RecoveryManager.Start();
}

/// <summary>
/// Lets a game that hears no time from anywhere go by the device's clock: without any server time game rules live in 1970.
/// </summary>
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
