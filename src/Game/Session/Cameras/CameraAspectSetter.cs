using Vantor.Engine;

/// Gives the camera on its object a fixed shape, whatever the window's.
public sealed class CameraAspectSetter : Component
{
    /// Width divided by height.
    public float Aspect { get; init; } = 1;

    protected override void OnStart() => Object.Require<Camera>().Aspect = Aspect;
}
