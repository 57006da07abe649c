namespace Vantor.Util;

/// <summary>
/// The time when it is certain. Whatever changes a date that the player owns already takes one, since a clock may be off by days or years
/// for one start, and a date that was moved by it would be lost.
/// </summary>
public sealed class KnownTime
{
    KnownTime(DateTime now) => Now = now;

    /// <summary>The known time; null as long as there are only guesses.</summary>
    public static KnownTime? Current =>
        TimeManager.Instance.IsTimeKnown && !GameTime.UsingDeviceTime && TimeUtil.CurrentDate is var now && now >= TimeManager.EarliestDate
            ? new(now)
            : null;

    /// <summary>Whether a date that is written now is only a guess, which is to be corrected when the time is known.</summary>
    public static bool IsMissing => Current == null;

    public DateTime Now { get; }

    /// <summary>
    /// Corrects a date that was written while the time was not known. One from before the device was last switched on stays if it
    /// can be true, and counts as now otherwise.
    /// </summary>
    public DateTime Correct(DateTime guess) => FindMoment(guess) ?? Now;

    /// <summary>
    /// When a date was written, in truth. Null when it cannot be true, and nothing tells how wrong the clock was. Where the player waits
    /// since then, the wait is over: it may have been days ago.
    /// </summary>
    public DateTime? FindMoment(DateTime written) =>
        TimeUtil.ErrorOf(written, Now) is { } error ? Earlier(written + error)
        : written < TimeManager.EarliestDate || written.IsAheadOf(Now) || TimeUtil.IsCounted(written) ? null
        : Earlier(written);

    DateTime Earlier(DateTime date) => date < Now ? date : Now;
}
