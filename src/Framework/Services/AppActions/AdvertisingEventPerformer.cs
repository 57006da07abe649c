using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// <summary>Lets a button run an app action.</summary>
public sealed class AdvertisingEventPerformer : Component
{
    /// <summary>What is reported as the source of the actions; null for this component.</summary>
    public EngineObject? EventSource { get; set; }
    public string? DefaultAction { get; set; }

    public void PerformAction(string? action) => AdvertisingEvents.Instance.ActivateAdvertisingAction(EventSource ?? this, action);

    public void PerformDefaultAction() => PerformAction(DefaultAction);
}
