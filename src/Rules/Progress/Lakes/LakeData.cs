using Vantor.Saving;

namespace Halvik;

/// <summary>Which lakes and locations are open, and where the player found a secret hotspot.</summary>
public sealed class LakeData : ReflectionSerializable
{
    public enum LocationStatus
    {
        New,
        Available,
        Locked,
        TemporarilyAvailable,
    }

    public const string FirstLakeID = "lakeMinnetonka";

    /// <summary>The status of lakes and locations; those that are not listed are locked.</summary>
    Dictionary<string, LocationStatus> Statuses = new()
    {
        [FirstLakeID] = LocationStatus.New,
        [LakeLocationDatabase.FirstLocationID] = LocationStatus.New,
    };

    /// <summary>The day on which the secret hotspot of a location was found.</summary>
    Dictionary<string, DateTime> SecretDiscovery = [];
    Dictionary<string, DateTime> SecretExpiration = [];

    public LocationStatus GetStatus(string id) => Statuses.GetValueOrDefault(id, LocationStatus.Locked);

    public void SetStatus(string id, LocationStatus status)
    {
        if (status == LocationStatus.Locked)
            Statuses.Remove(id);
        else
            Statuses[id] = status;
    }

    public void SetHotSpotDiscovery(string id, DateTime date)
    {
        SecretDiscovery[id] = date;
        SecretExpiration.Remove(id);
    }

    public void UnsetHotSpotDiscovery(string id)
    {
        SecretDiscovery.Remove(id);
        SecretExpiration.Remove(id);
    }

    public void SetHotSpotExpirationDate(string id, DateTime date) => SecretExpiration[id] = date;

    public DateTime GetHotSpotDiscoveryDate(string id) => SecretDiscovery.GetValueOrDefault(id);

    public DateTime GetHotSpotExpirationDate(string id) => SecretExpiration.GetValueOrDefault(id, GetHotSpotDiscoveryDate(id));

    public override bool HasNontrivialData() =>
        Statuses.Count > 2 || SecretDiscovery.Count > 0 || FirstPlaces.Any(id => GetStatus(id) != LocationStatus.New);

    /// <summary>Checks the record. Every player has the first lake.</summary>
    public override bool Validate() => base.Validate() && FirstPlaces.All(id => GetStatus(id) != LocationStatus.Locked);

    static string[] FirstPlaces => [FirstLakeID, LakeLocationDatabase.FirstLocationID];

    public override string ToString() =>
        $"[LakeData: Statuses={{{string.Join(", ", Statuses.Select(entry => $"{entry.Key}={entry.Value}"))}}}, Hotspots={{{string.Join(", ", SecretDiscovery.Select(entry => $"{entry.Key}={entry.Value}"))}}}]";
}
