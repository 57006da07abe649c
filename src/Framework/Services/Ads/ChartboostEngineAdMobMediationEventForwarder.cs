using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>Keeps a place in the order of the start for an advertising network that must be started there. At present none must.</summary>
public sealed class ChartboostEngineAdMobMediationEventForwarder : Component
{
    public void DoInitialization() { }
}
