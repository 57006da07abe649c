using Vantor.Engine;

namespace Halvik;

/// <summary>Gives the camera on its object a fixed shape, whatever the window's.</summary>
public sealed class CameraAspectSetter : Component
{
    /// <summary>The width of the picture divided by its height.</summary>
    public float Aspect { get; init; } = 1;

    protected override void OnStart() => Object.Require<Camera>().Aspect = Aspect;
}
