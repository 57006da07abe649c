namespace Vantor.Util;

/// <summary>
/// The time when it is certain. Whatever changes a date that the player owns already takes one, since a clock may be off by days or years
/// for one start, and a date that was moved by it would be lost.
/// </summary>
public sealed class KnownTime
{
    KnownTime(DateTime now) => Now = now;

    /// <summary>The known time; null as long as there are only guesses.</summary>
    public static KnownTime? Current => TimeManager.Instance.IsTimeKnown && !GameTime.UsingDeviceTime ? new(TimeUtil.CurrentDate) : null;

    public static bool IsMissing => Current == null;

    /// <summary>
    /// What a date that is written now must keep, to be corrected when the time is known: how long the device has been on. Null when it
    /// is known already.
    /// </summary>
    public static string? GuessedAt => IsMissing ? TimeUtil.Record.Reading : null;

    public DateTime Now { get; }

    /// <summary>Corrects a date that was written while the time was not known. One that cannot be true counts as now.</summary>
    public DateTime Correct(DateTime guess, string? guessedAt) => FindMoment(guess, guessedAt) ?? Now;

    /// <summary>
    /// When a date was written, in truth. One from another device, or from before this one was switched on, stays if it can be true.
    /// Otherwise the result is null: it may have been days ago or just now.
    /// </summary>
    public DateTime? FindMoment(DateTime written, string? guessedAt)
    {
        if (TimeUtil.Record.TimeSince(guessedAt) is { } ago)
            return Now - ago;
        if (written < TimeManager.EarliestDate || written.IsAheadOf(Now) || PlayRecord.IsCounted(guessedAt))
            return null;
        return written < Now ? written : Now;
    }
}
