using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>Tells whether a timed item runs, and notifies when it starts or ends.</summary>
public static class ExpirableItemUtil
{
    public const string ExpirableItemExpirationDateChangedNotification = "ExpirableItemExpirationDateChanged";
    public const string ExpirableItemIDKey = "item";
    public const string ExpirationDateKey = "expiration";

    public static bool IsExpired(this IExpirableItem item, ISaveGameBase saveGame) =>
        saveGame.Expirables.GetExpirationDate(item) <= GameTime.Now;

    /// <summary>Whether the item runs. One that needs the accurate time does not until a server has told it.</summary>
    public static bool IsActive(this IExpirableItem item, ISaveGameBase saveGame) =>
        (!item.AccurateTimeRequired || TimeUtil.HasServerTime) && !item.IsExpired(saveGame);

    public static void UpdateExpirationDate(this IExpirableItem item, ISaveGameBase saveGame) =>
        NotificationCenter.DefaultCenter.PostNotification(
            ExpirableItemExpirationDateChangedNotification,
            item,
            new() { [ExpirableItemIDKey] = item.ID, [ExpirationDateKey] = saveGame.Expirables.GetExpirationDate(item) }
        );
}
