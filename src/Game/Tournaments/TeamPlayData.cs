using Vantor.Orvane.TeamPlay;
using Vantor.Saving;

/// Who the player is to the team-play server, and the tournaments that are not finished yet.
public sealed class TeamPlayData : ReflectionSerializable
{
    /// 0 until the server has given one.
    public ulong PlayerID;

    /// Stands for a player who never signed in.
    [Optional]
    public string? LocalID;

    /// Others may see the player's picture.
    [Optional, TrivialValue(true)]
    public bool ShareAvatar = true;
    public TournamentNotificationKey NotificationKey;
    Dictionary<long, TournamentEntry> TournamentEntryInfo = [];

    public sealed record TournamentEntry
    {
        /// Outings that were started with a paid fee.
        public int Entries { get; set; }
        public int Submissions { get; set; }

        /// A fee is paid that no outing has used yet.
        public bool Paid { get; set; }

        public override string ToString() => $"[TournamentEntry: Entries={Entries}, Submissions={Submissions}, Paid={Paid}]";
    }

    public IEnumerable<long> Tournaments => TournamentEntryInfo.Keys;
    public int ActiveTournamentCount => TournamentEntryInfo.Count;

    public bool IsInTournament(long id) => TournamentEntryInfo.ContainsKey(id);

    public bool PaidForTournament(long id) => Find(id)?.Paid ?? false;

    public int GetNumberOfEntriesInTournament(long id) => Find(id)?.Entries ?? 0;

    public int GetScoreSubmissions(long id) => Find(id)?.Submissions ?? 0;

    TournamentEntry? Find(long id) => TournamentEntryInfo.GetValueOrDefault(id);

    public void PayEntryFee(long id)
    {
        TournamentEntryInfo.TryAdd(id, new());
        TournamentEntryInfo[id].Paid = true;
    }

    /// Uses the fee; without one nothing happens.
    public void StartTournamentGame(long id)
    {
        if (Find(id) is not { Paid: true } entry)
            return;
        entry.Entries++;
        entry.Paid = false;
    }

    public void ScoreSubmitted(long id)
    {
        if (Find(id) is { } entry)
            entry.Submissions++;
    }

    public bool FinishTournament(long id) => TournamentEntryInfo.Remove(id);

    public override bool HasNontrivialData() =>
        NotificationKey != default || PlayerID != 0 || TournamentEntryInfo.Values.Any(entry => entry.Entries > 0 || entry.Paid);
}
