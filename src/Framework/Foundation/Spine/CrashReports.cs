/*
 * Gathers context for failure reports and writes it out when a failure comes in. Log forwards its
 * crash calls to whatever CrashReports.Reporter holds, which starts as a CrashReportFile. That
 * class keeps lines, keys and the user in memory under one lock; Report joins them with the
 * exception and appends the text to a file. Context must therefore be set before the report it
 * belongs to.
 */
using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>The service that collects reports of failures.</summary>
public interface ICrashReporter
{
    void AddLine(string text);
    void Report(Exception exception);
    void SetKey(string key, string value);
    void SetUser(string identifier);
}

public static class CrashReports
{
    public static ICrashReporter Reporter { get; set; } = new CrashReportFile();

    static CrashReports() => FreshStart.Add(() => Reporter = new CrashReportFile());
}

/// <summary>Keeps the reports of this device in one text file, which begins anew when it has grown long.</summary>
public sealed class CrashReportFile : ICrashReporter
{
    const int LinesKept = 64,
        LongestFile = 256 * 1024;
    readonly Lock gate = new();
    readonly Queue<string> lines = [];
    readonly SortedDictionary<string, string> keys = new(StringComparer.Ordinal);
    string user = "";

    public static string Path => DataFolder.File("crash_reports.txt");

    public void AddLine(string text)
    {
        lock (gate)
        {
            lines.Enqueue(text);
            // The 65th line pushes out the oldest, so a report carries at most 64. Report does not
            // empty the queue, so a later report repeats lines that are still in it.
            if (lines.Count > LinesKept)
                lines.Dequeue();
        }
    }

    public void SetKey(string key, string value)
    {
        lock (gate)
            keys[key] = value;
    }

    public void SetUser(string identifier)
    {
        lock (gate)
            user = identifier;
    }

    public void Report(Exception exception)
    {
        lock (gate)
        {
            var report = new StringBuilder($"{Clock.DeviceNow:u} {App.Version} ({App.BuildNumber}) user \"{user}\"\n");
            foreach (var (key, value) in keys)
                report.Append($"{key} = {value}\n");
            foreach (var line in lines)
                report.Append($"- {line}\n");
            report.Append($"{exception.GetType().FullName}: {exception.Message}\n{exception.StackTrace}\n\n");
            try
            {
                // The size is checked before appending, so the file can pass 262,144 bytes by one
                // report; the next report then deletes the whole file first.
                if (new FileInfo(Path) is { Exists: true, Length: > LongestFile })
                    File.Delete(Path);
                File.AppendAllText(Path, report.ToString());
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                EngineLog.Write(LogLevel.Warning, $"A crash report could not be kept: {e.Message}");
            }
        }
    }
}
