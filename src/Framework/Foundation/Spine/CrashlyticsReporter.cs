using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Turns failed assertions into crash reports: the first one of a run, later ones only when they are severe.</summary>
public static class CrashlyticsReporter
{
    public const string SevereTag = "[SEVERE]";

    /// <summary>Calls that are left out of a stack trace, as they tell nothing about where an assertion failed.</summary>
    static readonly string[] OwnFrames =
    [
        "System.Environment.get_StackTrace",
        "Vantor.Engine.EngineLog.",
        "Vantor.Util.CrashlyticsReporter.LogSevereFailure",
    ];

    static bool listens,
        reportedFailure;

    static CrashlyticsReporter() => FreshStart.Add(() => (listens, reportedFailure) = (false, false));

    public static void Initialize()
    {
        if (listens)
            return;
        listens = true;
        EngineLog.LineLogged += line =>
        {
            if (line.Level == LogLevel.Assertion)
                HandleAssertionFailure(new AssertionFailureException(line.Text, GetUsefulStackTrace(line.StackTrace)));
        };
    }

    public static void HandleAssertionFailure(AssertionFailureException exception)
    {
        var report = !reportedFailure || IsSevereFailure(exception.Message);
        reportedFailure = true;
        Log.CrashlyticsLog(exception.Message);
        if (report)
            Log.CrashlyticsLogThrownException(exception);
    }

    public static bool IsSevereFailure(string? message) => message?.Contains(SevereTag) ?? false;

    /// <summary>Logs a failure that is always reported. It must be logged on the main thread.</summary>
    public static void LogSevereFailure(string message) =>
        EngineLog.Write(LogLevel.Assertion, $"{SevereTag} {message}", Environment.StackTrace);

    public static string GetUsefulStackTrace(string trace) => string.Join('\n', trace.Split('\n').SkipWhile(IsOwnFrame));

    static bool IsOwnFrame(string line)
    {
        var frame = line.TrimStart();
        if (frame.StartsWith("at ", StringComparison.Ordinal))
            frame = frame[3..];
        return Array.Exists(OwnFrames, own => frame.StartsWith(own, StringComparison.Ordinal));
    }
}

/// <summary>A failed assertion as the crash reporter wants it.</summary>
public sealed class AssertionFailureException(string message, string stackTrace) : Exception(message)
{
    public override string Message =>
        base.Message.Length > 0 ? base.Message : $"Exception of type {GetType().FullName} was thrown without a message assigned";

    public override string StackTrace => stackTrace.Length > 0 ? stackTrace : "No stack trace assigned";
}
