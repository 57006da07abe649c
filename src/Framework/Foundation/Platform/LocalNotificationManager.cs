/*
 * Passes each public call through one manager, created on first use, which holds the notifications
 * taken from the device, the counter behind `IDNumber` and the flag of a planned save. Scheduling
 * numbers a notification, sends it as JSON, locks it and then plans its withdrawal. In the other
 * direction `Collect` takes one answered notification at a time: at creation, at each resume and
 * whenever the received list is read. Changes go through `Tell`, which also plans the delayed
 * save.
 */
using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Hands notifications to the device and takes back those that the player answered. One that would come while somebody
/// plays is withdrawn shortly before. Main thread.
/// </summary>
public sealed class LocalNotificationManager
{
    const float CancelTime = 10;
    /// <summary>
    /// Seven days, 604800 seconds. A notification due later than that gets no withdrawal routine.
    /// </summary>
    const float MaxScheduledCancellationTime = 7 * 24 * 3600;
    const float SaveDelay = .5f;
    const int ScheduledNotificationLimit = 30;

    static LocalNotificationManager? started;

    readonly List<LocalNotification> receivedLocalNotifications = [];
    /// <summary>
    /// Counts up with each scheduling and does not go down when one is canceled, so numbers do not
    /// repeat within one manager.
    /// </summary>
    int scheduledNotificationCount;
    bool preparingToSaveNotifications;

    static LocalNotificationManager() => FreshStart.Add(static () => started = null);

    LocalNotificationManager()
    {
        if (Device == null)
        {
            EngineLog.Write(LogLevel.Error, "There is no native bridge for local notifications.");
            return;
        }
        Zereze.Instance.OnResume += Collect;
        Collect();
    }

    static LocalNotificationManager Started => started ??= new();
    static INativeBridge? Device => NativeBridge.Instance;
    static bool WantsLog => GameplayConfigurationConstantsManager.Instance?.LogLocalNotifications ?? false;

    /// <summary>
    /// Throws for a notification that is already read-only, before anything is changed or sent; one
    /// object can therefore be scheduled only once.
    /// </summary>
    public static void ScheduleLocalNotification(LocalNotification notification)
    {
        notification.RequireChangeable();
        var manager = Started;
        // The number has to be in `UserInfo` before `ToJson` runs, and before the lock below,
        // after which this setter throws.
        notification.UserInfo = new(notification.UserInfo ?? []) { ["IDNumber"] = manager.scheduledNotificationCount++ };
        manager.Tell("not scheduling local notification", device => device.ScheduleNotification(notification.ToJson()));
        // Locked so that a later cancel sends the same date, title and body that the device was
        // given.
        notification.MakeReadOnly();
        if (WantsLog)
            EngineLog.Write(LogLevel.Info, $"Scheduled {notification}");
        WithdrawWhilePlaying(notification);
        // Phones drop notifications beyond this number; a desktop keeps them all.
        if (WantsLog && ScheduledLocalNotifications?.Count > ScheduledNotificationLimit)
            EngineLog.Write(LogLevel.Warning, $"Scheduled notification limit ({ScheduledNotificationLimit}) breached");
    }

    static void WithdrawWhilePlaying(LocalNotification notification)
    {
        // Seconds until withdrawal, ten before the fire date. One due in 60 seconds gives 50 and
        // waits; one due in 8 gives -2 and is canceled at once. The date is turned into UTC to
        // match the device clock.
        var delay = (float)(notification.FireDate.ToUniversalTime() - Clock.DeviceNow).TotalSeconds - CancelTime;
        if (delay <= 0)
            CancelLocalNotification(notification);
        else if (delay <= MaxScheduledCancellationTime)
            ThreadingUtil.Instance.RunLater(Withdraw());

        // Frames go on while the window is minimised, but nobody plays then.
        IEnumerator Withdraw()
        {
            yield return Wait.RealSeconds(delay);
            // While the game is paused the notification is left in place, so the player gets to
            // see it.
            if (!App.IsPaused)
                CancelLocalNotification(notification);
        }
    }

    public static void CancelLocalNotification(LocalNotification notification) =>
        Started.Tell("not canceling local notification", device => device.CancelNotification(notification.ToJson()));

    public static void CancelAllLocalNotifications() =>
        Started.Tell("not canceling all local notifications", static device => device.CancelAllNotifications());

    /// <summary>
    /// Unlike scheduling, this accepts a read-only notification, gives it no number and plans no
    /// withdrawal.
    /// </summary>
    public static void PresentLocalNotificationNow(LocalNotification notification)
    {
        if (WantsLog)
            EngineLog.Write(LogLevel.Info, $"Immediately presenting {notification}");
        Started.Tell("not presenting local notification", device => device.PresentNotificationNow(notification.ToJson()));
        notification.MakeReadOnly();
    }

    /// <summary>The notifications still to come, as the device has them. Null when it cannot be asked.</summary>
    public static List<LocalNotification>? ScheduledLocalNotifications
    {
        get
        {
            // Creates the manager if need be, so that asking for this list also starts the
            // collecting.
            _ = Started;
            if (!TryGetDevice("not returning scheduled local notifications", out var device))
                return null;
            // No answer or unreadable text counts as an empty list; null is kept for a missing
            // device.
            var pending = Json.ParseArray(device.GetPendingNotifications() ?? "[]") ?? [];
            return
            [
                .. pending
                    .OfType<ObjectDictionary>()
                    .Select(static json => new LocalNotification(json, readOnly: true))
                    .Where(static notification => notification.FireDate > Clock.DeviceNow),
            ];
        }
    }

    /// <summary>The notifications that the player answered, oldest first. Each call takes at most one more from the device.</summary>
    public static IReadOnlyList<LocalNotification> ReceivedLocalNotifications
    {
        get
        {
            Started.Collect();
            // This is the live list, not a copy: clearing also empties it for a caller who still
            // holds it.
            return Started.receivedLocalNotifications;
        }
    }

    /// <summary>
    /// Reading the count also collects, so it can grow by one from one read to the next.
    /// `GetLocalNotification` does not collect.
    /// </summary>
    public static int LocalNotificationCount => ReceivedLocalNotifications.Count;

    /// <summary>One of the notifications that were taken from the device before.</summary>
    public static LocalNotification GetLocalNotification(int index) => Started.receivedLocalNotifications[index];

    public static void ClearReceivedLocalNotifications()
    {
        Started.receivedLocalNotifications.Clear();
        Started.SaveSoon();
    }

    void Collect()
    {
        if (
            !TryGetDevice("unable to check for received local notification", out var device)
            || device.PopDeliveredNotification() is not { } text
        )
            return;
        if (Json.ParseObject(text) is { } json)
            receivedLocalNotifications.Add(new(json, readOnly: true));
        else
            EngineLog.Write(LogLevel.Warning, $"Unable to parse received local notification: {text}");
    }

    /// <summary>
    /// `withoutDevice` only completes the warning that is logged when `change` cannot run.
    /// </summary>
    void Tell(string withoutDevice, Action<INativeBridge> change)
    {
        if (TryGetDevice(withoutDevice, out var device))
            change(device);
        SaveSoon();
    }

    /// <summary>Saves a moment later, once for all changes that come together.</summary>
    void SaveSoon()
    {
        // Changes at 0, 0.1 and 0.3 seconds share the one save at about 0.5.
        if (preparingToSaveNotifications)
            return;
        preparingToSaveNotifications = true;
        ThreadingUtil.Instance.RunLater(
            () =>
            {
                if (!TryGetDevice("unable to save pending notifications", out var device))
                    return;
                // Cleared before saving, so that a change from now on plans a save of its own.
                preparingToSaveNotifications = false;
                device.SavePendingNotifications();
            },
            SaveDelay
        );
    }

    static bool TryGetDevice(string withoutDevice, [System.Diagnostics.CodeAnalysis.NotNullWhen(true)] out INativeBridge? device)
    {
        // The list, the counter and the flag have no lock, hence the main thread.
        EngineLog.Assert(ThreadingUtil.Instance.IsMainThread, "Local notifications belong to the main thread.");
        device = Device;
        if (device == null)
            EngineLog.Write(LogLevel.Warning, $"There is no native bridge - {withoutDevice}");
        return device != null;
    }
}
