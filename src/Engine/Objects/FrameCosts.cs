using System.Buffers.Text;
using System.Diagnostics;
using System.Runtime;
using System.Runtime.InteropServices;
using System.Text.RegularExpressions;
using Microsoft.Win32.SafeHandles;

namespace Vantor.Engine;

/// <summary>
/// What each frame of a played script cost the main thread, drawing aside, and which call took most of it. Where the system
/// tells how long the thread stood in the queue for a processor, that is left out: a busy machine makes no frame look long,
/// but waiting for the disk, a lock, another thread or the garbage collector does.
/// </summary>
public static partial class FrameCosts
{
    const int Kept = 25,
        Deepest = 64;
    const int ThreadTime = 3;

    /// <summary>The longest frame in milliseconds that nobody notices, at 60 frames a second.</summary>
    const double Unseen = 16;

    /// <summary>A call that is being measured: when it began, and what the calls inside it took.</summary>
    static readonly (double Began, double Inside)[] Open = new (double, double)[Deepest];
    static readonly List<Frame> Worst = [];
    static (int All, int Long, int Working) frames;
    static int depth;
    static Frame frame = new();
    static double began,
        paused,
        worked;
    static readonly (double Milliseconds, string Place)[] Drawing = new (double, string)[12];
    static long compiled;
    static TimeSpan collected;
    static int fullCollections;
    static readonly SafeFileHandle? Queue = OpenQueueTimes();

    sealed class Frame
    {
        public double Milliseconds,
            Waiting,
            Collecting;
        public long Methods;
        public int FullCollections;
        public string Place = "";
        public int Number;

        /// <summary>What took longest, calls inside aside, the longest first.</summary>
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
            Milliseconds = 0;
            Waiting = 0;
            Collecting = 0;
            Methods = 0;
            FullCollections = 0;
            Array.Clear(Calls);
        }
    }

    internal static bool IsOn { get; set; }

    /// <summary>Measures a call until the answer is disposed of. `who` is a component, a delegate, a routine or a name.</summary>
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

    /// <summary>Leaves out what is drawn outside of the frame's own drawing, until the answer is disposed of.</summary>
    public static Drawn LeaveOut() => new(IsOn ? Now() : 0);

    public readonly ref struct Drawn(double since)
    {
        public void Dispose()
        {
            if (since == 0)
                return;
            var drawing = Now() - since;
            CountDrawing(drawing);
            began += drawing;
            for (var i = 0; i < Math.Min(depth, Deepest); i++)
                Open[i].Began += drawing;
        }
    }

    internal static void Resume(bool isAfterDrawing = false)
    {
        if (!IsOn)
            return;
        compiled = JitInfo.GetCompiledMethodCount(currentThread: true);
        (collected, fullCollections) = (GC.GetTotalPauseDuration(), GC.CollectionCount(GC.MaxGeneration));
        (began, worked) = (Now(), ReadWorkTime());
        if (isAfterDrawing)
            CountDrawing(began - paused);
    }

    /// <summary>
    /// Drawing has its own list: what it takes depends on the machine's graphics, but for pictures that are painted first.
    /// </summary>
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
        frame.Waiting += Math.Max(0, paused - began - (ReadWorkTime() - worked));
        frame.Methods += JitInfo.GetCompiledMethodCount(currentThread: true) - compiled;
        frame.Collecting += (GC.GetTotalPauseDuration() - collected).TotalMilliseconds;
        frame.FullCollections += GC.CollectionCount(GC.MaxGeneration) - fullCollections;
    }

    internal static void EndFrame(Script script)
    {
        if (!IsOn)
            return;
        frames.All++;
        frames.Long += frame.Milliseconds > Unseen ? 1 : 0;
        frames.Working += frame.Milliseconds - frame.Waiting > Unseen ? 1 : 0;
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
            $"{frames.All:#,0} frames, {frames.Long} of them took the main thread more than {Unseen} ms, drawing aside; {frames.Working} did so without what they waited for the disk and other threads. The longest:"
        );
        foreach (var one in Worst)
        {
            var waiting = one.Waiting > 1 ? $"; {one.Waiting:0.0} ms of waiting" : "";
            var compiling = one.Methods > 0 ? $"; {one.Methods} methods compiled" : "";
            var collecting = one.Collecting > 0 ? $"; {one.Collecting:0.0} ms of garbage collection" : "";
            var isFull = one.FullCollections > 0 ? ", a full one" : "";
            Console.WriteLine($"{one.Milliseconds, 6:0.0} ms  frame {one.Number}, {one.Place}{waiting}{compiling}{collecting}{isFull}");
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

    /// <summary>The compiler calls a lambda or a routine of a method `&lt;Method>…`.</summary>
    static string Readable(string name) => MadeByCompiler().Match(name) is { Success: true } made ? made.Groups[1].Value : name;

    [GeneratedRegex("^<(.*?)>")]
    private static partial Regex MadeByCompiler();

    /// <summary>The milliseconds of the clock, less those that this thread was ready to run and had no processor.</summary>
    static double Now() => Stopwatch.GetTimestamp() * 1000.0 / Stopwatch.Frequency - ReadQueueTime() / 1e6;

    /// <summary>Linux tells of each thread its nanoseconds on a processor, those in the queue for one, and how often it ran.</summary>
    static SafeFileHandle? OpenQueueTimes()
    {
        const string file = "/proc/thread-self/schedstat";
        return File.Exists(file) ? File.OpenHandle(file) : null;
    }

    static long ReadQueueTime()
    {
        if (Queue == null)
            return 0;
        Span<byte> text = stackalloc byte[64];
        text = text[..RandomAccess.Read(Queue, text, 0)];
        text = text[(text.IndexOf((byte)' ') + 1)..];
        return Utf8Parser.TryParse(text, out long nanoseconds, out _) ? nanoseconds : 0;
    }

    /// <summary>The milliseconds that this thread has worked.</summary>
    static double ReadWorkTime() =>
        Queue != null && ReadClock(ThreadTime, out var time) == 0 ? time.Seconds * 1000.0 + time.Nanoseconds / 1e6 : Now();

    struct ClockTime
    {
        public nint Seconds,
            Nanoseconds;
    }

    [LibraryImport("libc", EntryPoint = "clock_gettime")]
    private static partial int ReadClock(int clock, out ClockTime time);
}
