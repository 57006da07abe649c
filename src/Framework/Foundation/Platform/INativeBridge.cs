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

    /// <summary>Opens an address. False when nothing on the device can.</summary>
    bool OpenAddress(Uri address);
    void MoveToBack();

    bool CanVibrate { get; }

    /// <summary>Lets the device vibrate once, briefly.</summary>
    void Vibrate();
    bool IsOtherMusicActive { get; }

    /// <summary>The lines that this run has logged so far; null when nobody kept them.</summary>
    string? CollectLogMessages(string processID);

    /// <summary>
    /// Shows a dialog. The answer has "button", the position of the pressed label, or lacks it when the player chose none.
    /// </summary>
    void ShowDialog(string title, string message, string[] buttons, string callbackName);

    /// <summary>Asks for a rating. The answer has "rate": "OK", "No" or "Later".</summary>
    void ShowRatingsPrompt(string callbackName, string message);

    /// <summary>
    /// Sends a web request; it and its answer are in the JSON of `PluginWebRequest`. Null when the device sends none. Blocks;
    /// any thread.
    /// </summary>
    string? SendWebRequest(string request) => null;

    void ScheduleNotification(string notification);
    void CancelNotification(string notification);
    void CancelAllNotifications();
    void PresentNotificationNow(string notification);

    /// <summary>The notifications that are still to come, as a JSON array.</summary>
    string? GetPendingNotifications();

    /// <summary>
    /// Takes a notification that the player answered, such as the one that launched the game; null when there is none left.
    /// </summary>
    string? PopDeliveredNotification();
    void SavePendingNotifications();

    /// <summary>Begins to find out the device's id.</summary>
    void CacheDeviceUIDNow();

    /// <summary>The device's id; null until it is found out.</summary>
    DeviceUID? GetCachedDeviceUID();

    /// <summary>The device's id; waits until it is found out.</summary>
    DeviceUID GetDeviceUIDNow();

    /// <summary>An id that stays the same whatever the player allows advertisers.</summary>
    string GetPersistentID();

    /// <summary>All ids of the device, each as a name, a colon and a value.</summary>
    string[] GetAllIDs();
    bool IsTestDevice();

    /// <summary>Takes the link that led to the installation; null when there is none, or it was taken before.</summary>
    string? ConsumeAndReturnReferrer();
}

public static class NativeBridge
{
    static NativeBridge() => FreshStart.Add(static () => Instance = null);

    /// <summary>
    /// The device, which the program connects before the game begins. Without one nothing fails, but nothing happens either.
    /// </summary>
    public static INativeBridge? Instance { get; set; }

    internal static INativeBridge Required => Instance ?? throw new InvalidOperationException("There is no native bridge.");
}
