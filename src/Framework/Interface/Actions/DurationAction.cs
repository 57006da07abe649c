using System.Collections;
using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>
/// An action with a length, and the base of all that can be put together:
/// <code>box.FadeIn(.25f) &amp; box.ScaleTo(.25f, 1)   // together
/// hop + .5f + hop + Land                        // one after another, with a pause and a callback
/// pulse * 3                                     // again and again; below 0 for ever</code>
/// Groups take their parts in as they are; nothing is copied.
/// </summary>
public abstract class DurationAction(float duration) : IAction
{
    public float Duration { get; protected set; } = duration;
    public float Elapsed { get; protected set; }

    public virtual bool Update(float dt)
    {
        var reached = Elapsed + dt;
        Elapsed = MathF.Min(Duration, reached);
        return reached >= Duration;
    }

    public virtual void Rewind() => Elapsed = 0;

    public virtual void Finish() => Elapsed = Duration;

    /// <summary>Plays the action as a routine for a component's `StartRoutine`, without a runner and from the same frame on.</summary>
    public IEnumerator AsRoutine(bool ignoreTimeScale = false)
    {
        bool finished;
        do
        {
            finished = Update(ignoreTimeScale ? Clock.UnscaledDeltaTime : Clock.DeltaTime);
            yield return null;
        } while (!finished);
    }

    public static CompositeAction operator &(DurationAction first, IAction with) => first.And(with);

    public static SequenceAction operator +(DurationAction first, IAction next) => first.Then(next);

    public static SequenceAction operator +(DurationAction first, float wait) => first.ThenWait(wait);

    public static SequenceAction operator +(float wait, DurationAction next) => new RunnableAction(null, wait).Then(next);

    public static SequenceAction operator +(DurationAction first, Action callback) => first.ThenRun(callback);

    public static RepeatAction operator *(DurationAction action, int times) =>
        times is < 0 or int.MaxValue ? action.RepeatForever() : action.Repeat(times);
}
