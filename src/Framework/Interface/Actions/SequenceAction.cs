/*
 * Runs a list of actions in order and is itself an action, so sequences can be nested. Update
 * plays the part at currentActionIndex and moves on when that part reports its end; Finish
 * completes the parts that are left, and Rewind resets those that were reached. Parts should be
 * added before the first Update.
 */
using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>Plays its parts one after another; the time that one leaves over flows into the next.</summary>
public sealed class SequenceAction : DurationAction
{
    IAction[] actions;
    int currentActionIndex;

    /// <summary>Makes the sequence from an array, which is not copied.</summary>
    public SequenceAction(params IAction[] actions)
        : base(0)
    {
        this.actions = actions;
        Count = actions.Length;
        SumUp();
    }

    public SequenceAction(IList<IAction> actions)
        : this([.. actions]) { }

    public int Count { get; private set; }

    public SequenceAction Then(IAction? next)
    {
        if (Elapsed > 0)
            EngineLog.Write(LogLevel.Warning, "Adding an action to a SequenceAction that has already started. This may be bad juju.");
        return Insert(Count, next);
    }

    public SequenceAction ButFirst(IAction? next)
    {
        if (Elapsed > 0)
            EngineLog.Write(
                LogLevel.Warning,
                "Adding an action to the front of a SequenceAction that has already started. This is bad juju."
            );
        return Insert(0, next);
    }

    SequenceAction Insert(int index, IAction? action)
    {
        if (action == null)
            return this;
        // The caller's array counts as full from the start, so the first insertion moves to a new
        // array and leaves the caller's unchanged. Three places become six; none become two.
        if (Count == actions.Length)
            Array.Resize(ref actions, Math.Max(2, actions.Length * 2));
        Array.Copy(actions, index, actions, index + 1, Count - index);
        actions[index] = action;
        Count++;
        SumUp();
        return this;
    }

    /// <summary>
    /// Lengths are summed only when parts are added, so a LazyAction that has not made its action
    /// yet counts as 0.
    /// </summary>
    void SumUp()
    {
        Duration = 0;
        for (var i = 0; i < Count; i++)
            Duration += actions[i].Duration;
    }

    public override bool Update(float dt)
    {
        if (currentActionIndex >= Count)
            return true;
        Elapsed += dt;
        while (currentActionIndex < Count)
        {
            var current = actions[currentActionIndex];
            var duration = current.Duration;
            // Used-up time stops before a part that has length, but a part without length still
            // gets its turn. With parts of 1 s, 0 s and 2 s, Update(1) plays the first two and
            // leaves the third for the next call.
            if (dt <= 0 && duration > 0)
                return false;
            var elapsed = current.Elapsed;
            if (!current.Update(dt))
                return false;
            currentActionIndex++;
            // A 1 s part that stood at 0.8 s takes 0.2 s of a 0.5 s step; the next part gets 0.3
            // s.
            dt -= MathF.Max(0, duration - elapsed);
        }
        Elapsed = Duration;
        return true;
    }

    public override void Finish()
    {
        base.Finish();
        // The index moves on before the part is finished, so a callback that calls Finish on this
        // sequence again goes on with the next part.
        while (currentActionIndex < Count)
            actions[currentActionIndex++].Finish();
    }

    public override void Rewind()
    {
        base.Rewind();
        // Parts after the current one have not been played and are left alone. Once the sequence
        // is over the index equals Count, hence the limit. A CompositeAction among the reached
        // parts throws here.
        for (var i = Math.Min(currentActionIndex, Count - 1); i >= 0; i--)
            actions[i].Rewind();
        currentActionIndex = 0;
    }
}

/// <summary>
/// These helpers extend a sequence they are given in place and return that same object; a new one
/// is made only when neither side is a sequence.
/// </summary>
public static class SequenceActionExtension
{
    /// <summary>Plays another action after this one. When that is a sequence, it stays a part of its own.</summary>
    public static SequenceAction Then(this IAction action, IAction? next) =>
        (action, next) switch
        {
            (SequenceAction group, _) => next == null ? group : group.Then(next),
            (_, null) => new SequenceAction(action),
            (_, SequenceAction group) => group.ButFirst(action),
            _ => new SequenceAction(action, next),
        };

    public static SequenceAction ButFirst(this IAction action, IAction? next) => next == null ? action.Then(null) : next.Then(action);
}
