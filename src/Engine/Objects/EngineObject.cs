using System.Diagnostics.CodeAnalysis;

namespace Vantor.Engine;

/// <summary>
/// What a scene is made of. A destroyed object stays in memory while something refers to it,
/// but counts as gone: ask `Exists()` instead of comparing with null.
/// </summary>
public abstract class EngineObject
{
    public virtual string Name { get; set; } = "";

    public bool IsDestroyed { get; private protected set; }

    /// <summary>Destroys the object at the end of this frame.</summary>
    public void Destroy() => World.DestroyAtFrameEnd(this);

    /// <summary>Destroys the object after a delay in game seconds.</summary>
    public void Destroy(float delay) => World.Timers.Add(null, Destroy, delay);

    /// <summary>Destroys at once. Only for tear-down code that cannot wait for the end of the frame.</summary>
    public abstract void DestroyNow();

    public override string ToString() => $"{Name} ({GetType().Name})";
}

public static class Existence
{
    public static bool Exists([NotNullWhen(true)] this EngineObject? thing) => thing is { IsDestroyed: false };

    /// <summary>The object itself, or null when it is destroyed: makes `?.` and `??` safe.</summary>
    public static T? OrNull<T>(this T? thing)
        where T : EngineObject => thing.Exists() ? thing : null;
}
