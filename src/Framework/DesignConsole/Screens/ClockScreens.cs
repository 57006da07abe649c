/*
 * Builds two pages that change the time scale and the offset of the game's clock, then print the
 * readings of several clocks side by side. One page moves the offset by buttons in fixed steps,
 * the other by a slider in whole days. Both write to the same offset in Consts and the same scale
 * in Clock, so a change outlasts the page and shows up on the other one. The Show methods only
 * read, and the controls stand before them in each draw.
 */
using System.Diagnostics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Moves the game's clock and compares all clocks of the program. The offset counts while the device's time is used.</summary>
public static class ClockScreens
{
    /// <summary>
    /// All in seconds. AlmostMidnight is 86400 - 30 = 86370, which is 23:59:30 as a time of day.
    /// </summary>
    const int Minute = 60,
        Hour = 3600,
        Day = 86400,
        AlmostMidnight = Day - 30;

    /// <summary>
    /// Each amount is added to the offset, so presses add up: one day forward and one hour back
    /// leave 86400 - 3600 = 82800 seconds.
    /// </summary>
    static readonly (string Title, int Seconds)[] Shifts =
    [
        ("Add 1 Day", Day),
        ("Add 1 Hour", Hour),
        ("Add 1 Minute", Minute),
        ("Subtract 1 Day", -Day),
        ("Subtract 1 Hour", -Hour),
        ("Subtract 1 Minute", -Minute),
    ];

    /// <summary>
    /// The instance must exist before a page is drawn, as a null one fails at the first member that
    /// is read.
    /// </summary>
    static GameplayConfigurationConstantsManager.IConstants Consts => GameplayConfigurationConstantsManager.Instance!;

    /// <summary>Milliseconds that the boot clock is ahead of the stopwatch.</summary>
    static double StopwatchLag => TimeManager.GetElapsedRealtime() - Stopwatch.GetElapsedTime(0).TotalMilliseconds;

    public static DesignConsoleScreen DesignConsoleTimeScreen()
    {
        // The two clocks need not count from the same zero, so their distance says little by
        // itself. Keeping the first distance lets the page show how far they have moved apart
        // since it was opened.
        var lagAtStart = StopwatchLag;
        return new(
            "Time",
            (form, _) =>
            {
                TimeScale(form, 5);
                if (form.Button("Reset Time Scale"))
                    Clock.TimeScale = 1;
                UseLocalTime(form);
                foreach (var (title, seconds) in Shifts)
                    if (form.Button(title))
                        Consts.LocalTimeSecondsOffset += seconds;
                if (form.Button("Set to 11:59:30 PM"))
                    SkipToAlmostMidnight();
                if (form.Button("Reset Time Offset"))
                    Consts.LocalTimeSecondsOffset = 0;
                ShowTimeService(form, "<b>TimeUtil</b>");
                form.Text("<b>GameTime</b>");
                form.Text($"  Manual Offset Seconds: {Consts.LocalTimeSecondsOffset}");
                ShowDateTime(form, "GameTime.Now", GameTime.Now);
                ShowDateTime(form, "GameTime.Now Local", GameTime.Now.ToLocalTime());
                form.Text("<b>TimeManager</b>");
                form.Text($"  Elapsed Realtime: {TimeManager.GetElapsedRealtime()}");
                form.Text($"  MVGetMonotonicTime: {Clock.BootMilliseconds}");
                ShowEngineTime(form);
                form.Text("<b>.NET</b>");
                // This counter has 32 bits and turns negative after about 24.9 days, so it can
                // differ widely from the other readings.
                form.Text($"  Environment.TickCount: {Environment.TickCount}");
                // Measuring from timestamp zero turns the stopwatch's raw counter into
                // milliseconds.
                form.Text($"  Stopwatch: {(long)Stopwatch.GetElapsedTime(0).TotalMilliseconds} ms");
                form.Text($"  Stopwatch.IsHighResolution: {Stopwatch.IsHighResolution}");
                form.Text($"  Stopwatch.Frequency: {Stopwatch.Frequency}");
                form.Text($"  Stopwatch drift: {StopwatchLag - lagAtStart:F1} ms");
                ShowDateTime(form, "Device time", Clock.DeviceNow.ToLocalTime());
            }
        );
    }

    /// <summary>The page that moves the game's clock by whole days.</summary>
    public static DesignConsoleScreen TimeScreen() =>
        new(
            "Time",
            static (form, _) =>
            {
                TimeScale(form, 1);
                UseLocalTime(form);
                // The cast comes before the division, which cuts towards zero: an offset of 90000
                // seconds shows as day 1, and -3600 as day 0. Choosing a day writes a whole
                // multiple of 86400, so hours and minutes set on the other page are lost.
                form.IntSlider(
                    "Day Offset",
                    (int)Consts.LocalTimeSecondsOffset / Day,
                    -3,
                    30,
                    static days => Consts.LocalTimeSecondsOffset = days * Day
                );
                ShowTimeService(form, "<b>Vantor Time Util</b>");
                ShowEngineTime(form);
                form.Text("<b>DateTime</b>");
                ShowDateTime(form, "Now", Clock.DeviceNow.ToLocalTime());
                form.Text("<b>Halvik GameTime</b>");
                ShowDateTime(form, "Now", GameTime.Now);
            }
        );

    /// <summary>
    /// Adds the distance from the present local time of day to 23:59:30, which keeps the date. At
    /// 20:00:00 that is 86370 - 72000 = 14370 seconds; at 23:59:50 it is -20, so the clock goes
    /// back a little.
    /// </summary>
    static void SkipToAlmostMidnight() =>
        Consts.LocalTimeSecondsOffset += (float)(AlmostMidnight - GameTime.Now.ToLocalTime().TimeOfDay.TotalSeconds);

    static void TimeScale(Form form, float max) =>
        form.Slider("Time Scale", Clock.TimeScale, 0, max, static scale => Clock.TimeScale = scale);

    static void UseLocalTime(Form form) => form.Toggle("Use Local Device Time", Consts.UseLocalTime, static on => Consts.UseLocalTime = on);

    static void ShowDateTime(Form form, string label, DateTime date) => form.Text($"  {label}: {date} {date.Kind}");

    static void ShowTimeService(Form form, string heading)
    {
        var manager = TimeManager.Instance;
        var source = manager.AnySourceForTimestampType(Timestamp.TimestampType.ServerTime);
        var now = Timestamp.NewElapsedRealtimeTimestamp();
        // One and the same instant is converted to both sources, so the difference holds only the
        // distance between the clocks and no time that passed between two readings.
        var offset =
            manager.ConvertElapsedRealtime(now, source).TimestampMillis
            - manager.ConvertElapsedRealtime(now, TimeManager.SourceWallClock).TimestampMillis;
        form.Text(heading);
        form.Text($"  App Running Time: {TimeUtil.AppRunningTime}");
        ShowDateTime(form, "Best Guess Current Date/Time", TimeUtil.BestGuessCurrentDateTime);
        form.Text($"  Boot Time: {TimeUtil.BootTime}");
        form.Text($"  Current Time: {TimeUtil.CurrentTime}");
        ShowDateTime(form, "Current Date", TimeUtil.CurrentDate);
        form.Text($"  Has Server Time: {TimeUtil.HasServerTime}");
        form.Text($"  Time Source: {source}");
        // The format writes a minus but no plus, so the plus is added by hand: 1500 ms gives
        // +1.500 s and -250 ms gives -0.250 s.
        form.Text($"  Server Time offset: {(offset >= 0 ? "+" : "")}{offset / 1000.0:F3} s");
    }

    static void ShowEngineTime(Form form)
    {
        form.Text("<b>Engine Time</b>");
        form.Text($"  Time: {Clock.Time:F2}");
        form.Text($"  Unscaled Time: {Clock.UnscaledTime:F2}");
        form.Text($"  Fixed Time: {World.PhysicsTime:F2}");
        form.Text($"  Realtime Since Startup: {Clock.RealTime:F2}");
        // Without an active scene the subtraction gives null, and nothing follows the label.
        form.Text($"  Time Since Level Load: {Clock.Time - Scenes.Active?.LoadedAt:F2}");
    }
}
