/*
 * Runs actions after a delay, once or repeatedly, on the game's clock. Add stores a handle whose
 * due time is the current time plus the delay, and RunDue calls what has come due. Cancelling only
 * clears IsPending; the entry stays in the list until RunDue sweeps it out, so an action may
 * cancel timers without shifting the loop's indexes.
 */
namespace Vantor.Engine;

/// <summary>A timer's handle. Cancel it, or let it end with its component.</summary>
public sealed class DelayedCall
{
    internal readonly Component? Owner;
    internal readonly Action Action;
    internal readonly float Interval;
    internal double Due;
    internal int BornInFrame;

    internal DelayedCall(Component? owner, Action action, double due, float interval)
    {
        Owner = owner;
        Action = action;
        Due = due;
        Interval = interval;
        BornInFrame = Clock.FrameCount;
    }

    public bool IsPending { get; internal set; } = true;

    public void Cancel() => IsPending = false;
}

sealed class TimerList
{
    readonly List<DelayedCall> calls = [];

    public DelayedCall Add(Component? owner, Action action, float delay, float interval = 0)
    {
        var call = new DelayedCall(owner, action, Clock.TimePrecise + delay, interval);
        calls.Add(call);
        return call;
    }

    /// <summary>
    /// A null action cancels all calls of the owner.
    /// </summary>
    public void Cancel(Component owner, Action? action)
    {
        foreach (var call in calls)
            if (call.Owner == owner && (action == null || call.Action == action))
                call.Cancel();
    }

    public void RunDue()
    {
        if (calls.Count == 0)
            return;
        // Calls added by an action lie beyond this count and wait; the second bound covers an
        // action that clears the list.
        var count = calls.Count;
        for (var i = 0; i < count && i < calls.Count; i++)
        {
            var call = calls[i];
            if (!call.IsPending || call.Due > Clock.TimePrecise || call.BornInFrame == Clock.FrameCount)
                continue;
            // Counted from the due time, not from now, so lateness does not add up: due at 1.0
            // with interval 0.5 and run at 1.2, it is next due at 1.5.
            if (call.Interval > 0)
                call.Due += call.Interval;
            else
                call.IsPending = false;
            using var cost = FrameCosts.Measure(call.Action, "(delayed)");
            try
            {
                call.Action();
            }
            catch (Exception e)
            {
                World.Report(e, $"A delayed call of {call.Owner?.ToString() ?? "the game"} failed");
            }
        }
        calls.RemoveAll(static call => !call.IsPending);
    }

    public void Clear() => calls.Clear();
}
