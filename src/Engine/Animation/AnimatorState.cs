namespace Vantor.Engine;

/// <summary>One state of an animator's state machine, with its clip.</summary>
public sealed class AnimatorState
{
    internal readonly record struct Way(string To, string? Parameter, bool Value, Func<Animator, bool>? Condition, bool AtEnd);

    internal readonly List<Way> Ways = [];

    internal AnimatorState(string name, Clip? clip) => (Name, Clip) = (name, clip);

    public string Name { get; }
    public Clip? Clip { get; }
    public float Speed { get; set; } = 1;

    /// <summary>A float of the animator that says where in the clip it is, 0..1, in place of time.</summary>
    public string? TimeFrom { get; set; }

    /// <summary>User data for the state's callbacks.</summary>
    public object? Data { get; set; }

    public Action<AnimatorState>? Entered { get; set; }
    public Action<AnimatorState>? Left { get; set; }
}
