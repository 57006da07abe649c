using Vantor.Engine;

/// <summary>Takes an object away at the end of a clip, whose last moment is "Finished".</summary>
public sealed class DestroyOnFinish : Component
{
    /// <summary>Its own object when there is none.</summary>
    public SceneObject? ToDestroy { get; init; }

    public void Finished() => (ToDestroy ?? Object).Destroy();
}
