using Vantor.Orvane.TeamPlay;

namespace Halvik.LocalServer;

/// <summary>One tournament of the calendar. Nothing of it is stored: its id says it all.</summary>
public sealed record ScheduledTournament(
    long ID,
    long ScheduleID,
    TournamentSeries Series,
    TournamentKind Kind,
    LakePar Lake,
    DateTime Start
)
{
    /// <summary>
    /// How long before its end a tournament closes for new players, so that the last one still has the time for an outing.
    /// </summary>
    public static readonly TimeSpan ClosesBeforeEnd = TimeSpan.FromMinutes(5);
    public const int LongestOutingSeconds = 240;

    public DateTime End => Start.AddMinutes(Series.Minutes);

    public bool IsRunning(DateTime now) => now >= Start && now < End;

    public bool TakesEntries(DateTime now) => now >= Start && now < End - ClosesBeforeEnd;

    /// <summary>The state as the client reads it.</summary>
    public byte RawState(DateTime now) =>
        (byte)(
            now < Start ? 0
            : now < End ? 128
            : 255
        );

    public bool IsPasscode(int passcode) => Tournament.Passcodes(ID).Contains(passcode);
}

/// <summary>
/// Which tournaments run when: a function of the clock. In decimal an id is the schedule, two digits of the kind and eight of the start.
/// </summary>
public sealed class TournamentCalendar(TournamentSeries[] series, Par par)
{
    /// <summary>The minutes that tournament ids count in, since 1970.</summary>
    public const int StepMinutes = 5;
    public const int MostKinds = 100;
    const long Starts = 100_000_000;

    /// <summary>The largest schedule, so that ids stay exact as doubles, which the game's rules make of them.</summary>
    const long LastSchedule = 900_000;

    readonly Dictionary<(int Kind, string Lake), string> descriptions = [];

    public Par Par => par;

    public static TournamentCalendar Read() => new(TournamentSeries.ReadAll(), Par.Read());

    public static bool HasSchedule(long scheduleID) => scheduleID is >= 1 and <= LastSchedule;

    /// <summary>The tournaments around a moment: of each series the one that has just ended, the running one and the next.</summary>
    public IEnumerable<ScheduledTournament> Around(long scheduleID, DateTime now) =>
        from one in series
        from turn in Enumerable.Range(-1, 3)
        select At(scheduleID, one, now.AddMinutes(turn * one.Minutes)) into tournament
        where tournament != null
        select tournament;

    /// <summary>The tournament of a series at a moment. Null before 1970, and when no kind of the series suits the lake.</summary>
    public ScheduledTournament? At(long scheduleID, TournamentSeries one, DateTime time)
    {
        var lake = par.Of(scheduleID);
        var kinds = Array.FindAll(one.Kinds, lake.Suits);
        var turn = (long)Math.Floor(((time - DateTime.UnixEpoch).TotalMinutes - one.OffsetMinutes) / one.Minutes);
        if (turn < 0 || kinds.Length == 0)
            return null;
        var kind = kinds[(turn + scheduleID) % kinds.Length];
        return Decode((scheduleID * MostKinds + kind.Number) * Starts + (turn * one.Minutes + one.OffsetMinutes) / StepMinutes);
    }

    /// <summary>The tournament that an id stands for, also one that the calendar no longer holds since its content has changed.</summary>
    public ScheduledTournament? Decode(long id)
    {
        var (scheduleID, number, start) = (id / Starts / MostKinds, id / Starts % MostKinds, id % Starts);
        if (!HasSchedule(scheduleID))
            return null;
        foreach (var one in series)
            if (Array.Find(one.Kinds, kind => kind.Number == number) is { } kind)
                return new(id, scheduleID, one, kind, par.Of(scheduleID), DateTime.UnixEpoch.AddMinutes(start * StepMinutes));
        return null;
    }

    public bool Holds(ScheduledTournament tournament) =>
        At(tournament.ScheduleID, tournament.Series, tournament.Start)?.ID == tournament.ID;

    /// <summary>The tournament as the JSON that the game gets.</summary>
    public string Describe(ScheduledTournament tournament)
    {
        var key = (tournament.Kind.Number, tournament.Lake.Lake);
        return descriptions.GetValueOrDefault(key) ?? (descriptions[key] = tournament.Series.Describe(tournament.Kind, tournament.Lake));
    }
}
