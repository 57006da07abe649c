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

    static readonly Vector3 HatBrim = new(.24f, 0, .2f);

    Vector3 savedPosition;
    Quaternion savedRotation;

    /// The part of the picture for the fish, in shares of it from the bottom left.
    public Area AvailableScreenArea { get; init; } = new(.43f, .05f, .53f, .80f);
    public float AltitudeDegrees { get; init; } = 11;
    public float MinDistance { get; init; } = 1.25f;

    /// Who holds it, and belongs in the picture.
    public Fisherman? Angler { get; set; }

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
        var area = AvailableScreenArea;
        var (low, top) = (Target.Center - Target.Extents, Target.Center + Target.Extents);
        if (Angler.OrNull() is { Crown: var crown })
            (low, top) = (Vector3.Min(low, crown - HatBrim), Vector3.Max(top, crown + HatBrim));
        var (center, half) = ((low + top) / 2, (top - low) / 2);
        var distance = MathF.Max(MathF.Max(half.X / wide / area.Width, half.Y / high / area.Height) + .3f * half.Z, MinDistance);
        var (sin, cos) = MathF.SinCos(AltitudeDegrees * Maths.ToRadians);
        var aside = (new Vector2(.5f) - area.Center) * 2 * distance;
        IdealTarget = center + new Vector3(wide * aside.X, 0, 0) + new Vector3(0, cos, sin) * (high * aside.Y);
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
