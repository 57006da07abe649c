/*
 * Drives the console pages for the backend, advertisements, bundles and other services, and reads
 * the result from the service itself or from the rows on the page. LaunchWithServices starts the
 * game, then the services, and returns once ad points and bundle manifests have arrived. Most of
 * the tests then open a page with Use and either hand a table to Check or go on by hand with
 * Press, Set and Await. Work that ends later, such as a download or a fetch, is waited for with
 * Until, because its result is not there when the button returns.
 */
using Halvik.Desktop;
using Vantor.Config.Engine;
using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.GameData;
using Vantor.Orvane;
using Vantor.Orvane.Version;
using Vantor.Startup;
using Vantor.Ui;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>The pages over the backend, advertisements, bundles and the other services, with their stand-ins behind the doors.</summary>
public sealed partial class ConsolePageTests
{
    /// <summary>
    /// Both end in a slash so that rows can append steps. Used alone, Remote still works, since Use
    /// drops the empty step after the last slash and simply opens the page.
    /// </summary>
    const string Crash = "Firebase/Crashlytics/",
        Remote = "Firebase/Remote Config/";

    /// <summary>
    /// Reads the file anew at each call. A missing file gives an empty text, so a search before the
    /// first report yields false and Check sees a change afterwards.
    /// </summary>
    static string CrashReport => File.Exists(CrashReportFile.Path) ? File.ReadAllText(CrashReportFile.Path) : "";

    /// <summary>
    /// Takes further launch options after the one that enables the console. The game must be
    /// launched first, because the services below are set up on top of it.
    /// </summary>
    void LaunchWithServices(params string[] options)
    {
        Launch(["--test-device", .. options]);
        Dialogs.Open();
        AbstractDialog.InitializeWithDialogPrefab(Dialog.MakeTemplate());
        SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        RuleVocabulary.Register();
        Game.Tutorials.SkipTutorials();
        FirebaseInitialization.InitializeFirebase();
        CrashlyticsReporter.Initialize();
        RemoteBundleManager.Instance.DefaultBucket = "halvik";
        // The manifest load is only queued here and runs while time passes, which is why the last
        // line waits for its result.
        ThreadingUtil.Instance.RunLater(AssetBundleLoader.LoadAssetBundleManifest());
        RatingsPromptManager.Initialize(new AppRatingsPromptDelegate(), TimeUtil.SharedTimeSource);
        OrvaneBehaviour.FromSettings().DoInitialization();
        Until(static () => AdScreens.AdPointNames.Any() && AssetBundleLoader.GetAssetBundleManifests().Count > 0);
    }

    /// <summary>
    /// Refreshes on each try, as the rows are otherwise those of the last drawing. The title must
    /// equal the whole label, unlike a press, which is content with the beginning of one.
    /// </summary>
    void AwaitButton(string title) =>
        Until(() =>
        {
            console.Form.Refresh();
            return Buttons.Contains(title);
        });

    [Theory]
    [InlineData(MainMenuController.SceneName)]
    [InlineData(GlobeMapController.SceneName)]
    [InlineData(LakeController.SceneName)]
    public void No_page_that_the_index_leads_to_has_a_red_line(string scene)
    {
        LaunchWithServices();
        Scenes.Load(scene);
        // The globe map is let through as soon as its controller exists, because waiting for a
        // design screen there would not end.
        Until(() => Scenes.FindAll<SceneController>().Any(found => found.HasDesignScreen || scene == GlobeMapController.SceneName));
        World.Step(30);
        // Holds "page>link" for each link met. Visit shares it across the recursion, so pages that
        // lead back to one another do not loop for ever.
        HashSet<string> seen = [];
        Use("");
        Visit("");
        Assert.Contains("Browse Data>Game Data", seen);
        Assert.Equal(scene != GlobeMapController.SceneName, seen.Contains("Design Console>Current Scene Controls"));

        // One component of each concrete type is enough to try the inspector on, inactive objects
        // included. The list is made before the first screen is pushed.
        var oneOfEachKind = SceneBrowser
            .AllScenes.SelectMany(static loaded => loaded.Roots)
            .SelectMany(static root => root.GetAllBelow<Component>(includeInactive: true))
            .DistinctBy(static component => component.GetType());
        foreach (var component in oneOfEachKind.ToList())
        {
            console.PushScreen(ObjectInspector.DesignConsoleEditEngineObjectScreen(component.GetType().Name, component));
            console.Form.Refresh();
            Assert.Null(console.Form.Failure);
            console.PopScreen();
        }

        // The path begins with an empty name, so ">Files>Some folder" splits into three parts and
        // matches the first pattern. The check for a failure comes before that return, so a page
        // at the limit is still drawn and checked, and only its links are left alone.
        void Visit(string path)
        {
            console.Form.Refresh();
            Assert.True(console.Form.Failure == null, $"{path}: {console.Form.Failure}");
            // The machine's folders have no end, and the catalogue's depths have a test of their own.
            if (path.Split('>') is [_, "Files", _] or [_, "VeveduZoz", _, _])
                return;
            var page = console.CurrentScreen.WindowTitle;
            // ToList marks all new links of this page as seen before any is opened, and keeps the
            // loop independent of the console, whose links change with each push.
            foreach (var (title, open) in console.Links.Where(link => seen.Add($"{page}>{link.Title}")).ToList())
            {
                console.PushScreen(open()!);
                Visit($"{path}>{title}");
                console.PopScreen();
            }
        }
    }

    /// <summary>
    /// Rows run in order within one game and lean on earlier ones: the crash must be pending before
    /// it can be cancelled, the test file written before it is browsed, and the win set before it
    /// is saved and wiped.
    /// </summary>
    [Fact]
    public void Controls_change_the_services()
    {
        LaunchWithServices();
        var (updates, ratings) = (UpdateManager.Instance, RatingsPromptManager.Instance!);
        var platform = new FakeGamePlatform();
        platform.SignIn();
        var board = VeveduZoz
            .Instance.AllActions.GetItems<EvaluatedLeaderboard>()
            .First(static board => board.Type == GameLeaderboards.LeaderboardType.FishWeight && board.CanSubmitScores);
        // The identifier arrives later, and the table below reads it as an expected value while it
        // is being built, so it has to be present by then.
        Until(static () => FirebaseInitialization.FirebaseInstanceID != null);
        // Opening the Remote Config page is enough to turn the test parameters on, hence the row
        // without further steps. A delay of -1 is refused and leaves the 4. The crash delay of 1e6
        // keeps the crash from happening before the next row cancels it.
        Check(
            ("Orvane/First app version ever=0.9.0", () => updates.FirstAppVersion, "0.9.0"),
            ("Orvane/First launch version=1.1.0", () => updates.FirstLaunchVersion, "1.1.0"),
            ("Orvane/Last feedback version shown=1.2.0", () => updates.LastFeedbackVersionShown, "1.2.0"),
            ("Orvane/Use Test Hostname=on", () => Preferences.GetInt(Orvane.TestHostKey), 1),
            ("Logging/Orvane Logging=Silent", () => Orvane.DebugMessageLevel, Orvane.LogLevel.Silent),
            ("Logging/Local Notification Logging=on", () => Tuning.LogLocalNotifications, true),
            ("Firebase/Copy Firebase Instance ID", () => Clipboard.Text, FirebaseInitialization.FirebaseInstanceID),
            (Remote, () => RemoteConfigFetcher.UseFirebaseTestParams, true),
            (Remote + "Use 'test_' Parameters=off", () => RemoteConfigFetcher.UseFirebaseTestParams, false),
            (Remote + "Artificial Fetch Delay=4/Artificial Fetch Delay=-1", () => Tuning.RemoteConfigFetcherArtificialDelaySeconds, 4),
            (Crash + "Log to Crashlytics/Throw nonfatal crash", () => CrashReport.Contains("Design console test log"), true),
            (Crash + "Log Assertion", () => CrashReport.Contains("Logging assertion"), true),
            (Crash + "Trigger severe assertion failure", () => CrashReport.Contains("Test severe failure"), true),
            (Crash + "Engine Crash Delay=1e6/Trigger Engine Crash", () => Buttons.Contains("Cancel Engine Crash Crash"), true),
            (Crash + "Cancel Engine Crash", () => Buttons.Contains("Trigger Engine Crash"), true),
            ("Ads/Use Test Mediation=on", () => Tuning.UseTestIncentivizedVideoAdUnit, true),
            ("Ads/Test GDPR=on", () => (Tuning.TestGDPR, MessageQueueManager.Instance.GameMessages.NumberOfMessages() > 0), (true, true)),
            ("Game Play/Use Test Team Play Server=on", () => Game.TeamPlay.Session.UseTestDatabase, true),
            ("VeveduZoz/Browse Vantor Values/RatingsPrompt/Enabled=off", () => VantorConfiguration.Current.RatingsPrompt.Enabled, false),
            (
                $"Game Services/View Leaderboards/{board.Location} {board.Fish}/Score=420/Submit",
                () => platform.Scores.LastOrDefault()?.Trim(),
                $"{board.LeaderboardID} 420"
            ),
            ("Files/Test Write Access (AppUtils)", () => File.Exists(Path.Combine(ApplicationUtils.PersistentDataPath, "testFile")), true),
            ("Files/Browse Persistent Data/testFile/Copy Base64", () => Clipboard.Text, Convert.ToBase64String("Hello, file!"u8)),
            ("User Data/Browse Data/Game Data/Player Data/Won=1", () => Game.GameData.Player.TournamentsWon, 1),
            ("Cognito/Save If Necessary", () => StoredWins(), 1),
            ("Cognito/Wipe Data", () => Game.GameData.Player.TournamentsWon, 0)
        );

        // The prompt is recorded some time after the press. Check would reject the reset row if
        // the count were still 0, so the wait comes first.
        Use("Ratings Prompt/Force Show");
        Until(() => ratings.GetLastShownTimes().Count > 0);
        Check(("Other/Reset Ratings Prompt display count", () => ratings.GetLastShownTimes().Count, 0));

        // Reads the wins from the record on disk and not from the running game, so the row passes
        // only once the save was written. Without a readable record it gives null, which differs
        // from 1.
        int? StoredWins()
        {
            SaveRecords.Read(File.Exists(RecordFile) ? File.ReadAllText(RecordFile) : null, out SaveGame? stored);
            return stored?.GameData.Player.TournamentsWon;
        }
    }

    [Fact]
    public void Fetched_remote_values_are_listed_and_a_long_one_is_cut()
    {
        LaunchWithServices();
        // The value has 1600 characters. With 100 reported as left out, the page shows the first
        // 1500.
        File.WriteAllText(DataFolder.File("remote.json"), $$"""{"Motto": "{{new string('x', 1600)}}"}""");
        RemoteConfigFetcher.Service = new RemoteFile(DataFolder.File("remote.json"));
        Use(Remote + "Refresh");
        Await("(plus 100 more characters)");
        // The switch takes effect on the values listed after another refresh, and then all 1600
        // characters must stand in one line.
        Set("Truncate Values", "off");
        Press("Refresh");
        Await(new string('x', 1600));
    }

    [Fact]
    public void A_chosen_revision_of_the_catalogue_replaces_the_loaded_one()
    {
        LaunchWithServices();
        // Kept to tell when the download has put another catalogue in place of this one.
        var before = VeveduZoz.Instance;
        Use("VeveduZoz/Download specific revision/Use Test URL=off/Download");
        Until(() => VeveduZoz.Instance != before);
    }

    [Fact]
    public void The_cloud_dataset_is_deleted_only_after_the_question()
    {
        Start(account: "ann");
        Play("Ann");
        SaveAndSync();
        // This test does not go through Use, so it sets the console field itself, with the Cognito
        // page as the first screen, for Press to act on.
        console = DesignConsoleDisplayer.ShowDesignConsole(Scenes.Persistent.Add(new SceneObject("Console")), CognitoScreen.Create());
        // Cancelling must leave the data. This also proves that there was something to delete
        // before the second attempt.
        Press("Delete Dataset", "Cancel");
        Assert.NotNull(Manager.Backing.GetData());
        Press("Delete Dataset", "Delete Dataset");
        Assert.Null(Manager.Backing.GetData());
    }

    [Fact]
    public void An_ad_point_tells_how_it_fares_and_plays_its_film()
    {
        LaunchWithServices("--ads", "ok");
        // Each wait below names the state that the next press depends on: an ad has to be
        // requested before it is there, and there before it can be shown.
        Use("Orvane/offerwall/Treat As Incentivized=on");
        Await("Not initialized");
        Press("Request Ad");
        Await("Has Ad");
        Press("Show Ad (Skip Timer)");
        Await("Completed");
    }

    [Fact]
    public void A_bundle_is_downloaded_unloaded_and_cleared_from_the_cache()
    {
        LaunchWithServices();
        Use("Remote Content Cache/lakepowell");
        AwaitButton("Load Remote");
        Press("Load Remote");
        Await("(Current Version)");
        // Back on the list of bundles, the loaded one is awaited under a label with a star at its
        // end.
        console.PopScreen();
        AwaitButton("lakes/lakepowell*");
        // Unloading comes first and leaves the download in the cache. Check relies on that, since
        // it demands that the cache is not yet empty before Clear Cache is pressed.
        Check(
            ("Remote Content Cache/lakepowell/Unload", () => Buttons.Contains("Load Remote"), true),
            ("Remote Content Cache/Clear Cache", () => BundleCache.SpaceOccupied == 0, true)
        );
        // This bundle is offered from local files, so the page has another button to load it, and
        // Unload appears once that is done.
        Use("Remote Content Cache/lakeminnetonka");
        AwaitButton("Load Local");
        Press("Load Local");
        AwaitButton("Unload");
    }
}
