using Vantor.Engine;

/// Takes an object away at the end of a clip, whose last moment is "Finished".
public sealed class DestroyOnFinish : Component
{
    /// Its own object when there is none.
    public SceneObject? ToDestroy { get; init; }

    public void Finished() => (ToDestroy ?? Object).Destroy();
}
