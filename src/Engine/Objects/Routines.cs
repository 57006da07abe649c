/*
 * Runs enumerators as coroutines on the frame clock. RoutineRunner.Start takes a routine to its
 * first wait at once; later RunDue resumes those whose wait is over, and RunEndOfFrame those that
 * yielded Wait.EndOfFrame. Routine.Step turns each yielded value into one wait state, which IsDue
 * and AtEndOfFrame expose to the runner. Finished routines stay in the runner's list until RunDue
 * sweeps them out.
 */
using System.Collections;

namespace Vantor.Engine;

/// <summary>Something a routine can wait for.</summary>
public interface IWaitable
{
    bool IsDone { get; }
}

/// <summary>What a routine may yield besides null, routines and `IWaitable`s.</summary>
public abstract class Wait
{
    public static Wait Seconds(float gameSeconds) => new ForTime(gameSeconds, false);

    public static Wait RealSeconds(float seconds) => new ForTime(seconds, true);

    public static Wait EndOfFrame { get; } = new ForEndOfFrame();

    public static IWaitable Until(Func<bool> condition) => new ForCondition(condition);

    internal sealed class ForTime(float seconds, bool unscaled) : Wait
    {
        public readonly float Length = seconds;
        public readonly bool Unscaled = unscaled;
    }

    internal sealed class ForEndOfFrame : Wait;

    sealed class ForCondition(Func<bool> condition) : IWaitable
    {
        public bool IsDone => condition();
    }
}

/// <summary>A coroutine. It ends with its component, when it has no more steps, or when it fails.</summary>
public sealed class Routine : IWaitable
{
    /// <summary>
    /// The innermost enumerator is on top; those beneath wait for it to run out.
    /// </summary>
    readonly Stack<IEnumerator> steps = new();
    readonly Component? owner;
    double wakeTime;
    bool wakesUnscaled;
    IWaitable? awaited;

    internal Routine(Component? owner, IEnumerator first)
    {
        this.owner = owner;
        steps.Push(first);
    }

    public bool IsDone { get; private set; }
    internal bool AtEndOfFrame { get; private set; }
    internal int BornInFrame = Clock.FrameCount;

    public void Stop()
    {
        if (IsDone)
            return;
        // Set before the steps are disposed, so a Stop called from one of their finally blocks
        // returns at once. Disposal goes from the innermost step outwards.
        IsDone = true;
        owner?.Routines?.Remove(this);
        while (steps.TryPop(out var step))
            (step as IDisposable)?.Dispose();
    }

    internal bool IsDue => awaited != null ? awaited.IsDone : (wakesUnscaled ? Clock.UnscaledTimePrecise : Clock.TimePrecise) >= wakeTime;

    /// <summary>Runs to the next yield that needs waiting. Nested enumerators are stepped in place.</summary>
    internal void Step()
    {
        awaited = null;
        // With nothing awaited, a wake time of zero is already past, so a plain null yield resumes
        // at the next RunDue of a later frame.
        wakeTime = 0;
        AtEndOfFrame = false;
        while (!IsDone)
        {
            var current = steps.Peek();
            bool more;
            using var cost = FrameCosts.Measure(current, "(routine)");
            try
            {
                more = current.MoveNext();
            }
            catch (Exception e)
            {
                World.Report(e, $"A routine of {owner?.ToString() ?? "the game"} failed");
                Stop();
                return;
            }
            // The step may have stopped its own routine, and then what it yielded no longer
            // counts.
            if (IsDone)
                return;
            if (!more)
            {
                steps.Pop();
                (current as IDisposable)?.Dispose();
                // The outer enumerator goes on in this same call, so the end of a nested one costs
                // no frame.
                if (steps.Count > 0)
                    continue;
                Stop();
                return;
            }
            switch (current.Current)
            {
                case null:
                    return;
                case Wait.ForTime time:
                    wakesUnscaled = time.Unscaled;
                    // At game time 10, Seconds(2) gives 12, and the first RunDue at 12 or later
                    // resumes it. Scaled waits stretch when game time slows; unscaled ones do not.
                    wakeTime = (time.Unscaled ? Clock.UnscaledTimePrecise : Clock.TimePrecise) + time.Length;
                    return;
                case Wait.ForEndOfFrame:
                    AtEndOfFrame = true;
                    return;
                // Tested before IEnumerator, so a value that is both is waited for and not
                // stepped.
                case IWaitable waitable:
                    if (waitable.IsDone)
                        continue;
                    awaited = waitable;
                    return;
                case IEnumerator nested:
                    steps.Push(nested);
                    continue;
                default:
                    World.Report(
                        new InvalidOperationException($"A routine cannot wait for {current.Current}."),
                        owner?.ToString() ?? "A routine"
                    );
                    // The routine survives this and resumes as after a null yield.
                    return;
            }
        }
    }
}

sealed class RoutineRunner
{
    readonly List<Routine> running = [];

    public Routine Start(Component? owner, IEnumerator steps)
    {
        var routine = new Routine(owner, steps);
        // Registered before the first step, so that a routine which ends in that step can take
        // itself off the owner's list.
        if (owner != null)
            (owner.Routines ??= []).Add(routine);
        routine.Step();
        if (!routine.IsDone)
            running.Add(routine);
        return routine;
    }

    public void RunDue()
    {
        // The count is taken first, so routines added during the pass are left for later; the
        // second bound holds if a step clears the list.
        var count = running.Count;
        for (var i = 0; i < count && i < running.Count; i++)
        {
            var routine = running[i];
            if (!routine.IsDone && !routine.AtEndOfFrame && routine.BornInFrame != Clock.FrameCount && routine.IsDue)
                routine.Step();
        }
        running.RemoveAll(static routine => routine.IsDone);
    }

    public void RunEndOfFrame()
    {
        var count = running.Count;
        // A routine that yields EndOfFrame again here is not revisited in this pass.
        for (var i = 0; i < count && i < running.Count; i++)
            if (running[i] is { IsDone: false, AtEndOfFrame: true } routine)
                routine.Step();
    }

    public void Clear() => running.Clear();
}
