using System.Diagnostics;
using System.Runtime.InteropServices;
using Raylib_cs;
using Vantor.Engine.Audio;

namespace Vantor.Engine;

public sealed record LoopSettings
{
    public string Title { get; init; } = "Game";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// Fixed steps of 1/60 s as fast as they can be computed; only frames that a picture needs are drawn.
    public bool Stepped { get; init; }

    /// Measures frames, prints the result and ends.
    public bool Measures { get; init; }

    /// Steps of a scripted hand, or null for the real devices.
    public Script? Script { get; init; }
}

/// The main loop: input, the world's frame, drawing, the end of the frame; and the program's own events.
public static partial class GameLoop
{
    const float FrameTime = 1 / 60f;
    const double LongestFarewell = 5;
    static volatile bool stopSignal;

    /// Milliseconds that the game's own code took in the last frame, and what it allocated.
    public static double LastFrameMilliseconds { get; private set; }
    public static long LastFrameAllocations { get; private set; }

    /// Called once with the window open, before the first frame.
    public static int Run(LoopSettings settings, Action begin)
    {
        App.RunHere();
        UseLargeMemoryBlocks();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, StopOnSignal);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, StopOnSignal);
        Window.Open(settings.Title, settings.Width, settings.Height);
        Clock.IsStepped = settings.Stepped;
        if (!settings.Stepped)
            AudioDevice.Open();
        var script = settings.Script;
        var meter = settings.Measures ? new FrameMeter() : null;
        IInputSource input = script != null ? script : new DeviceInput();
        try
        {
            begin();
            var last = Clock.RealTime;
            while (!App.QuitRequested && script is not { IsOver: true })
            {
                WatchWindow(isPlayed: script != null);
                RunFrame(input, settings.Stepped, script, ref last);
                if (meter != null)
                    meter.Count();
                else if (!settings.Stepped)
                    Rest(last);
            }
            SayGoodbye(input, settings.Stepped, ref last);
            return script?.Finish() ?? 0;
        }
        finally
        {
            AudioDevice.Close();
            Window.Close();
        }
    }

    static void RunFrame(IInputSource input, bool stepped, Script? script, ref double last)
    {
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        var begun = Stopwatch.GetTimestamp();
        var now = Clock.RealTime;
        var seconds = stepped ? FrameTime : (float)(now - last);
        last = now;

        input.Read();
        World.Update(seconds);
        var computed = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;

        if (!stepped || script == null || script.WantsPicture)
        {
            Raylib.BeginDrawing();
            Raylib.ClearBackground(Color.Black);
            Graphics.Gpu.StartCounting();
            FrameLayers.Draw();
            script?.TakePicture();
            Raylib.EndDrawing();
        }
        else
        {
            FrameLayers.Draw(dryRun: true);
            Raylib.PollInputEvents();
        }
        begun = Stopwatch.GetTimestamp();
        World.EndFrame();
        LastFrameMilliseconds = computed + Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        LastFrameAllocations = GC.GetAllocatedBytesForCurrentThread() - allocated;
    }

    /// Waits for the next frame's time.
    static void Rest(double begun)
    {
        var left = (double)Graphics.QualitySettings.Current.VSyncCount / Math.Max(1, App.TargetFrameRate) - (Clock.RealTime - begun);
        if (left > 0)
            Raylib.WaitTime(left);
    }

    static void WatchWindow(bool isPlayed)
    {
        if (Raylib.WindowShouldClose() || stopSignal)
            App.Quit();
        Window.ReadSize();
        // A played run must not depend on what else is on the screen.
        if (isPlayed)
            return;
        App.SetPaused(Raylib.IsWindowMinimized());
        App.SetFocus(Raylib.IsWindowFocused());
    }

    static void SayGoodbye(IInputSource input, bool stepped, ref double last)
    {
        App.RaiseQuitting();
        var until = Clock.RealTime + LongestFarewell;
        while (App.FinishBeforeQuit.Exists(static work => !work.IsDone) && Clock.RealTime < until)
            RunFrame(input, stepped, null, ref last);
        Preferences.Save();
    }

    static void StopOnSignal(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stopSignal = true;
    }

    /// The software renderer asks for megabytes on every draw call. By default glibc returns them to the kernel
    /// each time, which makes a 3D frame up to five times slower.
    static void UseLargeMemoryBlocks()
    {
        if (!OperatingSystem.IsLinux())
            return;
        const int trimThreshold = -1,
            topPad = -2,
            mapThreshold = -3;
        try
        {
            SetMemoryOption(mapThreshold, 32 << 20);
            SetMemoryOption(trimThreshold, 512 << 20);
            SetMemoryOption(topPad, 64 << 20);
        }
        catch (EntryPointNotFoundException)
        {
            // Another C library; it has no such habit.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMemoryOption(int option, int value);
}
