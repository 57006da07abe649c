using System.Diagnostics;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Names each step of the start in the log once it is done: when that was, and how long the step took.</summary>
public static class StartUpLog
{
    static readonly DateTime ProcessStart = Process.GetCurrentProcess().StartTime.ToUniversalTime();

    static double SinceStart => (Clock.MachineNow - ProcessStart).TotalSeconds;

    public static void Run(string step, Action run) =>
        Run(
            step,
            () =>
            {
                run();
                return true;
            }
        );

    /// <summary>Runs a step and logs it, unless it returns false because it had nothing to do.</summary>
    public static void Run(string step, Func<bool> run)
    {
        var began = Stopwatch.GetTimestamp();
        if (run())
            Note(step, $"{Stopwatch.GetElapsedTime(began).TotalMilliseconds:0} ms");
    }

    /// <summary>Logs a step that took several frames.</summary>
    public static void Note(string step, string outcome) =>
        EngineLog.Write(LogLevel.Info, $"Start-up {SinceStart, 6:0.000} s  {step}: {outcome}");
}
