using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// What the game asks of the device around it. Notifications travel as the JSON text of a `LocalNotification`.
/// An answer that takes the player's time comes back as a native callback of `Zereze`. Main thread.
public interface INativeBridge
{
    /// The link that launched or reopened the game.
    string? LaunchURL { get; }

    /// False when nothing on the device can open it.
    bool OpenAddress(Uri address);
    void MoveToBack();

    bool CanVibrate { get; }

    /// Once, briefly.
    void Vibrate();
    bool IsOtherMusicActive { get; }

    /// What this run has logged so far; null when nobody kept it.
    string? CollectLogMessages(string processID);

    /// Answers with "button", the place of the pressed label, or without it when the player chose none.
    void ShowDialog(string title, string message, string[] buttons, string callbackName);

    /// Answers with "rate": "OK", "No" or "Later".
    void ShowRatingsPrompt(string callbackName, string message);

    /// Request and answer in the JSON of `PluginWebRequest`; null when the device sends none. Blocks; any thread.
    string? SendWebRequest(string request) => null;

    void ScheduleNotification(string notification);
    void CancelNotification(string notification);
    void CancelAllNotifications();
    void PresentNotificationNow(string notification);

    /// A JSON array.
    string? GetPendingNotifications();

    /// One that the player answered, such as the one that launched the game; null when there is none left.
    string? PopDeliveredNotification();
    void SavePendingNotifications();

    /// Begins to find out the device's id.
    void CacheDeviceUIDNow();

    /// Null until it is found out.
    DeviceUID? GetCachedDeviceUID();

    /// Waits for it.
    DeviceUID GetDeviceUIDNow();

    /// Stays the same however the player sets up advertising.
    string GetPersistentID();

    /// Each a name, a colon and a value.
    string[] GetAllIDs();
    bool IsTestDevice();

    /// The link that led to the installation, once; null when there is none.
    string? ConsumeAndReturnReferrer();
}

public static class NativeBridge
{
    static NativeBridge() => FreshStart.Add(static () => Instance = null);

    /// The program connects it before the game begins. Without one nothing fails, but nothing happens either.
    public static INativeBridge? Instance { get; set; }

    internal static INativeBridge Required => Instance ?? throw new InvalidOperationException("There is no native bridge.");
}
