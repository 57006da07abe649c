/*
 * Routes engine log lines and issue messages into one log per kind of issue, kept by
 * MortvaleDebug. Initialize opens the logs and subscribes Capture, which then receives lines from
 * any thread. DisableLogging and EnableLogging bracket the time in which the files must stay
 * closed, and trackedIssues tells which logs to reopen afterwards.
 */
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>Keeps what support needs to understand a player's problem: the recent log, and lines by kind of issue.</summary>
public sealed class IssueManager
{
    public enum IssueType
    {
        DebugLogs = 0,
        SlowStartup = 1,
        Ads = 2,
        Saving = 3,
    }

    /// <summary>
    /// One flag per thread, so a line logged by another thread during a capture is still recorded.
    /// </summary>
    [ThreadStatic]
    static bool isCapturing;
    readonly List<IssueType> trackedIssues = [];
    bool paused;

    static IssueManager() => FreshStart.Add(() => Instance = new());

    public static IssueManager Instance { get; private set; } = new();

    public void Initialize()
    {
        // A repeated call on the same instance ends here, which keeps Capture from being
        // subscribed twice and writing each line twice.
        if (!TrackIssue(IssueType.DebugLogs))
            return;
        MortvaleDebug.FindOrCreateDebug(IssueType.DebugLogs);
        EngineLog.LineLoggedOnAnyThread += Capture;
        StartTrackingIssue(IssueType.SlowStartup);
        StartTrackingIssue(IssueType.Saving);
        Zereze.Instance.RunOnShutdown(MortvaleDebug.CloseAllLogFiles, 0);
    }

    /// <summary>Begins to track an issue. False when it is tracked already.</summary>
    public bool TrackIssue(IssueType issue)
    {
        if (trackedIssues.Contains(issue))
            return false;
        trackedIssues.Add(issue);
        return true;
    }

    public static void StartTrackingIssue(IssueType issue)
    {
        if (Instance.TrackIssue(issue))
            MortvaleDebug.FindOrCreateDebug(issue);
    }

    public static void LogIssue(IssueType type, string message)
    {
        MortvaleDebug.Log(type, message);
        if (ShouldLogToCrashlytics(type))
            Log.CrashlyticsLog($"{type} logging: {message}");
    }

    public static bool ShouldLogToCrashlytics(IssueType issue) => issue == IssueType.SlowStartup;

    /// <summary>
    /// This is the live list, so issues tracked later show up in it.
    /// </summary>
    public IReadOnlyList<IssueType> GetIssues() => trackedIssues;

    public string GetDeliverableFilePath(IssueType issue) => MortvaleDebug.DeliverableFilePathForCategory(issue);

    public void CreateDeliverableFile(IssueType issue) => MortvaleDebug.PrepareDeliverableFile(issue);

    /// <summary>Stops the capture while the files are copied for support.</summary>
    public void DisableLogging()
    {
        if (paused)
            return;
        paused = true;
        // Unsubscribes before closing, so that new lines stop being sent to the logs first.
        EngineLog.LineLoggedOnAnyThread -= Capture;
        MortvaleDebug.CloseAllLogFiles();
    }

    public void EnableLogging()
    {
        // Only a preceding DisableLogging lets this go on; otherwise Capture would be subscribed a
        // second time.
        if (!paused)
            return;
        paused = false;
        EngineLog.LineLoggedOnAnyThread += Capture;
        foreach (var issue in trackedIssues)
            MortvaleDebug.FindOrCreateDebug(issue);
    }

    static void Capture(LogLine line)
    {
        // A line about the issue log itself must not go into it again.
        if (isCapturing)
            return;
        isCapturing = true;
        try
        {
            var level = line.Level == LogLevel.Assertion ? "Assert" : line.Level.ToString();
            // Info lines keep their bare text; others get the level in front and the stack trace
            // below, such as "Assert: text" for an assertion.
            MortvaleDebug.Log(IssueType.DebugLogs, line.Level == LogLevel.Info ? line.Text : $"{level}: {line.Text}\n{line.StackTrace}");
        }
        finally
        {
            // Reset even when logging throws, or this thread would never capture another line.
            isCapturing = false;
        }
    }
}
