using Vantor.Config;
using Vantor.Util;

namespace Halvik;

/// <summary>Where the player may fish.</summary>
public sealed class LakeStatusManager(SaveGame saveGame)
{
    public const string LakeUnlockedNotification = "LakeUnlocked";
    public const string LakeKey = "lake";

    public SaveGame SaveGame { get; } = saveGame;

    LakeData Data => SaveGame.GameData.Lakes;

    /// <summary>The status of a lake or location, in which one that is open only for a while counts as locked.</summary>
    public LakeData.LocationStatus GetPermanentGenericStatus(string id)
    {
        if (Data.GetStatus(id) is not LakeData.LocationStatus.Locked and var status)
            return status;
        return SaveGame.Inventory.OwnAny(HalvikInventoryItems.UnlockAllID) ? LakeData.LocationStatus.Available
            : SaveGame.Transactions.IsLocationUnlocked(id) ? LakeData.LocationStatus.New
            : LakeData.LocationStatus.Locked;
    }

    public LakeData.LocationStatus GetPermanentLakeStatus(Lake lake) => GetPermanentGenericStatus(lake.ID);

    public LakeData.LocationStatus GetPermanentLocationStatus(LakeLocation location) => GetPermanentGenericStatus(location.ID);

    public LakeData.LocationStatus GetLakeStatus(Lake lake) => GetGenericStatus(lake.ID, lake);

    public LakeData.LocationStatus GetLocationStatus(LakeLocation location) => GetGenericStatus(location.ID, location.Lake);

    /// <summary>
    /// The status as it is shown. Until jigging was explained, only the first lake is open. A location without a lake never is.
    /// </summary>
    public LakeData.LocationStatus GetGenericStatus(string id, Lake? lake)
    {
        if (
            lake == null
            || id != LakeData.FirstLakeID && lake.ID != LakeData.FirstLakeID && !SaveGame.Tutorials.HasSeenJiggingExplanationTutorial()
        )
            return LakeData.LocationStatus.Locked;
        var status = GetPermanentGenericStatus(id);
        return status == LakeData.LocationStatus.Locked && lake.TemporaryUnlock?.IsActive(SaveGame) == true
            ? LakeData.LocationStatus.TemporarilyAvailable
            : status;
    }

    /// <summary>
    /// Opens the location and its lake. Returns whether the location was closed. A purchase that a sync brings calls from
    /// another thread; then both open in the next frame.
    /// </summary>
    public bool UnlockLakeLocation(LakeLocation location)
    {
        var isClosed = GetPermanentLocationStatus(location) == LakeData.LocationStatus.Locked;
        ThreadingUtil.Instance.RunOnEngineMainThread(() => Open(location, isClosed), waitForCompletion: false);
        return isClosed;
    }

    void Open(LakeLocation location, bool isClosed)
    {
        if (isClosed)
            Data.SetStatus(location.ID, LakeData.LocationStatus.New);
        if (location.Lake is { } lake && Data.GetStatus(lake.ID) == LakeData.LocationStatus.Locked)
        {
            Data.SetStatus(lake.ID, LakeData.LocationStatus.New);
            NotificationCenter.DefaultCenter.PostNotification(LakeUnlockedNotification, this, new() { [LakeKey] = lake });
        }
    }

    /// <summary>Opens all that the level opens; returns what was closed, in catalogue order.</summary>
    public LakeLocation[] UnlockLocations(int level) =>
        [.. VeveduZoz.Instance.LakeLocations.GetAllUnlocked(level).Where(UnlockLakeLocation)];

    /// <summary>Marks a new location as known after an outing there.</summary>
    public void FinishedFishing(Game game)
    {
        if (
            GetPermanentLocationStatus(game.Location) == LakeData.LocationStatus.Locked
            || GetPermanentLakeStatus(game.Lake) == LakeData.LocationStatus.Locked
        )
            return;
        Data.SetStatus(game.Location.ID, LakeData.LocationStatus.Available);
        Data.SetStatus(game.Lake.ID, LakeData.LocationStatus.Available);
    }

    /// <summary>Notes that the player found the secret hotspot. It moves every day, unless the player keeps it.</summary>
    public void DiscoverSecretHotspot(Game game)
    {
        if (!HasDiscoveredSecretHotspot(game))
            Data.SetHotSpotDiscovery(game.Location.ID, game.ReferenceTime.Date);
    }

    public bool HasDiscoveredSecretHotspot(Game game) =>
        SaveGame.Inventory.OwnAny(HalvikInventoryItems.UnlockAllID) || KeptUntil(game) >= game.ReferenceTime.Date;

    /// <summary>
    /// Whether the player must be asked to keep the secret hotspot for today, because they kept it only until an earlier day.
    /// </summary>
    public bool SecretHotspotNeedsResolution(Game game) => KeptUntil(game) > DateTime.MinValue && KeptUntil(game) < game.ReferenceTime.Date;

    public void ResolveSecretHotspot(Game game, bool refreshed)
    {
        if (refreshed)
            Data.SetHotSpotExpirationDate(game.Location.ID, game.ReferenceTime.Date);
        else
            Data.UnsetHotSpotDiscovery(game.Location.ID);
    }

    /// <summary>The day that the hotspot's place is drawn for.</summary>
    public DateTime GetDateForSecretHotspot(Game game) =>
        KeptUntil(game) == game.ReferenceTime.Date ? Data.GetHotSpotDiscoveryDate(game.Location.ID) : game.ReferenceTime.Date;

    DateTime KeptUntil(Game game) => Data.GetHotSpotExpirationDate(game.Location.ID);

    public bool HasLicenseForLake(Lake lake) => ActiveLicenseIDForLake(lake) != null;

    public DateTime ExpirationDateForLakeLicense(Lake lake) =>
        Licenses(lake).Select(SaveGame.Expirables.GetExpirationDate).DefaultIfEmpty().Max();

    public string? ActiveLicenseIDForLake(Lake lake) => Licenses(lake).FirstOrDefault(license => license.IsActive(SaveGame))?.ID;

    static IEnumerable<IExpirableItem> Licenses(Lake lake) => new[] { lake.License, lake.ShortLicense }.OfType<IExpirableItem>();
}
