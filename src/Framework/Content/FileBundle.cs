using System.IO.Compression;
using System.Text;
using Vantor.Engine.Audio;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.Util;

/// A folder or a zip file with pictures (.png), sounds (.qoa) and texts. One that holds nothing but ".scene" files names the
/// scenes that belong to it.
public sealed class FileBundle : AssetBundle
{
    const string SceneEnding = ".scene";

    /// By the name without folders and ending: the whole name, and what reads the bytes.
    readonly Dictionary<string, (string File, Func<byte[]> Read)> files = new(StringComparer.OrdinalIgnoreCase);
    readonly ZipArchive? archive;
    readonly Lock gate = new();

    public FileBundle(string name, string path)
        : base(name)
    {
        if (Directory.Exists(path))
        {
            foreach (var file in Directory.GetFiles(path, "*", SearchOption.AllDirectories))
                Add(Path.GetRelativePath(path, file).Replace('\\', '/'), () => File.ReadAllBytes(file));
            return;
        }
        archive = ZipFile.OpenRead(path);
        foreach (var entry in archive.Entries)
            if (entry.Name != "")
                Add(entry.FullName, () => Read(entry));
    }

    void Add(string file, Func<byte[]> read) => files[Path.GetFileNameWithoutExtension(file)] = (file, read);

    /// An archive is one stream: its readers take turns.
    byte[] Read(ZipArchiveEntry entry)
    {
        lock (gate)
        {
            using var stream = entry.Open();
            using var bytes = new MemoryStream();
            stream.CopyTo(bytes);
            return bytes.ToArray();
        }
    }

    public override IEnumerable<string> AssetNames => files.Values.Select(static file => file.File);
    public override IEnumerable<string> ScenePaths => AssetNames.Where(static file => file.EndsWith(SceneEnding, StringComparison.Ordinal));
    public override bool IsSceneBundle => files.Count > 0 && ScenePaths.Count() == files.Count;

    public override bool Contains(string assetName) => files.ContainsKey(assetName);

    public override object? Load(string assetName, Type type)
    {
        if (!files.TryGetValue(assetName, out var file))
            return null;
        if (type == typeof(byte[]))
            return file.Read();
        if (type == typeof(string))
            return Encoding.UTF8.GetString(file.Read());
        if (type == typeof(Sprite) && file.File.EndsWith(".png", StringComparison.OrdinalIgnoreCase))
            return Sprite.Of(assetName, Bitmap.FromPng(file.Read()));
        if (type == typeof(AudioClip) && file.File.EndsWith(".qoa", StringComparison.OrdinalIgnoreCase))
            return new AudioClip(assetName, file.Read());
        return null;
    }

    public override AssetRequest LoadAsync(string assetName, Type type) => new(Task.Run(() => Load(assetName, type)));

    public override void Unload(bool unloadAllLoadedObjects)
    {
        lock (gate)
            archive?.Dispose();
        files.Clear();
    }
}
