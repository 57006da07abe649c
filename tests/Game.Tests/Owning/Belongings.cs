using System.Collections.Immutable;

namespace Halvik.Tests.Owning;

/// <summary>Something bought from outside of play: it counts in whatever game it comes to.</summary>
sealed record Purchase(int Pearls, string? Licence, DateTime Date);

/// <summary>What a player has from play. Two games with the same number are the same game.</summary>
sealed record Progress(int Number, string Life)
{
    public int Silver { get; init; }
    public int Pearls { get; init; }

    /// <summary>The games that this one went on from.</summary>
    public ImmutableHashSet<int> Past { get; init; } = [];

    /// <summary>The ends of licences that were bought in play, and how far a wrong clock may move them.</summary>
    public ImmutableDictionary<string, DateTime> Licences { get; init; } = ImmutableDictionary<string, DateTime>.Empty;
    public ImmutableDictionary<int, DateTime> Fish { get; init; } = ImmutableDictionary<int, DateTime>.Empty;
    public ImmutableHashSet<long> Entries { get; init; } = [];
    public ImmutableHashSet<long> PaidPrizes { get; init; } = [];

    /// <summary>When the day's prizes and the free gift were last taken.</summary>
    public DateTime Picked { get; init; }
    public DateTime Gift { get; init; }
}

/// <summary>What a player owns in one game, kept beside the real one by simple rules. It is replaced, never changed.</summary>
sealed record Belongings(Progress Play, ImmutableDictionary<string, Purchase> Bought, string? Owner = null)
{
    public static readonly TimeSpan Week = TimeSpan.FromDays(7);

    /// <summary>When something was first gained by a wrong clock, so that its dates cannot be exact.</summary>
    public DateTime? InDoubtSince { get; init; }

    public int Pearls => Play.Pearls + Bought.Values.Sum(static one => one.Pearls);

    public DateTime EndOf(string licence)
    {
        var end = Play.Licences.GetValueOrDefault(licence);
        var bought = DateTime.MinValue;
        foreach (var one in Bought.Values.Where(one => one.Licence == licence).OrderBy(static one => one.Date))
            bought = (one.Date > bought ? one.Date : bought) + Week;
        return bought > end ? bought : end;
    }

    /// <summary>Takes over what another game of the same player holds and no game may lose.</summary>
    public Belongings With(Belongings other)
    {
        return this with
        {
            Bought = Bought.SetItems(other.Bought),
            Owner = Owner ?? other.Owner,
            InDoubtSince = Earliest(InDoubtSince, other.InDoubtSince),
            // What was paid in the other game is given up with that, so each game pays every prize once.
            Play = Play with
            {
                Entries = Play.Entries.Union(other.Play.Entries),
            },
        };
    }

    static DateTime? Earliest(DateTime? one, DateTime? other) => one == null || other < one ? other : one;

    /// <summary>Whether the other game belongs to the same player, so that going back to it must not cost a purchase.</summary>
    public bool IsOfSamePlayer(Belongings earlier) =>
        Play.Life == earlier.Play.Life || (Owner != null && (earlier.Owner ?? Owner) == Owner);
}
