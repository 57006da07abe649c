namespace Vantor.Analytics;

/// <summary>Keeps the calls that come before any back end exists.</summary>
public sealed class FastStartAnalytics : ReplaceableAnalytics
{
    readonly List<Action> eventsToResubmit = [];
    readonly Lock lockObject = new();
    bool replaced;

    public override void SetCurrentScreen(string screenName) => Submit(() => AnalyticsManager.SetCurrentScreen(screenName));

    public override void LogEvent(EventParameters parameters) => Submit(() => AnalyticsManager.LogEvent(parameters));

    public override void SetVariable(string variable, string? value) => Submit(() => AnalyticsManager.SetVariable(variable, value));

    public override void LogTransaction(Product product, PurchaseReceipt? receipt) =>
        Submit(() => AnalyticsManager.LogTransaction(product, receipt));

    /// <summary>Does nothing, because `AnalyticsManager` has posted the notification already.</summary>
    public override void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) =>
        Submit(() => AnalyticsManager.AnalyticsInstance.LogVerifiedTransaction(product, receipt));

    void Submit(Action call)
    {
        lock (lockObject)
        {
            if (!replaced)
            {
                eventsToResubmit.Add(call);
                return;
            }
        }
        // The back ends came while this call was on its way, so it goes to them.
        call();
    }

    internal void ResendQueuedEvent()
    {
        lock (lockObject)
        {
            replaced = true;
            eventsToResubmit.ForEach(static call => call());
            eventsToResubmit.Clear();
        }
    }
}
