/*
 * Works out which lakes and locations are open, and finds the active licenses of a lake. The
 * permanent getters combine the saved status with the inventory and the transactions;
 * GetGenericStatus lays the tutorial gate and temporary unlocks over that. UnlockLakeLocation and
 * FinishedFishing save statuses, and neither counts a temporary unlock as open.
 */
using Vantor.Config;
using Vantor.Util;

/// Where the player may fish.
public sealed class LakeStatusManager(SaveGame saveGame)
{
    public const string LakeUnlockedNotification = "LakeUnlocked";
    public const string LakeKey = "lake";

    public SaveGame SaveGame { get; } = saveGame;

    LakeData Data => SaveGame.GameData.Lakes;

    /// Of a lake or location, without what is open only for a while.
    public LakeData.LocationStatus GetPermanentGenericStatus(string id)
    {
        // A saved status other than Locked wins, so a place already fished stays Available and
        // does not turn New again through a transaction.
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

    /// As shown. Until the jigging was explained, only the first lake is open.
    public LakeData.LocationStatus GetGenericStatus(string id, Lake? lake)
    {
        // Comes before all else, so it hides even places that are permanently open. A null lake
        // counts as not the first.
        if (id != LakeData.FirstLakeID && lake?.ID != LakeData.FirstLakeID && !SaveGame.Tutorials.HasSeenJiggingExplanationTutorial())
            return LakeData.LocationStatus.Locked;
        var status = GetPermanentGenericStatus(id);
        // Only Locked is replaced; a New place stays New during a temporary unlock.
        return status == LakeData.LocationStatus.Locked && lake?.TemporaryUnlock?.IsActive(SaveGame) == true
            ? LakeData.LocationStatus.TemporarilyAvailable
            : status;
    }

    /// Opens the location and its lake. Returns whether the location was closed.
    public bool UnlockLakeLocation(LakeLocation location)
    {
        var opened = GetPermanentLocationStatus(location) == LakeData.LocationStatus.Locked;
        if (opened)
            Data.SetStatus(location.ID, LakeData.LocationStatus.New);
        // Looks at the saved status alone, so the lake is saved and announced even if its location
        // was open already.
        if (location.Lake is { } lake && Data.GetStatus(lake.ID) == LakeData.LocationStatus.Locked)
        {
            Data.SetStatus(lake.ID, LakeData.LocationStatus.New);
            // Posted after saving, so that listeners read the new status.
            NotificationCenter.DefaultCenter.PostNotification(LakeUnlockedNotification, this, new() { [LakeKey] = lake });
        }
        return opened;
    }

    /// Opens all that the level opens; returns what was closed, in catalogue order.
    public LakeLocation[] UnlockLocations(int level) => [.. VeveduZoz.Instance.LakeLocations.GetAllUnlocked(level).Where(UnlockLakeLocation)];

    /// What was new is known once it has been fished.
    public void FinishedFishing(LakeLocation location)
    {
        // A place open only for a while is still Locked here; going on would save it as Available
        // for good.
        if (location.Lake is not { } lake || GetPermanentLocationStatus(location) == LakeData.LocationStatus.Locked || GetPermanentLakeStatus(lake) == LakeData.LocationStatus.Locked)
            return;
        Data.SetStatus(location.ID, LakeData.LocationStatus.Available);
        Data.SetStatus(lake.ID, LakeData.LocationStatus.Available);
    }

    public bool HasLicenseForLake(Lake lake) => ActiveLicenseIDForLake(lake) != null;

    /// <summary>
    /// The latest date among the licenses, or DateTime.MinValue for a lake that has none.
    /// </summary>
    public DateTime ExpirationDateForLakeLicense(Lake lake) => Licenses(lake).Select(SaveGame.Expirables.GetExpirationDate).DefaultIfEmpty().Max();

    /// <summary>
    /// When both are active, License goes before ShortLicense.
    /// </summary>
    public string? ActiveLicenseIDForLake(Lake lake) => Licenses(lake).FirstOrDefault(license => license.IsActive(SaveGame))?.ID;

    /// <summary>
    /// OfType drops the licenses that are null.
    /// </summary>
    static IEnumerable<IExpirableItem> Licenses(Lake lake) => new[] { lake.License, lake.ShortLicense }.OfType<IExpirableItem>();
}
