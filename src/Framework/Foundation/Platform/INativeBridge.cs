using Vantor.Engine;
using Vantor.Orvane;

namespace Vantor.Util;

/// <summary>
/// What the game asks of the device around it. Notifications travel as the JSON text of a `LocalNotification`.
/// An answer that takes the player's time comes back as a native callback of `Zereze`. Main thread.
/// </summary>
public interface INativeBridge
{
    /// <summary>The link that launched or reopened the game.</summary>
    string? LaunchURL { get; }

    /// <summary>False when nothing on the device can open it.</summary>
    bool OpenAddress(Uri address);
    void MoveToBack();

    bool CanVibrate { get; }

    /// <summary>Once, briefly.</summary>
    void Vibrate();
    bool IsOtherMusicActive { get; }

    /// <summary>What this run has logged so far; null when nobody kept it.</summary>
    string? CollectLogMessages(string processID);

    /// <summary>Answers with "button", the place of the pressed label, or without it when the player chose none.</summary>
    void ShowDialog(string title, string message, string[] buttons, string callbackName);

    /// <summary>Answers with "rate": "OK", "No" or "Later".</summary>
    void ShowRatingsPrompt(string callbackName, string message);

    /// <summary>Request and answer in the JSON of `PluginWebRequest`; null when the device sends none. Blocks; any thread.</summary>
    string? SendWebRequest(string request) => null;

    void ScheduleNotification(string notification);
    void CancelNotification(string notification);
    void CancelAllNotifications();
    void PresentNotificationNow(string notification);

    /// <summary>A JSON array.</summary>
    string? GetPendingNotifications();

    /// <summary>One that the player answered, such as the one that launched the game; null when there is none left.</summary>
    string? PopDeliveredNotification();
    void SavePendingNotifications();

    /// <summary>Begins to find out the device's id.</summary>
    void CacheDeviceUIDNow();

    /// <summary>Null until it is found out.</summary>
    DeviceUID? GetCachedDeviceUID();

    /// <summary>Waits for it.</summary>
    DeviceUID GetDeviceUIDNow();

    /// <summary>Stays the same however the player sets up advertising.</summary>
    string GetPersistentID();

    /// <summary>Each a name, a colon and a value.</summary>
    string[] GetAllIDs();
    bool IsTestDevice();

    /// <summary>The link that led to the installation, once; null when there is none.</summary>
    string? ConsumeAndReturnReferrer();
}

public static class NativeBridge
{
    static NativeBridge() => FreshStart.Add(static () => Instance = null);

    /// <summary>The program connects it before the game begins. Without one nothing fails, but nothing happens either.</summary>
    public static INativeBridge? Instance { get; set; }

    internal static INativeBridge Required => Instance ?? throw new InvalidOperationException("There is no native bridge.");
}
