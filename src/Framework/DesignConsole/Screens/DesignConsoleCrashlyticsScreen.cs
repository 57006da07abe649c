/*
 * Gives a tester one button for each way a failure can reach the crash reports, from plain log
 * lines through exceptions and assertions to the end of the process. The delays and the crash type
 * belong to one opening of the page. A planned engine crash is held in a static field instead, so
 * a page opened later can still cancel it. CrashLater does the work for both buttons that end the
 * process.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Every kind of crash report on demand, from a line in the trail to the end of the process.</summary>
public static class DesignConsoleCrashlyticsScreen
{
    enum ForcedCrashCategory
    {
        AccessViolation,
        FatalError,
        Abort,
        PureVirtualFunction,
    }

    /// <summary>
    /// Gives the test reports a type of their own, and lets ThrowNonfatal catch nothing but its own
    /// exception.
    /// </summary>
    sealed class ExceptionSubclass(string message) : Exception(message);

    /// <summary>A crash that is waiting for its time; it outlives the page.</summary>
    static object? engineRunLaterReceipt;

    static DesignConsoleCrashlyticsScreen() => FreshStart.Add(static () => engineRunLaterReceipt = null);

    public static DesignConsoleScreen Create()
    {
        var (nativeExceptionDelay, engineCrashDelay, engineCrashType) = (0, 0f, ForcedCrashCategory.AccessViolation);
        return new(
            "Crashlytics",
            (form, _) =>
            {
                form.Button("Log to Crashlytics", static () => Log.CrashlyticsLog("Log to Crashlytics: Design console test log"));
                form.Text("");
                // An exception that was never thrown carries no stack trace, so the present one is
                // passed along.
                if (form.Button("Log Exception"))
                    EngineLog.Write(
                        LogLevel.Exception,
                        $"{new ExceptionSubclass("Log Exception: This exception was never actually thrown.")}",
                        Environment.StackTrace
                    );
                form.Button("Log Assertion", static () => EngineLog.Write(LogLevel.Assertion, "Logging assertion", Environment.StackTrace));
                form.Button(
                    "Throw uncaught exception",
                    static () => throw new ExceptionSubclass("Throw uncaught exception: Throwing a fake exception")
                );
                form.Button("Throw nonfatal crash", ThrowNonfatal);
                form.Button("Trigger assertion failure", static () => EngineLog.Assert(false, "Trigger assertion failure"));
                form.Button("Trigger severe assertion failure", static () => CrashlyticsReporter.LogSevereFailure("Test severe failure"));
                // The delay is read at the press, and a negative one counts as 0. The receipt is
                // not kept, so this page cannot cancel the crash.
                form.Button("Trigger native exception", () => CrashLater("Test native exception", Math.Max(0, nativeExceptionDelay)));
                form.NumberField("Native Exception Delay (seconds)", nativeExceptionDelay, typed => nativeExceptionDelay = typed);
                form.Button(engineRunLaterReceipt == null ? "Trigger Engine Crash" : "Cancel Engine Crash Crash", TriggerEngineCrash);
                form.NumberField("Engine Crash Delay (seconds)", engineCrashDelay, 0, float.MaxValue, typed => engineCrashDelay = typed);
                form.Choice("Engine Crash Type", engineCrashType, chosen => engineCrashType = chosen);
            }
        );

        void TriggerEngineCrash()
        {
            // Has to come before the assignment below, which overwrites the receipt needed for
            // canceling. The same button plans a crash when none is waiting and otherwise cancels
            // it and sets the field to null.
            if (engineRunLaterReceipt != null)
                ThreadingUtil.Instance.CancelRunLater(engineRunLaterReceipt);
            engineRunLaterReceipt = engineRunLaterReceipt == null ? CrashLater($"Forced crash: {engineCrashType}", engineCrashDelay) : null;
        }
    }

    static void ThrowNonfatal()
    {
        // Throwing and catching gives the exception a real stack trace before it is logged.
        try
        {
            throw new ExceptionSubclass("Throw nonfatal crash: Logging a fake exception");
        }
        catch (ExceptionSubclass e)
        {
            Log.CrashlyticsLogThrownException(e);
        }
    }

    /// <summary>Ends the process a little later. No handler sees that, so the report is written first.</summary>
    static object CrashLater(string reason, float delay) =>
        ThreadingUtil.Instance.RunLater(
            () =>
            {
                Log.CrashlyticsLogThrownException(new ExceptionSubclass(reason));
                Environment.FailFast(reason);
            },
            delay
        );
}
