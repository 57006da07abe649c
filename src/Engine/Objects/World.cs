using Vantor.Engine.Audio;

namespace Vantor.Engine;

/// <summary>
/// Everything that is alive, and the order in which a frame runs:
/// physics → starts and updates → due timers and routines → late updates → (draw) → end of frame.
/// </summary>
public static class World
{
    static readonly List<Component> Starting = [];
    static readonly RunList Physics = new(),
        Updates = new();
    static readonly RunList[] LateUpdates = [.. Enum.GetValues<LateStep>().Select(static _ => new RunList())];
    static readonly List<EngineObject> Doomed = [];
    static readonly System.Runtime.CompilerServices.ConditionalWeakTable<Exception, string> Reported = [];
    static float physicsDebt;

    internal static RoutineRunner Routines { get; } = new();
    internal static TimerList Timers { get; } = new();

    /// <summary>The components that every frame calls.</summary>
    internal static IEnumerable<Component> Running => LateUpdates.Prepend(Updates).Prepend(Physics).SelectMany(static list => list.Items);

    /// <summary>Called for an exception that game code let out. The frame goes on; a scripted run ends with it.</summary>
    public static event Action<Exception, string>? Failed;

    /// <summary>Runs at the beginning of every frame, with the frame's time and input set: decides who gets what the player does.</summary>
    internal static Action? HandOutInput { get; set; }

    /// <summary>A developer window has taken this frame's input: `Pointer` and `Keys` report none.</summary>
    internal static bool IsInputWithheld { get; set; }

    /// <summary>Game seconds that the physics steps have covered.</summary>
    public static float PhysicsTime => Clock.Time - physicsDebt;

    /// <summary>Runs one frame up to the point where it is drawn.</summary>
    public static void Update(float unscaledSeconds)
    {
        Clock.Advance(unscaledSeconds);
        AudioOutput.Follow(Clock.UnscaledDeltaTime);
        using (FrameCosts.Measure("Input", ""))
            HandOutInput?.Invoke();
        RunStarts();
        for (physicsDebt += Clock.DeltaTime; physicsDebt >= Clock.PhysicsStep; physicsDebt -= Clock.PhysicsStep)
            Physics.Run(static component => component.RunPhysics(), "OnPhysics");
        Updates.Run(static component => component.RunUpdate(), "OnUpdate");
        Timers.RunDue();
        Routines.RunDue();
        foreach (var step in LateUpdates)
            step.Run(static component => component.RunLateUpdate(), "OnLateUpdate");
    }

    /// <summary>After drawing: end-of-frame routines, destruction, scene changes.</summary>
    public static void EndFrame()
    {
        Routines.RunEndOfFrame();
        DestroyDoomed();
        Scenes.ApplyChanges();
        IsInputWithheld = false;
    }

    /// <summary>A whole frame without drawing: for tests and simulations.</summary>
    public static void Step(float unscaledSeconds = 1 / 60f)
    {
        Update(unscaledSeconds);
        EndFrame();
    }

    public static void Step(int frames)
    {
        for (var i = 0; i < frames; i++)
            Step();
    }

    internal static void DestroyAtFrameEnd(EngineObject thing)
    {
        if (!thing.IsDestroyed && !Doomed.Contains(thing))
            Doomed.Add(thing);
    }

    internal static void DestroyDoomed()
    {
        // The list may grow meanwhile: destroying an object may destroy others.
        for (var i = 0; i < Doomed.Count; i++)
            Doomed[i].DestroyNow();
        Doomed.Clear();
    }

    internal static void Enlist(Component component)
    {
        var traits = component.Traits;
        if (traits.Starts && !component.IsStarted)
            Starting.Add(component);
        else
            component.IsStarted = true;
        if (traits.Physics)
            Physics.Add(component);
        if (traits.Updates)
            Updates.Add(component);
        if (traits.LateUpdates)
            LateUpdates[(int)traits.LateStep].Add(component);
    }

    internal static void Dismiss(Component component)
    {
        if (component.Traits.Physics)
            Physics.Remove(component);
        if (component.Traits.Updates)
            Updates.Remove(component);
        if (component.Traits.LateUpdates)
            LateUpdates[(int)component.Traits.LateStep].Remove(component);
    }

    static void RunStarts()
    {
        // The list grows while it runs. What was disabled meanwhile joins it anew when it is enabled.
        for (var i = 0; i < Starting.Count; i++)
            if (Starting[i] is { IsRunning: true, IsStarted: false } component)
                Guard(component, static starting => starting.RunStart(), "OnStart");
        Starting.Clear();
    }

    internal static void Guard(Component component, Action<Component> call, string callName)
    {
        using var cost = FrameCosts.Measure(component, callName);
        try
        {
            call(component);
        }
        catch (Exception e)
        {
            Report(e, $"{component} failed in {callName}");
        }
    }

    /// <summary>
    /// Reports an exception of game code that a service caught in order to go on. Where it passes through several hands, the first one's report
    /// counts, and the others only tell what came of it.
    /// </summary>
    public static void Report(Exception e, string where)
    {
        var cause = e is System.Reflection.TargetInvocationException { InnerException: { } inner } ? inner : e;
        if (!Reported.TryAdd(cause, where))
        {
            EngineLog.Write(LogLevel.Warning, $"{where}: {cause.Message}");
            return;
        }
        EngineLog.Write(LogLevel.Exception, $"{where}: {cause.GetType().Name}: {cause.Message}", cause.StackTrace ?? "");
        Failed?.Invoke(cause, where);
    }

    internal static void Reset()
    {
        Scenes.Clear();
        DestroyDoomed();
        Starting.Clear();
        Physics.Clear();
        Updates.Clear();
        foreach (var step in LateUpdates)
            step.Clear();
        Routines.Clear();
        Timers.Clear();
        (physicsDebt, IsInputWithheld) = (0, false);
    }

    /// <summary>
    /// Components in the order they were enabled. Safe to change while it runs: those added meanwhile wait for the next frame.
    /// </summary>
    sealed class RunList
    {
        readonly List<Component?> items = [];
        int holes;

        public IEnumerable<Component> Items => items.OfType<Component>();

        public void Add(Component component) => items.Add(component);

        public void Remove(Component component)
        {
            var at = items.IndexOf(component);
            if (at < 0)
                return;
            items[at] = null;
            holes++;
        }

        public void Clear()
        {
            items.Clear();
            holes = 0;
        }

        public void Run(Action<Component> call, string callName)
        {
            if (holes > 0)
            {
                items.RemoveAll(static item => item == null);
                holes = 0;
            }
            var count = items.Count;
            for (var i = 0; i < count && i < items.Count; i++)
            {
                if (items[i] is not { IsStarted: true } component)
                    continue;
                using var cost = FrameCosts.Measure(component, callName);
                try
                {
                    call(component);
                }
                catch (Exception e)
                {
                    Report(e, $"{component} failed in a frame");
                }
            }
        }
    }
}
