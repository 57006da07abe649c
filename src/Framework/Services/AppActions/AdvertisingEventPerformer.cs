using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// Lets a button run an app action.
public sealed class AdvertisingEventPerformer : Component
{
    /// Reported as the source of the actions; this component when it is not set.
    public EngineObject? EventSource { get; set; }
    public string? DefaultAction { get; set; }

    public void PerformAction(string? action) => AdvertisingEvents.Instance.ActivateAdvertisingAction(EventSource ?? this, action);

    public void PerformDefaultAction() => PerformAction(DefaultAction);
}
