namespace Vantor.Orvane.TeamPlay;

public enum SocialNetwork : byte
{
    Facebook = 1,
    GooglePlus = 2,
    GameCenter = 3,
    ActivePlatform = GooglePlus,
}

public sealed record SocialID(SocialNetwork Network, string ID, bool IsMain = false);

/// <summary>
/// Somebody's ids on the networks, in the order of adding. The first that is marked as main stays so until it is removed.
/// </summary>
sealed class SocialIDs
{
    readonly OrderedDictionary<SocialNetwork, string> ids = [];

    public SocialNetwork? Main { get; private set; }
    public SocialID[] All => [.. ids.Select(entry => new SocialID(entry.Key, entry.Value, entry.Key == Main))];

    public string? Get(SocialNetwork network) => ids.GetValueOrDefault(network);

    public SocialIDs Set(params IEnumerable<SocialID> added)
    {
        foreach (var (network, id, isMain) in added)
        {
            ids[network] = id;
            Main ??= isMain ? network : null;
        }
        return this;
    }

    public bool Remove(SocialNetwork network)
    {
        if (Main == network)
            Main = null;
        return ids.Remove(network);
    }
}
