using Raylib_cs;

namespace Vantor.Engine;

/// The game's one window. Without it (tests, tools) the sizes are those of the design.
public static class Window
{
    public const int DesignWidth = 1920,
        DesignHeight = 1080;

    public static bool IsOpen { get; private set; }
    public static int Width { get; private set; } = DesignWidth;
    public static int Height { get; private set; } = DesignHeight;
    public static float Aspect => (float)Width / Height;

    /// Of the monitor that the window is on.
    public static (int Width, int Height) ScreenSize =>
        IsOpen
            ? (Raylib.GetMonitorWidth(Raylib.GetCurrentMonitor()), Raylib.GetMonitorHeight(Raylib.GetCurrentMonitor()))
            : (Width, Height);

    /// Dots per inch, as far as the system tells.
    public static float Dpi => IsOpen ? 96 * MathF.Max(1, Raylib.GetWindowScaleDPI().X) : 96;

    public static event Action? Resized;

    public static void Minimise()
    {
        if (IsOpen)
            Raylib.MinimizeWindow();
    }

    public static void BringToFront()
    {
        if (!IsOpen)
            return;
        if (Raylib.IsWindowMinimized())
            Raylib.RestoreWindow();
        Raylib.SetWindowFocused();
    }

    internal static void Open(string title, int width, int height)
    {
        Raylib.SetTraceLogLevel(TraceLogLevel.Warning);
        Raylib.SetConfigFlags(ConfigFlags.ResizableWindow);
        Raylib.InitWindow(width, height, title);
        if (!Raylib.IsWindowReady())
            throw new InvalidOperationException("No window could be opened: is there a display?");
        Raylib.SetExitKey(KeyboardKey.Null);
        Raylib.SetWindowMinSize(640, 360);
        IsOpen = true;
        ReadSize();
    }

    internal static void Resize(int width, int height) => Raylib.SetWindowSize(width, height);

    internal static void ReadSize()
    {
        var (width, height) = (Raylib.GetRenderWidth(), Raylib.GetRenderHeight());
        if (width < 1 || height < 1 || (width == Width && height == Height))
            return;
        (Width, Height) = (width, height);
        Resized?.Invoke();
    }

    internal static void Close()
    {
        if (IsOpen)
            Raylib.CloseWindow();
        IsOpen = false;
    }

    /// Saves what the window shows as a PNG file.
    internal static void SavePicture(string path)
    {
        Rlgl.DrawRenderBatchActive();
        var image = Raylib.LoadImageFromScreen();
        var folder = Path.GetDirectoryName(Path.GetFullPath(path))!;
        Directory.CreateDirectory(folder);
        var saved = Raylib.ExportImage(image, path);
        Raylib.UnloadImage(image);
        if (!saved)
            throw new IOException($"{path} could not be written.");
    }

    internal static void Reset()
    {
        Resized = null;
        if (!IsOpen)
            (Width, Height) = (DesignWidth, DesignHeight);
    }
}
