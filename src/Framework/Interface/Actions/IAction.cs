namespace Vantor.Ui;

/// A step of what a screen does over time. A runner, or a group that it is part of, plays it. Times are in seconds.
public interface IAction
{
    /// 0 for what happens at once or ends on something other than time, infinite for what never ends.
    float Duration { get; }
    float Elapsed { get; }

    /// Jumps to the end: applies the final state and runs every callback that has not run yet.
    void Finish();

    /// Plays on by `dt`, which may be 0. True when it has finished.
    bool Update(float dt);

    /// Back to the beginning, to be played again.
    void Rewind();
}
