/*
 * Builds console pages that imitate what a device does to the game. ReachabilityScreen and the
 * cellular toggle on DesignConsoleOtherScreen write the same override in Consts, so a change on
 * one page shows on the other. The URL page hands its edited text to Zereze and then closes. Test
 * notifications are all built by TestNotification and go either through LocalNotificationManager
 * or straight to NativeBridge, depending on a toggle. Values typed or toggled on a page alone live
 * in variables captured by its draw delegate, so they last as long as that page.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Orvane;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Plays the device around the game: its network, its links, its preferences and its notifications.</summary>
public static class DeviceScreens
{
    const string NotificationTitle = "Test notification";

    /// <summary>The names of the networks, in the order of `Reachability`.</summary>
    static readonly string[] NetworkNames = ["NotReachable", "ReachableViaCarrierDataNetwork", "ReachableViaLocalAreaNetwork"];

    /// <summary>
    /// Seconds is added to Clock.DeviceNow when a button is pressed. The hour rows carry 30 seconds
    /// extra: +5hr is 18030, while -5hr is -17970 and so lies before the current time.
    /// </summary>
    static readonly (string Name, int Seconds, string Body, string ID)[] TestNotifications =
    [
        ("30sec", 30, "30sec", "TestPlus30sec"),
        ("60sec", 60, "60sec", "TestPlus30sec"),
        ("+5hr", 5 * 3600 + 30, "5hr", "TestPlus5h"),
        ("+6hr", 6 * 3600 + 30, "6hr", "TestPlus6h"),
        ("-6hr", -6 * 3600 + 30, "-6hr", "TestMinus6h"),
        ("-5hr", -5 * 3600 + 30, "-5hr", "TestMinus5h"),
    ];

    /// <summary>
    /// Looked up again at each use, so no page holds on to an instance that has since been
    /// replaced. A missing instance is not checked for and throws at the first access.
    /// </summary>
    static GameplayConfigurationConstantsManager.IConstants Consts => GameplayConfigurationConstantsManager.Instance!;

    public static DesignConsoleScreen ReachabilityScreen() =>
        new(
            "Reachability",
            static (form, _) =>
            {
                form.Text($"Network Reachability: {NetworkNames[(int)Network.Reachability]}");
                form.OptionalChoice(
                    "Network Reachability Override",
                    Consts.OverrideReachability,
                    static chosen => Consts.OverrideReachability = chosen,
                    1,
                    NetworkNames
                );
                // IsReachable has three states: null is shown as still checking, and only true or
                // false counts as a result.
                var probe = ReachabilityChecker.Instance;
                form.Text(
                    "Internet Reachability: "
                        + (
                            probe.IsReachable is not { } reachable ? "Checking..."
                            : reachable ? "Reachable"
                            : "Not Reachable"
                        )
                );
                if (form.Button("Check Internet Reachability"))
                    probe.CheckNow();
            }
        );

    public static DesignConsoleScreen SimulateURLScreen(string url) =>
        new(
            "Simulate URL",
            (form, console) =>
            {
                // Edits the captured parameter itself, so the typed text survives from one draw to
                // the next.
                form.Field("", ref url);
                if (!form.Button("Simulate Opening URL"))
                    return;
                Zereze.Instance.SimulateHandleURL(url);
                console.PopScreen();
            }
        );

    public static DesignConsoleScreen DesignConsoleOtherScreen()
    {
        // Declared outside the draw delegate because that runs again and again; inside it, both
        // toggles would fall back to these defaults at each draw.
        var (forceShowRatingsPrompt, useRawAPI) = (true, false);
        return new(
            "Other",
            (form, console) =>
            {
                form.Button("Clear Player Preferences", () => ClearPlayerPrefs(console));
                // Shows on for the Carrier override alone, so an override to another network reads
                // as off. Switching off writes null, which drops the override instead of choosing
                // a different network.
                form.Toggle(
                    "Pretend connection is cellular",
                    Consts.OverrideReachability == Reachability.Carrier,
                    static on => Consts.OverrideReachability = on ? Reachability.Carrier : null
                );
                form.Text("");
                form.Text("--- Ratings Prompt ---");
                form.Toggle("Force Show Ratings Prompt", ref forceShowRatingsPrompt);
                if (form.Button("Show Ratings Prompt"))
                {
                    RatingsPromptManager.Show(forceShowRatingsPrompt);
                    console.CloseConsole();
                }
                ServiceScreens.DrawRatingsConditions(form);
                form.Text("--------------");
                form.Text("");
                form.Toggle("Use Raw API", ref useRawAPI);
                if (form.Button("Cancel all local notifications"))
                    LocalNotificationManager.CancelAllLocalNotifications();
                // Chosen once per draw, after the toggle, so one setting decides the route for
                // each notification button below, the UTC one included.
                Action<DateTime, string, string> send = useRawAPI ? SendRawTestNotification : SendTestNotification;
                foreach (var (name, seconds, body, id) in TestNotifications)
                    if (form.Button($"Send test notification ({name})"))
                        send(Clock.DeviceNow.AddSeconds(seconds).ToLocalTime(), body, id);
                // Unlike the rows above, this date skips ToLocalTime and keeps the kind that
                // Clock.DeviceNow has.
                if (form.Button("Send test notification (UTC)"))
                    send(Clock.DeviceNow.AddSeconds(30), "utc", "TestUtc");
            }
        );
    }

    /// <summary>Deletes all preferences without a question, and leaves the page.</summary>
    public static void ClearPlayerPrefs(DesignConsoleDisplayer console)
    {
        Preferences.DeleteAll();
        Preferences.Save();
        console.PopScreen();
    }

    static LocalNotification TestNotification(DateTime fireDate, string body, string id) =>
        new()
        {
            ID = id,
            Title = NotificationTitle,
            Action = NotificationTitle,
            Body = $"Test notification body: {body}",
            FireDate = fireDate,
        };

    static void SendTestNotification(DateTime fireDate, string body, string id)
    {
        // Cancels what is still pending under the same ID, so that pressing a button twice leaves
        // one notification instead of two. A null list counts as empty.
        foreach (var pending in LocalNotificationManager.ScheduledLocalNotifications?.FindAll(pending => pending.ID == id) ?? [])
            LocalNotificationManager.CancelLocalNotification(pending);
        LocalNotificationManager.ScheduleLocalNotification(TestNotification(fireDate, body, id));
    }

    /// <summary>Sends a notification straight to the device, without the notification manager.</summary>
    static void SendRawTestNotification(DateTime fireDate, string body, string id)
    {
        // Without a bridge only a warning is logged, and nothing is cancelled or scheduled.
        if (NativeBridge.Instance is not { } device)
        {
            EngineLog.Write(LogLevel.Warning, "JavaClass is null - not scheduling or cancelling local notification");
            return;
        }
        // The same JSON serves both calls. Cancelling has to come first, or it would remove the
        // notification that was just scheduled.
        var json = TestNotification(fireDate, body, id).ToJson();
        device.CancelNotification(json);
        device.ScheduleNotification(json);
    }
}
