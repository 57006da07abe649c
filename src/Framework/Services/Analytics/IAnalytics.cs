namespace Vantor.Analytics;

public enum AnalyticsState
{
    Uninitialized,
    Stopped,
    Running,
}

public interface IAnalytics
{
    void SetCurrentScreen(string screenName);
    void LogEvent(EventParameters parameters);

    /// <summary>A property of the player; null clears it.</summary>
    void SetVariable(string variable, string? value);
    void LogTransaction(Product product, PurchaseReceipt? receipt);
    void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt);

    /// <summary>
    /// Whether this back end verifies purchases: it answers `LogTransaction` with `AnalyticsManager.LogVerifiedTransaction`.
    /// </summary>
    bool IsTransactionVerifier { get; }
    AnalyticsState GetState();
}

/// <summary>An instance that gives way when another one is installed; any other stays for good.</summary>
public abstract class ReplaceableAnalytics : IAnalytics
{
    public abstract void SetCurrentScreen(string screenName);
    public abstract void LogEvent(EventParameters parameters);
    public abstract void SetVariable(string variable, string? value);
    public abstract void LogTransaction(Product product, PurchaseReceipt? receipt);
    public abstract void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt);
    public virtual bool IsTransactionVerifier => false;

    public virtual AnalyticsState GetState() => AnalyticsState.Running;
}
