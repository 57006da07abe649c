using System.Collections;
using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Everything that depends on the calendar or on what the player keeps doing. Days are those of the game clock (UTC).</summary>
public sealed class ScheduleManager(SaveGame saveGame)
{
    /// <summary>Sent when a new day has begun while the game was running.</summary>
    public const string DayBeganNotification = "DayBegan";
    public const int DaysToBonus = 7;

    /// <summary>The player level from which on there are reminders to buy lures and better gear.</summary>
    const int FirstReminderLevel = 3;

    /// <summary>Real seconds between two checks of the calendar.</summary>
    const float CalendarInterval = 60;

    object? calendar;

    public SaveGame SaveGame { get; } = saveGame;
    public ScheduleData Schedule { get; } = saveGame.GameData.Schedule;

    DailySpinData DailySpin => SaveGame.GameData.DailySpin ??= new();
    int Level => SaveGame.GameData.Player.Level;
    static DateTime Today => GameTime.Now.Date;

    /// <summary>
    /// Whether there is a date to go by, which may be the device's. Early in a start the game clock may still be at the last day
    /// of play.
    /// </summary>
    static bool HasDate => TimeUtil.HasServerTime || GameTime.UsingDeviceTime;

    static int Setting(string name, int defaultValue) => VeveduZoz.Instance.GetIntValue(name, null, defaultValue);

    static TimeSpan Delay(string name, double seconds) => TimeSpan.FromSeconds(VeveduZoz.Instance.GetValue(name, null, seconds));

    public void BecomeCurrentGame()
    {
        BeginDay(null);
        var center = NotificationCenter.DefaultCenter;
        center.AddObserver(BeginDay, TimeUtil.ServerTimeReceivedNotification);
        center.AddObserver(FishingEnded, Game.FishingEndedNotification);
        center.AddObserver(ItemPurchased, "ShopItemPurchased");
        center.AddObserver(JigPatternCompleted, "JigPatternFinishedNotification");
        center.AddObserver(TutorialStarted, TutorialManager.TutorialBeganNotification);
        Zereze.Instance.OnResume += FollowCalendar;
        calendar = ThreadingUtil.Instance.RunLater(WatchCalendar());
    }

    public void ResignCurrentGame()
    {
        NotificationCenter.DefaultCenter.RemoveObserver(this);
        Zereze.Instance.OnResume -= FollowCalendar;
        ThreadingUtil.Instance.CancelRunLater(calendar);
    }

    /// <summary>Watches for a new day, since the game may run for days.</summary>
    IEnumerator WatchCalendar()
    {
        while (true)
        {
            yield return Wait.RealSeconds(CalendarInterval);
            FollowCalendar();
        }
    }

    void FollowCalendar()
    {
        if (!HasDate || Schedule.LastLaunch == Today)
            return;
        CorrectDates();
        CountLaunch();
        SaveGame.SaveNow();
        NotificationCenter.DefaultCenter.PostNotification(DayBeganNotification, this);
    }

    void BeginDay(Notification? notification)
    {
        if (!HasDate)
            return;
        CorrectDates();
        CountLaunch();
        // While the time is not known, the new day begins when the player looks for it.
        if (
            !KnownTime.IsMissing
            && Schedule.LastDailySpinActivationDate != default
            && GameTime.Now > NextDailySpinAvailable
            && DailySpin.TryCount > 0
        )
            OpenNewDailySpin();
    }

    /// <summary>
    /// Corrects the dates that were written while the time was not known. Nothing else changes a date that the player owns. This must run
    /// before today is stored as the last day of play.
    /// </summary>
    void CorrectDates()
    {
        if (KnownTime.Current is not { } time)
            return;
        Schedule.CorrectDates(time);
        SaveGame.GameData.Achievements.CorrectDates(time);
        SaveGame.GameData.Fish.CorrectDates(time);
        SaveGame.Transactions.CorrectDates(time);
        SaveGame.GameData.Expirables.CorrectDates(time, SaveGame);
    }

    void CountLaunch()
    {
        if (Schedule.LastLaunch == Today)
            return;
        if (KnownTime.IsMissing)
            Schedule.KnownDays ??= new() { LastLaunch = Schedule.LastLaunch, ConsecutiveDays = Schedule.ConsecutiveDays };
        // When the clock went back, only the date is changed.
        var dayAfter = Schedule.LastLaunch.Date.AddDays(1);
        if (dayAfter <= Today)
            (Schedule.ConsecutiveDays, Schedule.LongSessionsToday) = (dayAfter == Today ? Schedule.ConsecutiveDays + 1 : 1, 0);
        Schedule.LastLaunch = Today;
    }

    public void WillSaveForPause()
    {
        if (TimeUtil.AppCurrentSessionTime >= Setting("IAPAd.MinSessionDurationSeconds", 300) * 1000L)
            Schedule.LongSessionsToday++;
        if (HasDate && Schedule.FirstLaunch == default && SaveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog))
            Schedule.FirstLaunch = GameTime.Now;
    }

    public int DaysSinceFirstLaunch => Schedule.FirstLaunch == default ? 0 : (Today - Schedule.FirstLaunch.Date).Days;

    /// <summary>Whether today is a bonus day, as every seventh day in a row is.</summary>
    public bool IsBonusDay() =>
        Schedule.ConsecutiveDays >= DaysToBonus
        && Schedule.ConsecutiveDays % DaysToBonus == 0
        && SaveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog);

    public bool PayoutsDoubledToday() => Schedule.DoublePayoutDate == Today;

    public void ActivateDoublePayouts()
    {
        if (IsBonusDay())
            Schedule.DoublePayoutDate = Today;
    }

    public bool FreeGiftAvailable() =>
        Level >= Setting("FreeGift.MinLevel", 2) && GameTime.Now > EndOfWait(Schedule.LastFreeGiftRedeemed, Delay("FreeGift.Delay", 21600));

    /// <summary>Nothing waits for a date that lies ahead: the clock was wrong then, or is now.</summary>
    static DateTime EndOfWait(DateTime start, TimeSpan wait) => HasDate && start.IsAheadOf(GameTime.Now) ? default : start + wait;

    /// <summary>When the player gets new pick-one prizes, counted from the first pick of a day.</summary>
    public DateTime NextDailySpinAvailable =>
        Schedule.LastDailySpinActivationDate == DateTime.MaxValue
            ? DateTime.MinValue
            : EndOfWait(Schedule.LastDailySpinActivationDate, Delay("DailySpin.Delay", 57600));

    /// <summary>Whether the player may pick now. Begins a new day when the old one is over.</summary>
    public bool UpdateDailySpinAvailable()
    {
        if (DailySpin.TryCount > 0 && GameTime.Now <= NextDailySpinAvailable)
            return DailySpin.TriesRemaining() > 0;
        OpenNewDailySpin();
        return true;
    }

    void OpenNewDailySpin()
    {
        (Schedule.LastDailySpinActivationDate, Schedule.DailySpinGuessedAt) = (DateTime.MaxValue, null);
        if (DailySpin.TryCount > 0)
            DailySpin.ResetToNewDay();
    }

    /// <summary>Notes a pick; the first one begins the day.</summary>
    public void DailySpinActivated()
    {
        if (DailySpin.TryCount == 1)
            Schedule.NoteDailySpin();
    }

    public bool ReadyForIAPAd() => !Schedule.IAPAdDisplayed && Schedule.LongSessionsToday >= Setting("IAPAd.MinSessionCount", 4);

    public void IAPAdDisplayed() => Schedule.IAPAdDisplayed = true;

    public void GameComplete(bool madeACast, bool wasTournament)
    {
        if (madeACast && SaveGame.Tutorials.HasSeenTutorial(Tutorial.Hotspots))
            Schedule.GamesWithoutHotspot++;
        Schedule.ConsecutiveSoloGames = wasTournament ? 0 : Schedule.ConsecutiveSoloGames + 1;
    }

    void FishingEnded(Notification notification)
    {
        if (notification.UserInfo.Get<CastResult>(Game.CastResultKey) is not { } cast)
            return;
        var reason = notification.UserInfo.Get(Game.EndReasonKey, GameFishingEndReason.None);
        if (reason == GameFishingEndReason.ReeledIn)
            Schedule.CastsWithoutCompletingJigPattern++;
        else if (reason == GameFishingEndReason.FishCaught)
            Schedule.CastsWithoutCompletingJigPattern = 0;
        if (cast.Hotspot != HotspotType.None)
            Schedule.GamesWithoutHotspot = -1;
    }

    void JigPatternCompleted(Notification notification) => Schedule.CastsWithoutCompletingJigPattern = 0;

    void ItemPurchased(Notification notification)
    {
        switch (VeveduZoz.Instance.Inventory.Get(notification.UserInfo.Get<StoreItemBundle>("item")?.PrimaryInventoryItem))
        {
            case Lure:
                Schedule.LastBuyLureReminderLevel = Level;
                break;
            case Rod or Reel:
                Schedule.LastUpgradeReminderLevel = int.MaxValue;
                break;
        }
    }

    /// <summary>Begins to count anew for help that was just given.</summary>
    void TutorialStarted(Notification notification)
    {
        switch (notification.UserInfo.Get<Tutorial>(TutorialManager.TutorialKey))
        {
            case Tutorial.RescueJigPattern:
                Schedule.CastsWithoutCompletingJigPattern = 0;
                break;
            case Tutorial.RescueHotspot:
                Schedule.GamesWithoutHotspot = 0;
                break;
            case Tutorial.RescueEnterTournament:
                Schedule.ConsecutiveSoloGames = 0;
                break;
            case Tutorial.RescueBuyLure:
                Schedule.LastBuyLureReminderLevel = Level;
                break;
            case Tutorial.RescueUpgradeRodReel:
                Schedule.LastUpgradeReminderLevel = Level;
                break;
            case Tutorial.ShortRod:
                Schedule.LastUpgradeReminderLevel = Schedule.LastShortRodLevel = Level;
                break;
        }
    }

    public bool HotspotNotHitRecently => Schedule.GamesWithoutHotspot >= Setting("Tutorial.RescueHotspotGameCount", 3);
    public bool JigNotCompletedRecently => Schedule.CastsWithoutCompletingJigPattern >= Setting("Tutorial.RescueJigCastCount", 5);
    public bool HasNotEnteredTournamentRecently => Schedule.ConsecutiveSoloGames >= Setting("Tutorial.RescueTournamentSoloGameCount", 5);
    public bool ShouldHavePurchasedLureByNowButHasNot => Level >= FirstReminderLevel && Schedule.LastBuyLureReminderLevel < Level - 1;
    public bool ShouldHavePurchasedUpgradeByNowButHasNot => Level >= FirstReminderLevel && Schedule.LastUpgradeReminderLevel < Level - 1;
    public bool UserProbablyForgotTheyHaveAShortRod => Schedule.LastShortRodLevel < Level;

    /// <summary>How long the shark stays at the first location of the sea when a player can reach it for the first time.</summary>
    static readonly TimeSpan FirstSharkEncounter = TimeSpan.FromHours(12);

    readonly SharkCalendar sharks = new();

    /// <summary>`OrderOnLake` of the place that the shark visits, -1 for none. Times are those of the game clock.</summary>
    public int GetCurrentSharkLocation(DateTime referenceTime)
    {
        if (
            !Schedule.HasExpendedFirstTimeSharkEncounter
            && VeveduZoz.Instance.LakeLocations.Get(LakeLocationDatabase.FirstSaltwaterLocationID) is { } sea
            && Level >= sea.UnlockLevel
        )
        {
            Schedule.HasExpendedFirstTimeSharkEncounter = true;
            Schedule.EndOfFirstTimeSharkEncounter = referenceTime + FirstSharkEncounter;
        }
        return GameTime.Now < Schedule.EndOfFirstTimeSharkEncounter ? 0 : sharks.GetLocation(referenceTime.ToLocalTime());
    }

    /// <summary>The next visit of the shark, in local time.</summary>
    public SharkAttackInfo GetNextSharkAttack(DateTime referenceTime) => sharks.GetNextAttack(referenceTime.ToLocalTime());
}
