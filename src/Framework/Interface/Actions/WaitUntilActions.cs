using Vantor.Engine;

namespace Vantor.Ui;

/// <summary>Holds back what is queued behind it until the condition is true. Finishing does not make it true.</summary>
public sealed class WaitUntilConditionAction(Func<bool> condition) : IAction
{
    public float Duration => 0;
    public float Elapsed => 0;

    public bool Update(float dt) => condition();

    public void Finish() { }

    public void Rewind() { }
}

/// <summary>
/// Waits until somebody sets `Signaled`, such as the end of an animation. Finishing it early pulls a trigger, so that the
/// animation skips to its end too, and calls back.
/// </summary>
public sealed class WaitUntilSignaledAction(Animator? animator, Action? skipSignal = null, string skipTrigger = "") : IAction
{
    /// <summary>Ends one wait.</summary>
    public bool Signaled { get; set; }

    public float Duration => 0;
    public float Elapsed => 0;

    public bool Update(float dt)
    {
        var wasSignaled = Signaled;
        Signaled = false;
        return wasSignaled;
    }

    public void Finish()
    {
        animator.OrNull()?.SetTrigger(skipTrigger);
        Signaled = true;
        skipSignal?.Invoke();
    }

    public void Rewind() => Signaled = false;
}
