/*
 * Formats messages for EngineLog and passes crash data to CrashReports.Reporter. The plain and
 * tagged methods put MVLog, and the tag if there is one, before the text from Format, and differ
 * otherwise in their level. The Crashlytics methods look up the Reporter on each call, so a
 * replaced one gets what follows. A line from CrashlyticsLog must come before
 * CrashlyticsLogThrownException to appear in that report.
 */
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Log lines with the product's prefix, and what the crash reporter is told. Any thread.
/// A message without arguments is written as it is; with arguments it is a format text.
/// </summary>
public static class Log
{
    public const string MVLog = "MVLog";

    public static void D(string message, params ReadOnlySpan<object?> args) =>
        EngineLog.Write(LogLevel.Info, $"{MVLog}: {Format(message, args)}");

    public static void TagD(string tag, string message, params ReadOnlySpan<object?> args) =>
        EngineLog.Write(LogLevel.Info, $"{MVLog}:{tag}: {Format(message, args)}");

    public static void W(string message, params ReadOnlySpan<object?> args) =>
        EngineLog.Write(LogLevel.Warning, $"{MVLog}: {Format(message, args)}");

    public static void TagW(string tag, string message, params ReadOnlySpan<object?> args) =>
        EngineLog.Write(LogLevel.Warning, $"{MVLog}:{tag}: {Format(message, args)}");

    /// <summary>
    /// An exception passed second is not a format argument: E("Load {0}", error) leaves args empty,
    /// so {0} is logged literally and the exception follows as a second entry.
    /// </summary>
    public static void E(string message, Exception? exception = null, params ReadOnlySpan<object?> args)
    {
        EngineLog.Write(LogLevel.Error, $"{MVLog}: {Format(message, args)}");
        if (exception != null)
            PrintStackTrace(exception);
    }

    public static void TagE(string tag, string message, Exception? exception = null, params ReadOnlySpan<object?> args)
    {
        EngineLog.Write(LogLevel.Error, $"{MVLog}:{tag}: {Format(message, args)}");
        if (exception != null)
            PrintStackTrace(exception);
    }

    public static void PrintStackTrace(Exception exception) => EngineLog.Write(LogLevel.Error, $"{MVLog}: {exception}");

    /// <summary>Leaves a line that goes with the next crash report.</summary>
    public static void CrashlyticsLog(string message)
    {
        EngineLog.Write(LogLevel.Info, $"Crashlytics Log: {message}");
        CrashReports.Reporter.AddLine(message);
    }

    public static void CrashlyticsLogThrownException(Exception exception) => CrashReports.Reporter.Report(exception);

    /// <summary>
    /// A null becomes empty text, so CrashReportFile still lists the key, as "key = ", instead of
    /// dropping it.
    /// </summary>
    public static void CrashlyticsSetCustomKey(string key, string? value) => CrashReports.Reporter.SetKey(key, value ?? "");

    public static void CrashlyticsSetUserId(string identifier) => CrashReports.Reporter.SetUser(identifier);

    static string Format(string message, ReadOnlySpan<object?> args) => args.IsEmpty ? message : StringUtil.SafeFormat(message, args);
}
