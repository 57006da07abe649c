using System.Diagnostics;

namespace Vantor.Engine;

/// <summary>Time as the game sees it: frame time, and the device's clocks, which a test run may set and step.</summary>
public static class Clock
{
    static readonly Stopwatch SinceStart = Stopwatch.StartNew();
    static readonly DateTime ProcessStart = MachineNow;
    static DateTime? setStart;
    static TimeSpan? setUptime;
    static double setStartRealTime;

    /// <summary>The last frame's duration in seconds, scaled by the time scale and unscaled.</summary>
    public static float DeltaTime { get; private set; }
    public static float UnscaledDeltaTime { get; private set; }
    public static float Time => (float)TimePrecise;
    public static float UnscaledTime => (float)UnscaledTimePrecise;
    public static double TimePrecise { get; private set; }
    public static double UnscaledTimePrecise { get; private set; }
    public static int FrameCount { get; private set; }

    /// <summary>The number of the next picture. Frames that are not drawn, so that the game catches up with the hand, do not count.</summary>
    public static int PictureCount => FrameCount - UndrawnFrames;
    internal static int UndrawnFrames { get; set; }

    /// <summary>
    /// Seconds that the game loop waited before this frame because there was nothing new to see, and all of them together. They say
    /// nothing about the machine's speed.
    /// </summary>
    public static float LastIdleSeconds { get; internal set; }
    public static double IdleSeconds { get; internal set; }

    /// <summary>How fast game time runs; 1 is normal, 0 stands still.</summary>
    public static float TimeScale
    {
        get;
        set => field = Math.Clamp(value, 0, 100);
    } = 1;

    /// <summary>Whether a `GameTimeHold` keeps game time still.</summary>
    public static bool IsHeld => Holds > 0;
    internal static int Holds { get; set; }

    /// <summary>
    /// The length of a physics step in game seconds. Slow motion takes as many steps a second of the player's clock, or
    /// everything would stutter.
    /// </summary>
    public static float PhysicsStep => (TimeScale is > 0 and < 1 ? TimeScale : 1) / 50;

    /// <summary>The most seconds that a frame counts for, however long it took (loading, a dragged window).</summary>
    public static float LongestFrame { get; set; } = 1 / 3f;

    /// <summary>
    /// Frames run as fast as they can be computed and all clocks follow them: a run repeats exactly.
    /// A start that was set counts from the switch, however long the way to it took.
    /// </summary>
    public static bool IsStepped
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            setStartRealTime = RealTime;
        }
    }

    /// <summary>False when the run has a time of its own: it was given a start, or it is stepped.</summary>
    public static bool FollowsDevice => !IsStepped && setStart == null;

    /// <summary>Seconds since the program started, also between frames.</summary>
    public static double RealTime => IsStepped ? UnscaledTimePrecise : SinceStart.Elapsed.TotalSeconds;

    /// <summary>The device's wall clock (UTC). Players can set it; game rules use the server-corrected game clock instead.</summary>
    public static DateTime DeviceNow => FollowsDevice ? MachineNow : (setStart ?? ProcessStart).AddSeconds(RealTime - setStartRealTime);

#pragma warning disable RS0030 // The one place that reads it.
    /// <summary>The machine's own clock (UTC), whatever time the run was given: for dates of files, log lines and waits.</summary>
    public static DateTime MachineNow => DateTime.UtcNow;
#pragma warning restore RS0030

    /// <summary>Milliseconds since the device was switched on, sleep included.</summary>
    public static long BootMilliseconds =>
        FollowsDevice ? BootClock.Milliseconds : (long)((setUptime ?? UsualUptime).TotalMilliseconds + RealTime * 1000);

    /// <summary>Names the time since the device was switched on, which another start can have in common; null when that is not known.</summary>
    public static string? BootID =>
        FollowsDevice ? BootClock.ID
        : setUptime != null ? "set"
        : null;

    static readonly TimeSpan UsualUptime = TimeSpan.FromHours(1);

    /// <summary>
    /// Sets the date and time that the run starts at. Runs with an `uptime` are all on a device that was switched on once; without
    /// one it was switched on before each.
    /// </summary>
    public static void StartAt(DateTime utc, TimeSpan? uptime = null) => (setStart, setStartRealTime, setUptime) = (utc, RealTime, uptime);

    internal static void Advance(float unscaledSeconds)
    {
        UnscaledDeltaTime = Math.Min(unscaledSeconds, LongestFrame);
        DeltaTime = IsHeld ? 0 : UnscaledDeltaTime * TimeScale;
        UnscaledTimePrecise += UnscaledDeltaTime;
        TimePrecise += DeltaTime;
        FrameCount++;
    }

    internal static void Reset()
    {
        DeltaTime = 0;
        UnscaledDeltaTime = 0;
        TimePrecise = 0;
        UnscaledTimePrecise = 0;
        FrameCount = 0;
        UndrawnFrames = 0;
        TimeScale = 1;
        Holds = 0;
        IsStepped = false;
        (setStart, setStartRealTime, setUptime) = (null, 0, null);
        SinceStart.Restart();
    }
}
