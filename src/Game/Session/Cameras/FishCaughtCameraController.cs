using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Comes up before a catch and stops where the fish fills its part of the picture.
public sealed class FishCaughtCameraController : SurfaceCameraController
{
    /// Metres a second.
    const float MoveSpeed = .45f;

    /// Metres. The glide begins above the gunwale, not behind the planks.
    const float LongestGlide = .3f;

    Vector3 savedPosition;
    Quaternion savedRotation;

    /// The part of the picture for the fish, in shares of it from the bottom left.
    public Area AvailableScreenArea { get; init; } = new(.42f, .04f, .34f, .76f);
    public float AltitudeDegrees { get; init; } = 11;
    public float MinDistance { get; init; } = 1.25f;

    public Vector3 IdealPosition { get; private set; }
    public Vector3 IdealTarget { get; private set; }

    /// Setting it shows the fish as it will be seen in the end.
    public FishRenderer? Target
    {
        get;
        set
        {
            field = value;
            CalculateIdealPosition();
            (savedPosition, savedRotation) = (
                IdealPosition with
                {
                    Y = MathF.Max(Eye.Position.Y, IdealPosition.Y - LongestGlide),
                },
                Eye.Rotation
            );
            Eye.Position = IdealPosition;
            Eye.LookAt(IdealTarget);
        }
    }

    public void CalculateIdealPosition()
    {
        if (!Target.Exists())
            return;
        var high = MathF.Tan(Camera.FieldOfView / 2 * Maths.ToRadians);
        var wide = high * Window.Aspect;
        var (fish, area) = (Target, AvailableScreenArea);
        var distance = MathF.Max(MathF.Max(fish.Extents.X / wide / area.Width, fish.Extents.Y / high / area.Height), MinDistance);
        var (sin, cos) = MathF.SinCos(AltitudeDegrees * Maths.ToRadians);
        var aside = (new Vector2(.5f) - area.Center) * 2 * distance;
        IdealTarget = fish.Center + new Vector3(wide * aside.X, 0, 0) + new Vector3(0, cos, sin) * (high * aside.Y);
        IdealPosition = IdealTarget + new Vector3(0, sin, -cos) * distance;
    }

    /// Goes back to where it was, and comes from there.
    public void ResumeAnimation()
    {
        Enabled = true;
        (Eye.Position, Eye.Rotation) = (savedPosition, savedRotation);
    }

    protected override void OnUpdate()
    {
        Eye.Position = Maths.MoveTowards(Eye.Position, IdealPosition, MoveSpeed * Clock.DeltaTime);
        // Never up at the fish.
        Eye.LookAt(IdealTarget with { Y = MathF.Min(Eye.Position.Y, IdealTarget.Y) });
    }
}
