using System.Buffers.Binary;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests;

public sealed class ConfigurationFileLoaderTests : CleanTest
{
    readonly List<Action> dismissals = [];
    readonly List<string> told = [];
    readonly object observer;
    readonly ConfigurationFileLoader<PlainConfiguration> loader;

    public ConfigurationFileLoaderTests()
    {
        BuiltInFiles.Folder = Directory.CreateDirectory(DataFolder.File("built-in")).FullName;
        _ = ThreadingUtil.Instance.IsMainThread;
        loader = new(
            "game",
            new GZippedConfigurationFileReader(new JSONConfigurationFileReader()),
            SignedFile.PublicKey,
            root => new PlainConfiguration(root)
        )
        {
            ShowAlert = (title, _, dismissed) =>
            {
                told.Add(title);
                dismissals.Add(dismissed);
            },
        };
        observer = NotificationCenter.DefaultCenter.AddObserver(Loaded, "ConfigFileLoaded");
    }

    void Loaded(Notification note) => told.Add($"revision {((PlainConfiguration)note.Sender!).Revision}");

    static void BuildIn(byte[] file) => File.WriteAllBytes(Path.Combine(BuiltInFiles.Folder, "game.json.gz"), file);

    static byte[] Revision(int revision) => SignedFile.Pack($$$"""{"revision": {{{revision}}}, "values": {}}""");

    static byte[] Flipped(byte[] file)
    {
        var data = GZipUtil.Decompress(file)!;
        data[14] ^= 1;
        return GZipUtil.Compress(data);
    }

    [Fact]
    public void ACachedCopyComesFirstAndADamagedOneIsDeleted()
    {
        BuildIn(Revision(5));
        Assert.Equal(5, loader.InitializeConfigurationFile()!.Revision);
        Assert.False(File.Exists(loader.CachedConfigPath));

        File.WriteAllBytes(loader.CachedConfigPath, Revision(4));
        Assert.Equal(4, loader.InitializeConfigurationFile()!.Revision);

        File.WriteAllBytes(loader.CachedConfigPath, Flipped(Revision(6)));
        Assert.Equal(5, loader.InitializeConfigurationFile()!.Revision);
        Assert.False(File.Exists(loader.CachedConfigPath));
        Assert.Equal(["revision 5", "revision 4", "revision 5"], told);
    }

    [Fact]
    public void WithoutAValidFileOneAlertStaysUntilThereIsOne()
    {
        BuildIn(Flipped(Revision(5)));
        Assert.Null(loader.InitializeConfigurationFile());
        Assert.Null(loader.InitializeConfigurationFile());
        Assert.Equal(["No Game Data"], told);

        dismissals[^1]();
        Assert.Equal(["No Game Data", "No Game Data"], told);

        BuildIn(Revision(7));
        dismissals[^1]();
        Assert.Equal(7, loader.Instance!.Revision);
        Assert.Equal(["No Game Data", "No Game Data", "revision 7"], told);
        Assert.False(loader.IsWaiting);
    }

    [Theory]
    [InlineData("""{"revision": 1, "values": {}, "compatibility": "a:"}""")]
    [InlineData("[1, 2]")]
    public void AFileForOthersIsRefused(string json)
    {
        Assert.Null(loader.LoadConfigurationFile(SignedFile.Pack(json)));
        Assert.Null(loader.LoadConfigurationFile([1, 2, 3]));
        Assert.Null(loader.LoadConfigurationFile(GZipUtil.Compress([1, 2, 3])));
    }

    [Fact]
    public void ANewerRevisionIsFetchedOnceKeptAndUsed()
    {
        var server = FakeServer.Answering(Flipped(Revision(12)), Revision(12), Revision(13));
        BuildIn(Revision(11));
        var announced = new ObjectDictionary { ["game"] = new ObjectDictionary { ["revision"] = 11 } };
        loader.BackendAppDictionary = () => announced;
        loader.DefaultURL = "https://example.test/configuration/game {0}.json.gz";
        loader.InitializeConfigurationFile();

        announced.CreateChildDictionary("game")["revision"] = 12;
        Announce();
        Assert.Equal(11, loader.Instance!.Revision);

        Announce();
        Announce();
        Assert.Equal(12, loader.Instance!.Revision);
        Assert.Equal(["/configuration/game+12.json.gz", "/configuration/game+12.json.gz"], server.Requests.Select(request => request.Path));
        Assert.Equal(Revision(12), File.ReadAllBytes(loader.CachedConfigPath));

        // The backend's own address is no template.
        announced["game"] = new ObjectDictionary { ["revision"] = 13, ["url"] = "https://example.test/{new}" };
        Announce();
        Assert.Equal(13, loader.Instance!.Revision);

        static void Announce()
        {
            NotificationCenter.DefaultCenter.PostNotification("ConfigurationLoadedNotification");
            World.Step();
        }
    }

    [Fact]
    public void APropertyListKeepsItsSignatureBeforeTheOffsetTable()
    {
        using var stream = new MemoryStream();
        PropertyListWriter.WriteObjectToStream(new ObjectDictionary { ["revision"] = 3 }, stream);
        var plain = stream.ToArray();
        var table = (int)BinaryPrimitives.ReadUInt64BigEndian(plain.AsSpan(^8));
        BinaryPrimitives.WriteUInt64BigEndian(plain.AsSpan(^8), (ulong)table + 256);
        byte[] signed = [.. plain[..table], .. SignedFile.Sign(plain), .. plain[table..]];

        var (reader, validator) = (new PListConfigurationFileReader(), new SHA512ConfigurationFileValidator(SignedFile.PublicKey));
        Assert.True(validator.Validate(reader, signed));
        Assert.Equal("""{"revision":3}""", reader.ReadDictionary(signed)!.ToJson());
        signed[table - 1] ^= 1;
        Assert.False(validator.Validate(reader, signed));
        Assert.False(validator.Validate(reader, [1]));
    }
}
