using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// <summary>Lets a button run an app action.</summary>
public sealed class AdvertisingEventPerformer : Component
{
    /// <summary>Reported as the source of the actions; this component when it is not set.</summary>
    public EngineObject? EventSource { get; set; }
    public string? DefaultAction { get; set; }

    public void PerformAction(string? action) => AdvertisingEvents.Instance.ActivateAdvertisingAction(EventSource ?? this, action);

    public void PerformDefaultAction() => PerformAction(DefaultAction);
}
