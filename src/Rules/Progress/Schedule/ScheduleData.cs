using Vantor.Saving;
using Vantor.Util;

/// <summary>The player's habits and timers. Days are midnights (UTC).</summary>
public sealed class ScheduleData : ReflectionSerializable
{
    public DateTime LastFreeGiftRedeemed;

    /// <summary>Whether the gift was taken while the time was not known.</summary>
    [Optional]
    public bool IsGiftDateGuessed;
    public DateTime LastLaunch;

    /// <summary>How many days in a row the game was started, up to today.</summary>
    public int ConsecutiveDays;

    /// <summary>What a server's time has counted, while the days are counted without one; else null.</summary>
    [Optional]
    public DaysInARow? KnownDays;

    /// <summary>When the payouts of a day were last doubled.</summary>
    public DateTime DoublePayoutDate;

    /// <summary>How many outings had no cast into a hotspot since the last one that had; -1 while that one still runs.</summary>
    [Optional]
    public int GamesWithoutHotspot;

    /// <summary>How many casts were reeled in without a fish since the last fish, the last whole jig pattern, or help with it.</summary>
    [Optional]
    public int CastsWithoutCompletingJigPattern;

    [Optional]
    public int LastBuyLureReminderLevel;

    /// <summary>The player level of the last reminder to buy better gear; the largest number once a rod or reel was bought.</summary>
    [Optional]
    public int LastUpgradeReminderLevel;

    [Optional]
    public int ConsecutiveSoloGames;

    [Optional]
    public int LastShortRodLevel;

    [Optional]
    public int LongSessionsToday;

    [Optional]
    public bool IAPAdDisplayed;

    [Optional]
    public DateTime FirstLaunch;

    /// <summary>When the day's first prize was picked; the maximum date while a new day waits for it.</summary>
    [Optional]
    public DateTime LastDailySpinActivationDate;

    /// <summary>Whether the day's first prize was picked while the time was not known.</summary>
    [Optional]
    public bool IsDailySpinDateGuessed;

    [Optional]
    public bool TipSheetDiscountAvailable;

    [Optional]
    public bool FreeTipSheetEarned;

    [Optional]
    public DateTime LastAutoLuckyStrikePrompt;

    [Optional]
    public bool HasExpendedFirstTimeSharkEncounter;

    [Optional]
    public DateTime EndOfFirstTimeSharkEncounter;

    public sealed record DaysInARow
    {
        public DateTime LastLaunch { get; set; }
        public int ConsecutiveDays { get; set; }
    }

    /// <summary>
    /// Corrects what a wrong clock has left: dates that lie ahead become now, or what waits for them would be locked until then,
    /// and days that cannot have been do not count. Nobody waits anew for a gift or prizes that were taken at an unknown time.
    /// </summary>
    public void CorrectDates(KnownTime time)
    {
        var now = time.Now;
        if (KnownDays is { } known && (LastLaunch > now || LastLaunch < known.LastLaunch))
            (LastLaunch, ConsecutiveDays) = (known.LastLaunch, known.ConsecutiveDays);
        KnownDays = null;
        if (FirstLaunch != default && FirstLaunch < TimeManager.EarliestDate)
            FirstLaunch = now;
        FirstLaunch = FirstLaunch.NotAfter(now);
        (LastAutoLuckyStrikePrompt, EndOfFirstTimeSharkEncounter) = (
            LastAutoLuckyStrikePrompt.NotAfter(now),
            EndOfFirstTimeSharkEncounter.NotAfter(now)
        );
        LastFreeGiftRedeemed = StartOfWait(LastFreeGiftRedeemed, IsGiftDateGuessed) ?? default;
        LastDailySpinActivationDate = StartOfWait(LastDailySpinActivationDate, IsDailySpinDateGuessed) ?? DateTime.MaxValue;
        IsGiftDateGuessed = IsDailySpinDateGuessed = false;

        DateTime? StartOfWait(DateTime date, bool isGuessed) => isGuessed || date.IsAheadOf(now) ? time.FindMoment(date) : date;
    }

    /// <summary>The wait for the next free gift begins.</summary>
    public void NoteFreeGift() => (LastFreeGiftRedeemed, IsGiftDateGuessed) = (GameTime.Now, KnownTime.IsMissing);

    /// <summary>The wait for the next day's prizes begins.</summary>
    public void NoteDailySpin() => (LastDailySpinActivationDate, IsDailySpinDateGuessed) = (GameTime.Now, KnownTime.IsMissing);

    /// <summary>
    /// Takes over the dates of another game, so that the player does not get again what they had there. One that is still to come
    /// says nothing.
    /// </summary>
    public void Merge(ScheduleData other)
    {
        var now = KnownTime.Current?.Now ?? TimeManager.LatestDate;
        if (IsLater(other.LastFreeGiftRedeemed, LastFreeGiftRedeemed))
            (LastFreeGiftRedeemed, IsGiftDateGuessed) = (other.LastFreeGiftRedeemed, other.IsGiftDateGuessed);
        if (IsLater(other.LastDailySpinActivationDate, LastDailySpinActivationDate))
            (LastDailySpinActivationDate, IsDailySpinDateGuessed) = (other.LastDailySpinActivationDate, other.IsDailySpinDateGuessed);

        bool IsLater(DateTime there, DateTime own) => !there.IsAheadOf(now) && (there > own || own.IsAheadOf(now));
    }

    /// <summary>Repairs the record: a date at the end of the calendar, to which no wait can be added, counts as never.</summary>
    public override bool Validate()
    {
        (LastLaunch, LastFreeGiftRedeemed) = (Plausible(LastLaunch), Plausible(LastFreeGiftRedeemed));
        if (LastDailySpinActivationDate != DateTime.MaxValue)
            LastDailySpinActivationDate = Plausible(LastDailySpinActivationDate);
        return base.Validate();

        static DateTime Plausible(DateTime date) => date <= TimeManager.LatestDate ? date : default;
    }
}
