/*
 * Checks the game clock, the sources of server time, the session times and the helpers that format
 * and cut times. The device clock is set with Clock.StartAt and time passes only through
 * World.Step, so most expected values are exact or a few milliseconds off. Restart ends the
 * program and begins again on the stored preferences, which is how tests see what outlasts a run.
 * The time server test is the exception: it waits in real time for an answer from a local
 * responder.
 */
using Vantor.Engine;
using Vantor.Util;
using static Vantor.Util.Timestamp.TimestampType;

namespace Halvik.Tests;

public class TimeTests : CleanTest
{
    public TimeTests()
    {
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        Clock.StartAt(Noon);
        _ = ThreadingUtil.Instance;
    }

    /// <summary>Ends the program and starts it again on the same data. The stepped boot clock begins at one hour each time.</summary>
    static void Restart()
    {
        World.Step();
        App.RaiseQuitting();
        StartAfresh();
        Clock.IsStepped = true;
        // The device clock comes back a day later, so a game clock that relied on it after the
        // restart would be a day off.
        Clock.StartAt(Noon.AddDays(1));
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        _ = TimeUtil.BootTime;
    }

    static void Play(int seconds) => World.Step(seconds * 60);

    static void TellServerTime(DateTime time, string source = "analytics") => TimeManager.Instance.SetServerTime(time, source);

    [Fact]
    public void The_trusted_device_neither_settles_the_boot_time_nor_keeps_a_later_server_out()
    {
        Preferences.SetText("bootTime", "1000");
        TimeUtil.NeedAccurateTime();
        TimeManager.Instance.TrustDeviceClock();
        World.Step(3);
        // Trusting the device counts as having server time, but the stored boot time must stay as
        // it was.
        Assert.Equal((true, "1000"), (TimeUtil.HasServerTime, Preferences.GetText("bootTime")));

        // Says that the time was 4,000,000,000,000 ms at uptime 0, so this is the boot time itself
        // and falls in 2096. Trusting the device again afterwards must not replace it.
        TimeManager.Instance.SetReceivedTimestampFromServer(4_000_000_000_000, 0, TimeManager.SourceNTP);
        TimeManager.Instance.TrustDeviceClock();
        World.Step(3);
        Assert.Equal((2096, "4000000000000"), (GameTime.Now.Year, Preferences.GetText("bootTime")));
    }

    /// <summary>
    /// The third value is the last second of the year 9999. It is a date by itself, but the hour of
    /// uptime added to it goes past DateTime.MaxValue.
    /// </summary>
    [Theory, InlineData("9223372036854775807"), InlineData("-99999999999999999"), InlineData("253402300799000")]
    public void Times_beyond_the_calendar_are_not_believed(string stored)
    {
        Preferences.SetText("bootTime", stored);
        Preferences.SetText("lastUptime", stored);
        TellServerTime(DateTime.MaxValue.AddSeconds(-1));
        // A refused time leaves the game clock as it is without a server, in 1970.
        Assert.Equal((false, 1970), (TimeUtil.HasServerTime, GameTime.Now.Year));
    }

    [Fact]
    public void Server_sources_are_favoured_and_unknown_ones_mean_the_wall_clock()
    {
        var manager = TimeManager.Instance;
        Assert.Equal([" wallClock"], manager.GetAllTimeSources());
        Assert.False(manager.HasServerTime());
        TellServerTime(Noon, "ntp");
        Assert.Equal("ntp", manager.AnySourceForTimestampType(ServerTime));
        // "analytics" is preferred to "ntp" although it came later, and the arrival of "third"
        // does not change that.
        TellServerTime(Noon, "analytics");
        TellServerTime(Noon, "third");
        Assert.Equal("analytics", manager.AnySourceForTimestampType(ServerTime));

        // The pair says that 1,000,000 belongs to uptime 2000. Uptime 7000 is 5000 later and so
        // becomes 1,005,000. A source without such a pair falls back to the wall clock.
        manager.SetActualTimestamp(new Timestamp(1_000_000, ServerTime), 2000, "pair");
        var stamp = new Timestamp(7000, ElapsedRealtime);
        Assert.Equal(new Timestamp(1_005_000, 7000, ServerTime), manager.ConvertElapsedRealtime(stamp, "pair"));
        Assert.Equal(WallClockTime, manager.ConvertElapsedRealtime(stamp, "unknown").TimeType);
        TellServerTime(DateTime.UnixEpoch.AddDays(-1), "impossible");
        Assert.DoesNotContain("impossible", manager.GetAllTimeSources());
    }

    [Fact]
    public void The_game_clock_ignores_the_device_clock()
    {
        Assert.Equal(1970, GameTime.Now.Year);
        Assert.Equal(Noon, TimeUtil.CurrentDate);
        var before = GameTime.Now;
        // Setting the device clock a day ahead must move neither GameTime nor CurrentDate, as both
        // go on from where they began.
        Clock.StartAt(Noon.AddDays(1));
        Assert.Equal(before, GameTime.Now);
        Assert.Equal(Noon, TimeUtil.CurrentDate);

        TellServerTime(Noon.AddHours(-2));
        Clock.StartAt(Noon.AddDays(2));
        Play(1);
        Assert.Equal(Noon.AddHours(-2).AddSeconds(1), GameTime.Now, TimeSpan.FromMilliseconds(2));
        Assert.True(TimeUtil.IsSystemClockDefinitelySetIncorrectly);
        // The device is now about four minutes ahead of the server time, which is within the
        // tolerance; two days were not.
        Clock.StartAt(Noon.AddHours(-2).AddMinutes(4));
        Assert.False(TimeUtil.IsSystemClockDefinitelySetIncorrectly);
    }

    [Fact]
    public void The_first_server_time_is_told_once_and_moves_the_boot_time()
    {
        var told = 0;
        NotificationCenter.NotificationHandler count = _ => told++;
        var kept = NotificationCenter.DefaultCenter.AddObserver(count, TimeUtil.ServerTimeReceivedNotification);
        TimeUtil.NeedAccurateTime();
        TellServerTime(Noon);
        TellServerTime(Noon.AddHours(1));
        Assert.Equal(1, told);
        // Noon less the one hour of uptime. The second server time was an hour later and did not
        // move the boot time again.
        Assert.Equal(Noon.AddHours(-1), TimeUtil.ConvertMillisecondsSince1970ToDateTime(TimeUtil.BootTime));
        // Keeps the observer's handle reachable until the notifications have been counted.
        GC.KeepAlive(kept);

        // A device that was switched on again has run at least as long as it had before.
        Play(60);
        Restart();
        Assert.False(TimeUtil.HasServerTime);
        // The new boot time is the old one, Noon - 1 h, plus the last uptime of 1 h 60 s. Adding
        // the new uptime of one hour gives Noon + 1 h 60 s.
        Assert.Equal(Noon.AddHours(1).AddSeconds(60), GameTime.Now, TimeSpan.FromMilliseconds(50));
        World.Step();
        Assert.Equal(TimeUtil.BootTime.ToString(), Preferences.GetText("bootTime"));
    }

    [Fact]
    public void A_time_server_corrects_the_game_clock()
    {
        using var server = new SntpResponder(() => Clock.DeviceNow.AddDays(-1));
        TimeManager.TimeServers = [server.Address];
        TimeUtil.NeedAccurateTime();
        // The answer arrives in real time, so the loop sleeps between steps and gives up after 500
        // rounds. The steps are only a millisecond long, so little game time passes meanwhile.
        for (var i = 0; i < 500 && !TimeUtil.HasServerTime; i++)
        {
            Thread.Sleep(5);
            World.Step(1 / 1000f);
        }
        Assert.Equal(Clock.DeviceNow.AddDays(-1), GameTime.Now, TimeSpan.FromMilliseconds(50));
        Assert.Equal(["ntp"], TimeManager.Instance.GetAllTimeSources().Where(source => source != " wallClock"));
    }

    [Fact]
    public void Only_time_in_the_foreground_counts_as_played()
    {
        _ = TimeUtil.AppTotalSessionTime;
        Play(10);
        App.SetPaused(true);
        Play(20);
        // The 20 paused seconds are left out. Resuming starts a new current session at zero, while
        // the total goes on from 10 to 15 seconds.
        Assert.Equal(10_000, TimeUtil.AppCurrentSessionTime, 2.0);
        App.SetPaused(false);
        Play(5);
        Assert.Equal(15_000, TimeUtil.AppTotalSessionTime, 2.0);
        Assert.Equal(5_000, TimeUtil.AppCurrentSessionTime, 2.0);
        App.SetPaused(true);
        Play(30);
        Restart();
        Play(1);
        // The total is stored across the restart: 15 seconds from the first run and 1 from the
        // second, without the 30 paused ones.
        Assert.Equal(16_000, TimeUtil.AppTotalSessionTime, 2.0);
    }

    /// <summary>
    /// With three units 2:00:09 shows its empty minutes, but with two they are skipped to make room
    /// for the seconds. Empty units at the end appear only with showEmpty, and fractions of a
    /// second are cut off.
    /// </summary>
    [Theory]
    [InlineData("1.02:03:04", 4, false, "1d 02h 03m 04s")]
    [InlineData("1.02:03:04", 2, false, "1d 02h")]
    [InlineData("0:05:07", 3, false, "5m 07s")]
    [InlineData("2:00:09", 3, false, "2h 00m 09s")]
    [InlineData("2:00:09", 2, false, "2h 09s")]
    [InlineData("2:00:00", 3, false, "2h")]
    [InlineData("2:00:00", 3, true, "2h 00m 00s")]
    [InlineData("1.00:05:00", 3, false, "1d 00h 05m")]
    [InlineData("0:00:00.4", 3, false, "0s")]
    public void Durations_show_their_largest_units(string duration, int units, bool showEmpty, string text) =>
        Assert.Equal(text, TimeUtil.StringFromTimespan(TimeSpan.Parse(duration), units, showEmpty));

    [Fact]
    public void A_displayed_duration_changes_only_with_its_units()
    {
        var shown = TimeSpan.Zero;
        Assert.True(TimeUtil.UpdateTimespanUnits(new(26, 3, 4), 2, ref shown));
        // Two units here are hours and minutes: the day within 26 hours takes up no unit, unlike
        // in StringFromTimespan. The next call differs only in seconds, so it reports no change.
        Assert.Equal(new(26, 3, 0), shown);
        Assert.False(TimeUtil.UpdateTimespanUnits(new(26, 3, 59), 2, ref shown));
        Assert.True(TimeUtil.UpdateTimespanUnits(new(0, 0, 59), 1, ref shown));
        Assert.Equal(new(0, 0, 59), shown);
    }

    [Fact]
    public void Dates_are_found_converted_and_cut()
    {
        var monday = new DateTime(2026, 12, 21, 10, 47, 31, DateTimeKind.Utc);
        // On the same weekday, the next date is a week ahead but the last date is the day itself.
        // The time of day is kept in both.
        Assert.Equal(monday.AddDays(7), TimeUtil.GetNextDateOnDayOfWeek(monday, DayOfWeek.Monday));
        Assert.Equal(monday.AddDays(6), TimeUtil.GetNextDateOnDayOfWeek(monday, DayOfWeek.Sunday));
        Assert.Equal(monday, TimeUtil.GetLastDateOnDayOfWeek(monday, DayOfWeek.Monday));
        Assert.Equal(monday.AddDays(-4), TimeUtil.GetLastDateOnDayOfWeek(monday, DayOfWeek.Thursday));
        // 10:47:31 is cut down to the quarter hour, 10:45:00.
        Assert.Equal(monday.AddMinutes(-2).AddSeconds(-31), TimeUtil.Truncate(monday, TimeSpan.FromMinutes(15)));
        Assert.Equal("01:02:03.456", TimeUtil.TimeTextFromMilliseconds(3_723_456));
        Assert.Equal("00:59.999", TimeUtil.TimeTextFromMilliseconds(59_999));
        var date = TimeUtil.ConvertSecondsSince1970ToDateTime(1.0005);
        // Dates are kept to the whole millisecond, and 1.0005 seconds is rounded up, not cut off.
        Assert.Equal(1.001, TimeUtil.ToSecondsSince1970(date));
    }
}
