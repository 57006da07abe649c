/*
 * Exercises loading of asset bundles from a built-in folder and over a fake network. The
 * constructor points the program folder into the test's data folder and collects log lines above
 * plain information. Tests write bundles there with the Write helpers, drive the loading routines
 * to their end with Run, and then look at what PrefabLoader can find.
 */
using System.IO.Compression;
using System.Net;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public class AssetBundleTests : CleanTest
{
    readonly List<string> log = [];
    readonly string bundles;

    public AssetBundleTests()
    {
        BuiltInFiles.Folder = DataFolder.File("program");
        bundles = DataFolder.File("program", "Bundles");
        // The threshold lies above exceptions, so expected errors are not printed, while the
        // handler below still receives them.
        EngineLog.PrintFrom = LogLevel.Exception + 1;
        EngineLog.LineLogged += line =>
        {
            if (line.Level != LogLevel.Info)
                log.Add(line.Text);
        };
    }

    void Write(string file, string text)
    {
        var path = Path.Combine(bundles, file);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        File.WriteAllText(path, text);
    }

    void WriteZip(string bundle, string file, string text)
    {
        var path = Path.Combine(bundles, bundle);
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        using var zip = ZipFile.Open(path, ZipArchiveMode.Create);
        using var writer = new StreamWriter(zip.CreateEntry(file).Open());
        writer.Write(text);
    }

    void WriteAll()
    {
        // The words bundle depends on the letters, the signs come in two sizes, and the torn
        // bundle depends on one that is neither listed nor on disk. Words and powell are written
        // as zips, letters and signs as plain folders, so both forms are covered.
        Write(
            "Bundles0/AssetBundleManifest.json",
            """
            { "local/words": { "hash": "0f", "dependencies": ["local/letters"] }, "local/letters": { "hash": "0e" },
              "local/signs.100": { "variant": true, "hash": "01" }, "local/signs.50": { "variant": true, "hash": "02" },
              "local/torn": { "dependencies": ["local/lost"] }, "lakes/powell": {} }
            """
        );
        WriteZip("local/words", "texts/greeting.txt", "Ahoy");
        Write("local/letters/a.txt", "A");
        Write("local/signs.100/sign.txt", "large");
        Write("local/signs.50/sign.txt", "small");
        WriteZip("lakes/powell", "MapLake_Powell.scene", "");
    }

    static void Run(System.Collections.IEnumerator loading)
    {
        var routine = (Routine)ThreadingUtil.Instance.RunLater(loading);
        // The short sleep gives work on other threads real time to finish. After 2000 rounds the
        // assertion below fails instead of the test hanging.
        for (var i = 0; i < 2000 && !routine.IsDone; i++)
        {
            World.Step();
            Thread.Sleep(1);
        }
        Assert.True(routine.IsDone);
    }

    [Fact]
    public void A_folder_of_bundles_is_loaded_each_in_the_size_for_the_screen()
    {
        WriteAll();
        // A design twice as high as the window needs pictures at half size only, so the 50 variant
        // is taken and the sign reads small.
        AssetBundleLoader.SetDesignResolution(Window.Height * 2);
        var names = new List<string>();
        Run(AssetBundleLoader.LoadAssetBundleFolder(" local ", names.Add));
        // The folder name is trimmed, the two sizes of the signs are reported once without their
        // suffix, and the torn bundle is named although its dependency cannot be loaded.
        Assert.Equal(["local/signs", "local/words", "local/letters", "local/torn"], names);
        Assert.Equal("Ahoy", PrefabLoader.LoadObject<string>("greeting"));
        Assert.Equal("small", PrefabLoader.LoadObject<string>("sign"));
        Assert.False(AssetBundleLoader.IsAssetBundleLoaded("lakes/powell"));
        Run(AssetBundleLoader.LoadAssetBundle("lakes/powell"));
        Assert.Equal(["MapLake_Powell.scene"], PrefabLoader.GetScenes());

        AssetBundleLoader.Reset();
        Assert.Null(PrefabLoader.LoadObject<string>("greeting"));
        // After the reset the manifest is forgotten too, so the hash falls back to its default
        // value.
        Assert.Equal(default, AssetBundleLoader.GetAssetBundleHash("local/words"));
    }

    [Fact]
    public void A_bundle_is_loaded_once_for_all_who_ask_and_never_without_what_it_needs()
    {
        WriteAll();
        var answers = new List<AssetBundle?>();
        Run(Both());
        Assert.NotNull(answers[0]);
        Assert.Same(answers[0], answers[1]);
        Assert.True(AssetBundleLoader.IsAssetBundleLoaded("local/letters"));
        // The bundle's own entry is in the manifest, but the failure of its dependency turns the
        // answer into null.
        Run(AssetBundleLoader.LoadAssetBundle("local/torn", callback: answers.Add));
        Assert.Null(answers[2]);
        Assert.Contains(log, line => line.StartsWith("Failed to load asset bundle \"local/lost\""));
        Run(AssetBundleLoader.LoadAssetBundle("local/lost", callback: answers.Add));
        Assert.Null(answers[3]);

        System.Collections.IEnumerator Both()
        {
            // The first request runs as a routine of its own so that the second is made while it
            // may still be loading. Yielding the first at the end makes sure that both answers are
            // in before Run returns.
            var first = (Routine)ThreadingUtil.Instance.RunLater(AssetBundleLoader.LoadAssetBundle("local/words", callback: answers.Add));
            yield return AssetBundleLoader.LoadAssetBundle("local/words", callback: answers.Add);
            yield return first;
        }
    }

    [Fact]
    public void Without_bundles_there_is_nothing_to_load_and_no_complaint()
    {
        var done = false;
        Run(AssetBundleLoader.LoadAssetBundleFolder("local/", _ => { }, () => done = true));
        Assert.True(done);
        Assert.Empty(log);
        // The enumerator is never stepped here, so the blank name must be refused by the call
        // itself and not on the first step.
        Assert.Throws<ArgumentException>(() => AssetBundleLoader.LoadAssetBundleFolder(" ", _ => { }));
    }

    /// <summary>
    /// A design of 4320 allows quarter size, while 1536 and 720 both give 100: a smaller design
    /// does not lead to a variant above full size.
    /// </summary>
    [Theory]
    [InlineData(1536, "100")]
    [InlineData(4320, "25")]
    [InlineData(720, "100")]
    public void The_smallest_pictures_that_are_sharp_are_chosen(float design, string variant)
    {
        AssetBundleLoader.SetDesignResolution(design);
        Assert.Equal(variant, AssetBundleLoader.GetScaleVariant());
    }

    [Fact]
    public void What_came_over_the_network_is_kept()
    {
        WriteZip("remote", "greeting.txt", "Ahoy from afar");
        var content = File.ReadAllBytes(Path.Combine(bundles, "remote"));
        // Only the one path is found. Other paths get a 404 status with the same valid bytes, so a
        // load that ignored the status would wrongly succeed.
        _ = new FakeServer(request =>
            new(request.Path == "/remote.zip" ? HttpStatusCode.OK : HttpStatusCode.NotFound) { Content = new ByteArrayContent(content) }
        );
        Assert.Equal("Ahoy from afar", Load("remote.zip", 7));
        Assert.Null(Load("lost.zip", 7));
        // From here on only the copy kept on disk can answer.
        Network.Disconnect();
        Assert.Equal("Ahoy from afar", Load("remote.zip", 7));
        // Keeping version 8 alone throws out the stored version 7, and without a network the last
        // load has nowhere to get it from.
        Assert.True(BundleCache.ClearOthers("remote", 8));
        Assert.Null(Load("remote.zip", 7));

        object? Load(string file, int version)
        {
            var request = new BundleRequest(file, new($"https://example.test/{file}", (UInt128)version));
            World.Step();
            Assert.True(SpinWait.SpinUntil(() => request.IsDone, 10000));
            // Exactly one of the two outcomes holds: a bundle with an empty error, or no bundle
            // and an error text.
            Assert.Equal(request.Bundle == null, request.Error != "");
            return request.Bundle?.Load("greeting", typeof(string));
        }
    }
}
