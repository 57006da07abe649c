/*
 * Shows the game's folders, lets the user walk down through them, and views, copies, logs or
 * deletes single files. DesignConsoleFilesScreen is the entry; its links open a FolderScreen,
 * which opens further FolderScreens or a FileScreen. The starting folder is passed along as root,
 * and titles are paths relative to it. Folder lists and file details are read when a page is made,
 * not when it is drawn, so a change on disk shows only on a new page.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Vantor.DesignConsole;

/// <summary>Pages over the game's folders and files.</summary>
public static class FileScreens
{
    /// <summary>
    /// Limits in bytes: 1,048,576 for viewing a file as text and 16,777,216 for turning one into
    /// Base64.
    /// </summary>
    const int LongestView = 1 << 20,
        LongestCopy = 16 << 20;

    public static DesignConsoleScreen DesignConsoleFilesScreen()
    {
        // Shared by the three write tests: each overwrites the outcome of the one before, and the
        // last outcome stays until the page is closed.
        var testResults = "No Test Results";
        return new(
            "Files",
            (form, console) =>
            {
                var persistent = ApplicationUtils.PersistentDataPath;
                ShowPath("Data Path", AppContext.BaseDirectory);
                ShowPath("Persistent Data Path", persistent);
                ShowPath("(Device Reported)", DataFolder.Path);
                ShowPath("Streaming Assets Path", ContentFolder.Path);
                ShowPath("Temporary Cache Path", ApplicationUtils.TemporaryCachePath);
                ShowPath("(Device Reported)", DataFolder.Temporary);
                Browse("Browse Data", AppContext.BaseDirectory);
                Browse("Browse Persistent Data", persistent);
                // GetFullPath resolves the two dots, so the page gets the parent's real path as
                // its root.
                Browse("Browse Persistent Data Root", Path.GetFullPath(Path.Combine(persistent, "..")));
                Browse("Browse Cache", ApplicationUtils.TemporaryCachePath);
                Browse("Browse Preferences", DataFolder.Path);
                form.Button("Test Write Access (persistentDataPath)", () => testResults = TestWriteAccess(DataFolder.Path));
                form.Button("Test Write Access (AppUtils)", () => testResults = TestWriteAccess(persistent));
                form.Button("Test Write Access (/data/data)", () => testResults = TestWriteAccess(DataFolder.File("files")));
                form.Text(Text.AsWritten(testResults));

                void ShowPath(string heading, string path) => form.Text($"<b>{heading}:</b>\n{Text.AsWritten(path)}");
                // The folder is its own root here, so the first page has an empty title and those
                // below it show only the path from there.
                void Browse(string title, string folder) => console.Link(title, () => FolderScreen(new(folder), folder));
            }
        );
    }

    static string TestWriteAccess(string folder)
    {
        // Creates the folder if it is missing, overwrites any earlier testFile and leaves the new
        // one in place. Input, output and access errors come back as text for the page; other
        // exceptions pass through.
        var path = Path.Combine(folder, "testFile");
        try
        {
            Directory.CreateDirectory(folder);
            File.WriteAllText(path, "Hello, file!");
            return $"Success! Wrote to {path}";
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Exception, e.ToString());
            return $"Caught exception: {e}\nWhile writing to path: {path}";
        }
    }

    static DesignConsoleScreen FolderScreen(DirectoryInfo folder, string root)
    {
        // Throws if the folder does not exist, since the lists are read here and not at the first
        // draw.
        var folders = folder.GetDirectories().OrderBy(static inner => inner.Name).ToList();
        var files = folder
            .GetFiles()
            .OrderBy(static file => file.Name)
            .Select(static file => (file, $"     <b>{Text.AsWritten(file.Name)}</b> - {file.Length}b"))
            .ToList();
        // With root /a, the folder /a/b/c is titled b/c. The root itself gives a single dot, which
        // is turned into an empty title.
        return new(
            Path.GetRelativePath(root, folder.FullName) is not "." and var below ? below : "",
            (_, console) =>
            {
                foreach (var inner in folders)
                    console.Link(Text.AsWritten(inner.Name), () => FolderScreen(inner, root));
                // A FileInfo keeps the size and dates it has once read, so the file page gets a
                // new one that reads them afresh.
                foreach (var (file, title) in files)
                    console.Link(title, () => FileScreen(new(file.FullName), root));
            }
        );
    }

    static DesignConsoleScreen FileScreen(FileInfo file, string root)
    {
        var title = Path.GetRelativePath(root, file.FullName);
        var details =
            $"<b>Size</b>: {file.Length}\n<b>Attributes</b>: {file.Attributes}\n<b>Creation Time</b>: {file.CreationTime}\n<b>Last Write Time</b>: {file.LastWriteTime}";
        return new(
            title,
            (form, console) =>
            {
                form.Text(details);
                console.Link("View File", () => DesignConsoleScreen.OfText(title, ReadBeginning(file)));
                console.Link(
                    "Delete File",
                    () =>
                        DesignConsoleScreen.Confirmation(
                            "Confirm Delete",
                            $"Are you sure you want to delete\n{file.FullName}",
                            "Delete",
                            Delete
                        )
                );
                form.Button("Log Base64 File", () => LogFile(file));
                form.Button("Copy Base64 File to Clipboard", () => StringUtil.CopyToClipboard(ReadBase64(file)));

                void Delete()
                {
                    // The folder page holds a list made before the deletion and would still show
                    // the file, so it is replaced by a newly read one.
                    file.Delete();
                    console.PopScreen();
                    console.ReplaceScreen(FolderScreen(file.Directory!, file.DirectoryName!));
                }
            }
        );
    }

    static string ReadBeginning(FileInfo file)
    {
        // Sharing for reading and writing lets a file be viewed while something else, such as a
        // log writer, has it open.
        using var stream = file.Open(FileMode.Open, FileAccess.Read, FileShare.ReadWrite);
        var bytes = new byte[LongestView];
        // ReadAtLeast fills the buffer or stops at the end of the file, and only the bytes it
        // counted are decoded. A file of 3,000,000 bytes gives its first 1,048,576 under a heading
        // that names the full size; one of exactly the limit gets no heading.
        var text = System.Text.Encoding.UTF8.GetString(bytes, 0, stream.ReadAtLeast(bytes, LongestView, throwOnEndOfStream: false));
        return stream.Length > LongestView ? $"Showing the first megabyte of {stream.Length} bytes.\n{text}" : text;
    }

    /// <summary>
    /// Measures the file anew, because the size held by the given FileInfo may be old. Base64 takes
    /// four characters for three bytes, so a file at the limit becomes 22,369,624 characters.
    /// </summary>
    static string ReadBase64(FileInfo file) =>
        new FileInfo(file.FullName).Length <= LongestCopy
            ? Convert.ToBase64String(File.ReadAllBytes(file.FullName))
            : throw new IOException($"{file.Name} is larger than {LongestCopy >> 20} MB.");

    static void LogFile(FileInfo file)
    {
        // Read before the Begin line is logged, so a file that is too large or unreadable throws
        // without leaving a Begin that has no End.
        var text = ReadBase64(file);
        EngineLog.Write(LogLevel.Info, $"Begin {file.FullName}");
        Console.WriteLine(text);
        EngineLog.Write(LogLevel.Info, $"End {file.FullName}");
    }
}
