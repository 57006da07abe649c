using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Whether a timed item runs, and who hears of it.</summary>
public static class ExpirableItemUtil
{
    public const string ExpirableItemExpirationDateChangedNotification = "ExpirableItemExpirationDateChanged";
    public const string ExpirableItemIDKey = "item";
    public const string ExpirationDateKey = "expiration";

    public static bool IsExpired(this IExpirableItem item, ISaveGameBase saveGame) =>
        saveGame.Expirables.GetExpirationDate(item) <= GameTime.Now;

    /// <summary>An item that needs the accurate time waits for a server's.</summary>
    public static bool IsActive(this IExpirableItem item, ISaveGameBase saveGame) =>
        (!item.AccurateTimeRequired || TimeUtil.HasServerTime) && !item.IsExpired(saveGame);

    public static void UpdateExpirationDate(this IExpirableItem item, ISaveGameBase saveGame) =>
        NotificationCenter.DefaultCenter.PostNotification(
            ExpirableItemExpirationDateChangedNotification,
            item,
            new() { [ExpirableItemIDKey] = item.ID, [ExpirationDateKey] = saveGame.Expirables.GetExpirationDate(item) }
        );
}
