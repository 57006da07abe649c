using Vantor.Orvane.TeamPlay;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Who the player is to the team-play server, and the tournaments that are not finished yet.</summary>
public sealed class TeamPlayData : ReflectionSerializable
{
    /// <summary>The player's id at the server; 0 until it has given one.</summary>
    public ulong PlayerID;

    /// <summary>The player's secret. It is in the save only, so all devices of an account have the same one.</summary>
    [Optional, IgnoreDifferences]
    public string? LocalID;

    /// <summary>Whether others may see the player's picture.</summary>
    [Optional, TrivialValue(true)]
    public bool ShareAvatar = true;
    public TournamentNotificationKey NotificationKey;
    Dictionary<long, TournamentEntry> TournamentEntryInfo = [];

    /// <summary>The outings that are under way, by tournament.</summary>
    [Optional]
    public Dictionary<long, TournamentOuting> Outings = [];

    /// <summary>Keys and ids of players whom the server has yet to join with this one.</summary>
    [Optional, IgnoreDifferences]
    public Dictionary<string, ulong> EarlierPlayers = [];

    /// <summary>The tournaments whose results were paid last, so that another game of the same player is not paid for them again.</summary>
    [Optional]
    public List<long> TakenResults = [];

    /// <summary>What those results were, so that another game of the player has them whatever server it meets.</summary>
    [Optional, IgnoreDifferences]
    public List<UnclaimedAwardData> PaidAwards = [];

    const int MostTakenResults = 50;
    static readonly TimeSpan FarthestAhead = TimeSpan.FromDays(30);

    public sealed record TournamentEntry
    {
        /// <summary>How many outings were started with a paid fee.</summary>
        public int Entries { get; set; }
        public int Submissions { get; set; }

        /// <summary>The best score that a server has taken. Each computer has a server of its own.</summary>
        [Optional]
        public long Score { get; set; }

        /// <summary>Whether a fee is paid that no outing has used yet.</summary>
        public bool Paid { get; set; }

        /// <summary>When the tournament ends; the minimum date in saves of older games.</summary>
        [Optional]
        public DateTime Ends { get; set; }

        public override string ToString() => $"[TournamentEntry: Entries={Entries}, Submissions={Submissions}, Paid={Paid}]";
    }

    public IEnumerable<long> Tournaments => TournamentEntryInfo.Keys;
    public int ActiveTournamentCount => TournamentEntryInfo.Count;

    public bool IsInTournament(long id) => TournamentEntryInfo.ContainsKey(id);

    public bool PaidForTournament(long id) => Find(id)?.Paid ?? false;

    /// <summary>Whether the player may fish without another fee: one is paid, or the outing that it was paid for has not ended.</summary>
    public bool CanGoFishing(long id) => PaidForTournament(id) || Outings.ContainsKey(id);

    public int GetNumberOfEntriesInTournament(long id) => Find(id)?.Entries ?? 0;

    public int GetScoreSubmissions(long id) => Find(id)?.Submissions ?? 0;

    public long GetScore(long id) => Find(id)?.Score ?? 0;

    TournamentEntry? Find(long id) => TournamentEntryInfo.GetValueOrDefault(id);

    public void PayEntryFee(long id, DateTime ends = default)
    {
        TournamentEntryInfo.TryAdd(id, new() { Ends = PropertyList.NearestPListDateTime(ends) });
        TournamentEntryInfo[id].Paid = true;
    }

    /// <summary>
    /// Whether a tournament lies so far ahead that it was entered by a wrong clock, unless that of now is wrong. So the entry is only left
    /// out of sight.
    /// </summary>
    public bool IsFarAhead(long id, DateTime now) => Find(id) is { Ends: var ends } && ends - now > FarthestAhead;

    /// <summary>Begins an outing with the fee that was paid; without one nothing happens.</summary>
    public void StartTournamentGame(long id)
    {
        if (Find(id) is not { Paid: true } entry)
            return;
        entry.Entries++;
        entry.Paid = false;
        Outings[id] = new();
    }

    /// <summary>Counts a score that was handed in, and notes the one that the server has taken.</summary>
    public void ScoreSubmitted(long id, long taken = 0)
    {
        if (Find(id) is not { } entry)
            return;
        entry.Submissions++;
        entry.Score = Math.Max(entry.Score, taken);
    }

    public bool FinishTournament(long id)
    {
        Outings.Remove(id);
        return TournamentEntryInfo.Remove(id);
    }

    /// <summary>
    /// Enters the player again where another of their games was paid, which is given up and the prize with it. Returns the awards that
    /// are known without a server.
    /// </summary>
    public IEnumerable<UnclaimedAwardData> ReopenResults(TeamPlayData other, Func<long, bool> isOver)
    {
        var reopened = new List<UnclaimedAwardData>();
        foreach (var id in other.TakenResults.Skip(FirstUnknownResult(other)).Where(id => !isOver(id)))
        {
            var paid = other.PaidAwards.Find(award => award.GetTournamentID() == id);
            if (paid is { Result.Award: null })
                continue;
            TournamentEntryInfo.TryAdd(id, new() { Entries = 1 });
            if (paid != null)
                reopened.Add(new(id, paid.CompletedDate) { Result = paid.Result });
        }
        return reopened;
    }

    /// <summary>
    /// From where on the other game's results were taken here too if the list has them. A full list has lost the oldest ones, so there it
    /// is only after the last one that both have.
    /// </summary>
    int FirstUnknownResult(TeamPlayData other) =>
        TakenResults.Count < MostTakenResults ? 0
        : other.TakenResults.FindLastIndex(TakenResults.Contains) is >= 0 and var common ? common + 1
        : other.TakenResults.Count;

    /// <summary>Takes over entries from another game of the same player. An entry that this game has too stays as it is.</summary>
    public void TakeEntries(TeamPlayData other, Func<long, bool> isOver)
    {
        foreach (var (id, entry) in other.TournamentEntryInfo)
            if (!isOver(id) && TournamentEntryInfo.TryAdd(id, entry with { }) && other.Outings.TryGetValue(id, out var outing))
                Outings[id] = outing;
    }

    public void ResultTaken(long id, UnclaimedAwardData award)
    {
        TakenResults.Add(id);
        TakenResults.RemoveRange(0, Math.Max(0, TakenResults.Count - MostTakenResults));
        if (award.Result != null)
            PaidAwards.Add(award);
        PaidAwards.RemoveRange(0, Math.Max(0, PaidAwards.Count - MostTakenResults));
    }

    public override bool HasNontrivialData() =>
        NotificationKey != default || PlayerID != 0 || TournamentEntryInfo.Values.Any(entry => entry.Entries > 0 || entry.Paid);
}
