/*
 * Checks the start of the game: which components are told of it and how often, how long the title
 * stays, when a wrong clock is reported, where the time comes from and when a slow start is
 * logged. The tests call the start-up components directly or add them to the persistent scene, and
 * then let time pass with World.Step or Until. Several of the settings they change are static.
 */
using System.Net;
using System.Net.Sockets;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Startup;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class StartTests : DeviceTest
{
    readonly List<string> told = [];

    /// <summary>Hears what the start-up object is told.</summary>
    sealed class Listener(List<string> told) : Component
    {
        public void DoUpdateInitialization() => told.Add("update");

        public void DoInitialization() => told.Add("start");
    }

    /// <summary>
    /// Builds new components on each call, but their listeners share one list, so a repeated call
    /// would show up there as repeated words.
    /// </summary>
    void Launch() =>
        Scenes.Persistent.Add(
            new SceneObject("Start-up", new InitializationScript { RegisterSaveGameRules = RuleVocabulary.Register }, new Listener(told))
        );

    [Fact]
    public void Components_start_once_in_a_program_and_hear_of_an_update_once()
    {
        Start();
        Launch();
        Launch();
        Assert.Equal(["update", "start"], told);
        // Emptied so that the second start is judged alone: it must bring "start" again, but no
        // second "update".
        told.Clear();
        Start();
        Launch();
        Assert.Equal(["start"], told);
    }

    [Fact]
    public void The_title_stays_until_the_first_place_has_loaded_and_later_its_photograph_is_seen()
    {
        Start();
        PrepareScreens();
        VeveduZoz.Reinitialize();
        Scenes.Register(GameSplashSceneController.SceneName, static _ => { });
        Scenes.Load(GameSplashSceneController.SceneName);
        World.Step();
        for (var times = 0; times < 2; times++)
        {
            var lesson = new TutorialGame(Game, TutorialGame.FishingTutorialIndex);
            LoadScene(LakeController.Request(lesson));
            // The curtain covers both loads, but the title may be found in the first round only,
            // when times is 0.
            Assert.True(Script.Find("Curtain") != null);
            Assert.Equal(times == 0, Script.Find("Halvik Fishing") != null);
        }
        Until(static () => Script.Find("Curtain") == null);
    }

    [Fact]
    public void A_clock_that_is_wrong_is_told_after_the_first_lessons_until_it_is_right()
    {
        Start();
        var messages = MessageQueueManager.Instance.SystemMessages;
        TimeManager.Instance.RemoveTimestamp("test");
        new SystemClockChecker().DoInitialization();
        Assert.Equal(0, messages.NumberOfMessages());
        // The first answer of a time server comes later.
        Now = Clock.DeviceNow.AddHours(3);
        NotificationCenter.DefaultCenter.PostNotification(TimeUtil.ServerTimeReceivedNotification);
        SystemClockChecker.CheckClockNow();
        Assert.Equal(0, messages.NumberOfMessages());
        // The message needs a told time, tutorials that are over and a loaded main menu. Three
        // hours of difference are reported; four minutes, checked after the pause below, take the
        // message back.
        HalvikSaveManager.Instance!.CurrentSaveGame!.Tutorials.SkipTutorials();
        NotificationCenter.DefaultCenter.PostNotification(MainMenuController.LoadedNotification);
        Assert.Equal(1, messages.NumberOfMessages());
        Now = Clock.DeviceNow.AddMinutes(4);
        App.SetPaused(true);
        App.SetPaused(false);
        Assert.Equal(0, messages.NumberOfMessages());
    }

    [Fact]
    public void The_start_asks_the_time_servers()
    {
        // Port 0 lets the system pick a free one, and the chosen address becomes the time server.
        // A packet waiting there is proof enough, so nothing has to answer.
        using var server = new UdpClient(new IPEndPoint(IPAddress.Loopback, 0));
        TimeManager.Instance.RemoveTimestamp("test");
        TimeManager.TimeServers = [$"{server.Client.LocalEndPoint}"];
        new AppInitialization().DoInitialization();
        Until(() => server.Available > 0);
    }

    [Fact]
    public void When_no_time_server_answers_the_device_is_trusted()
    {
        Start();
        TimeManager.Instance.RemoveTimestamp("test");
        TimeManager.TimeServers = ["127.0.0.1:9"];
        new DeviceClockFallback().DoInitialization();
        // Sixteen steps make 4.8 s, when the year is still 1970; the seventeenth reaches 5.1 s,
        // and the device's year is taken.
        for (var i = 0; i < 16; i++)
            World.Step(.3f);
        Assert.Equal(1970, GameTime.Now.Year);
        World.Step(.3f);
        Assert.Equal(Clock.DeviceNow.Year, GameTime.Now.Year);
    }

    [Fact]
    public void A_slow_start_is_reported_but_not_a_quick_one()
    {
        Start();
        List<string> lines = [];
        EngineLog.LineLogged += line => lines.Add(line.Text);
        SlowStartupDetection.BeginSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchStart);
        SlowStartupDetection.BeginSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchSuccessful);
        SlowStartupDetection.EndSlowStartupDetection(SlowStartupDetection.CheckPoint.AppLaunchStart);
        // One of the two checkpoints stays open. This loop runs 197 steps, about 59.1 s, without a
        // report; ten more reach about 62.1 s, by when it must be logged.
        for (var seconds = 0f; seconds < 59; seconds += .3f)
            World.Step(.3f);
        Assert.DoesNotContain("Slow startup detected", lines);
        for (var i = 0; i < 10; i++)
            World.Step(.3f);
        Assert.Contains("Slow startup detected", lines);
    }

    [Theory]
    [InlineData("abc:secret", "abc")]
    [InlineData("abc", "abc")]
    [InlineData(null, "Not initialized")]
    public void Only_the_first_part_of_a_messaging_token_is_shown(string? token, string shown)
    {
        Start();
        FirebaseInitialization.Platform = new Platform(token);
        FirebaseInitialization.InitializeFirebase();
        World.Step();
        Assert.Equal((true, shown), (FirebaseInitialization.FirebaseInitialized, FirebaseInitialization.FirebaseInstanceID));
    }

    /// <summary>
    /// Answers inside the call itself and hands on a null token too, which must end as "Not
    /// initialized" although the start-up counts as done.
    /// </summary>
    sealed class Platform(string? token) : IMobilePlatform
    {
        public void CheckDependencies(Action<string> answered) => answered(IMobilePlatform.Available);

        public void RequestMessagingToken(Action<string?> answered) => answered(token);
    }
}
