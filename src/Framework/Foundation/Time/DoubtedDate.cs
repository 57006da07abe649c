namespace Vantor.Util;

/// <summary>
/// A saved date that lies far ahead of what a server tells. Either the clock was wrong when it was written, or that server's is now. So it
/// is kept beside the date that counts meanwhile, until a later time shows which it was.
/// </summary>
public sealed record DoubtedDate
{
    static readonly TimeSpan Far = TimeSpan.FromDays(30);

    public DateTime Date { get; set; }

    /// <summary>The last time that a server told while the date was far ahead of it.</summary>
    public DateTime Told { get; set; }

    /// <summary>Doubts a date, if it is far enough ahead.</summary>
    public static DoubtedDate? For(DateTime date, KnownTime time) => date - time.Now > Far ? new() { Date = date, Told = time.Now } : null;

    /// <summary>
    /// Whether the date was right after all, as the time has jumped to it. It was wrong when the time came there day by day. Null while it
    /// is still far ahead.
    /// </summary>
    public bool? WasRight(KnownTime time)
    {
        if (Date - time.Now <= Far)
            return time.Now - Told > Far;
        Told = time.Now;
        return null;
    }

    /// <summary>How far the date lies ahead of the time now: a clock that was days ahead may have written it.</summary>
    public TimeSpan LeadOver(KnownTime time) => Date > time.Now ? Date - time.Now : TimeSpan.Zero;
}
