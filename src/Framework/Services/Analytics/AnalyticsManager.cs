/*
 * Passes events, screens, variables and transactions on to one shared back end. The first use
 * without one creates a `FastStartAnalytics`, whose queue is sent again once another back end is
 * set. The `LogEvent` overloads with a name build an `EventParameters` and end in the same
 * forwarding call. One lock guards creation and replacement.
 */
using System.Diagnostics.CodeAnalysis;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>The one door for analytics. What comes before the back ends are installed waits and is replayed in order. Any thread.</summary>
public static class AnalyticsManager
{
    public const string AnalyticsManagerInitializedNotification = "AnalyticsInitialized";

    static readonly Lock AnalyticsLock = new();
    /// <summary>
    /// Volatile because `GetState` reads it without the lock.
    /// </summary>
    static volatile IAnalytics? instance;

    static AnalyticsManager() => FreshStart.Add(static () => instance = null);

    /// <summary>The back ends. Once one is set that is not replaceable, it stays.</summary>
    [AllowNull]
    public static IAnalytics AnalyticsInstance
    {
        get
        {
            // Without the lock, two first callers could each create a queue, and the events in one
            // of them would be lost.
            lock (AnalyticsLock)
                return instance ??= new FastStartAnalytics();
        }
        set
        {
            lock (AnalyticsLock)
            {
                // A back end that is not replaceable ends the call here, so no notification is
                // posted either.
                if (instance is not (null or ReplaceableAnalytics))
                    return;
                var queue = instance as FastStartAnalytics;
                // The resend is given no target, so the new back end is put in place first. The
                // same thread may enter this lock again, so using `AnalyticsInstance` during the
                // resend does not deadlock.
                instance = value;
                queue?.ResendQueuedEvent();
            }
            // Posted after the lock is released, so observers don't run while other threads wait
            // for it.
            NotificationCenter.DefaultCenter.PostNotification(AnalyticsManagerInitializedNotification, typeof(AnalyticsManager));
        }
    }

    /// <summary>
    /// Reads the field directly, so asking for the state does not create a back end.
    /// </summary>
    public static AnalyticsState GetState() => instance?.GetState() ?? AnalyticsState.Uninitialized;

    public static void SetCurrentScreen(string screenName) => AnalyticsInstance.SetCurrentScreen(screenName);

    public static void LogEvent(EventParameters parameters) => AnalyticsInstance.LogEvent(parameters);

    public static void SetVariable(string variable, string? value) => AnalyticsInstance.SetVariable(variable, value);

    public static void LogTransaction(Product product, PurchaseReceipt? receipt) => AnalyticsInstance.LogTransaction(product, receipt);

    /// <summary>Logs an event; each line of an event catalogue calls this.</summary>
    public static void LogEvent(
        AnalyticsTarget target,
        string name,
        long amount,
        params ReadOnlySpan<(string Key, object? Value)> parameters
    )
    {
        // The amount travels in its own property, not among the parameters; the overload without
        // an amount passes 0.
        var logged = new EventParameters(target, name) { GoogleAmount = amount };
        foreach (var (key, value) in parameters)
            logged.Add(key, value);
        LogEvent(logged);
    }

    public static void LogEvent(AnalyticsTarget target, string name, params ReadOnlySpan<(string Key, object? Value)> parameters) =>
        LogEvent(target, name, 0, parameters);

    /// <summary>Tells that a purchase was verified, which the save's ledger notes.</summary>
    public static void LogVerifiedTransaction(Product product, PurchaseReceipt receipt)
    {
        // `AppsFlyerAnalytics` calls this from its `LogTransaction` when there is a receipt. The
        // back end is told on the calling thread, while the notification goes to the main thread.
        AnalyticsInstance.LogVerifiedTransaction(product, receipt);
        NotificationCenter.DefaultCenter.PostNotificationOnMainThread(
            MergedTransactionDataBase.TransactionVerifiedNotification,
            typeof(AnalyticsManager),
            new()
            {
                [MergedTransactionDataBase.TransactionIDKey] = receipt.TransactionID,
                [MergedTransactionDataBase.TransactionDateKey] = receipt.PurchaseDate,
            }
        );
    }
}
