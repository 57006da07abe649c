namespace Vantor.Engine;

/// <summary>One state of an animator's state machine, with its clip.</summary>
public sealed class AnimatorState
{
    /// <summary>A transition, taken when the parameter has the value; without one, when the clip has ended.</summary>
    internal readonly record struct Way(string To, string? Parameter, bool Value);

    internal readonly List<Way> Ways = [];

    internal AnimatorState(string name, Clip? clip) => (Name, Clip) = (name, clip);

    public string Name { get; }
    public Clip? Clip { get; }
    public float Speed { get; set; } = 1;

    public Action<AnimatorState>? Entered { get; set; }
    public Action<AnimatorState>? Left { get; set; }
}
