/*
 * Drives the engine's app events (focus, pause, resume, quit, native messages) through App and the
 * scene object "Zereze", and checks what the singleton Zereze passes on to its handlers. Handlers
 * write a word into the shared list `told`, so the asserted lists prove the order of calls as well
 * as their number. Handlers are registered first, then the event is raised, then `told` is
 * compared.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class ZerezeTests : CleanTest
{
    readonly List<string> told = [];

    /// <summary>
    /// The threshold lies one above Exception, so exceptions thrown on purpose do not fill the
    /// output. LineLogged is still raised, as the test of the links relies on it.
    /// </summary>
    public ZerezeTests() => EngineLog.PrintFrom = LogLevel.Exception + 1;

    [Fact]
    public void Pause_and_quit_run_by_priority_and_survive_a_failing_handler()
    {
        var zereze = Zereze.Instance;
        // A named function, because RemoveRunOnPause must be given an equal delegate to find it
        // again; a second lambda would not be equal.
        void First() => told.Add("10 first");
        zereze.RunOnPause(First, 10);
        zereze.RunOnPause(() => told.Add("10 second"), 10);
        zereze.RunOnPause(() => told.Add("-5"), -5);
        zereze.OnPause += () => told.Add("A");
        zereze.OnPause += () => throw new InvalidOperationException("on purpose");
        zereze.RunOnPause(() => told.Add("B"), 0);
        zereze.OnResume += () => told.Add("resumed");
        zereze.OnUnfocus += () => told.Add("unfocused");
        App.SetFocus(false);
        App.SetPaused(true);
        App.SetPaused(false);
        // Lower numbers run first and equal ones in order of registration. OnPause counts as 0:
        // -5, then A, the failing handler and B, then both 10s.
        Assert.Equal(["unfocused", "-5", "A", "B", "10 first", "10 second", "resumed"], told);
        told.Clear();
        zereze.RemoveRunOnPause(First, 10);
        App.SetPaused(true);
        Assert.Equal(["-5", "A", "B", "10 second"], told);
    }

    [Fact]
    public void Who_comes_back_after_a_journey_has_the_local_time_of_the_new_place()
    {
        // Reading Local makes .NET cache the zone, so the test passes only if the cached zone is
        // dropped on the journey.
        _ = (Zereze.Instance, TimeZoneInfo.Local);
        Travel("Asia/Tokyo");
        // Windows has its zone from elsewhere.
        if (!OperatingSystem.IsWindows())
            Assert.Equal(9, TimeZoneInfo.Local.BaseUtcOffset.Hours);
    }

    [Fact]
    public void A_run_without_a_window_tells_its_life_in_order()
    {
        var zereze = Zereze.Instance;
        NotificationCenter.DefaultCenter.AddObserver(HearCatch, "GameFishCaught");
        zereze.OnPause += () => told.Add("pause");
        zereze.RunOnPause(() => told.Add("save at pause"), 10);
        zereze.OnShutdown += () => told.Add("quit");
        zereze.RunOnShutdown(() => told.Add("before quitting"), -1);
        zereze.RunOnShutdown(() => told.Add("save at the end"), 10);
        // Run joins its thread, so the post is over before "next frame" is added. The notification
        // still comes later, because delivery waits for World.Step.
        Worker.Run(() => NotificationCenter.DefaultCenter.PostNotificationOnMainThread("GameFishCaught"));
        told.Add("next frame");
        World.Step();
        App.SetPaused(true);
        App.RaiseQuitting();
        Assert.Equal(
            ["next frame", "caught on the main thread", "pause", "save at pause", "before quitting", "quit", "save at the end"],
            told
        );
    }

    void HearCatch(Notification note) => told.Add(ThreadingUtil.Instance.IsMainThread ? "caught on the main thread" : "caught elsewhere");

    [Fact]
    public void The_native_side_answers_by_callback_name()
    {
        var zereze = Zereze.Instance;
        var native = Scenes.FindObject("Zereze")!;
        native.SendMessage("NativeCallback", "{ not json");
        // The handler writes before it throws. The name is sent twice below but "once 2" appears
        // once, so a failing one-shot is used up too.
        var once = zereze.RegisterOneShotCallback(data =>
        {
            told.Add($"once {data?.Get<int>("button")}");
            throw new InvalidOperationException("on purpose");
        });
        Assert.NotEqual(once, zereze.RegisterOneShotCallback(_ => told.Add("another")));
        zereze.RegisterCallback("always", _ => told.Add("first"));
        zereze.RegisterCallback("always", _ => told.Add("newest"));
        for (var i = 0; i < 2; i++)
            native.SendMessage("NativeCallback", $$$"""{"message":"{{{once}}}","userData":{"button":2}}""");
        native.SendMessage("NativeCallback", """{"message":"always","userData":7}""");
        native.SendMessage("NativeCallback", """{"message":null}""");
        Assert.Equal(["once 2", "newest", "first"], told);
    }

    [Fact]
    public void Links_are_told_as_they_come_and_no_log_has_their_secrets()
    {
        var lines = new List<string>();
        EngineLog.LineLogged += line => lines.Add(line.Text);
        // The device must be in place before Zereze.Instance is first read, which handles the
        // waiting link at once. Nobody can listen yet, so only LastHandledURL tells of FIRST.
        var device = new FakeDevice { LaunchURL = "mvhalvik://codes?FIRST" };
        NativeBridge.Instance = device;
        var zereze = Zereze.Instance;
        Assert.Equal("mvhalvik://codes?FIRST", zereze.LastHandledURL);
        zereze.OnHandleURL += told.Add;
        device.LaunchURL = null;
        Scenes.FindObject("Zereze")!.SendMessage("HandleURL", "");
        device.LaunchURL = "mvhalvik://codes?SECOND";
        Scenes.FindObject("Zereze")!.SendMessage("HandleURL", "");
        Assert.Equal(["mvhalvik://codes?SECOND"], told);
        Assert.Equal(told[0], zereze.LastHandledURL);
        // The log may keep the link up to its question mark, but not the code behind it.
        Assert.Contains(lines, static line => line.Contains("mvhalvik://codes"));
        Assert.DoesNotContain(lines, static line => line.Contains("SECOND"));
    }
}
