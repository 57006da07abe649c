/*
 * Builds lake bundles, serves them and checks when the game fetches, keeps, replaces or refuses
 * them. SwitchOn starts the game against a server and a build folder, GoFishing tries to begin an
 * outing at Powell and tells which scene came up, and BuildWith makes a build from edited content.
 * Calling SwitchOn again within a test acts as a restart that finds the earlier downloads. Content
 * and build folders are static, so SwitchOn must follow BuildWith for the game to see the new
 * build.
 */
using Halvik.Content;
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Server;

/// <summary>The lakes that the build makes, through the real server into the real game.</summary>
public sealed class LakeDownloadTests : DeviceTest
{
    const string Place = "PowellLocation1";

    /// <summary>
    /// Remembered because BuildWith redirects the static ContentFolder.Path. Dispose puts it back
    /// even when a build throws halfway, so later tests do not read the edited copy.
    /// </summary>
    readonly string content = ContentFolder.Path;
    readonly List<string> warnings = [];

    /// <summary>
    /// Looked up at each use, since SwitchOn reinitialises the catalogue and a stored lake could
    /// belong to the earlier one.
    /// </summary>
    static Lake Powell => VeveduZoz.Instance.Lakes.Get("lakePowell")!;
    static LakeDownloadManager Lakes => LakeDownloadManager.Instance;

    public override void Dispose()
    {
        ContentFolder.Path = content;
        base.Dispose();
    }

    /// <summary>
    /// A null build leaves BuiltInFiles.Folder as it is. The content manifest is loaded after
    /// server and bucket are set.
    /// </summary>
    void SwitchOn(string server = "inside", string? build = null)
    {
        Start();
        Clock.IsStepped = true;
        VeveduZoz.Reinitialize();
        BuiltInFiles.Folder = build ?? BuiltInFiles.Folder;
        ServerConnection.Connect(new Options().WithText(ServerConnection.Server, server));
        WorldFeature.Register();
        RemoteBundleManager.Instance.DefaultBucket = "halvik";
        ThreadingUtil.Instance.RunLater(AssetBundleLoader.LoadAssetBundleManifest());
        // Warnings are collected rather than failing at once: one test demands that there are
        // none, another looks for the reason of a refusal among them.
        EngineLog.LineLogged += line => warnings.AddRange(line.Level == LogLevel.Warning ? [line.Text] : []);
        foreach (var name in new[] { LakeController.SceneName, DownloadingSceneController.SceneName })
            Scenes.Register(name, static _ => { });
    }

    /// <summary>Begins an outing and returns the scene that it leads to; null when it may not begin.</summary>
    string? GoFishing(LevelDownloadAllowance allowance)
    {
        var begins = DownloadingSceneController.StartGameAfterDownload(
            new SoloGame(Game, Powell, Powell.GetLocations()[0], Noon),
            allowance
        );
        World.Step(5);
        return begins ? Scenes.Active!.Name : null;
    }

    /// <summary>Makes a later build, in which one file of the content was edited.</summary>
    string BuildWith(string file, string before, string after)
    {
        var (copy, output) = (DataFolder.File("content"), DataFolder.File("build"));
        foreach (var source in Directory.GetFiles(content, "*.json", SearchOption.AllDirectories))
        {
            var target = Path.Combine(copy, Path.GetRelativePath(content, source));
            Directory.CreateDirectory(Path.GetDirectoryName(target)!);
            // Copies every JSON file but edits those whose path ends with the given name,
            // replacing each occurrence of the text. If the text does not occur, the copy equals
            // the source and the build holds no change.
            File.WriteAllText(target, source.EndsWith(file) ? File.ReadAllText(source).Replace(before, after) : File.ReadAllText(source));
        }
        // The builder reads from ContentFolder.Path, so the path points to the copy just for the
        // build; the running game goes on with the untouched content.
        ContentFolder.Path = copy;
        LakeBundles.Build(output);
        ContentFolder.Path = content;
        return output;
    }

    [Fact]
    public void Every_far_lake_is_missing_until_it_has_been_fetched()
    {
        SwitchOn();
        foreach (var lake in VeveduZoz.Instance.Lakes)
        {
            var scenes = lake.GetLocations().ConvertAll(location => location.LocationScene);
            // Checked before the lake is fetched: the scenes of these two lakes exist from the
            // start, those of the others must not.
            Assert.All(scenes, scene => Assert.Equal(lake.ID is "lakeMinnetonka" or "lakeTutorial", Scenes.Exists(scene)));
            Lakes.EnsureLevelReady(lake, LevelDownloadAllowance.Always);
            World.Step(5);
            Assert.Empty(warnings);
            Assert.All(scenes, scene => Assert.True(Scenes.Exists(scene)));
        }
        Lakes.DeleteDownloadedContent();
        // Deleting must undo both halves, the downloaded bundle and the scenes registered from it.
        // With the download gone and not allowed, the outing may not begin.
        Assert.False(Lakes.IsLevelReady(Powell) || Scenes.Exists(Place));
        Assert.Null(GoFishing(LevelDownloadAllowance.Never));
    }

    [Theory]
    [InlineData("Cancel", true)]
    [InlineData("OK", false)]
    public void The_settings_ask_before_they_delete_all_downloads(string answer, bool stays)
    {
        SwitchOn();
        PrepareScreens();
        Scenes.Register(LoadMainScreen.FirstScene, static _ => { });
        Lakes.EnsureLevelReady(Powell, LevelDownloadAllowance.Always);
        World.Step(5);
        SettingsDialog.Show(Game);
        Hand.Play("wait .5", "press Reset", "wait .5", $"press {answer}", "wait .5");
        // The bundle and the scene must agree: "Cancel" leaves both, "OK" removes both.
        Assert.Equal((stays, stays), (Lakes.IsLevelReady(Powell), Scenes.Exists(Place)));
    }

    [Fact]
    public void The_first_visit_shows_the_download_and_a_later_one_needs_no_server()
    {
        SwitchOn();
        Assert.Null(GoFishing(LevelDownloadAllowance.Never));
        Network.Condition = NetworkCondition.Down;
        // Without a network, a lake not yet downloaded is out of reach. The same question after
        // the download, further down, is answered with true.
        Assert.False(Lakes.IsWithinReach(Powell));
        Network.Condition = NetworkCondition.Ok;
        Assert.Equal(DownloadingSceneController.SceneName, GoFishing(LevelDownloadAllowance.Always));
        // Restarted with the server off and the network down, so the lake can come from nothing
        // but the earlier download, and the outing goes straight to the lake scene.
        SwitchOn("off");
        Network.Condition = NetworkCondition.Down;
        Assert.True(Lakes.IsWithinReach(Powell));
        Assert.Equal(LakeController.SceneName, GoFishing(LevelDownloadAllowance.Never));
        Assert.True(Scenes.Exists(Place));
    }

    [Fact]
    public void An_unlocked_lake_comes_by_itself()
    {
        SwitchOn();
        LakeDownloadManager.Initialize();
        // The unlocking alone must set off the download: the test never calls EnsureLevelReady.
        // Initialize comes first so that the manager is ready when the lake is unlocked.
        Game.Lakes.UnlockLakeLocation(Powell.GetLocations()[0]);
        World.Step(5);
        Assert.True(Lakes.IsLevelReady(Powell));
    }

    [Fact]
    public void A_lake_that_a_later_build_has_changed_is_fetched_anew()
    {
        SwitchOn();
        GoFishing(LevelDownloadAllowance.Always);
        // The edit puts a sun colour in front of "spots". #FF0000 has full red and no green or
        // blue, hence (1, 0, 0) below, which proves that the map comes from the new bundle.
        SwitchOn(build: BuildWith("MapLake_Powell.json", "\"spots\"", "\"sunColour\": \"#FF0000\", \"spots\""));
        Assert.Equal(DownloadingSceneController.SceneName, GoFishing(LevelDownloadAllowance.Always));
        Assert.Equal(new(1, 0, 0), LakeBundle.FindMap(Powell.MapScene)!.SunColour);
        // One zip remains after two downloads, so the new bundle has taken the place of the old
        // one.
        Assert.Single(Directory.GetFiles(DataFolder.Temporary, "*.zip", SearchOption.AllDirectories));
    }

    /// <summary>
    /// The first case adds a plant that is not known, the second renames a location so that the
    /// scene the lake expects is lacking. The last value is text that the warning must contain.
    /// </summary>
    [Theory]
    [InlineData("\"plants\": {", "\"plants\": { \"triffid\": \"1 1 2 1 2 0\",", "triffid")]
    [InlineData(Place, "Elsewhere", "lacks " + Place)]
    public void A_lake_that_names_what_does_not_exist_is_refused(string before, string after, string reason)
    {
        SwitchOn(build: BuildWith("_powell.json", before, after));
        GoFishing(LevelDownloadAllowance.Always);
        Assert.Contains(warnings, warning => warning.Contains(reason));
        // Location 2 was not renamed, yet it must be missing too: a faulty bundle is refused as a
        // whole, and its file is not kept.
        Assert.False(Scenes.Exists("PowellLocation2"));
        Assert.Empty(Directory.GetFiles(DataFolder.Temporary, "*.zip", SearchOption.AllDirectories));
    }
}
