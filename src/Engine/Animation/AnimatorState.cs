namespace Vantor.Engine;

/// What an animator can be doing.
public sealed class AnimatorState
{
    internal readonly record struct Way(string To, string? Parameter, bool Value, Func<Animator, bool>? Condition, bool AtEnd);

    internal readonly List<Way> Ways = [];

    internal AnimatorState(string name, Clip? clip) => (Name, Clip) = (name, clip);

    public string Name { get; }
    public Clip? Clip { get; }
    public float Speed { get; set; } = 1;

    /// A float of the animator that says where in the clip it is, 0..1, in place of time.
    public string? TimeFrom { get; set; }

    /// Whatever the callbacks want to know.
    public object? Data { get; set; }

    public Action<AnimatorState>? Entered { get; set; }
    public Action<AnimatorState>? Left { get; set; }
}
