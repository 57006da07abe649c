using System.Runtime.CompilerServices;
using System.Runtime.InteropServices;
using SDL;
using Vantor.Engine.Graphics;
using static SDL.SDL3;

namespace Vantor.Engine;

/// <summary>This machine lacks something that the game cannot run without. The message is one sentence for the player.</summary>
public sealed class CannotStartException(string sentence) : Exception(sentence);

/// <summary>The game's one window and its OpenGL context. Without it (tests, tools) the sizes are those of the design.</summary>
public static unsafe partial class Window
{
    public const int DesignWidth = 1920,
        DesignHeight = 1080;
    const int LeastWidth = 640,
        LeastHeight = 360,
        GreatestWidth = 7680,
        GreatestHeight = 4320;

    static SDL_Window* handle;
    static SDL_GLContextState* context;

    public static bool IsOpen { get; private set; }

    /// <summary>The width of the window in pixels, of which a dense display has several to a point.</summary>
    public static int Width { get; private set; } = DesignWidth;
    public static int Height { get; private set; } = DesignHeight;
    public static float Aspect => (float)Width / Height;

    /// <summary>The size of the monitor that the window is on, in pixels.</summary>
    public static (int Width, int Height) ScreenSize
    {
        get
        {
            var mode = IsOpen ? SDL_GetDesktopDisplayMode(SDL_GetDisplayForWindow(handle)) : null;
            return mode == null ? (Width, Height) : ((int)(mode->w * mode->pixel_density), (int)(mode->h * mode->pixel_density));
        }
    }

    /// <summary>Dots per inch, as far as the system tells.</summary>
    public static float Dpi => IsOpen ? 96 * MathF.Max(1, SDL_GetWindowDisplayScale(handle)) : 96;

    /// <summary>Whether the system shows nothing of the window: it is minimised, or others cover it.</summary>
    internal static bool IsOutOfSight =>
        Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED | SDL_WindowFlags.SDL_WINDOW_OCCLUDED | SDL_WindowFlags.SDL_WINDOW_HIDDEN);
    internal static bool HasFocus => Has(SDL_WindowFlags.SDL_WINDOW_INPUT_FOCUS);

    /// <summary>The window's size in the system's own units, in which mouse positions arrive too.</summary>
    internal static (int Width, int Height) SizeInPoints
    {
        get
        {
            int width,
                height;
            SDL_GetWindowSize(handle, &width, &height);
            return (Math.Max(1, width), Math.Max(1, height));
        }
    }

    public static void Minimise()
    {
        if (IsOpen)
            SDL_MinimizeWindow(handle);
    }

    public static void BringToFront()
    {
        if (!IsOpen)
            return;
        if (Has(SDL_WindowFlags.SDL_WINDOW_MINIMIZED))
            SDL_RestoreWindow(handle);
        SDL_RaiseWindow(handle);
    }

    /// <summary>Shows an error in a message box of the system, for a program that has neither window nor terminal.</summary>
    public static void ShowError(string title, string text) =>
        SDL_ShowSimpleMessageBox(SDL_MessageBoxFlags.SDL_MESSAGEBOX_ERROR, title, text, null);

    internal static void ToggleFullScreen() => SDL_SetWindowFullscreen(handle, !Has(SDL_WindowFlags.SDL_WINDOW_FULLSCREEN));

    internal static void Open(LoopSettings settings)
    {
        // Painted while the graphics driver loads.
        var painting = settings.Icon == null ? null : App.StartJob(settings.Icon);
        StartVideo(settings.Title);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MAJOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_MINOR_VERSION, 3);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_CONTEXT_PROFILE_MASK, (int)SDL_GLProfile.SDL_GL_CONTEXT_PROFILE_CORE);
        SDL_GL_SetAttribute(SDL_GLAttr.SDL_GL_DEPTH_SIZE, 24);
        var (width, height) = Drawable(FirstSize(settings));
        handle = SDL_CreateWindow(
            settings.Title,
            width,
            height,
            SDL_WindowFlags.SDL_WINDOW_OPENGL
                | SDL_WindowFlags.SDL_WINDOW_RESIZABLE
                | SDL_WindowFlags.SDL_WINDOW_HIGH_PIXEL_DENSITY
                | SDL_WindowFlags.SDL_WINDOW_HIDDEN
        );
        context = handle == null ? null : SDL_GL_CreateContext(handle);
        if (context == null)
            throw Refusal("The game needs OpenGL 3.3, which this machine's graphics driver does not offer.");
        // No vertical sync here: the game loop keeps the pace.
        SDL_GL_SetSwapInterval(0);
        SDL_SetWindowMinimumSize(handle, LeastWidth, LeastHeight);
        if (painting?.Result is { } icon)
            SetIcon(icon);
        SDL_ShowWindow(handle);
        SDL_StartTextInput(handle);
        if (SDL_GetCurrentVideoDriver() == "x11")
            SetX11ErrorHandler(&IgnoreX11Error);
        IsOpen = true;
        ReadSize();
    }

    /// <summary>
    /// Left to itself, X11 ends the program at any error, and one is enough that the window manager takes a frame away while SDL
    /// asks for its place.
    /// </summary>
    [UnmanagedCallersOnly(CallConvs = [typeof(CallConvCdecl)])]
    static int IgnoreX11Error(nint display, nint error) => 0;

    [LibraryImport("libX11.so.6", EntryPoint = "XSetErrorHandler")]
    private static partial nint SetX11ErrorHandler(delegate* unmanaged[Cdecl]<nint, nint, int> handler);

    static void StartVideo(string name)
    {
        SDL_SetHint(SDL_HINT_APP_NAME, name);
        // Without this the task bar would file the window under "dotnet".
        SDL_SetHint(SDL_HINT_APP_ID, name.Replace(" ", ""));
        SDL_SetHint(SDL_HINT_NO_SIGNAL_HANDLERS, "1");
        SDL_SetHint(SDL_HINT_MOUSE_FOCUS_CLICKTHROUGH, "1");
        SDL_SetHint(SDL_HINT_VIDEO_ALLOW_SCREENSAVER, "1");
        SDL_SetHint(SDL_HINT_ENABLE_SCREEN_KEYBOARD, "0");
        // X11's core events tell every press and every notch of a wheel once. By XInput 2 the mouse tells a press, and the pointer again
        // when the window manager has let it through: a short tap would count twice.
        SDL_SetHint("SDL_VIDEO_X11_XINPUT2", "0");
        // Left to itself, SDL falls back on a driver that shows nothing.
        if (OperatingSystem.IsLinux())
            SDL_SetHint(SDL_HINT_VIDEO_DRIVER, LinuxDrivers);
        if (!SDL_Init(SDL_InitFlags.SDL_INIT_VIDEO))
            throw Refusal("The game cannot open its window, because there is no display.");
    }

    /// <summary>Many Wayland desktops leave a window's frame to the window, and SDL draws one only with the library libdecor.</summary>
    static string LinuxDrivers =>
        Environment.GetEnvironmentVariable("WAYLAND_DISPLAY") is not [_, ..] ? "x11"
        : NativeLibrary.TryLoad("libdecor-0.so.0", out _) ? "wayland,x11"
        : "x11,wayland";

    static CannotStartException Refusal(string sentence)
    {
        EngineLog.Write(LogLevel.Info, $"SDL: {SDL_GetError()}");
        Close();
        return new(sentence);
    }

    /// <summary>Where the system counts windows in pixels, one on a dense display needs more of them to look as large.</summary>
    static (int, int) FirstSize(LoopSettings settings)
    {
        var display = SDL_GetPrimaryDisplay();
        var scale = SDL_GetDisplayContentScale(display);
        SDL_Rect room;
        if (settings.Script != null || scale <= 1 || !SDL_GetDisplayUsableBounds(display, &room))
            return (settings.Width, settings.Height);
        scale = Math.Clamp(MathF.Min((float)room.w / settings.Width, (float)room.h / settings.Height), 1, scale);
        return ((int)(settings.Width * scale), (int)(settings.Height * scale));
    }

    static (int, int) Drawable((int Width, int Height) size) =>
        (Math.Clamp(size.Width, LeastWidth, GreatestWidth), Math.Clamp(size.Height, LeastHeight, GreatestHeight));

    static void SetIcon(Bitmap icon)
    {
        fixed (byte* pixels = icon.Pixels)
        {
            var surface = SDL_CreateSurfaceFrom(
                icon.Width,
                icon.Height,
                SDL_PixelFormat.SDL_PIXELFORMAT_ABGR8888,
                (nint)pixels,
                icon.Width * 4
            );
            SDL_SetWindowIcon(handle, surface);
            SDL_DestroySurface(surface);
        }
    }

    static bool Has(SDL_WindowFlags flag) => (SDL_GetWindowFlags(handle) & flag) != 0;

    internal static void Resize(int width, int height)
    {
        if (!IsOpen)
            return;
        (width, height) = Drawable((width, height));
        SDL_SetWindowSize(handle, width, height);
        SDL_SyncWindow(handle);
    }

    internal static void ReadSize()
    {
        int width,
            height;
        if (!SDL_GetWindowSizeInPixels(handle, &width, &height) || width < 1 || height < 1 || (width == Width && height == Height))
            return;
        (Width, Height) = (width, height);
    }

    internal static void Clear()
    {
        Gl.ClearColour(0, 0, 0, 1);
        Gl.Clear(Gl.ColourBit | Gl.DepthBit);
    }

    /// <summary>Shows what was drawn.</summary>
    internal static void Present()
    {
        SDL_GL_SwapWindow(handle);
        PassFences.Hold();
    }

    internal static void Close()
    {
        if (context != null)
            SDL_GL_DestroyContext(context);
        if (handle != null)
            SDL_DestroyWindow(handle);
        SDL_Quit();
        context = null;
        handle = null;
        IsOpen = false;
    }

    /// <summary>Saves what was drawn as a PNG file.</summary>
    public static void SavePicture(string path, Bitmap? picture = null)
    {
        Directory.CreateDirectory(Path.GetDirectoryName(Path.GetFullPath(path))!);
        File.WriteAllBytes(path, (picture ?? ReadPicture()).ToPng());
    }

    /// <summary>What has just been drawn, top row first.</summary>
    public static Bitmap ReadPicture()
    {
        var pixels = new byte[Width * Height * 4];
        fixed (byte* first = pixels)
            Gl.ReadPixels(0, 0, Width, Height, Gl.Rgba, Gl.Byte, first);
        // OpenGL's bottom row comes first: turning it all round, and each row back, puts the top one there.
        var dots = MemoryMarshal.Cast<byte, uint>(pixels.AsSpan());
        dots.Reverse();
        for (var row = 0; row < Height; row++)
            dots.Slice(row * Width, Width).Reverse();
        for (var alpha = 3; alpha < pixels.Length; alpha += 4)
            pixels[alpha] = byte.MaxValue;
        return new Bitmap(Width, Height, pixels);
    }

    internal static void Reset()
    {
        if (!IsOpen)
            (Width, Height) = (DesignWidth, DesignHeight);
    }
}
