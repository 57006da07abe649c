/*
 * Checks how LocalNotificationManager passes notifications to the device and reads them back. The
 * constructor starts the clock at Noon and installs a FakeDevice, so fire dates and the scheduled
 * JSON are reproducible. Tests schedule through the manager, move time with World.Step, then
 * inspect the fake's Calls and Pending.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class LocalNotificationTests : CleanTest
{
    readonly FakeDevice device = new();

    public LocalNotificationTests()
    {
        Clock.StartAt(Noon);
        NativeBridge.Instance = device;
    }

    /// <summary>
    /// The fire date counts from the clock at the moment of this call, so stepping the world first
    /// shifts it.
    /// </summary>
    static LocalNotification After(double seconds, string id = "") =>
        new()
        {
            FireDate = Clock.DeviceNow.AddSeconds(seconds),
            Title = "Tidehaul",
            Body = "A fish is ready.",
            ID = id,
        };

    [Fact]
    public void A_reminder_is_withdrawn_while_somebody_plays_and_changes_that_come_together_are_saved_once()
    {
        // Five seconds ahead is too close while the game runs: the notification is handed over and
        // withdrawn in the same call.
        LocalNotificationManager.ScheduleLocalNotification(After(5));
        Assert.Equal(["schedule", "cancel"], device.Calls);

        LocalNotificationManager.ScheduleLocalNotification(After(60));
        LocalNotificationManager.ScheduleLocalNotification(After(8 * 24 * 3600));
        device.Calls.Clear();
        // The two schedules above share one save, which comes within these 0.6 seconds and not at
        // once.
        for (var i = 0; i < 6; i++)
            World.Step(.1f);
        Assert.Equal(["save"], device.Calls);

        // These steps bring the time to 49.6 seconds and nothing happens. The next ten pass 50
        // seconds, where the 60-second reminder, now about ten seconds away, is withdrawn and
        // saved. The one eight days ahead stays.
        for (var i = 0; i < 490; i++)
            World.Step(.1f);
        Assert.Equal(["save"], device.Calls);
        for (var i = 0; i < 10; i++)
            World.Step(.1f);
        Assert.Equal(["save", "cancel", "save"], device.Calls);
        Assert.Single(device.Pending);
    }

    [Fact]
    public void What_was_handed_over_can_be_read_back_but_not_changed()
    {
        // The fraction is dropped on the way out: 3600.9 seconds after Noon is written, and later
        // read back, as exactly one hour.
        var claim = After(3600.9, "claim");
        claim.RepeatInterval = CalendarUnit.Day;
        LocalNotificationManager.ScheduleLocalNotification(claim);
        LocalNotificationManager.ScheduleLocalNotification(After(7200));
        Assert.Equal(
            """{"fireDate":1798117200000,"repeatInterval":"Day","title":"Tidehaul","body":"A fish is ready.","extras":"{\"ID\":\"claim\",\"IDNumber\":0}","channel":null}""",
            device.Pending[0]
        );

        // Scheduling locks the object: setters throw, and so does scheduling it again, without
        // adding a third entry.
        Assert.Throws<InvalidOperationException>(() => claim.Title = "Too late");
        Assert.Throws<InvalidOperationException>(() => claim.ID = "Too late");
        Assert.Throws<InvalidOperationException>(() => LocalNotificationManager.ScheduleLocalNotification(claim));
        Assert.Equal(2, device.Pending.Count);

        // Neither a bare number nor a fire date long past may appear in the list read back.
        device.Pending.Add("7");
        device.Pending.Add("""{"fireDate": 5, "title": "long ago"}""");
        var scheduled = LocalNotificationManager.ScheduledLocalNotifications!;
        Assert.Equal(["claim", ""], scheduled.Select(notification => notification.ID));
        Assert.Equal(Noon.AddHours(1), scheduled[0].FireDate);
        Assert.True(scheduled[0].ReadOnly);
    }

    [Fact]
    public void Answered_notifications_come_one_at_a_time()
    {
        foreach (var text in new[] { """{"title": "first"}""", "{ not json", """{"title": "second"}""" })
            device.Delivered.Enqueue(text);
        // The start of the manager takes one, and so does each look.
        Assert.Equal("first", LocalNotificationManager.GetLocalNotification(0).Title);
        // This look takes the unreadable text from the queue and drops it, so the count stays at
        // 1. The next look takes "second".
        Assert.Equal(1, LocalNotificationManager.LocalNotificationCount);
        Assert.Equal(2, LocalNotificationManager.LocalNotificationCount);
        LocalNotificationManager.ClearReceivedLocalNotifications();
        Assert.Empty(LocalNotificationManager.ReceivedLocalNotifications);
    }

    [Fact]
    public void Without_a_device_nothing_happens_and_nothing_fails()
    {
        NativeBridge.Instance = null;
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        LocalNotificationManager.ScheduleLocalNotification(After(3600));
        LocalNotificationManager.CancelAllLocalNotifications();
        // Gives a postponed save the time to run without a device.
        World.Step(1);
        // Without a device the scheduled list is null, while the received list is merely empty.
        Assert.Null(LocalNotificationManager.ScheduledLocalNotifications);
        Assert.Empty(LocalNotificationManager.ReceivedLocalNotifications);
    }
}
