using Vantor.Engine;

namespace Halvik;

/// <summary>Takes an object away at the end of a clip, whose last moment is "Finished".</summary>
public sealed class DestroyOnFinish : Component
{
    /// <summary>What is destroyed; null for the component's own object.</summary>
    public SceneObject? ToDestroy { get; init; }

    public void Finished() => (ToDestroy ?? Object).Destroy();
}
