namespace Vantor.Util;

/// <summary>
/// The time as a server has told it in this run. Whatever changes a date that the player owns already takes one, since the
/// device's own clock may be off by days or years for one start, and a date that was moved by it would be lost.
/// </summary>
public sealed class KnownTime
{
    KnownTime(DateTime now) => Now = now;

    /// <summary>The known time; null as long as no server has told one that can be true.</summary>
    public static KnownTime? Current =>
        TimeManager.Instance.HasHeardServer
        && !GameTime.UsingDeviceTime
        && TimeUtil.CurrentDate is var now
        && now >= TimeManager.EarliestDate
            ? new(now)
            : null;

    /// <summary>Whether a date that is written now is only a guess, which is to be corrected when the time is known.</summary>
    public static bool IsMissing => Current == null;

    public DateTime Now { get; }

    /// <summary>
    /// Corrects a date that was written while the time was not known. One from before the device was last switched on stays if it
    /// can be true, and counts as now otherwise.
    /// </summary>
    public DateTime Correct(DateTime guess) =>
        TimeUtil.ErrorOf(guess, Now) is { } error ? Earlier(guess + error)
        : guess >= TimeManager.EarliestDate ? Earlier(guess)
        : Now;

    DateTime Earlier(DateTime date) => date < Now ? date : Now;
}
