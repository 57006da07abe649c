using System.Collections;
using Vantor.Config;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>The back ends that an event is meant for. No back end takes the bits 2 and 4.</summary>
[Flags]
public enum AnalyticsTarget
{
    None = 0,
    Engine = 1,
    Facebook = 4,
    EngineFacebook = 5,
    GoogleFacebook = 6,
    Firebase = 8,
    EngineFirebase = 9,
    FacebookFirebase = 12,
    EngineFacebookFirebase = 13,
    AppsFlyer = 16,

    /// <summary>
    /// The console has no bit of its own. It gets the events for `Engine` or `AppsFlyer`, and they get those for the console.
    /// </summary>
    Console = 17,
    EngineFacebookAppsFlyer = 21,
    FacebookFirebaseConsole = 29,
    All = 255,
}

/// <summary>One event, as the catalogues write it. Each back end rewrites names and values for its service.</summary>
public sealed class EventParameters(AnalyticsTarget target, string eventName, long? amount, ObjectDictionary? parameters)
    : IEnumerable<KeyValuePair<string, object?>>
{
    public EventParameters(AnalyticsTarget target, string eventName)
        : this(target, eventName, null, []) { }

    public string EventName { get; set; } = eventName;

    /// <summary>A count or an amount of currency.</summary>
    public long GoogleAmount { get; set; } = amount ?? 0;
    public ObjectDictionary? Parameters { get; set; } = parameters;
    public AnalyticsTarget Target { get; set; } = target;

    public object? this[string key]
    {
        get => Parameters?.GetValueOrDefault(key);
        set => (Parameters ??= [])[key] = value;
    }

    public static EventParameters ToFirebase(string eventName, ObjectDictionary? parameters = null) =>
        new(AnalyticsTarget.Firebase, eventName, null, parameters);

    public static EventParameters ToAppsFlyer(string eventName, ObjectDictionary? parameters) =>
        new(AnalyticsTarget.AppsFlyer, eventName, null, parameters);

    public static EventParameters ToFacebook(string eventName, string? parameterName, object? parameterValue)
    {
        var made = new EventParameters(AnalyticsTarget.Facebook, eventName);
        if (!string.IsNullOrEmpty(parameterName) && parameterValue != null)
            made[parameterName] = parameterValue;
        return made;
    }

    public void Add(string key, object? value) => (Parameters ??= []).Add(key, value);

    /// <summary>The parameters with catalogue items replaced. The dictionary is copied only when something changes.</summary>
    public ObjectDictionary? GetFormattedParameters(Func<IItem, object> itemFormatter, bool nullAsString)
    {
        if (Parameters == null)
            return null;
        ObjectDictionary? copy = null;
        foreach (var (key, value) in Parameters)
            if (value is IItem || (value == null && nullAsString))
                (copy ??= new(Parameters))[key] = value is IItem item ? itemFormatter(item) : "null";
        return copy ?? Parameters;
    }

    public IEnumerator<KeyValuePair<string, object?>> GetEnumerator() => (Parameters ?? []).GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}
