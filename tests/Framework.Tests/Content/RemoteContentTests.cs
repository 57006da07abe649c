/*
 * Tests remote bundles from the token request through the download and the cache to the levels
 * built on them. A fake server replies to the content path with a token describing an entry of the
 * files table, and to other paths with the bytes themselves. Tests spoil either side through
 * changeToken or by replacing bytes in the table. Get asks the bundle manager for one content and
 * Fetch asks the level manager for a level; both step the world a fixed number of times. Start
 * plays a restart of the program, keeping what is on disk.
 */
using System.IO.Compression;
using System.IO.Hashing;
using System.Net;
using System.Text;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

/// <summary>Tokens, downloads and levels, with a server that can be made to say anything.</summary>
public class RemoteContentTests : CleanTest
{
    /// <summary>
    /// The cove needs the reeds and the rocks, and the reeds need the rocks again, so the rocks are
    /// reached by several ways but must be fetched once.
    /// </summary>
    const string Manifest = """
        { "cove": { "hash": "01", "dependencies": ["reeds", "rocks"] }, "bay": { "hash": "02", "dependencies": ["rocks"] },
          "reeds": { "hash": "03", "dependencies": ["rocks"] }, "rocks": { "hash": "04" } }
        """;

    static readonly RemoteContentIdentifier Rocks = new(null, "rocks"),
        Letter = new(null, "letter");

    readonly Dictionary<string, byte[]> files = new[] { "cove", "bay", "reeds", "rocks", "letter" }.ToDictionary(
        name => name,
        name => Zip((name + ".scene", "here"))
    );
    /// <summary>
    /// Changes a finished token just before it is sent; null leaves it as it is.
    /// </summary>
    Action<ObjectDictionary>? changeToken;
    FakeServer server = null!;
    Levels levels = null!;

    sealed record Level(string Name)
    {
        public static implicit operator Level(string name) => new(name);
    }

    /// <summary>
    /// One name serves as level, asset, bundle and content, so tests can compare download paths
    /// with level names directly. The pond alone counts as a local bundle that is loaded later.
    /// </summary>
    sealed class Levels : LevelDownloadManager<Level>
    {
        public override bool IsLocal(Level level) => false;

        public override bool IsLocalDeferred(Level level) => level.Name == "pond";

        public override string LevelIdentifyingAsset(Level level) => level.Name;

        public override string BundleName(Level level) => level.Name;

        public override string ContentName(Level level) => level.Name;

        public override string ContentName(string bundleName) => bundleName;

        public override bool LevelsAreScenes() => true;
    }

    public RemoteContentTests()
    {
        var bundles = Directory.CreateDirectory(DataFolder.File("program", "Bundles")).FullName;
        // The manifest must be on disk before Start, which begins loading it.
        File.WriteAllBytes(Path.Combine(bundles, "Bundles0"), Zip(("AssetBundleManifest.json", Manifest)));
        Start();
    }

    static RemoteBundleManager Manager => RemoteBundleManager.Instance;
    /// <summary>
    /// Looks at the disk anew on each use, so two reads in one test may differ.
    /// </summary>
    static string[] CachedFiles => Directory.GetFiles(DataFolder.Temporary, "*", SearchOption.AllDirectories);
    /// <summary>
    /// Token requests are left out and the leading slash is cut, so the list holds plain names in
    /// the order they were fetched.
    /// </summary>
    string[] Downloads => [.. server.Requests.Where(request => request.Path != "/content").Select(request => request.Path[1..])];

    /// <summary>
    /// A new server means a new request list: after a second call, Downloads tells only what was
    /// fetched since the restart. The files table and changeToken carry over.
    /// </summary>
    void Start()
    {
        StartAfresh();
        (Clock.IsStepped, EngineLog.PrintFrom) = (true, LogLevel.Exception);
        BuiltInFiles.Folder = DataFolder.File("program");
        ThreadingUtil.Instance.RunLater(AssetBundleLoader.LoadAssetBundleManifest());
        Manager.DefaultBucket = "halvik";
        (server, levels) = (new(Answer), new());
    }

    HttpResponseMessage Answer(FakeServer.Request request)
    {
        if (request.Path != "/content")
            return files.TryGetValue(request.Path[1..], out var file)
                ? FakeServer.Reply(file)
                : FakeServer.Reply([], HttpStatusCode.NotFound);
        var name = TokenRequest.Read(Encoding.UTF8.GetString(request.Body)).ContentName;
        // Size and checksum are computed from the bytes as they are now, so a file that a test has
        // replaced still matches its token. The checksum is widened to a long because its upper
        // half does not fit a signed integer.
        var token = new ObjectDictionary
        {
            ["contentURL"] = "https://example.test/" + name,
            ["contentVersion"] = 1,
            ["contentCRC"] = (long)Crc32.HashToUInt32(files[name]),
            ["contentSize"] = files[name].Length,
        };
        // Runs last, so a test's change overrides the computed values.
        changeToken?.Invoke(token);
        return FakeServer.Reply(Encoding.UTF8.GetBytes(token.ToJson()));
    }

    static byte[] Zip(params (string Name, string Text)[] entries) => Zip(0, entries);

    static byte[] Zip(int attributes, params (string Name, string Text)[] entries)
    {
        using var bytes = new MemoryStream();
        // The archive writes its directory when it is disposed, so this block must end before the
        // bytes are taken.
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
            foreach (var (name, text) in entries)
            {
                // Short texts are stored uncompressed, which lets a test find and alter them in
                // the raw bytes. Long ones are compressed, so that a huge text still makes a small
                // file.
                var entry = zip.CreateEntry(name, text.Length < 100 ? CompressionLevel.NoCompression : CompressionLevel.Fastest);
                entry.ExternalAttributes = attributes;
                using var writer = new StreamWriter(entry.Open());
                writer.Write(text);
            }
        return bytes.ToArray();
    }

    /// <summary>
    /// Five steps are enough for token and download on the fast network; the listener then holds
    /// the token and bundle, or the error.
    /// </summary>
    static GetContentSimpleDelegate Get(RemoteContentIdentifier identifier)
    {
        var listener = new GetContentSimpleDelegate();
        Manager.GetContentAsync(identifier, listener, 10, "test");
        World.Step(5);
        return listener;
    }

    /// <summary>
    /// Only for levels that are not ready yet: for a ready level the manager returns null instead
    /// of a job. The job may still be under way when this returns, as on a slow network.
    /// </summary>
    LevelDownloadDelegate Fetch(string level, LevelDownloadAllowance allowance = LevelDownloadAllowance.Always)
    {
        var job = levels.EnsureLevelsReady(null, [level], allowance)!;
        World.Step(10);
        return job;
    }

    /// <summary>
    /// An error wins over an address that comes with it. In the address, a backslash before a slash
    /// is dropped and a blank becomes a plus. A missing version reads as 0, while checksum and size
    /// are shown only if they were sent. The version 4000000000.7 loses its fraction and does not
    /// fit a signed 32-bit integer.
    /// </summary>
    [Theory]
    [InlineData("""{"error": "Sold out", "contentURL": "a"}""", "Sold out")]
    [InlineData("{}", "No URL returned")]
    [InlineData("<html>", "Invalid JSON: <html>")]
    [InlineData("""{"contentURL": "a\\/b c"}""", """{"contentURL":"a/b+c","contentVersion":0}""")]
    [InlineData(
        """{"contentURL": "a", "contentVersion": 4000000000.7, "contentCRC": 0, "contentSize": 0}""",
        """{"contentURL":"a","contentVersion":4000000000,"contentCRC":0,"contentSize":0}"""
    )]
    public void An_answer_is_a_token_or_an_error(string answer, string expected) =>
        Assert.Equal(expected, RemoteContentToken.GenerateToken(answer, out var error)?.ToString() ?? error);

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void What_levels_need_comes_first_and_once_and_the_share_only_grows(bool tellsSizes)
    {
        // With -1 the server does not tell the size, and the progress must still behave.
        changeToken = token => token["contentSize"] = tellsSizes ? token["contentSize"] : -1;
        (Network.Condition, Network.SlowLatency, Network.SlowSpeed) = (NetworkCondition.Slow, 0, 300);
        // Game time stands still, so downloads that depended on it would never end.
        Clock.TimeScale = 0;
        var job = levels.EnsureLevelsReady("", ["cove", "bay"], LevelDownloadAllowance.Always)!;
        // The running job is found again under the joined level names, and the stricter allowance
        // neither stops nor refuses it.
        Assert.Same(job, levels.EnsureLevelsReady("cove-bay", ["cove", "bay"], LevelDownloadAllowance.Never));
        var shares = new List<float>();
        // The share is noted before each step, and the cap ends the loop if the job never does.
        for (; job.IsUnderWay && shares.Count < 2000; World.Step())
            shares.Add(job.PercentComplete);
        Assert.Equal((LevelDownloadStatus.Success, 1), (job.Status, job.PercentComplete));
        // Dependencies come before what needs them: rocks, then reeds, then cove. The bay finds
        // its rocks already there and adds only itself.
        Assert.Equal(["rocks", "reeds", "cove", "bay"], Downloads);
        Assert.Equal(Downloads.Sum(name => files[name].Length), job.TotalSizeInBytes);
        // Each share is compared with the one after it: the lower bound forbids going back, the
        // upper one a jump of more than 15 percent.
        Assert.All(shares.Zip(shares.Skip(1)), step => Assert.InRange(step.Second - step.First, 0, .15));
        // There is no job for a level that is ready already.
        Assert.Null(levels.EnsureLevelReady("bay", LevelDownloadAllowance.Always));
    }

    [Fact]
    public void A_refusal_is_not_remembered_and_what_has_come_needs_neither_allowance_nor_network()
    {
        Network.Condition = NetworkCondition.Down;
        // Without a network the request is refused and not failed. The same level succeeds below,
        // so the refusal must not be kept as its result.
        Assert.Equal(LevelDownloadStatus.NotDownloading, Fetch("rocks", LevelDownloadAllowance.WifiOnly).Status);
        Network.Condition = NetworkCondition.Ok;
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
        Start();
        Network.Disconnect();
        // After a restart the file is on disk but not loaded, and so the level is not ready until
        // it is fetched again. That fetch needs no download, which is why it succeeds offline and
        // with downloading forbidden.
        Assert.False(levels.IsLevelReady("rocks"));
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks", LevelDownloadAllowance.Never).Status);
        Assert.True(levels.IsLevelReady("rocks"));
    }

    [Fact]
    public void A_cancelled_download_fails_and_can_be_begun_again()
    {
        (Network.Condition, Network.SlowLatency, Network.SlowSpeed) = (NetworkCondition.Slow, 0, 300);
        // At this speed the ten steps of Fetch end with the download still under way, so there is
        // something to cancel.
        var job = Fetch("rocks");
        job.Canceled = true;
        World.Step(120);
        // Cancelling has no error of its own; the job ends with the message of a timeout.
        Assert.StartsWith("Timeout downloading bundle for {", job.Error);
        Assert.Equal(LevelDownloadStatus.Failed, job.Status);
        // The part that had arrived is gone as well, so the next try starts from nothing.
        Assert.Empty(CachedFiles);
        Network.Condition = NetworkCondition.Ok;
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
    }

    [Fact]
    public void A_job_that_is_cancelled_among_its_local_bundles_is_not_in_the_way_of_the_next()
    {
        // The pond is looked for among the built-in bundles, so it needs a file there; the cove's
        // bytes serve as any readable bundle.
        File.WriteAllBytes(DataFolder.File("program", "Bundles", "pond"), files["cove"]);
        using var isCancelled = new ManualResetEventSlim();
        // Holds the bundle back until the job has been cancelled, so the cancelling surely falls
        // in the middle of the loading. The exception keeps a broken test from hanging.
        BundleRequest.Interpret = bundle => isCancelled.Wait(10_000) ? bundle : throw new TimeoutException();
        // The bundle is read in real time here, so the loop below sleeps between its steps.
        Clock.IsStepped = false;
        var job = levels.EnsureLevelsReady("key", ["pond"], LevelDownloadAllowance.Never)!;
        var hasEnded = false;
        job.DownloadEnded += (_, _) => hasEnded = true;
        job.Canceled = true;
        isCancelled.Set();
        for (var i = 0; i < 5000 && !hasEnded; i++, Thread.Sleep(1))
            World.Step();
        // The key is the same, but the ended job must not be handed out again.
        Assert.NotSame(job, levels.EnsureLevelsReady("key", ["pond"], LevelDownloadAllowance.Never));
    }

    [Fact]
    public void Listeners_share_one_download_and_hear_of_it_in_their_order()
    {
        GetContentSimpleDelegate first = new(),
            second = new();
        var heard = new List<object?>();
        first.OnContentRetrieved += (sender, _) => heard.Add(sender);
        second.OnContentRetrieved += (sender, _) => heard.Add(sender);
        // The first listener is added twice and is still to be told once.
        foreach (var listener in new[] { first, second, first })
            Manager.GetContentAsync(Letter, listener, 10, "test");
        World.Step(5);
        // Three calls lead to one token request and one download.
        Assert.Equal(["/content", "/letter"], server.Requests.Select(request => request.Path));
        Assert.Equal("GetContentCoroutine:test", server.Requests[0].Headers["mortvale-api-source"]);
        // The result has dropped the subscribers.
        Manager.GetContentAsync(Letter, first, 10, "test");
        // The late call succeeds from what is already loaded, but no handler is left to add a
        // third entry.
        Assert.Equal([first, second], heard);
    }

    [Fact]
    public void Old_content_goes_only_when_the_new_has_come()
    {
        var old = Get(Letter).Token!;
        // Makes the next Get ask for a new token, although the bundle of the old one is still
        // loaded.
        old.ExpireToken();
        changeToken = token => token["contentVersion"] = 2;
        // The token is computed from this page, so size and checksum agree and the failure comes
        // only from its not being a bundle.
        files["letter"] = "<html>Please log in</html>"u8.ToArray();
        Assert.NotNull(Get(Letter).Error);
        // Until the new version has been loaded, the old token and its bundle stay in use.
        Assert.Equal(old, Manager.GetTokenForContent(Letter));
        Assert.NotNull(Manager.GetLoadedAssetBundle(old));
        var oldFile = Assert.Single(CachedFiles);

        files["letter"] = Zip(("letter.txt", "news"));
        Assert.Equal("news", Get(Letter).DownloadedBundle!.Load("letter", typeof(string)));
        Assert.Null(Manager.GetLoadedAssetBundle(old));
        // One file again, but another one: the new version has taken the place of the old on disk.
        Assert.NotEqual(oldFile, Assert.Single(CachedFiles));
    }

    /// <summary>
    /// Each row names a fault and a part of the error it must cause. The first four change the
    /// token, the others the bytes; a row that is no keyword is itself the name of the entry in the
    /// archive. The empty reason accepts any error text.
    /// </summary>
    [Theory]
    [InlineData("file address", "neither http nor https")]
    [InlineData("empty error", "No URL")]
    [InlineData("moved", "404")]
    [InlineData("checksum", "checksum")]
    [InlineData("../up.scene", "leads out")]
    [InlineData("/etc/rocks.scene", "leads out")]
    [InlineData("C:\\rocks.scene", "leads out")]
    [InlineData("link", "link")]
    [InlineData("many", "more than")]
    [InlineData("large", "too large")]
    [InlineData("cut", "")]
    [InlineData("flipped", "damaged")]
    public void Bad_content_fails_leaves_nothing_and_does_not_spoil_the_next_try(string fault, string reason)
    {
        var sound = files["rocks"];
        switch (fault)
        {
            case "file address":
                changeToken = token => token["contentURL"] = AssetBundleLoader.GetAssetBundleURL("Bundles0");
                break;
            case "empty error":
                changeToken = token => token["error"] = "";
                break;
            case "moved":
                changeToken = token => token["contentURL"] = "https://example.test/gone";
                break;
            case "checksum":
                changeToken = token => token["contentCRC"] = 7;
                break;
            default:
                // The link is marked by the Unix mode in the upper half of the entry's attributes.
                // The large text is 33 MiB of blanks, which compress to little. Cutting nine bytes
                // breaks the record at the end of the archive. The flipped text no longer fits the
                // checksum inside the archive, though the token's checksum does fit; Latin-1 keeps
                // each byte as one character, so nothing else changes.
                files["rocks"] = fault switch
                {
                    "link" => Zip(0xA1FF << 16, ("rocks.scene", "/etc/passwd")),
                    "many" => Zip([.. Enumerable.Range(0, 5000).Select(i => ($"{i}.scene", ""))]),
                    "large" => Zip(("rocks.scene", new string(' ', 33 << 20))),
                    "cut" => sound[..^9],
                    "flipped" => Encoding.Latin1.GetBytes(Encoding.Latin1.GetString(sound).Replace("here", "hare")),
                    _ => Zip((fault, "")),
                };
                break;
        }
        var job = Fetch("rocks");
        Assert.Equal(LevelDownloadStatus.Failed, job.Status);
        Assert.Contains(reason, job.Error);
        // Neither a file nor a scene may remain, or the next try could pick up the bad content.
        Assert.Empty(CachedFiles);
        Assert.Empty(PrefabLoader.GetScenes());
        (files["rocks"], changeToken) = (sound, null);
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
    }

    /// <summary>
    /// The rows are a text that breaks off, values of the wrong kind, and a list where a record
    /// belongs.
    /// </summary>
    [Theory]
    [InlineData("""{"halvik rocks": {"contentURL": "https://exa""")]
    [InlineData("""{"halvik rocks": 7, "halvik bay": {"contentSize": []}}""")]
    [InlineData("[1]")]
    public void A_damaged_token_file_costs_only_a_new_token(string text)
    {
        // Puts a bundle into the cache and writes the token file that is then overwritten.
        Fetch("rocks");
        File.WriteAllText(DataFolder.File("downloadedBundles.json"), text);
        Start();
        Assert.False(Manager.IsCached(Rocks));
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
        // The new token leads back to the bundle already in the cache, so nothing is downloaded
        // but the token.
        Assert.Empty(Downloads);
    }

    [Theory, InlineData(true), InlineData(false)]
    public void A_lake_in_use_outlasts_the_month_after_which_others_go(bool isPlayed)
    {
        Fetch("rocks");
        // The second round shows that each visit starts the month anew. A lake that is not played
        // is gone after the first, and so the loop ends there.
        foreach (var start in new[] { 1, 2 })
        {
            // At 29 days the file is still within the limit and survives the first clearing. A
            // fetch then sets its time to now, so two days less make it 2 days old instead of 31.
            File.SetLastWriteTimeUtc(CachedFiles.Single(), Clock.MachineNow.AddDays(-29));
            Start();
            BundleCache.ClearUnusedFor(TimeSpan.FromDays(30));
            if (isPlayed)
                Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
            // Two days later the file is 31 days old, unless somebody was there.
            File.SetLastWriteTimeUtc(CachedFiles.Single(), File.GetLastWriteTimeUtc(CachedFiles.Single()).AddDays(-2));
            BundleCache.ClearUnusedFor(TimeSpan.FromDays(30));
            Assert.Equal(isPlayed ? 1 : 0, CachedFiles.Length);
            if (!isPlayed)
                break;
        }
    }

    [Fact]
    public void A_damaged_copy_in_the_cache_is_fetched_anew()
    {
        Fetch("rocks");
        // The bay is a readable bundle, but not the one that the token describes.
        File.WriteAllBytes(CachedFiles.Single(), files["bay"]);
        Start();
        Assert.Equal(LevelDownloadStatus.Failed, Fetch("rocks").Status);
        Assert.Equal(LevelDownloadStatus.Success, Fetch("rocks").Status);
        // The failed try only read the copy on disk; the one after it made the single download.
        Assert.Equal(["rocks"], Downloads);
    }

    [Fact]
    public void A_bundle_brings_templates_as_records()
    {
        // The kind in a record picks the function that builds the object from it, and the entry
        // Sale.prefab is found as Sale.
        FileBundle.TemplateKinds["sign"] = (record, _) => new SceneObject(record.Get("title", "")!);
        files["letter"] = Zip(("Sale.prefab", """{"kind": "sign", "title": "Worms"}"""));
        Get(Letter);
        Assert.Equal("Worms", PrefabLoader.LoadObject<SceneObject>("Sale")!.Name);
    }

    [Fact]
    public void The_web_cache_answers_until_it_is_cleared_and_keeps_no_failure()
    {
        // Pins the end of the path for a given address: if the rule changed, files cached before
        // would no longer be found.
        Assert.EndsWith("mvwwwkAFQmDzST7DWlj99KOF_cg==", WWWCache.UrlToCachePath("abc"));
        Get(Rocks);
        // Drops the requests made for the rocks, so that only those of the web cache are counted.
        server.Requests.Clear();
        foreach (var name in new[] { "bay", "bay", "gone", "gone" })
            Assert.Equal(files.GetValueOrDefault(name, []), Load(name));
        WWWCache.ClearCache();
        Load("bay");
        // The bay is fetched once and then answered from the cache until that is cleared. The
        // missing file is asked for both times.
        Assert.Equal(["bay", "gone", "gone", "bay"], Downloads);
        // Clearing the web cache leaves the downloaded bundles alone.
        Assert.True(Manager.IsCached(Rocks));

        static byte[]? Load(string name)
        {
            byte[]? bytes = null;
            ThreadingUtil.Instance.RunLater(
                WWWCache.LoadFromCacheOrDownload("https://example.test/" + name, request => bytes = request.Bytes)
            );
            World.Step(2);
            return bytes;
        }
    }
}
