using Vantor.Saving;
using Vantor.Util;

/// The player's habits and timers. Days are midnights (UTC).
public sealed class ScheduleData : ReflectionSerializable
{
    public DateTime LastFreeGiftRedeemed;
    public DateTime LastLaunch;

    /// Days with a launch, up to today.
    public int ConsecutiveDays;

    /// When the payouts of a day were last doubled.
    public DateTime DoublePayoutDate;

    /// Outings with a cast since one that hit a hotspot; -1 while that one still runs.
    [Optional]
    public int GamesWithoutHotspot;

    /// Casts reeled in empty since a fish, a whole pattern, or help with it.
    [Optional]
    public int CastsWithoutCompletingJigPattern;

    [Optional]
    public int LastBuyLureReminderLevel;

    /// The largest number once a rod or reel was bought.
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

    /// When the day's first prize was picked; the maximum date while a new day waits for it.
    [Optional]
    public DateTime LastDailySpinActivationDate;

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

    /// Dates that a wrong clock left years ahead count as now: what they time would be locked until then.
    public void ForgetFuture(DateTime now)
    {
        (LastFreeGiftRedeemed, FirstLaunch) = (LastFreeGiftRedeemed.NotAfter(now), FirstLaunch.NotAfter(now));
        (LastAutoLuckyStrikePrompt, EndOfFirstTimeSharkEncounter) = (
            LastAutoLuckyStrikePrompt.NotAfter(now),
            EndOfFirstTimeSharkEncounter.NotAfter(now)
        );
        if (LastDailySpinActivationDate != DateTime.MaxValue)
            LastDailySpinActivationDate = LastDailySpinActivationDate.NotAfter(now);
    }

    /// What the player has had in the other game is not given again in this one.
    public void Merge(ScheduleData other)
    {
        if (other.LastFreeGiftRedeemed > LastFreeGiftRedeemed)
            LastFreeGiftRedeemed = other.LastFreeGiftRedeemed;
        var (own, tried) = (LastDailySpinActivationDate, other.LastDailySpinActivationDate);
        if (tried != DateTime.MaxValue && (tried > own || own == DateTime.MaxValue))
            LastDailySpinActivationDate = tried;
    }

    /// Repairs: a date at the end of the calendar, to which no wait can be added, counts as never.
    public override bool Validate()
    {
        (LastLaunch, LastFreeGiftRedeemed) = (Plausible(LastLaunch), Plausible(LastFreeGiftRedeemed));
        if (LastDailySpinActivationDate != DateTime.MaxValue)
            LastDailySpinActivationDate = Plausible(LastDailySpinActivationDate);
        return base.Validate();

        static DateTime Plausible(DateTime date) => date <= TimeManager.LatestDate ? date : default;
    }
}
