using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Registers what the catalogue's rules can ask about the game.</summary>
public sealed class EvaluatorVariablesInitialization : Component
{
    public void DoInitialization() => RuleVocabulary.Register();
}

/// <summary>Opens links to saves, first the one that launched the game. There is a save game to replace by then.</summary>
public sealed class RecoveryLinks : Component
{
    public void DoInitialization() => RecoveryManager.Start();
}

/// <summary>Lets the game go by the device's clock when no server tells the time, as game rules would be in 1970 otherwise.</summary>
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
