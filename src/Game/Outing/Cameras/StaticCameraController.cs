using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Looks over the water as the place wants it, and turns around the angler while the player aims at the edges.</summary>
public sealed class StaticCameraController : CameraController
{
    /// <summary>
    /// The narrowest shape of a window for which the lens stays as it is. In a narrower one it is wider, so that angler and boat stay in
    /// the picture.
    /// </summary>
    const float NarrowestAspect = 4f / 3;

    Pose? pose;
    float fieldOfView;

    /// <summary>The swaying of the camera on a boat at sea.</summary>
    SaltwaterCameraSway Sway => field ??= Camera.Object.Require<SaltwaterCameraSway>();

    public SceneObject? Orbit { get; set; }

    /// <summary>The angle in degrees by which the player has turned the view.</summary>
    public float Pan
    {
        get;
        set
        {
            if (field == value)
                return;
            field = value;
            if (IsRunning)
                Place();
        }
    }

    protected override void OnEnable()
    {
        if (pose == null)
        {
            if (Sway.Enabled)
                Sway.ResetToBaseRotation();
            (pose, fieldOfView) = (Eye.WorldPose, Camera.FieldOfView);
        }
        Camera.Cut();
        Place();
        OnUpdate();
        Sway.Enabled = true;
    }

    protected override void OnUpdate() =>
        Camera.FieldOfView =
            2 * MathF.Atan(MathF.Tan(fieldOfView / 2 * Maths.ToRadians) * MathF.Max(1, NarrowestAspect / Window.Aspect)) / Maths.ToRadians;

    protected override void OnDisable() => Sway.Enabled = false;

    void Place()
    {
        var (position, rotation) = (pose!.Value.Position, pose.Value.Rotation);
        var turn = Maths.Yaw(Pan);
        var pivot = Orbit?.Transform.Position ?? position;
        Eye.Position = pivot + Vector3.Transform(position - pivot, turn);
        Eye.Rotation = turn * rotation;
        Sway.UpdateBaseRotation();
    }
}
