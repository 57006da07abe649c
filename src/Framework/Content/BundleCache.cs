using System.IO.Hashing;
using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>One version of a bundle. `State` is its hash, or any other number that changes with it; a `CRC` of 0 stands for any.</summary>
public readonly record struct BundleKey(string URL, UInt128 State, uint CRC = 0);

/// <summary>
/// Keeps bundles that came over the network, each as NAME/STATE-ADDRESS-CHECKSUM.zip. Names and addresses come from outside,
/// so only their hashes become paths. A file gets its name when it is whole. Any thread.
/// </summary>
public static class BundleCache
{
    static readonly Lock Writing = new();

    public static string Folder => Path.Combine(DataFolder.Temporary, "bundles");

    /// <summary>The size of the cache in bytes.</summary>
    public static long SpaceOccupied
    {
        get
        {
            long bytes = 0;
            Try(() => bytes = Files(Folder, "*").Sum(static file => new FileInfo(file).Length));
            return bytes;
        }
    }

    /// <summary>The name of a bundle: the last part of its address without the ending.</summary>
    public static string NameOf(string url) => Path.GetFileNameWithoutExtension(url.Split('?')[0].TrimEnd('/'));

    public static bool Contains(BundleKey key) => Find(key) != null;

    /// <summary>The names of the files that hold a bundle; each begins with its state.</summary>
    public static IEnumerable<string> VersionsOf(string url) =>
        Files(FolderOf(NameOf(url)), "*").Select(static file => Path.GetFileName(file));

    /// <summary>Reads a bundle. Throws an `InvalidDataException` when the file is not what was kept.</summary>
    public static byte[] Read(BundleKey key)
    {
        var file = Find(key) ?? throw new FileNotFoundException("The bundle is no longer in the cache.");
        var content = File.ReadAllBytes(file);
        if (Path.GetFileName(file) != FileName(key, Crc32.HashToUInt32(content)))
            throw new InvalidDataException("The cached bundle is damaged.");
        MarkUsed(key);
        return content;
    }

    public static void Keep(BundleKey key, ReadOnlySpan<byte> content)
    {
        lock (Writing)
        {
            var folder = Directory.CreateDirectory(FolderOf(NameOf(key.URL))).FullName;
            SafeFile.Write(Path.Combine(folder, FileName(key, Crc32.HashToUInt32(content))), content);
        }
    }

    public static void MarkUsed(BundleKey key) =>
        Try(() =>
        {
            if (Find(key) is { } file)
                File.SetLastWriteTimeUtc(file, Clock.MachineNow);
        });

    /// <summary>Removes what came from this address. Like the next methods, it returns false when a file could not be removed.</summary>
    public static bool Evict(string url, BundleKey? except = null)
    {
        var kept = except is { } key ? Find(key) : null;
        return Remove(FolderOf(NameOf(url)), file => file != kept && Path.GetFileName(file).Contains($"-{Hash(url)}-"));
    }

    public static bool ClearOthers(string bundle, UInt128 state) =>
        Remove(FolderOf(bundle), file => !Path.GetFileName(file).StartsWith($"{state:x32}-", StringComparison.Ordinal));

    public static bool ClearUnusedFor(TimeSpan time) => Remove(Folder, file => File.GetLastWriteTimeUtc(file) < Clock.MachineNow - time);

    public static bool Clear() => Remove(Folder, static _ => true);

    static string Hash(string text) => $"{XxHash128.HashToUInt128(Encoding.UTF8.GetBytes(text)):x32}";

    static string FolderOf(string bundle) => Path.Combine(Folder, Hash(bundle));

    /// <summary>The name of a bundle's file. Without a checksum it is a pattern for any.</summary>
    static string FileName(BundleKey key, uint? crc) => $"{key.State:x32}-{Hash(key.URL)}-{crc?.ToString("x8") ?? "*"}.zip";

    static string? Find(BundleKey key) => Files(FolderOf(NameOf(key.URL)), FileName(key, key.CRC == 0 ? null : key.CRC)).FirstOrDefault();

    static string[] Files(string folder, string pattern) =>
        Directory.Exists(folder) ? Directory.GetFiles(folder, pattern, new EnumerationOptions { RecurseSubdirectories = true }) : [];

    static bool Remove(string folder, Func<string, bool> isMeant)
    {
        var done = true;
        foreach (var file in Files(folder, "*").Where(isMeant))
            done &= Try(() => File.Delete(file));
        return done;
    }

    static bool Try(Action change)
    {
        try
        {
            change();
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            return false;
        }
    }
}
