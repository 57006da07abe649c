using System.Diagnostics;
using System.Runtime.InteropServices;
using Vantor.Engine.Audio;

namespace Vantor.Engine;

public sealed record LoopSettings
{
    public string Title { get; init; } = "Game";
    public int Width { get; init; } = 1280;
    public int Height { get; init; } = 720;

    /// <summary>Paints the window's icon, on another thread.</summary>
    public Func<Graphics.Bitmap?>? Icon { get; init; }

    /// <summary>Fixed steps of 1/60 s as fast as they can be computed; only frames that a picture needs are drawn.</summary>
    public bool Stepped { get; init; }

    /// <summary>Measures frames, prints the result and ends.</summary>
    public bool Measures { get; init; }

    /// <summary>Steps of a scripted hand, or null for the real devices.</summary>
    public Script? Script { get; init; }
}

/// <summary>The main loop: input, the world's frame, drawing, the end of the frame; and the program's own events.</summary>
public static partial class GameLoop
{
    const float FrameTime = 1 / 60f;
    const double LongestFarewell = 5;

    /// <summary>
    /// When nothing that can be seen has moved for so many seconds, or the window is out of sight, frames come at this interval. An
    /// event of the system, such as a press, ends it at once.
    /// </summary>
    const double UntilIdle = .5,
        IdleFrameTime = 1 / 20.0;
    static double lastMoved;
    static bool hasJustMoved;

    /// <summary>What a hurried frame counts for, in seconds. Not 0, at which the game would stand still.</summary>
    const float Moment = .001f;
    static bool hurries;
    static volatile bool stopSignal;

    /// <summary>
    /// Milliseconds that the game's own code took in the last frame, and the bytes that it allocated, a script's steps aside.
    /// </summary>
    public static double LastFrameMilliseconds { get; private set; }
    public static long LastFrameAllocations { get; private set; }

    /// <summary>
    /// `begin` is called once with the window open, before the first frame. Throws `CannotStartException` when no window can be had.
    /// </summary>
    public static int Run(LoopSettings settings, Action begin)
    {
        App.RunHere();
        UseLargeMemoryBlocks();
        using var interrupt = PosixSignalRegistration.Create(PosixSignal.SIGINT, StopOnSignal);
        using var terminate = PosixSignalRegistration.Create(PosixSignal.SIGTERM, StopOnSignal);
        using var hangUp = PosixSignalRegistration.Create(PosixSignal.SIGHUP, StopOnSignal);
        Window.Open(settings);
        Clock.IsStepped = settings.Stepped;
        if (!settings.Stepped)
            AudioDevice.Open();
        var script = settings.Script;
        var meter = settings.Measures && script == null ? new FrameMeter() : null;
        FrameCosts.IsOn = settings.Measures && script != null;
        var devices = new DeviceInput();
        try
        {
            begin();
            var last = Clock.RealTime;
            while (!App.QuitRequested && script is not { IsOver: true })
            {
                RunFrame(devices, settings.Stepped, script, ref last);
                if (meter != null)
                    meter.Count();
                else if (!settings.Stepped)
                    Rest(last, mayIdle: script is not { IsWatching: false });
            }
            SayGoodbye(devices, settings.Stepped, script, ref last);
            if (FrameCosts.IsOn)
                FrameCosts.Tell();
            return script?.Finish() ?? 0;
        }
        finally
        {
            AudioDevice.Close();
            Window.Close();
            // The libraries that a job uses are torn down with the program.
            Job.WaitForAll(TimeSpan.FromSeconds(LongestFarewell));
        }
    }

    /// <summary>Lets hardly any game time pass until the next frame, for a check that compares the two.</summary>
    public static void HurryNextFrame() => hurries = true;

    static void RunFrame(DeviceInput devices, bool stepped, Script? script, ref double last)
    {
        var isPlayed = script is { IsWatching: false };
        devices.TakeEvents(handCounts: !isPlayed);
        WatchWindow(isPlayed);
        var begun = Stopwatch.GetTimestamp();
        var now = Clock.RealTime;
        var seconds =
            hurries ? Moment
            : stepped ? FrameTime
            : (float)(now - last);
        (last, hurries) = (now, false);

        script?.Read();
        var allocated = GC.GetAllocatedBytesForCurrentThread();
        if (!isPlayed)
            seconds = CatchUp(devices.Queue, DeviceInput.Now, seconds);
        FrameCosts.Resume();
        World.Update(seconds);
        FrameCosts.Pause();
        var computed = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;

        if (script is { WantsPicture: true } || !(stepped && script != null || !isPlayed && Window.IsOutOfSight))
        {
            Graphics.Gpu.StartCounting();
            FrameLayers.Draw();
            script?.TakePicture();
            Window.Present();
            // One new picture, such as a clock's next minute, is no motion yet.
            if (FrameLayers.HasMoved && hasJustMoved)
                lastMoved = Clock.RealTime;
            hasJustMoved = FrameLayers.HasMoved;
        }
        else if (stepped)
        {
            FrameLayers.DryRun();
        }
        begun = Stopwatch.GetTimestamp();
        FrameCosts.Resume(isAfterDrawing: true);
        World.EndFrame();
        FrameCosts.Pause();
        LastFrameMilliseconds = computed + Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
        LastFrameAllocations = GC.GetAllocatedBytesForCurrentThread() - allocated;
        if (script != null)
            FrameCosts.EndFrame(script);
    }

    /// <summary>
    /// Hands a frame its input, and returns how many seconds are left of it. A stroke takes three frames, and strokes would pile up on a slow
    /// machine: there, each press and release has a frame of its own, which ends when it happened and is not drawn.
    /// </summary>
    public static float CatchUp(InputQueue hand, double now, float seconds)
    {
        seconds = Math.Min(seconds, Clock.LongestFrame);
        while (seconds > 2 * FrameTime && hand.HasChanges)
        {
            var left = Math.Clamp((float)(now - hand.FeedFrame(now)), FrameTime, seconds - FrameTime);
            World.Step(seconds - left);
            Clock.UndrawnFrames++;
            seconds = left;
        }
        hand.FeedFrame(now);
        return seconds;
    }

    /// <summary>Waits for the next frame's time.</summary>
    static void Rest(double begun, bool mayIdle)
    {
        var left = (double)Graphics.QualitySettings.Current.VSyncCount / Math.Max(1, App.TargetFrameRate) - (Clock.RealTime - begun);
        if (left > 0)
            SDL.SDL3.SDL_DelayPrecise((ulong)(left * 1e9));
        Clock.LastIdleSeconds = 0;
        var now = Clock.RealTime;
        var isIdle = mayIdle && !Scenes.IsLoading && (now - lastMoved >= UntilIdle || Window.IsOutOfSight);
        if (!isIdle || begun + IdleFrameTime <= now)
            return;
        DeviceInput.WaitForEvent(begun + IdleFrameTime - now);
        Clock.LastIdleSeconds = (float)(Clock.RealTime - now);
        Clock.IdleSeconds += Clock.LastIdleSeconds;
    }

    static void WatchWindow(bool isPlayed)
    {
        if (stopSignal)
            App.Quit();
        Window.ReadSize();
        // A scripted run must not depend on what else is on the screen.
        if (isPlayed)
            return;
        // Wayland tells of a minimised window only that it cannot be seen.
        App.SetPaused(Window.IsOutOfSight);
        App.SetFocus(Window.HasFocus && !DeviceInput.IsLeftAlone);
    }

    static void SayGoodbye(DeviceInput devices, bool stepped, Script? script, ref double last)
    {
        App.RaiseQuitting();
        var until = Clock.RealTime + LongestFarewell;
        while (App.FinishBeforeQuit.Exists(static work => !work.IsDone) && Clock.RealTime < until)
        {
            RunFrame(devices, stepped, script, ref last);
            // What is waited for runs on other threads, in real time even when the frames are stepped.
            Thread.Sleep(TimeSpan.FromSeconds(FrameTime));
        }
        Preferences.Save();
    }

    static void StopOnSignal(PosixSignalContext signal)
    {
        signal.Cancel = true;
        stopSignal = true;
    }

    /// <summary>
    /// The software renderer asks for megabytes on every draw call. By default glibc returns them to the kernel
    /// each time, which makes a 3D frame up to five times slower.
    /// </summary>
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
            // Another C library than glibc, which keeps its memory by itself.
        }
    }

    [LibraryImport("libc", EntryPoint = "mallopt")]
    private static partial int SetMemoryOption(int option, int value);
}
