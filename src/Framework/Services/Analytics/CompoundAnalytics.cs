/*
 * Fans each analytics call out to a fixed array of back ends under one lock. The public methods
 * wrap their arguments in a delegate, and TellAll runs it on the back ends in array order, logging
 * exceptions instead of passing them on. The constructor allows at most one verifier, and
 * LogTransaction uses that result to decide whether it must report the purchase as verified
 * itself.
 */
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>Passes every call on to all back ends, one call at a time. One that throws disturbs neither the others nor the game.</summary>
public sealed class CompoundAnalytics : IAnalytics
{
    readonly IAnalytics[] backEnds;
    readonly Lock lockObject = new();

    public CompoundAnalytics()
        : this([new EngineAnalyticsAdapter(), new FirebaseAnalytics(), new AppsFlyerAnalytics(), new GoogleConsoleAnalytics()]) { }

    public CompoundAnalytics(IAnalytics[] backEnds)
    {
        if (backEnds.Length == 0)
            throw new ArgumentException(
                "When using CompoundAnalytics, at least one type of analytics MUST have information to initialize it (and you really should give two or consider using a different Analytics class)"
            );
        var verifiers = backEnds.Count(static backEnd => backEnd.IsTransactionVerifier);
        if (verifiers > 1)
            throw new ArgumentException(
                "Multiple transaction verifies included. If this needs to be supported, change the implementation."
            );
        (this.backEnds, IsTransactionVerifier) = (backEnds, verifiers == 1);
    }

    public bool IsTransactionVerifier { get; }

    /// <summary>
    /// The first back end speaks for all, which the constructor's check for an empty array makes
    /// possible. In the default set that is the engine's.
    /// </summary>
    public AnalyticsState GetState()
    {
        lock (lockObject)
            return backEnds[0].GetState();
    }

    public void SetCurrentScreen(string screenName) => TellAll(backEnd => backEnd.SetCurrentScreen(screenName));

    public void LogEvent(EventParameters parameters) => TellAll(backEnd => backEnd.LogEvent(parameters));

    public void SetVariable(string variable, string? value) => TellAll(backEnd => backEnd.SetVariable(variable, value));

    public void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) =>
        TellAll(backEnd => backEnd.LogVerifiedTransaction(product, receipt));

    public void LogTransaction(Product product, PurchaseReceipt? receipt)
    {
        TellAll(backEnd => backEnd.LogTransaction(product, receipt));
        // With no verifier, no back end would answer with the verified call, so it follows here,
        // after the plain one has gone to all.
        if (!IsTransactionVerifier)
            LogVerifiedTransaction(product, receipt);
    }

    void TellAll(Action<IAnalytics> call)
    {
        // The thread that holds a Lock may enter it again, so a verifier can call back from
        // LogTransaction on the same thread without a deadlock.
        lock (lockObject)
        {
            foreach (var backEnd in backEnds)
            {
                try
                {
                    call(backEnd);
                }
                catch (Exception e)
                {
                    Log.E($"{backEnd.GetType().Name} failed: {e}");
                }
            }
        }
    }
}
