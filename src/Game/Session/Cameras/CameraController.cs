using Vantor.Engine;

/// Moves the one camera of the fishing while it is enabled. After lure and line, so that it sees where they are.
[LateOrder(0)]
public abstract class CameraController : Component
{
    public required LakeController Lake { get; init; }
    protected Camera Camera => Lake.Camera3D;
    protected Transform Eye => Camera.Transform;

    /// Seconds of the player's clock in a frame, whatever slow motion there is; 0 while time stands still.
    protected static float RealStep => Clock.TimeScale > 0 ? Clock.DeltaTime / Clock.TimeScale : 0;

    public virtual void LureCreated(LureBehavior lure) { }
}

/// One that goes through the surface at any moment: the waterline on the lens stays with the water.
public abstract class SurfaceCameraController : CameraController
{
    protected const float TransitionHeight = .2f;

    (float Top, float Bottom) savedBand;

    protected override void OnEnable()
    {
        var water = Lake.WaterTransition;
        savedBand = (water.TransitionTopHeight, water.TransitionBottomHeight);
        (water.TransitionTopHeight, water.TransitionBottomHeight) = (TransitionHeight, -TransitionHeight);
        water.Enabled = true;
    }

    protected override void OnDisable()
    {
        var water = Lake.WaterTransition;
        (water.TransitionTopHeight, water.TransitionBottomHeight) = savedBand;
        water.Enabled = false;
    }
}
