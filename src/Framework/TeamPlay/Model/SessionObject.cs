namespace Vantor.Orvane.TeamPlay;

/// <summary>Something that the server has sent to a session.</summary>
public abstract class SessionObject(TeamPlaySession session)
{
    public TeamPlaySession Session { get; } = session;

    /// <summary>When a reply last filled it; the smallest date for never.</summary>
    public DateTime LastUpdate { get; internal set; }
}

public sealed class Clan(TeamPlaySession session, ulong clanID, string name) : SessionObject(session)
{
    public ulong ClanID { get; set; } = clanID;
    public string Name { get; set; } = name;
    public string? ClanData { get; set; }
}
