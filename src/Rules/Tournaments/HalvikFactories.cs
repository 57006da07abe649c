using Vantor.Orvane.TeamPlay;

namespace Halvik;

/// <summary>Makes a `HalvikTournament` of every tournament that the server sends.</summary>
public sealed class HalvikTournamentFactory(TeamPlaySession session) : TournamentFactory(session)
{
    protected override Tournament CreateNew(long objectID) => new HalvikTournament(Session, objectID);
}

/// <summary>Makes clans, which the game does not have: it is the same one whatever the id.</summary>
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
