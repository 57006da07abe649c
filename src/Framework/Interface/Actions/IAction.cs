namespace Vantor.Ui;

/// <summary>A step of what a screen does over time. A runner, or a group that it is part of, plays it. Times are in seconds.</summary>
public interface IAction
{
    /// <summary>
    /// How long the action takes, in seconds; 0 when it happens at once or does not end by time, infinite when it never ends.
    /// </summary>
    float Duration { get; }
    float Elapsed { get; }

    /// <summary>Jumps to the end: applies the final state and runs every callback that has not run yet.</summary>
    void Finish();

    /// <summary>Plays on by `dt`, which may be 0. True when it has finished.</summary>
    bool Update(float dt);

    /// <summary>Goes back to the beginning, so that the action can be played again.</summary>
    void Rewind();
}
