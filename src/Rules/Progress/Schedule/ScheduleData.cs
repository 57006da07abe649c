using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The player's habits and timers. Days are midnights (UTC).</summary>
public sealed class ScheduleData : ReflectionSerializable
{
    public DateTime LastFreeGiftRedeemed;

    /// <summary>`KnownTime.GuessedAt` of the last free gift.</summary>
    [Optional]
    public string? GiftGuessedAt;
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

    /// <summary>Whether the player was told that a lure's dance must not pause.</summary>
    [Optional]
    public bool SlowDanceExplained;

    [Optional]
    public DateTime FirstLaunch;

    /// <summary>When the day's first prize was picked; the maximum date while a new day waits for it.</summary>
    [Optional]
    public DateTime LastDailySpinActivationDate;

    /// <summary>`KnownTime.GuessedAt` of the day's first prize.</summary>
    [Optional]
    public string? DailySpinGuessedAt;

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
        LastFreeGiftRedeemed = StartOfWait(LastFreeGiftRedeemed, GiftGuessedAt) ?? default;
        LastDailySpinActivationDate = StartOfWait(LastDailySpinActivationDate, DailySpinGuessedAt) ?? DateTime.MaxValue;
        GiftGuessedAt = DailySpinGuessedAt = null;

        DateTime? StartOfWait(DateTime date, string? guessedAt) =>
            guessedAt != null || date.IsAheadOf(now) ? time.FindMoment(date, guessedAt) : date;
    }

    /// <summary>The wait for the next free gift begins.</summary>
    public void NoteFreeGift() => (LastFreeGiftRedeemed, GiftGuessedAt) = (GameTime.Now, KnownTime.GuessedAt);

    /// <summary>The wait for the next day's prizes begins.</summary>
    public void NoteDailySpin() => (LastDailySpinActivationDate, DailySpinGuessedAt) = (GameTime.Now, KnownTime.GuessedAt);

    /// <summary>
    /// Takes over the dates of another game, so that the player does not get again what they had there. One that is still to come
    /// says nothing.
    /// </summary>
    public void Merge(ScheduleData other)
    {
        var now = KnownTime.Current?.Now ?? TimeManager.LatestDate;
        if (IsLater(other.LastFreeGiftRedeemed, LastFreeGiftRedeemed))
            (LastFreeGiftRedeemed, GiftGuessedAt) = (other.LastFreeGiftRedeemed, other.GiftGuessedAt);
        if (IsLater(other.LastDailySpinActivationDate, LastDailySpinActivationDate))
            (LastDailySpinActivationDate, DailySpinGuessedAt) = (other.LastDailySpinActivationDate, other.DailySpinGuessedAt);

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
