namespace Vantor.Ui;

/// <summary>Does something once in every play: when its time is up, or when it is finished early.</summary>
public abstract class AbstractRunnableAction(float duration) : DurationAction(duration)
{
    bool done;

    protected abstract void Run();

    public override bool Update(float dt)
    {
        if (!base.Update(dt))
            return false;
        RunOnce();
        return true;
    }

    public override void Finish()
    {
        base.Finish();
        RunOnce();
    }

    public override void Rewind()
    {
        done = false;
        base.Rewind();
    }

    void RunOnce()
    {
        if (done)
            return;
        done = true;
        Run();
    }
}

/// <summary>Calls back after a time; without a callback a plain wait.</summary>
public sealed class RunnableAction(Action? action, float duration = 0) : AbstractRunnableAction(duration)
{
    protected override void Run() => action?.Invoke();
}

public static class RunnableActionExtensions
{
    public static SequenceAction ThenWait(this IAction first, float waitTime) => first.Then(new RunnableAction(null, waitTime));

    public static SequenceAction ThenRun(this IAction first, Action? callback) => first.Then(new RunnableAction(callback));
}
