using Vantor.Config;
using Vantor.Orvane;

namespace Vantor.Analytics;

/// <summary>
/// A back end that takes the events with one of its target bits, rewrites them for its service and puts them into the diary.
/// </summary>
public abstract class DiaryAnalytics(string service, AnalyticsTarget bits) : IAnalytics
{
    public virtual bool IsTransactionVerifier => false;

    /// <summary>The id that the service has for the player; it stands in each of its lines.</summary>
    protected string? UserID { get; set; }

    protected static ulong BackendUserID => RequestParameters.Instance.UserID;

    public AnalyticsState GetState() => AnalyticsState.Running;

    public virtual void SetCurrentScreen(string screenName) { }

    public virtual void SetVariable(string variable, string? value) { }

    public virtual void LogTransaction(Product product, PurchaseReceipt? receipt) { }

    public virtual void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) { }

    public void LogEvent(EventParameters parameters)
    {
        if ((parameters.Target & bits) != 0)
            Send(parameters);
    }

    protected virtual void Send(EventParameters parameters)
    {
        var values = new (string, object?)[parameters.Parameters?.Count ?? 0];
        var at = 0;
        foreach (var (key, value) in parameters.GetFormattedParameters(FormatItem, nullAsString: false) ?? [])
            values[at++] = (FormatName(key), FormatValue(value));
        Write(DiaryEntryKind.Event, FormatName(parameters.EventName), values);
    }

    protected virtual void Write(DiaryEntryKind kind, string name, params (string, object?)[] values) =>
        EventDiary.Add(service, kind, name, values, UserID);

    /// <summary>The name of an event or a parameter as the service wants it.</summary>
    protected virtual string FormatName(string name) => name;

    protected virtual object FormatItem(IItem item) => item.ID;

    protected virtual object? FormatValue(object? value) => value;
}
