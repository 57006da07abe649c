using Vantor.Orvane.TeamPlay;

/// <summary>Makes every tournament of the game's session a `HalvikTournament`.</summary>
public sealed class HalvikTournamentFactory(TeamPlaySession session) : TournamentFactory(session)
{
    protected override Tournament CreateNew(long objectID) => new HalvikTournament(Session, objectID);
}

/// <summary>The game has no clans: whatever the id, it is the same one.</summary>
public sealed class HalvikClanFactory(TeamPlaySession session) : IClanFactory
{
    public Clan DefaultClan { get; } = new(session, 1, "Default");

    public Clan GetCached(ulong objectID) => DefaultClan;

    public void Get(ulong objectID, DateTime timeRequirement, object? fetchHint, TeamPlayCallback<Clan>? callback) =>
        callback?.Invoke(null, DefaultClan);

    public Clan GetCachedOrCreateNew(ulong objectID) => DefaultClan;

    public void Retain(ulong objectID, Clan value) { }

    public bool Release(ulong objectID) => false;
}
