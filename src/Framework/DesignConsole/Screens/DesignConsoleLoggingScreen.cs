/*
 * Keeps recent log lines in a queue and shows them with a filter by level and optional stack
 * traces. A saved preference decides whether Keep listens to the engine's log, and
 * InitializeReadingLogs brings the subscription in line with it. Drawing turns the queue into
 * finished text only when displayedLogs is null, so whatever changes the queue or the way lines
 * are shown must set that field to null.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;
using Backend = Vantor.Orvane.Orvane;

namespace Vantor.DesignConsole;

/// <summary>
/// The log's page. While "Read Logs Here" is on, the newest lines of the main thread are kept, also with the console closed.
/// </summary>
public static class DesignConsoleLoggingScreen
{
    enum StackTraceDisplayType
    {
        None,
        Abbreviated,
        Full,
    }

    public const int Capacity = 5000;
    const int AbbreviatedLines = 3;
    const string ReadLogsKey = "ReadLogsInConsole";

    /// <summary>
    /// Paired with LevelNames by position, in ascending order of the enum's values, so a new level
    /// needs a name at the same place.
    /// </summary>
    static readonly LogLevel[] Levels = Enum.GetValues<LogLevel>();
    static readonly string[] LevelNames = ["Log", "Warning", "Error", "Assert", "Exception"];
    static readonly Queue<LogLine> Logs = [];

    /// <summary>The lines as they are shown; null when something has changed since they were put together.</summary>
    static List<string>? displayedLogs;

    static DesignConsoleLoggingScreen() => FreshStart.Add(Clear);

    public static void InitializeReadingLogs()
    {
        // Removing first keeps the handler from being added twice when this runs again, which
        // would store each line double. Removing one that is absent does nothing.
        EngineLog.LineLogged -= Keep;
        if (Preferences.GetInt(ReadLogsKey) != 0)
            EngineLog.LineLogged += Keep;
    }

    public static DesignConsoleScreen Create()
    {
        var (stackTraces, minLevel) = (StackTraceDisplayType.None, LogLevel.Info);
        // The kept list may have been built with the choices of an earlier page, while this one
        // starts with its own defaults.
        displayedLogs = null;
        return new(
            "Logging",
            (form, console) =>
            {
                var settings = (DefaultGameplayConfigurationConstants)GameplayConfigurationConstantsManager.Instance!;
                form.Choice("Orvane Logging", Backend.DebugMessageLevel, static level => Backend.DebugMessageLevel = level);
                form.Toggle("Local Notification Logging", settings.LogLocalNotifications, on => settings.LogLocalNotifications = on);
                form.Toggle("Read Logs Here", Preferences.GetInt(ReadLogsKey) != 0, SetReadingLogs);
                form.Choice("Stack Trace Display", stackTraces, chosen => (stackTraces, displayedLogs) = (chosen, null));
                form.Choice(
                    "Min Log Level",
                    minLevel,
                    Levels,
                    LevelNames,
                    chosen => (minLevel, displayedLogs) = (chosen, null),
                    Levels.Length
                );
                form.Button("Clear Logs", Clear);
                console.Link("View Native Logs", NativeLogsScreen);
                // With up to 5000 lines in the queue, the filtering and joining is done only after
                // a change and not at each draw.
                displayedLogs ??= Fold(Logs.Where(line => line.Level >= minLevel).Select(line => Describe(line, stackTraces)));
                foreach (var line in displayedLogs)
                    form.Text(line);
            }
        );
    }

    static DesignConsoleScreen NativeLogsScreen() =>
        DesignConsoleScreen.OfText(
            "Native Logs",
            NativeBridge.Instance?.CollectLogMessages("") is { Length: > 0 } log ? log : "No native logs are available on this platform"
        );

    static void SetReadingLogs(bool isReading)
    {
        // The preference must be stored first, because the next call reads it to decide whether to
        // listen.
        Preferences.SetInt(ReadLogsKey, isReading ? 1 : 0);
        InitializeReadingLogs();
    }

    static void Keep(LogLine line)
    {
        if (Logs.Count == Capacity)
            Logs.Dequeue();
        Logs.Enqueue(line);
        displayedLogs = null;
    }

    static void Clear()
    {
        Logs.Clear();
        displayedLogs = null;
    }

    static string Describe(LogLine line, StackTraceDisplayType stackTraces)
    {
        // The message is treated before the colour tags go round it, so the tags added here are
        // not treated with it.
        var text = Text.AsWritten(line.Text);
        text = line.Level switch
        {
            LogLevel.Info => text,
            LogLevel.Warning => $"<color=yellow>{text}</color>",
            _ => $"{line.Level}: <color=red>{text}</color>",
        };
        if (stackTraces == StackTraceDisplayType.None || line.StackTrace == "")
            return text;
        var trace = line.StackTrace.Split('\n').AsEnumerable();
        // Passes over the frames of the logging calls at the top and keeps the next three.
        // Skipping ends at the first other frame, so a later one that matches stays.
        if (stackTraces == StackTraceDisplayType.Abbreviated)
            trace = trace.SkipWhile(static frame => frame.Contains("Log.") || frame.Contains("get_StackTrace")).Take(AbbreviatedLines);
        return $"{text}\n{Text.AsWritten(string.Join('\n', trace))}";
    }

    /// <summary>Joins equal lines that follow each other into one with a count.</summary>
    static List<string> Fold(IEnumerable<string> lines)
    {
        var (folded, run) = (new List<string>(), 0);
        foreach (var line in lines)
        {
            // While run is above 0, the last entry is the repeated line itself and not a count, so
            // comparing with it is enough. The lines A, A, A, B give A, a count of 3, then B.
            if (run > 0 && line != folded[^1])
                EndRun();
            if (run++ == 0)
                folded.Add(line);
        }
        // Closes the last run, whose count would otherwise be missing. For no lines it adds
        // nothing.
        EndRun();
        return folded;

        void EndRun()
        {
            if (run > 1)
                folded.Add($"<b>Last message repeated {run} times</b>");
            run = 0;
        }
    }
}
