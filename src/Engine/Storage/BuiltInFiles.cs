namespace Vantor.Engine;

/// <summary>Files that the build makes and puts beside the program. Code finds them by name.</summary>
public static class BuiltInFiles
{
    static BuiltInFiles() => FreshStart.Add(Reset);

    public static string Folder { get; set; } = AppContext.BaseDirectory;

    /// <summary>The bytes of a file; null when there is no such file.</summary>
    public static byte[]? Read(string name)
    {
        var path = Path.Combine(Folder, name);
        return File.Exists(path) ? File.ReadAllBytes(path) : null;
    }

    static void Reset() => Folder = AppContext.BaseDirectory;
}
