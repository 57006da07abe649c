using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;

namespace Vantor.Engine;

/// What each frame of a played script cost the main thread, drawing aside, and which call took most of it. Where the
/// system tells it, only the thread's own processor time counts: a busy machine makes no frame look long.
public static partial class FrameCosts
{
    const int Kept = 25,
        Deepest = 64;
    const int ThreadTime = 3;

    /// The frame time of 60 a second, which nobody sees.
    const double Unseen = 16;

    /// A call that is being measured: when it began, and what the calls inside it took.
    static readonly (double Began, double Inside)[] Open = new (double, double)[Deepest];
    static readonly List<Frame> Worst = [];
    static readonly int[] Frames = new int[2];
    static int depth;
    static Frame frame = new();
    static double began,
        paused;
    static readonly (double Milliseconds, string Place)[] Drawing = new (double, string)[12];
    static long compiled;

    sealed class Frame
    {
        public double Milliseconds;
        public long Methods;
        public string Place = "";
        public int Number;

        /// What took longest, calls inside aside, the longest first.
        public readonly (double Milliseconds, object? Who, string Call)[] Calls = new (double, object?, string)[4];

        public void Count(double milliseconds, object who, string call)
        {
            var at = Calls.Length;
            while (at > 0 && milliseconds > Calls[at - 1].Milliseconds)
                at--;
            if (at == Calls.Length)
                return;
            Array.Copy(Calls, at, Calls, at + 1, Calls.Length - 1 - at);
            Calls[at] = (milliseconds, who, call);
        }

        public void Clear()
        {
            (Milliseconds, Methods) = (0, 0);
            Array.Clear(Calls);
        }
    }

    internal static bool IsOn { get; set; }

    /// Measures a call until the answer is disposed of. `who` is a component, a delegate, a routine or a name.
    public static Call Measure(object who, string call) => IsOn && App.IsMainThread ? new Call(who, call) : default;

    public readonly ref struct Call
    {
        readonly object? who;
        readonly string call;

        internal Call(object who, string call)
        {
            (this.who, this.call) = (who, call);
            if (depth < Deepest)
                Open[depth] = (Now(), 0);
            depth++;
        }

        public void Dispose()
        {
            if (who == null || --depth >= Deepest)
                return;
            var all = Now() - Open[depth].Began;
            if (depth > 0)
                Open[depth - 1].Inside += all;
            frame.Count(all - Open[depth].Inside, who, call);
        }
    }

    internal static void Resume(bool isAfterDrawing = false)
    {
        if (!IsOn)
            return;
        compiled = JitInfo.GetCompiledMethodCount(currentThread: true);
        began = Now();
        if (isAfterDrawing)
            CountDrawing(began - paused);
    }

    /// Drawing has its own list: what it takes depends on the machine's graphics, but for pictures that are painted first.
    static void CountDrawing(double milliseconds)
    {
        var at = Drawing.Length;
        while (at > 0 && milliseconds > Drawing[at - 1].Milliseconds)
            at--;
        if (at == Drawing.Length)
            return;
        Array.Copy(Drawing, at, Drawing, at + 1, Drawing.Length - 1 - at);
        Drawing[at] = (milliseconds, $"frame {Clock.FrameCount}, {Script.Current?.CurrentStep}");
    }

    internal static void Pause()
    {
        if (!IsOn)
            return;
        paused = Now();
        frame.Milliseconds += paused - began;
        frame.Methods += JitInfo.GetCompiledMethodCount(currentThread: true) - compiled;
    }

    internal static void EndFrame(Script script)
    {
        if (!IsOn)
            return;
        Frames[0]++;
        if (frame.Milliseconds > Unseen)
            Frames[1]++;
        if (Worst.Count == Kept && frame.Milliseconds <= Worst[^1].Milliseconds)
        {
            frame.Clear();
            return;
        }
        (frame.Number, frame.Place) = (Clock.FrameCount, script.CurrentStep);
        var at = Worst.FindIndex(static other => other.Milliseconds < frame.Milliseconds);
        Worst.Insert(at < 0 ? Worst.Count : at, frame);
        frame = Worst.Count > Kept ? Worst[^1] : new();
        if (Worst.Count > Kept)
            Worst.RemoveAt(Kept);
        frame.Clear();
    }

    internal static void Tell()
    {
        Console.WriteLine(
            $"{Frames[0]:#,0} frames, {Frames[1]} of them with more than {Unseen} ms of work on the main thread, drawing aside. The longest:"
        );
        foreach (var one in Worst)
        {
            var compiling = one.Methods > 0 ? $"; {one.Methods} methods compiled" : "";
            Console.WriteLine($"{one.Milliseconds, 6:0.0} ms  frame {one.Number}, {one.Place}{compiling}");
            foreach (var (milliseconds, who, call) in one.Calls)
                if (who != null && milliseconds > one.Milliseconds / 20)
                    Console.WriteLine($"             {milliseconds, 6:0.0} {Name(who)} {call}");
        }
        Console.WriteLine("The longest drawing:");
        foreach (var (milliseconds, place) in Drawing)
            Console.WriteLine($"{milliseconds, 6:0.0} ms  {place}");
    }

    static string Name(object who) =>
        who switch
        {
            Delegate { Method: var method } => $"{Readable(method.DeclaringType)}.{Readable(method.Name)}",
            string name => name,
            EngineObject thing => $"{thing.GetType().Name} \"{thing.Name}\"",
            _ => Readable(who.GetType()),
        };

    static string Readable(Type? type) =>
        type == null ? ""
        : type.DeclaringType is { } outer ? $"{Readable(outer)}.{Readable(type.Name)}"
        : type.Name;

    /// The compiler calls a lambda or a routine of a method `<Method>…`.
    static string Readable(string name) => MadeByCompiler().Match(name) is { Success: true } made ? made.Groups[1].Value : name;

    [GeneratedRegex("^<(.*?)>")]
    private static partial Regex MadeByCompiler();

    static double Now()
    {
        if (!OperatingSystem.IsLinux() || ReadClock(ThreadTime, out var time) != 0)
            return Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency;
        return time.Seconds * 1000.0 + time.Nanoseconds / 1e6;
    }

    struct ClockTime
    {
        public nint Seconds,
            Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out ClockTime time);
}
