using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Watches how long the start takes. A checkpoint that is not reached in time is reported; the start goes on. Main thread.
/// </summary>
public static class SlowStartupDetection
{
    public enum CheckPoint
    {
        AppLaunchStart,
        AppLaunchSuccessful,
    }

    /// <summary>The seconds within which each checkpoint must be reached.</summary>
    static readonly float[] ExpireTimes = [30, 60];

    static readonly object?[] SlowStartupReceipts = new object?[ExpireTimes.Length];

    static SlowStartupDetection() => FreshStart.Add(static () => Array.Clear(SlowStartupReceipts));

    public static void BeginSlowStartupDetection(CheckPoint checkPoint)
    {
        LogIssue($"Begin slow startup detection for checkpoint: {checkPoint}");
        SlowStartupReceipts[(int)checkPoint] = ThreadingUtil.Instance.RunLater(SlowStartupDetected, ExpireTimes[(int)checkPoint]);
    }

    public static void EndSlowStartupDetection(CheckPoint checkPoint)
    {
        if (SlowStartupReceipts[(int)checkPoint] is not { } receipt)
            return;
        LogIssue($"End slow startup detection for checkpoint: {checkPoint}");
        ThreadingUtil.Instance.CancelRunLater(receipt);
    }

    /// <summary>Whether the watch for a checkpoint has begun; also true when it has ended.</summary>
    public static bool SlowStartupDetectionBegun(CheckPoint checkPoint) => SlowStartupReceipts[(int)checkPoint] != null;

    static void SlowStartupDetected()
    {
        LogIssue("Slow startup detected");
        EngineLog.Assert(false, "Slow startup detected");
    }

    internal static void LogIssue(string message) => IssueManager.LogIssue(IssueManager.IssueType.SlowStartup, message);
}
