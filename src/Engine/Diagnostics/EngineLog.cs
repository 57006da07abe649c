namespace Vantor.Engine;

public enum LogLevel
{
    Info,
    Warning,
    Error,
    Assertion,
    Exception,
}

public readonly record struct LogLine(string Text, string StackTrace, LogLevel Level);

/// <summary>The platform's log: standard error and whoever listens.</summary>
public static class EngineLog
{
    static readonly Lock Gate = new();

    /// <summary>Lines written on the main thread, told on it.</summary>
    public static event Action<LogLine>? LineLogged;

    /// <summary>Lines of all threads, told on the thread that wrote them.</summary>
    public static event Action<LogLine>? LineLoggedOnAnyThread;

    /// <summary>Lines below this level are not printed; listeners get them all.</summary>
    public static LogLevel PrintFrom { get; set; } = LogLevel.Info;

    public static void Write(LogLevel level, string text, string stackTrace = "")
    {
        if (level >= PrintFrom)
            Print(level == LogLevel.Info ? text : $"{level}: {text}");
        var line = new LogLine(text, stackTrace, level);
        LineLoggedOnAnyThread?.Invoke(line);
        if (App.IsMainThread)
            LineLogged?.Invoke(line);
    }

    static void Print(string text)
    {
        try
        {
            lock (Gate)
                Console.Error.WriteLine(text);
        }
        catch (IOException)
        {
            // Printing fails when the terminal was closed; the game must go on, because it has yet to save.
        }
    }

    /// <summary>A failed assertion is one log line; the program goes on.</summary>
    public static void Assert(bool condition, string text)
    {
        if (!condition)
            Write(LogLevel.Assertion, text, Environment.StackTrace);
    }

    internal static void Reset() => (LineLogged, LineLoggedOnAnyThread, PrintFrom) = (null, null, LogLevel.Info);
}
