/*
 * Checks what depends on the calendar: the streak of launches, bonus days, the free gift, the
 * daily prizes, the shark's first visit and the hints for players who struggle. Tests move Now and
 * then restart, resume or let the game run, because a new day is noticed at such moments. Schedule
 * reads through Save each time, so it follows the save that is current after a restart. Several
 * tests write the stored dates directly to reach a state without playing up to it.
 */
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class ScheduleTests : SavedGameTest
{
    ScheduleManager Schedule => Save.Schedule;

    /// <summary>
    /// The time has to be set before the restart, since the launch is dated while the game starts.
    /// </summary>
    void Launch(DateTime when)
    {
        Now = when;
        Restart();
    }

    [Fact]
    public void LaunchesOnDaysInARowMakeAStreak()
    {
        var streak = new List<int>();
        // Counted from Noon, 11 hours is still the same day and 12 is midnight, the next one. Hour
        // 84 begins day 4 after day 3 was missed, so the streak restarts at 1. Hours 83 and 60 go
        // back to day 3, which also gives 1, and from there hour 84 is the following day and gives
        // 2.
        foreach (var hours in (int[])[0, 11, 12, 36, 84, 83, 60, 84])
        {
            Launch(Noon.AddHours(hours));
            streak.Add(Schedule.Schedule.ConsecutiveDays);
        }
        Assert.Equal([1, 1, 2, 3, 1, 1, 1, 2], streak);
    }

    [Fact]
    public void ALaunchCountsWhenTheTimeIsKnown()
    {
        var streak = new List<int>();
        foreach (var day in (int[])[1, 2, 12, 13])
        {
            // Without this timestamp the restart does not know the time, and the day is counted
            // when the notification arrives. The launch of the test's own setup on day 0 makes day
            // 1 the second in the row. Day 12 follows a gap and starts again at 1.
            TimeManager.Instance.RemoveTimestamp("test");
            Restart();
            Now = Noon.AddDays(day);
            NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
            streak.Add(Schedule.Schedule.ConsecutiveDays);
        }
        Assert.Equal([2, 3, 1, 2], streak);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void DaysAlsoBeginWhileTheGameStaysOpen(bool isMinimised)
    {
        Save.Tutorials.SetHasSeenTutorial(Tutorial.ClaimDialog, true);
        var doubled = new List<int>();
        for (var day = 0; day < 9; day++)
        {
            // When minimised, the date changes during the pause and is noticed on resuming.
            // Otherwise both calls leave the game running, and Pass(61) gives it time to notice
            // the new day by itself.
            App.SetPaused(isMinimised);
            Now = Noon.AddDays(day);
            App.SetPaused(false);
            if (!isMinimised)
                Pass(61);
            if (Schedule.IsBonusDay())
                doubled.Add(Schedule.Schedule.ConsecutiveDays);
        }
        Assert.Equal([7], doubled);
        Restart();
        // The streak was saved as it grew, and a restart on the last day does not count that day
        // twice.
        Assert.Equal(9, Schedule.Schedule.ConsecutiveDays);
    }

    [Fact]
    public void WhoFirstMayGoToSeaMeetsTheSharkThereForHalfADay()
    {
        UseCatalogue(
            """{"values": {"SharkAttack": {"RandomDays": 0}}, "locations": [{"id": "lakeGulfOfMexicoSpot0", "unlockLevel": 8}]}"""
        );
        var places = new List<int>();
        // Level 7 is below the unlock level of 8, so no shark comes. The first launch at level 8
        // is at hour 1, and half a day from there ends at hour 13: hour 12 still has the shark at
        // location 0 and hour 14 does not. RandomDays of 0 keeps other visits out of the result.
        foreach (var (level, hours) in ((int, int)[])[(7, 0), (8, 1), (8, 12), (8, 14)])
        {
            Save.Prestor.SetLevel(level);
            Launch(Noon.AddHours(hours));
            places.Add(Schedule.GetCurrentSharkLocation(Now));
        }
        Assert.Equal([-1, 0, 0, -1], places);
    }

    [Fact]
    public void DatesAtTheEndOfTheCalendarDoNoHarm()
    {
        var data = Schedule.Schedule;
        // At 23:00 on the last day that DateTime can hold, adding the waiting time of the gift or
        // the prizes would throw. Such dates must neither stop the start nor keep anything locked.
        data.LastLaunch = data.LastFreeGiftRedeemed = data.LastDailySpinActivationDate = new(9999, 12, 31, 23, 0, 0, DateTimeKind.Utc);
        Save.Prestor.SetLevel(2);
        Restart();
        Assert.Equal(
            (1, true, true),
            (Schedule.Schedule.ConsecutiveDays, Schedule.FreeGiftAvailable(), Schedule.UpdateDailySpinAvailable())
        );
        Restart();
        Assert.Equal(DateTime.MaxValue, Schedule.Schedule.LastDailySpinActivationDate);
    }

    [Fact]
    public void AClockThatWasYearsAheadLocksNothing()
    {
        Save.Prestor.SetLevel(2);
        var fund = new AwardEntryTrustFund(CurrencyType.Premium, 10, 1);
        var sales = new Sales();
        Now = Noon.AddYears(10);
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        // Everything is taken with the date ten years ahead, then the right time arrives. A day
        // later, dates that lie in the future must not hold anything back, and the count tracked
        // under "daily" starts again at 1.
        Play();
        Now = Noon;
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        Now = Noon.AddDays(1.1);
        Assert.True(Schedule.FreeGiftAvailable() && Schedule.UpdateDailySpinAvailable());
        Assert.Equal(1, TidehaulManager.GetCurrentRedemptionPercent(Save.Tidehaul.GetFishInSlot(0)!));
        Assert.False(sales.WasTaken("pearls", DateOnly.FromDateTime(Now)));
        Assert.Equal((true, 1), (fund.Withdraw(Now), Save.GameData.Achievements.IncrementTrackedDate("daily", Now)));
        // And what was done today is done.
        Play();
        Assert.False(Schedule.FreeGiftAvailable() || fund.Withdraw(Now));
        Assert.True(sales.WasTaken("pearls", DateOnly.FromDateTime(Now)));

        void Play()
        {
            Schedule.Schedule.LastFreeGiftRedeemed = Now;
            Save.GameData.DailySpin!.ChoseEntry(2);
            Schedule.DailySpinActivated();
            Save.GameData.Fish.RecentCatches[0] = new(new FishEntry(null, new(FishSize.Level.Medium, .5f)), null, Now);
            fund.Withdraw(Now);
            Save.GameData.Achievements.IncrementTrackedDate("daily", Now);
            // With returns a new Sales and leaves the old one as it was, so the result has to be
            // stored in the captured variable.
            sales = sales.With(new("pearls", "sale", Now), DateOnly.FromDateTime(Now));
        }
    }

    [Fact]
    public void EverySeventhDayPaysDouble()
    {
        Schedule.Schedule.ConsecutiveDays = 7;
        // Day 7 alone is not enough: the bonus also waits for the ClaimDialog tutorial.
        Assert.False(Schedule.IsBonusDay());
        Save.Tutorials.SetHasSeenTutorial(Tutorial.ClaimDialog, true);
        Assert.Equal(
            [7, 14, 21],
            Enumerable
                .Range(0, 22)
                .Where(days =>
                {
                    Schedule.Schedule.ConsecutiveDays = days;
                    return Schedule.IsBonusDay();
                })
        );
        Schedule.ActivateDoublePayouts();
        Assert.True(Schedule.PayoutsDoubledToday());
        Now = Noon.AddDays(1);
        Assert.False(Schedule.PayoutsDoubledToday());
    }

    [Fact]
    public void TheDayOfPrizesBeginsWithTheFirstPick()
    {
        var spin = Save.GameData.DailySpin!;
        Assert.True(Schedule.UpdateDailySpinAvailable());
        Pick(2);
        Now = Noon.AddHours(1);
        Pick(7);
        Assert.Equal([0, 1, 3, 4, 5, 6, 8], spin.GetAvailableIndices());
        // The 16 hours run from the pick at Noon, not from the second one an hour later. Two of
        // five tries are used, and seven of the nine entries are left.
        Assert.Equal((Noon.AddHours(16), 3, 7), (Schedule.NextDailySpinAvailable, spin.TriesRemaining(), spin.GetDailyLuck().Length));
        var key = spin.GetRandomKey();
        Restart();
        // The restart replaces the saved data, so the spin must be fetched again; Pick does so on
        // each call for the same reason.
        spin = Save.GameData.DailySpin!;
        Assert.Equal((key, 3), (spin.GetRandomKey(), spin.TriesRemaining()));
        Pick(0);
        Pick(1);
        Pick(3);
        Assert.False(Schedule.UpdateDailySpinAvailable());
        Now = Noon.AddHours(16).AddSeconds(1);
        Assert.True(Schedule.UpdateDailySpinAvailable());
        // UpdateDailySpinAvailable has begun a new round here, with all five tries back and no
        // waiting time set.
        Assert.Equal((5, DateTime.MinValue), (spin.TriesRemaining(), Schedule.NextDailySpinAvailable));

        void Pick(int index)
        {
            Save.GameData.DailySpin!.ChoseEntry(index);
            Schedule.DailySpinActivated();
        }
    }

    [Fact]
    public void HelpIsOfferedToThoseWhoNeedIt()
    {
        Save.Tutorials.SetHasSeenTutorial(Tutorial.Hotspots, true);
        // Five casts reeled in and one cut line make six without a catch, which is enough for the
        // hint. A single catch takes it away again.
        for (var cast = 0; cast < 5; cast++)
            EndCast(GameFishingEndReason.ReeledIn, HotspotType.None);
        EndCast(GameFishingEndReason.LineCut, HotspotType.None);
        Assert.True(Schedule.JigNotCompletedRecently);
        EndCast(GameFishingEndReason.FishCaught, HotspotType.Secret);
        Assert.False(Schedule.JigNotCompletedRecently);

        // The outing that hit the hotspot ends at 0; those without a cast do not count.
        bool[] casts = [true, true, false, true, true];
        // The count after each outing is 0, 1, 1, 2, 3, and the hint appears at 3. The selector
        // changes Schedule as it goes, so the sequence must be run through just once and in order.
        Assert.Equal(
            [false, false, false, false, true],
            casts.Select(cast =>
            {
                Schedule.GameComplete(cast, wasTournament: false);
                return Schedule.HotspotNotHitRecently;
            })
        );
        Assert.True(Schedule.HasNotEnteredTournamentRecently);
        Schedule.GameComplete(true, wasTournament: true);
        Assert.False(Schedule.HasNotEnteredTournamentRecently);

        // Schedule learns of a cast through this notification, so the name and the keys "cast" and
        // "reason" must match what it listens for.
        static void EndCast(GameFishingEndReason reason, HotspotType hotspot) =>
            NotificationCenter.DefaultCenter.PostNotification(
                "GameFishingEnded",
                null,
                new()
                {
                    ["cast"] = new CastResult(default, 1, CastDistance.OnTarget, CastDirection.OnLine, hotspot, 20),
                    ["reason"] = reason,
                }
            );
    }

    [Fact]
    public void TheFreeGiftComesBackAfterAWhile()
    {
        Assert.False(Schedule.FreeGiftAvailable());
        Save.Prestor.SetLevel(2);
        Assert.True(Schedule.FreeGiftAvailable());
        Schedule.Schedule.LastFreeGiftRedeemed = Now;
        Now = Noon.AddHours(6);
        Assert.False(Schedule.FreeGiftAvailable());
        // The wait must be exceeded: at exactly six hours the gift is not there yet, one second
        // later it is.
        Now = Noon.AddHours(6).AddSeconds(1);
        Assert.True(Schedule.FreeGiftAvailable());
    }
}
