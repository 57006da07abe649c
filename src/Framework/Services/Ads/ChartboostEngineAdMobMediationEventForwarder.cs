using Vantor.Engine;

namespace Vantor.Orvane;

/// The place in the start-up order for a mediated network that needs waking. None does.
public sealed class ChartboostEngineAdMobMediationEventForwarder : Component
{
    public void DoInitialization() { }
}
