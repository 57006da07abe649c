using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Changes how a fish is drawn, and nothing that the rules know of: small ones larger and giants smaller, so that both can be seen
/// whole; beside the camera instead of in it; from the side when it takes the lure; and in a leap as a leap should look. A hooked
/// fish has a light of its own. Runs before `FishAnimator`, which finds the mouth.
/// </summary>
[LateOrder(LateStep.Staging)]
public sealed class FishStaging : Component
{
    public enum Part
    {
        Passing,
        Hooked,
        Netted,
        Shown,
    }

    /// <summary>Degrees from the line of sight by which a hooked fish is turned at least, and at which it changes sides.</summary>
    const float ThreeQuarters = 58,
        SideChange = 16;

    /// <summary>
    /// How many times larger a fish is drawn in a big leap, from which the camera stands back, and in a little one, and the greatest
    /// length in metres that this gives.
    /// </summary>
    const float LeapGrowth = 2,
        LittleLeapGrowth = 1.6f,
        LongestLeaper = 2.4f;

    /// <summary>Seconds from the start of the rush at a lure until the fish is seen from the side.</summary>
    const float TurnToLure = .3f;

    /// <summary>Degrees by which the tail of a fish at the lure points away from the camera, and how much lower the tail hangs.</summary>
    const float TailAway = 14,
        TailDrop = .14f;

    /// <summary>How a fish tugs at the lure: degrees, and radians a second.</summary>
    const float Tug = 6,
        TugSpeed = 13;

    /// <summary>How far the lure sticks out of the mouth, as a share of the fish's length.</summary>
    const float LureAhead = .03f;

    /// <summary>The least distance from the camera at which a passing fish is drawn, in its lengths and in metres.</summary>
    const float RoomInLengths = .8f,
        Room = .4f;

    /// <summary>How much light of its own a fish needs in the air: when the sun lights it, and in dusk or rain.</summary>
    const float InSunlight = .3f,
        InShade = .65f;

    const float SwayHidden = .85f;

    /// <summary>
    /// How fast the drawn fish follows changes, as a share of the way a second; the last is the part of the way that it sinks
    /// first after a fall.
    /// </summary>
    const float Easing = 7,
        LeapEasing = 22,
        SinksFirst = .3f;

    FishRenderer body = null!;
    FishAnimator? animator;
    FishSwimBehavior? swimming;
    FishFightBehavior? fighting;
    Part lastRole;
    (Vector3 Place, Quaternion Turn) drawn;
    float side = 1,
        rush;
    CatchSize? size;

    public Part Role { get; set; }

    /// <summary>The fish's latest leap. It is made anew here, since the copies of a template would share one.</summary>
    public LeapStaging Leap { get; private set; } = null!;

    /// <summary>Degrees by which the fish has swung about the line that it hangs on.</summary>
    public float Sway { get; set; }

    /// <summary>What a fish that is shown swings by: little enough that its flank stays in view.</summary>
    public float VisibleSway => Sway * (1 - SwayHidden);

    /// <summary>
    /// The lengths in metres between which a fish is drawn as long as it is. Beyond them a larger fish still looks larger, but
    /// not by as much.
    /// </summary>
    (float Short, float Long) TrueLengths =>
        Role switch
        {
            Part.Passing => (0, 1.8f),
            _ => (1.25f, 1.8f),
        };

    float Magnification
    {
        get
        {
            var length = MathF.Max(.01f, body.Model.Body.Length * Transform.WorldScale.Z);
            if (Role is Part.Netted or Part.Shown)
                return (size ??= CatchSize.Of(Object.Require<FishFightBehavior>().FishEntry)).Length / (2 * body.Model.Extents.Z * length);
            var within = Math.Clamp(length, TrueLengths.Short, TrueLengths.Long);
            var shown = within * MathF.Pow(length / within, .33f);
            return (
                    fighting is { Fight: { Jumping: true, BigJump: var isBig } }
                        ? MathF.Max(shown, MathF.Min(shown * (isBig ? LeapGrowth : LittleLeapGrowth), LongestLeaper))
                        : shown
                ) / length;
        }
    }

    static float LightInAir =>
        Maths.Lerp(
            InShade,
            InSunlight,
            Maths.SmoothRamp(.75f, 1.1f, Vector3.Dot(SceneLight.AmbientSky + .5f * SceneLight.SunColour, new(.3f, .6f, .1f)))
        );

    protected override void OnCreate()
    {
        Leap = new();
        body = Object.Require<FishRenderer>();
        (animator, swimming, fighting) = (Get<FishAnimator>(), Get<FishSwimBehavior>(), Get<FishFightBehavior>());
    }

    protected override void OnStart() => Settle();

    /// <summary>Takes on the current look at once, as a cut to another view needs it.</summary>
    public void Settle()
    {
        lastRole = Role;
        Approach(1);
    }

    protected override void OnLateUpdate() => Approach(1 - MathF.Exp(-Easing * Clock.UnscaledDeltaTime));

    void Approach(float share)
    {
        if (Role != lastRole)
            StayWhereSeen();
        animator?.MouthIsDrawn = Role != Part.Passing;
        var prey = Role == Part.Passing ? swimming?.Prey : null;
        var limelight =
            Role == Part.Hooked && Leap.IsInAir ? LightInAir
            : Role != Part.Passing || prey != null ? 1
            : 0;
        body.Limelight = float.Lerp(body.Limelight, limelight, share);
        body.Backlight = float.Lerp(body.Backlight, Role == Part.Hooked && Leap.IsInAir ? LightInAir : 0, share);
        // The limit is for a fish that is put away, whose true size shrinks to nothing.
        body.Magnification = MathF.Min(float.Lerp(body.Magnification, Magnification, share), 8);
        if (fighting is not { Fight.Jumping: true })
            Leap.End();
        rush = prey != null ? MathF.Min(1, rush + Clock.UnscaledDeltaTime / TurnToLure) : 0;

        if (prey is { } lure && Camera.Main?.Transform is { } eye)
            TakeLure(lure, eye.Position);
        else if (Role == Part.Hooked && fighting is { Fight.Jumping: true } && Leap.Follow(fighting, body))
        {
            var firmer = 1 - MathF.Exp(-LeapEasing * Clock.UnscaledDeltaTime);
            Show(UpperSideToEye(Leap.Turn), firmer);
            body.Shift = Vector3.Lerp(body.Shift, Leap.Place - Transform.Position, firmer);
        }
        else
        {
            Show(
                Role switch
                {
                    Part.Hooked => UpperSideToEye(TurnToFlank() * Transform.Rotation),
                    Part.Passing => UpperSideToEye(Transform.Rotation),
                    Part.Netted => AgainstSway() * Transform.Rotation,
                    _ => Transform.Rotation,
                },
                Role == Part.Netted ? 1 : share
            );
            // After a leap the fish sinks where it fell in, and then catches up under water with its true place.
            var way = Leap.IsOver ? share * SinksFirst : share;
            body.Shift = Vector3.Lerp(body.Shift, Role == Part.Passing ? OutOfLens() : Vector3.Zero, way);
        }
        if (Role == Part.Hooked)
            animator?.Bend = Vector2.Lerp(animator.Bend, Leap.IsInAir ? Leap.Bend : Vector2.Zero, Leap.IsInAir ? 2 * share : share);
        drawn = (Transform.Position + body.Shift, body.Turn * Transform.Rotation);
    }

    void Show(Quaternion turn, float share) =>
        body.Turn = Quaternion.Slerp(body.Turn, turn * Quaternion.Inverse(Transform.Rotation), share);

    /// <summary>Keeps the fish where it is seen when the rules put it elsewhere, so that it swims there in the picture.</summary>
    void StayWhereSeen()
    {
        lastRole = Role;
        if (Role == Part.Hooked)
            (body.Shift, body.Turn) = (drawn.Place - Transform.Position, drawn.Turn * Quaternion.Inverse(Transform.Rotation));
        else
            body.Shift = Vector3.Zero;
    }

    /// <summary>Draws the fish as it takes the lure: it comes from the side, holds the lure in its mouth and tugs at it.</summary>
    void TakeLure(Vector3 lure, Vector3 eye)
    {
        var sight = Vector3.Normalize((lure - eye) with { Y = 0 });
        var right = Vector3.Cross(Vector3.UnitY, sight);
        if (rush <= Clock.UnscaledDeltaTime / TurnToLure)
            side = Vector3.Dot(Transform.Position - lure, right) < 0 ? -1 : 1;
        var (sin, cos) = MathF.SinCos(TailAway * Maths.ToRadians);
        var tail = Vector3.Normalize(right * (side * cos) + sight * sin - Vector3.UnitY * TailDrop);
        var turn = Maths.LookRotation(-tail);
        if (swimming!.IsBiting)
        {
            var time = Clock.Time * TugSpeed;
            turn *= Maths.Euler(Tug * .5f * MathF.Sin(time * .63f), Tug * MathF.Sin(time), Tug * MathF.Sin(time * .41f));
        }
        turn = UpperSideToEye(turn);
        var share = Maths.SmoothStep(rush);
        var gap = swimming.IsBiting ? 0 : Vector3.Distance(body.TrueMouth, lure);
        body.Turn = Quaternion.Slerp(Quaternion.Identity, turn * Quaternion.Inverse(Transform.Rotation), share);
        body.Shift = Vector3.Zero;
        body.Shift = (lure + tail * (gap + body.Length * LureAhead) - body.Mouth) * share;
    }

    /// <summary>Leans a fish to the camera whose upper side tells it best: a flatfish looks like a stick from its edge.</summary>
    Quaternion UpperSideToEye(Quaternion turn)
    {
        if (body.Model.Body.Lean == 0 || Camera.Main?.Transform is not { } eye)
            return turn;
        var (sin, cos) = MathF.SinCos(body.Model.Body.Lean * Maths.ToRadians);
        return Maths.LookRotation(
            Vector3.Transform(Vector3.UnitZ, turn),
            Vector3.Normalize(eye.Position - body.Center) * sin + Vector3.Transform(Vector3.UnitY, turn) * cos
        );
    }

    Vector3 OutOfLens()
    {
        if (Camera.Main?.Transform is not { } eye)
            return Vector3.Zero;
        var way = Transform.Position - eye.Position;
        var (distance, room) = (way.Length(), body.Length * RoomInLengths + Room);
        return distance >= room || distance < 1e-3f ? Vector3.Zero : way * (room / distance - 1);
    }

    /// <summary>The roll of a swinging fish, limited so that its flank stays in view.</summary>
    Quaternion AgainstSway() => Quaternion.CreateFromAxisAngle(Transform.Forward, -Sway * SwayHidden * Maths.ToRadians);

    Quaternion TurnToFlank()
    {
        if (Camera.Main?.Transform is not { } eye)
            return Quaternion.Identity;
        var sight = Maths.LookRotation(Transform.Position - eye.Position);
        var nose = Transform.Forward;
        var heading = Maths.DeltaAngle(Maths.ToEuler(sight).Y, MathF.Atan2(nose.X, nose.Z) * Maths.ToDegrees);
        if (MathF.Abs(heading) is > SideChange and < 180 - SideChange)
            side = MathF.Sign(heading);
        var climb = MathF.Asin(Math.Clamp(nose.Y, -1, 1)) * Maths.ToDegrees;
        var wanted = Maths.Euler(-climb * .5f, side * Math.Clamp(MathF.Abs(heading), ThreeQuarters, 180 - ThreeQuarters), 0);
        return sight * wanted * Quaternion.Inverse(Transform.Rotation);
    }
}
