using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// <summary>
/// A folder or a zip file with pictures (.png), sounds (.qoa), templates (.prefab) and texts. One that holds nothing but
/// ".scene" files names the scenes that belong to it. An archive is never unpacked to the disk; a bad one is an InvalidDataException.
/// </summary>
public sealed class FileBundle : AssetBundle
{
    public const string SceneEnding = ".scene";
    const int MostEntries = 4096,
        LargestEntry = 32 << 20,
        LargestUnpacked = 256 << 20;

    /// <summary>The kind of file, in the upper half of an entry's attributes.</summary>
    const int UnixKindMask = 0xF000,
        UnixLink = 0xA000;

    /// <summary>The files by their names without folders and ending: each with its whole name, and what reads its bytes.</summary>
    readonly Dictionary<string, (string File, Func<byte[]> Read)> files = new(StringComparer.OrdinalIgnoreCase);
    readonly Lock gate = new();
    ZipArchive? archive;

    static FileBundle() => FreshStart.Add(TemplateKinds.Clear);

    public FileBundle(string name, string path)
        : base(name)
    {
        if (!Directory.Exists(path))
            OpenArchive(File.ReadAllBytes(path));
        else
            foreach (var file in Directory.GetFiles(path, "*", SearchOption.AllDirectories))
                Add(Path.GetRelativePath(path, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
    }

    public FileBundle(string name, byte[] zip)
        : base(name) => OpenArchive(zip);

    /// <summary>A template in a bundle is a JSON record and brings no code: its "kind" chooses one of these to build it.</summary>
    public static Dictionary<string, Func<ObjectDictionary, AssetBundle, SceneObject>> TemplateKinds { get; } = [];

    public override IEnumerable<string> AssetNames => files.Values.Select(static file => file.File);
    public override IEnumerable<string> ScenePaths => AssetNames.Where(static file => file.EndsWith(SceneEnding, StringComparison.Ordinal));
    public override bool IsSceneBundle => files.Count > 0 && ScenePaths.Count() == files.Count;

    public override bool Contains(string assetName) => files.ContainsKey(assetName);

    /// <summary>Reads every file once, so that a damaged one is found now.</summary>
    public void CheckAll()
    {
        foreach (var file in files.Values)
            file.Read();
    }

    public override object? Load(string assetName, Type type)
    {
        if (!files.TryGetValue(assetName, out var file))
            return null;
        if (type == typeof(byte[]))
            return file.Read();
        if (type == typeof(string))
            return Encoding.UTF8.GetString(file.Read());
        return Path.GetExtension(file.File).ToLowerInvariant() switch
        {
            ".png" when type == typeof(Sprite) => Sprite.Of(assetName, Bitmap.FromPng(file.Read())),
            ".qoa" when type == typeof(AudioClip) => new AudioClip(assetName, file.Read()),
            ".prefab" when type == typeof(SceneObject) => BuildTemplate(Json.ParseObject(Encoding.UTF8.GetString(file.Read()))),
            _ => null,
        };
    }

    /// <summary>Loads an asset. Objects are built on the main thread.</summary>
    public override AssetRequest LoadAsync(string assetName, Type type) =>
        type == typeof(SceneObject) ? base.LoadAsync(assetName, type) : new(App.StartJob(() => Load(assetName, type)));

    public override void Unload(bool unloadAllLoadedObjects)
    {
        lock (gate)
            archive?.Dispose();
        files.Clear();
    }

    SceneObject? BuildTemplate(ObjectDictionary? record) =>
        TemplateKinds.GetValueOrDefault(record.Get<string>("kind") ?? "")?.Invoke(record!, this);

    void OpenArchive(byte[] zip)
    {
        archive = new(new MemoryStream(zip, writable: false));
        var entries = archive.Entries;
        if (entries.Count > MostEntries)
            throw new InvalidDataException($"The bundle holds more than {MostEntries} files.");
        if (
            entries.Any(static entry => entry.Length is < 0 or > LargestEntry)
            || entries.Sum(static entry => entry.Length) > LargestUnpacked
        )
            throw new InvalidDataException("The bundle's files are too large.");
        foreach (var entry in entries)
        {
            if (entry.FullName.Contains(':') || entry.FullName.Split('/', '\\') is var parts && (parts[0] == "" || parts.Contains("..")))
                throw new InvalidDataException("A file's name leads out of the bundle.");
            if (((entry.ExternalAttributes >> 16) & UnixKindMask) == UnixLink)
                throw new InvalidDataException("The bundle holds a link.");
            if (entry.Name != "")
                Add(entry.FullName, () => Read(entry));
        }
    }

    void Add(string file, Func<byte[]> read) => files[Path.GetFileNameWithoutExtension(file)] = (file, read);

    /// <summary>Reads an entry. An archive is one stream, so its readers take turns.</summary>
    byte[] Read(ZipArchiveEntry entry)
    {
        lock (gate)
        {
            using var stream = entry.Open();
            var bytes = new byte[entry.Length];
            stream.ReadAtLeast(bytes, bytes.Length, throwOnEndOfStream: false);
            return Crc32.HashToUInt32(bytes) == entry.Crc32 ? bytes : throw new InvalidDataException("A file of the bundle is damaged.");
        }
    }
}
