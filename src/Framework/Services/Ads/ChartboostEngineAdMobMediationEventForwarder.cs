using Vantor.Engine;

namespace Vantor.Orvane;

/// <summary>The place in the start-up order for a mediated network that needs waking. None does.</summary>
public sealed class ChartboostEngineAdMobMediationEventForwarder : Component
{
    public void DoInitialization() { }
}
