/*
 * Plays the native side of NativeBridge in memory: tests set properties as answers and read Calls
 * to see which recorded requests arrived, in order. Scheduled notifications stay in Pending as
 * text, and Delivered is a queue that the test fills. Dialog and rating requests are answered
 * before the call returns, by a JSON message to the scene object "Zereze", which must therefore
 * exist beforehand.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>A device that writes down what it is asked to do.</summary>
sealed class FakeDevice : INativeBridge
{
    public List<string> Calls { get; } = [];
    public List<string> Pending { get; } = [];
    public Queue<string> Delivered { get; } = [];
    public DeviceUID? UID { get; set; }
    public string[] AllIDs { get; set; } = [];

    public string? LaunchURL { get; set; }
    public bool IsOtherMusicActive { get; set; }

    public bool OpenAddress(Uri address)
    {
        Calls.Add($"open {address.OriginalString}");
        return true;
    }

    public bool CanVibrate => true;

    public void Vibrate() { }

    public void MoveToBack() => Calls.Add("back");

    public string? CollectLogMessages(string processID) => null;

    /// <summary>The answer to the request for a rating.</summary>
    public string Rating { get; set; } = "Later";

    public void ShowRatingsPrompt(string callbackName, string message) =>
        Scenes
            .FindObject("Zereze")!
            .SendMessage("NativeCallback", $$"""{"message": "{{callbackName}}", "userData": {"rate": "{{Rating}}"} }""");

    /// <summary>
    /// Presses the last button: two buttons give index 1. The callback name travels back as the
    /// message, so the receiver can find the waiting callback.
    /// </summary>
    public void ShowDialog(string title, string message, string[] buttons, string callbackName) =>
        Scenes
            .FindObject("Zereze")!
            .SendMessage("NativeCallback", $$"""{"message": "{{callbackName}}", "userData": {"button": {{buttons.Length - 1}} } }""");

    public void ScheduleNotification(string notification)
    {
        Calls.Add("schedule");
        Pending.Add(notification);
    }

    public void CancelNotification(string notification)
    {
        Calls.Add("cancel");
        // Removes the first equal text, so a cancel must repeat the scheduled text exactly. An
        // unknown text changes nothing but is still recorded.
        Pending.Remove(notification);
    }

    public void CancelAllNotifications() => Pending.Clear();

    public void PresentNotificationNow(string notification) => Calls.Add("present");

    /// <summary>
    /// Joins the raw texts into a JSON array, "[]" when none are pending. Nothing is validated, so
    /// a test can plant bad entries.
    /// </summary>
    public string GetPendingNotifications() => $"[{string.Join(',', Pending)}]";

    public string? PopDeliveredNotification() => Delivered.TryDequeue(out var text) ? text : null;

    public void SavePendingNotifications() => Calls.Add("save");

    public void CacheDeviceUIDNow() { }

    public DeviceUID? GetCachedDeviceUID() => UID;

    public DeviceUID GetDeviceUIDNow()
    {
        // Recorded before the possible throw, so failed requests show up too.
        Calls.Add($"device id on the {(App.IsMainThread ? "main" : "wrong")} thread");
        return UID ?? throw new InvalidOperationException();
    }

    public string GetPersistentID() => "device";

    public string[] GetAllIDs() => AllIDs;

    public string? ConsumeAndReturnReferrer() => null;

    public bool IsTestDevice() => true;
}
