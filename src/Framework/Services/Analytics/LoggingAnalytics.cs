/*
 * Writes analytics calls as text to the engine's log at Info level and keeps nothing.
 * LogOnlyAnalytics derives from ReplaceableAnalytics and so gives way to a later instance, while
 * NullAnalytics implements IAnalytics directly and stays. In both, the logging methods build one
 * line and hand it to the class's own Write.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>Writes every call to the engine's log, for debugging, until a real instance is installed.</summary>
public sealed class LogOnlyAnalytics : ReplaceableAnalytics
{
    public override void SetCurrentScreen(string screenName) => Write($"SetCurrentScreen {screenName}");

    /// <summary>
    /// Catalogue items show as their ids and null values stay null; without Parameters the last
    /// field is empty. The target prints by name, for example EngineFacebook for 5.
    /// </summary>
    public override void LogEvent(EventParameters parameters) =>
        Write(
            $"LogEvent; {parameters.EventName}; {parameters.Target}; {parameters.GetFormattedParameters(static item => item.ID, false)?.ToJson()}"
        );

    public override void SetVariable(string variable, string? value) => Write($"SetVariable {variable}={value}");

    /// <summary>
    /// Only the call is noted; product and receipt do not appear.
    /// </summary>
    public override void LogTransaction(Product product, PurchaseReceipt? receipt) => Write("LogTransaction");

    public override void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) => Write("LogVerifiedTransaction");

    static void Write(string line) => EngineLog.Write(LogLevel.Info, line);
}

/// <summary>Switches analytics off for good; calls show in the engine's log.</summary>
public sealed class NullAnalytics : IAnalytics
{
    public bool IsTransactionVerifier => false;

    public AnalyticsState GetState() => AnalyticsState.Running;

    public void SetCurrentScreen(string screenName) => Write($"Current Screen Set: {screenName}");

    public void LogEvent(EventParameters parameters) => Write($"Event: {parameters.EventName} ({parameters.Parameters})");

    public void SetVariable(string variable, string? value) => Write($"Property Set: {variable} = {value}");

    public void LogTransaction(Product product, PurchaseReceipt? receipt) => Write($"IAP: {Describe(product)}");

    public void LogVerifiedTransaction(Product product, PurchaseReceipt? receipt) => Write($"Verified IAP: {Describe(product)}");

    static string Describe(Product product) => $"{{Product: {product.Definition.StoreSpecificID}; Purchase: {product.TransactionID})";

    static void Write(string line) => EngineLog.Write(LogLevel.Info, $"Null Analytics {line}");
}
