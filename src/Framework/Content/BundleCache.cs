using Vantor.Engine;

namespace Vantor.Util;

/// Keeps bundles that came over the network, by the name of their file and the state that it was in. Any thread.
public static class BundleCache
{
    static string Folder => Path.Combine(DataFolder.Temporary, "bundles");

    static string FolderOf(string bundle) => Path.Combine(Folder, Uri.EscapeDataString(bundle));

    /// The last part of an address without its ending.
    public static string NameOf(string url) => Path.GetFileNameWithoutExtension(url.Split('?')[0].TrimEnd('/'));

    /// The file, marked as used now, or null.
    public static string? Find(string bundle, UInt128 state)
    {
        var file = FileOf(bundle, state);
        if (!File.Exists(file))
            return null;
        File.SetLastAccessTimeUtc(file, DateTime.UtcNow);
        return file;
    }

    static string FileOf(string bundle, UInt128 state) => Path.Combine(FolderOf(bundle), $"{state:x32}.zip");

    public static string Keep(string bundle, UInt128 state, ReadOnlySpan<byte> content)
    {
        var file = FileOf(bundle, state);
        Directory.CreateDirectory(Path.GetDirectoryName(file)!);
        SafeFile.Write(file, content);
        return file;
    }

    /// False when one of them could not be removed.
    public static bool ClearOthers(string bundle, UInt128 state) => Remove(FolderOf(bundle), file => file != FileOf(bundle, state));

    public static bool ClearUnusedFor(TimeSpan time) => Remove(Folder, file => File.GetLastAccessTimeUtc(file) < DateTime.UtcNow - time);

    public static bool Clear() => Remove(Folder, static _ => true);

    static bool Remove(string folder, Predicate<string> isMeant)
    {
        if (!Directory.Exists(folder))
            return true;
        var done = true;
        foreach (var file in Directory.GetFiles(folder, "*", SearchOption.AllDirectories))
            try
            {
                if (isMeant(file))
                    File.Delete(file);
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                done = false;
            }
        return done;
    }
}
