using System.ComponentModel;
using System.Diagnostics;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>This computer as the device that the game runs on.</summary>
sealed class DesktopBridge(string? launchLink, string? answeredNotification, bool isTestDevice) : INativeBridge
{
    public static readonly Option<string?> Notification = Option.Text(
        "--notification",
        "ID",
        "start as if the player had answered this notification"
    );
    public static readonly Option<bool> TestDevice = Option.Switch("--test-device", "switch on what only test devices may use");
    public static readonly StandIn StandIn = new(
        static options => NativeBridge.Instance = new DesktopBridge(options.LaunchLink, options.Get(Notification), options.Get(TestDevice)),
        Notification,
        TestDevice
    );

    readonly NotificationTray notifications = new();
    /// <summary>
    /// Starts with the id from the command line, is replaced by `Receive` and emptied by
    /// `PopDeliveredNotification`, so that each answer is handed out once.
    /// </summary>
    string? answeredNotification = answeredNotification;

    public string? LaunchURL { get; private set; } = launchLink;

    public string SendWebRequest(string request) => BridgeWebClient.Send(request);

    /// <summary>The player has opened a link or answered a notification while the game runs.</summary>
    public void Receive(string? link, string? notification)
    {
        if (link != null)
        {
            // Set before the message goes out, so that a handler which reads `LaunchURL` finds the
            // new link. Without a `Zereze` object the link just stays here.
            LaunchURL = link;
            Scenes.FindObject("Zereze")?.SendMessage("HandleURL");
        }
        if (notification == null)
            return;
        // The game looks for an answered notification when it is resumed.
        answeredNotification = notification;
        App.SetPaused(true);
        App.SetPaused(false);
    }

    /// <summary>
    /// True when the address was handed to the system, or merely logged in a stepped run; false
    /// when no program could be started for it.
    /// </summary>
    public bool OpenAddress(Uri address)
    {
        // A stepped run, as tests make it, must not open windows of other programs.
        if (Clock.IsStepped)
        {
            EngineLog.Write(LogLevel.Info, $"Would open {address}");
            return true;
        }
        try
        {
            // The shell picks the program for the address. Without `UseShellExecute` the address
            // would be taken for the name of an executable. The result may be null when a running
            // program takes over, which `using` allows.
            using var viewer = Process.Start(new ProcessStartInfo(address.AbsoluteUri) { UseShellExecute = true });
            return true;
        }
        catch (Exception e) when (e is Win32Exception or IOException)
        {
            EngineLog.Write(LogLevel.Warning, $"Nothing opens {address}: {e.Message}");
            return false;
        }
    }

    public void MoveToBack() => Window.Minimise();

    /// <summary>False, since a desktop has nothing that vibrates.</summary>
    public bool CanVibrate => false;

    public void Vibrate() { }

    /// <summary>False, since desktops mix the sound of all programs, and players expect to hear both.</summary>
    public bool IsOtherMusicActive => false;

    public string? CollectLogMessages(string processID)
    {
        try
        {
            using var log = new CircularFileInputStream(MortvaleDebug.FilePathForCategory(IssueManager.IssueType.DebugLogs));
            var content = new byte[log.Size];
            // Decodes only the bytes that were read, so an unfilled rest of the buffer does not
            // end up as zero characters in the text.
            return Encoding.UTF8.GetString(content.AsSpan(0, log.Read(content)));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return null;
        }
    }

    public void ShowDialog(string title, string message, string[] buttons, string callbackName)
    {
        var holder = Scenes.Persistent.Add(new SceneObject("NativeDialog"));
        GUIDialog.ShowChoice(
            holder,
            message,
            title,
            buttons,
            result =>
            {
                holder.Destroy();
                var answer = new ObjectDictionary();
                // Any other result leaves `button` out, and the game gets an empty `userData`.
                if (result is GUIDialog.Result.Yes or GUIDialog.Result.No or GUIDialog.Result.Cancel)
                    answer["button"] = (int)result;
                Answer(callbackName, answer);
            }
        );
    }

    /// <summary>
    /// The names of the results and the words sent do not match: `Cancel` is sent as "No", while
    /// `No` falls to the default and is sent as "Later".
    /// </summary>
    public void ShowRatingsPrompt(string callbackName, string message) =>
        MessageQueueManager.Instance.LowPriorityGameMessages.QueueMessage(
            new DialogMessage(message, "Enjoying the fishing?", "Rate it", "Later", "No, thanks"),
            answer =>
                Answer(
                    callbackName,
                    new()
                    {
                        ["rate"] = answer.Result switch
                        {
                            DialogResult.Yes => "OK",
                            DialogResult.Cancel => "No",
                            _ => "Later",
                        },
                    }
                )
        );

    /// <summary>
    /// Wraps an answer as `{"message": callbackName, "userData": {...}}`, the one form in which
    /// dialogs and rating prompts reply. It is dropped when the scene has no `Zereze` object.
    /// </summary>
    static void Answer(string callbackName, ObjectDictionary userData) =>
        Scenes
            .FindObject("Zereze")
            ?.SendMessage("NativeCallback", new ObjectDictionary { ["message"] = callbackName, ["userData"] = userData }.ToJson());

    public void ScheduleNotification(string notification) => notifications.Schedule(notification);

    public void CancelNotification(string notification) => notifications.Cancel(notification);

    public void CancelAllNotifications() => notifications.Clear();

    public void PresentNotificationNow(string notification) => NotificationTray.Present(notification);

    public string GetPendingNotifications() => notifications.Pending;

    public void SavePendingNotifications() => notifications.Save();

    /// <summary>Takes the notification that the player answered, which they do by starting the game with its id.</summary>
    public string? PopDeliveredNotification()
    {
        if (answeredNotification is not { } id)
            return null;
        answeredNotification = null;
        // An id that the tray does not hold still gives a minimal notification. Its `extras` is
        // JSON text within JSON, the form in which the tray looks for ids: the id 7 gives
        // `{"extras":"{\"ID\":\"7\"}"}`.
        return notifications.Take(id) ?? new ObjectDictionary { ["extras"] = new ObjectDictionary { ["ID"] = id }.ToJson() }.ToJson();
    }

    /// <summary>
    /// Nothing to do, since `DeviceIdentity` keeps the id once it is read, and the cached and the
    /// current id are the same.
    /// </summary>
    public void CacheDeviceUIDNow() { }

    public DeviceUID? GetCachedDeviceUID() => GetDeviceUIDNow();

    public DeviceUID GetDeviceUIDNow() => new(DeviceIdentity.Id);

    public string GetPersistentID() => DeviceIdentity.Id;

    public string[] GetAllIDs() => [$"androidID:{DeviceIdentity.Id}"];

    public string? ConsumeAndReturnReferrer() => null;

    public bool IsTestDevice() => isTestDevice;
}
