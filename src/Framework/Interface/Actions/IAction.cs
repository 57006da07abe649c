namespace Vantor.Ui;

/// <summary>A step of what a screen does over time. A runner, or a group that it is part of, plays it. Times are in seconds.</summary>
public interface IAction
{
    /// <summary>0 for what happens at once or ends on something other than time, infinite for what never ends.</summary>
    float Duration { get; }
    float Elapsed { get; }

    /// <summary>Jumps to the end: applies the final state and runs every callback that has not run yet.</summary>
    void Finish();

    /// <summary>Plays on by `dt`, which may be 0. True when it has finished.</summary>
    bool Update(float dt);

    /// <summary>Back to the beginning, to be played again.</summary>
    void Rewind();
}
