namespace Vantor.Engine;

/// <summary>The game's own data: what the player sees, hears and reads. It lies beside the program, or above it in a source tree.</summary>
public static class ContentFolder
{
    static string? path;

    /// <summary>The folder's path. Any thread may read it.</summary>
    public static string Path
    {
        get => path ??= Find();
        set => path = System.IO.Path.GetFullPath(value);
    }

    public static string File(params ReadOnlySpan<string> parts) => System.IO.Path.Combine([Path, .. parts]);

    /// <summary>
    /// Something that the build made out of the content, such as finished sounds: beside the program, or with the artifacts of
    /// a source tree.
    /// </summary>
    public static string PackedFile(params ReadOnlySpan<string> parts)
    {
        var file = System.IO.Path.Combine(parts);
        var beside = System.IO.Path.Combine(AppContext.BaseDirectory, file);
        return System.IO.File.Exists(beside)
            ? beside
            : System.IO.Path.GetFullPath(System.IO.Path.Combine(Path, "..", "artifacts", "packed", file));
    }

    /// <summary>The files of a folder, in alphabetical order on every system.</summary>
    public static string[] Files(string folder, string pattern)
    {
        var files = Directory.GetFiles(File(folder), pattern);
        Array.Sort(files, StringComparer.Ordinal);
        return files;
    }

    static string Find()
    {
        for (var at = new DirectoryInfo(AppContext.BaseDirectory); at != null; at = at.Parent)
            if (Directory.Exists(System.IO.Path.Combine(at.FullName, "content")))
                return System.IO.Path.Combine(at.FullName, "content");
        throw new DirectoryNotFoundException($"There is no \"content\" folder beside or above {AppContext.BaseDirectory}.");
    }
}
