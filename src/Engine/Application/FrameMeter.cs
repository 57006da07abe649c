using System.Diagnostics;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Vantor.Engine;

/// <summary>
/// Measures the first scene that is ready: how long it took, then some frames as fast as they come, and those of the other sights
/// that it offers. Then the program ends.
/// </summary>
public sealed class FrameMeter
{
    const int WarmUp = 90;
    static readonly List<(string Name, Action Show)> Sights = [];
    static bool isMeasuring;

    readonly double[] milliseconds = new double[300];
    readonly long begun = Stopwatch.GetTimestamp();
    int frame = -WarmUp,
        allocatingFrames;
    long last,
        allocated,
        drawCalls,
        triangles;
    TimeSpan processor;
    string loading = "";
    string? sight;
    FrameComparison? comparison;

    static FrameMeter() => FreshStart.Add(Sights.Clear);

    internal FrameMeter() => isMeasuring = true;

    /// <summary>Adds a sight to those that a benchmark measures after the scene's first one, and how to get there.</summary>
    public static void Offer(string name, Action show)
    {
        if (isMeasuring)
            Sights.Add((name, show));
    }

    /// <summary>Counts a frame that has just ended.</summary>
    internal void Count()
    {
        if (Scenes.Active == null || App.QuitRequested)
            return;
        if (comparison != null)
        {
            if (!comparison.Count())
                App.Quit();
            return;
        }
        if (loading == "")
            loading =
                $"{Scenes.Active.Name}: ready after {Stopwatch.GetElapsedTime(begun).TotalSeconds:0.00} s, {Environment.CpuUsage.TotalTime.TotalSeconds:0.0} s of processor time";
        var now = Stopwatch.GetTimestamp();
        if (frame == 0)
            processor = Environment.CpuUsage.TotalTime;
        if (frame >= 0)
        {
            milliseconds[frame] = Stopwatch.GetElapsedTime(last, now).TotalMilliseconds;
            allocated += GameLoop.LastFrameAllocations;
            allocatingFrames += GameLoop.LastFrameAllocations > 0 ? 1 : 0;
            drawCalls += Gpu.DrawCalls;
            triangles += Gpu.Triangles;
        }
        last = now;
        if (++frame < milliseconds.Length)
            return;
        Tell();
        if (Sights is [var (name, show), ..])
        {
            Sights.RemoveAt(0);
            sight = name;
            frame = -WarmUp;
            allocated = 0;
            allocatingFrames = 0;
            drawCalls = 0;
            triangles = 0;
            show();
        }
        else
        {
            comparison = new FrameComparison();
        }
    }

    void Tell()
    {
        // Processor time says more than the clock does on a busy machine.
        processor = Environment.CpuUsage.TotalTime - processor;
        Array.Sort(milliseconds);
        var count = milliseconds.Length;
        var mean = milliseconds.Average();
        Console.WriteLine(sight ?? loading);
        Console.WriteLine(
            $"{count} frames of {Window.Width} × {Window.Height}: mean {mean:0.0} ms ({1000 / mean:0} a second), middle {milliseconds[count / 2]:0.0}, 95 % below {milliseconds[count * 95 / 100]:0.0}, longest {milliseconds[^1]:0.0}"
        );
        Console.WriteLine(
            $"a frame: {drawCalls / count} draw calls, {triangles / count:#,0} triangles, {processor.TotalMilliseconds / count:0} ms of processor time on all cores"
        );
        Console.WriteLine($"the interface above it: {InterfaceLayer.Batches} draw calls, {InterfaceLayer.Quads:#,0} shapes");
        // No mean over all frames: one screen that opens would look like garbage in every frame.
        Console.WriteLine(
            $"{count - allocatingFrames} frames allocated nothing, the other {allocatingFrames} {allocated:#,0} bytes together"
        );
    }
}
