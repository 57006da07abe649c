using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Moves up to a catch and stops where the fish fills its part of the picture.</summary>
public sealed class FishCaughtCameraController : SurfaceCameraController
{
    /// <summary>The speed of the camera in metres a second.</summary>
    const float MoveSpeed = .45f;

    /// <summary>
    /// The longest way that the camera glides, as a share of the distance. So it begins above the boat's side, and a fish close
    /// to the lens does not pass in front of the angler's face.
    /// </summary>
    const float LongestGlide = .08f;

    static readonly Vector3 HatBrim = new(.34f, 0, 0);

    Vector3 savedPosition;

    /// <summary>The part of the picture that the fish may fill, in shares of the picture from the bottom left.</summary>
    public Area AvailableScreenArea { get; init; } = new(.475f, .08f, .505f, .79f);
    public float AltitudeDegrees { get; set; } = 5;

    /// <summary>The field of view in degrees: that of the landing, or a wider one in which what is near looks larger.</summary>
    public float Lens { get; set; } = 44;

    /// <summary>The room at the right side of the picture for a tail that beats, as a share of its width.</summary>
    public float TailRoom { get; set; }

    /// <summary>The share of spare height that is left above the hat.</summary>
    public float RoomAbove { get; set; } = .3f;
    public float MinDistance { get; init; } = .7f;

    /// <summary>The greatest share of the picture's width that the fish takes from nose to tail.</summary>
    public float Share { get; set; } = 1;

    /// <summary>The angler who holds the fish, and is in the picture too.</summary>
    public Fisherman? Angler { get; set; }

    public Vector3 IdealPosition { get; private set; }
    public Vector3 IdealTarget { get; private set; }

    /// <summary>The fish that is shown. Setting it moves the camera to where it will be at the end.</summary>
    public FishRenderer? Target
    {
        get;
        set
        {
            field = value;
            Camera.FieldOfView = Lens;
            CalculateIdealPosition();
            var glide = LongestGlide * Vector3.Distance(IdealPosition, IdealTarget);
            savedPosition = IdealPosition with { Y = Math.Clamp(Eye.Position.Y, IdealPosition.Y - glide, IdealPosition.Y + glide) };
            Eye.Position = IdealPosition;
            Eye.LookAt(IdealTarget);
        }
    }

    /// <summary>
    /// Finds the nearest place from which fish and hat still fit into their part of the picture, and the fish is no longer in it than
    /// it may be.
    /// </summary>
    public void CalculateIdealPosition()
    {
        if (!Target.Exists())
            return;
        var high = MathF.Tan(Camera.FieldOfView / 2 * Maths.ToRadians);
        var wide = high * Window.Aspect;
        var area = AvailableScreenArea;
        var (sin, cos) = MathF.SinCos(AltitudeDegrees * Maths.ToRadians);
        var (ahead, up) = (new Vector3(0, -sin, cos), new Vector3(0, cos, sin));
        // Slopes of the picture's edges.
        var (left, right) = ((2 * area.Left - 1) * wide, (2 * (area.Right - TailRoom) - 1) * wide);
        var (bottom, top) = ((2 * area.Bottom - 1) * high, (2 * area.Top - 1) * high);
        // How far to each side the camera may be, counted at depth 0.
        var (most, least) = (new Vector2(float.MaxValue), new Vector2(float.MinValue));
        var nearest = float.MaxValue;
        for (var axis = 0; axis < 3; axis++)
        {
            Include(Target.End(Vector3.Zero.WithElement(axis, 1)));
            Include(Target.End(Vector3.Zero.WithElement(axis, -1)));
        }
        if (Angler.OrNull() is { Crown: var crown } angler)
        {
            Include(crown - HatBrim);
            Include(crown + HatBrim);
            if (angler.Animator.Holds == CatchHold.InHand)
                Include(angler.Elbow);
        }
        var depth = MathF.Min(MathF.Min((most.X - least.X) / (right - left), (most.Y - least.Y) / (top - bottom)), nearest - MinDistance);
        var (nose, tail) = (Target.End(Vector3.UnitZ), Target.End(-Vector3.UnitZ));
        depth = MathF.Min(depth, Vector3.Dot((nose + tail) / 2, ahead) - MathF.Abs(nose.X - tail.X) / (2 * wide * Share));
        var aside = (least.X + right * depth + most.X + left * depth) / 2;
        // Where there is room, the angler's hat stays near the upper edge.
        var height = Maths.Lerp(least.Y + top * depth, most.Y + bottom * depth, RoomAbove);
        IdealPosition = new Vector3(aside, 0, 0) + up * height + ahead * depth;
        IdealTarget = IdealPosition + ahead * (nearest - depth);

        void Include(Vector3 point)
        {
            var (x, y, z) = (point.X, Vector3.Dot(point, up), Vector3.Dot(point, ahead));
            most = Vector2.Min(most, new(x - left * z, y - bottom * z));
            least = Vector2.Max(least, new(x - right * z, y - top * z));
            nearest = MathF.Min(nearest, z);
        }
    }

    /// <summary>Moves the camera back to where it was, and lets it come from there.</summary>
    public void ResumeAnimation()
    {
        Enabled = true;
        Camera.Cut();
        Eye.Position = savedPosition;
        Glide(0);
    }

    protected override void OnUpdate() => Glide(Clock.DeltaTime);

    void Glide(float seconds)
    {
        Eye.Position = Maths.MoveTowards(Eye.Position, IdealPosition, MoveSpeed * seconds);
        // The camera never looks up at the fish.
        Eye.LookAt(IdealTarget with { Y = MathF.Min(Eye.Position.Y, IdealTarget.Y) });
    }
}
