using System.Numerics;
using Vantor.Engine;

/// How a fish is drawn, whatever the rules make of it: a dwarf larger and a giant smaller, so that both can be seen whole,
/// beside the eye instead of in it, from the side when it takes the lure, and in a leap as a leap should look. A hooked one
/// has a light of its own. Before the animator, which finds the mouth.
[LateOrder(-41)]
public sealed class FishStaging : Component
{
    public enum Part
    {
        Passing,
        Hooked,
        Netted,
        Shown,
    }

    /// Degrees from the line of sight: the least by which a hooked fish is turned, and at which it changes sides.
    const float ThreeQuarters = 58,
        SideChange = 16;

    /// The eye stands back from a big leap; the fish is drawn larger by as much, up to a length in metres.
    const float LeapGrowth = 2,
        LongestLeaper = 2.4f;

    /// Seconds from the start of the rush at a lure until the fish is seen from the side.
    const float TurnToLure = .3f;

    /// Degrees by which its tail then points away from the eye, and by how much it hangs lower.
    const float TailAway = 14,
        TailDrop = .14f;

    /// It tugs at the lure: degrees, and radians a second.
    const float Tug = 6,
        TugSpeed = 13;

    /// The lure sticks out of its mouth by this share of the fish.
    const float LureAhead = .03f;

    /// One that passes is drawn no nearer to the eye than this, in its lengths and in metres.
    const float RoomInLengths = .8f,
        Room = .4f;

    /// What it needs of its own light in the air.
    const float InSunlight = .4f;

    const float SwayHidden = .85f;

    /// How much of its own way of lying a flatfish keeps, when turning to the eye counts 1.
    const float KeepsLying = .4f;

    /// Shares of the way a second.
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

    /// Its latest leap.
    public LeapStaging Leap { get; } = new();

    /// Degrees by which it has swung about the line that it hangs on.
    public float Sway { get; set; }

    /// Metres. Between the two a fish is drawn as long as it is; beyond them a larger one is still drawn larger.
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
            return (fighting is { Jumping: true, BigJump: true } ? MathF.Max(shown, MathF.Min(shown * LeapGrowth, LongestLeaper)) : shown)
                / length;
        }
    }

    protected override void OnCreate()
    {
        body = Object.Require<FishRenderer>();
        (animator, swimming, fighting) = (Get<FishAnimator>(), Get<FishSwimBehavior>(), Get<FishFightBehavior>());
    }

    protected override void OnStart() => Settle();

    /// For a cut: no easing.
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
            Role == Part.Hooked && Leap.IsInAir ? InSunlight
            : Role != Part.Passing || prey != null ? 1
            : 0;
        body.Limelight = float.Lerp(body.Limelight, limelight, share);
        // One that is put away shrinks to nothing.
        body.Magnification = MathF.Min(float.Lerp(body.Magnification, Magnification, share), 8);
        if (fighting is not { Jumping: true })
            Leap.End();
        rush = prey != null ? MathF.Min(1, rush + Clock.UnscaledDeltaTime / TurnToLure) : 0;

        if (prey is { } lure && Camera.Main?.Transform is { } eye)
            TakeLure(lure, eye.Position);
        else if (Role == Part.Hooked && fighting is { Jumping: true } && Leap.Follow(fighting, body))
        {
            var firmer = 1 - MathF.Exp(-LeapEasing * Clock.UnscaledDeltaTime);
            Show(UpperSideToEye(Leap.Turn), firmer);
            body.Shift = Vector3.Lerp(body.Shift, Leap.Place - Transform.Position, firmer);
        }
        else
        {
            Show(Role == Part.Hooked ? UpperSideToEye(TurnToFlank() * Transform.Rotation) : AgainstSway() * Transform.Rotation, share);
            // It sinks where it fell in, and catches up under water.
            var way = Leap.IsOver ? share * SinksFirst : share;
            body.Shift = Vector3.Lerp(body.Shift, Role == Part.Passing ? OutOfLens() : Vector3.Zero, way);
        }
        if (Role == Part.Hooked)
            animator?.Bend = Vector2.Lerp(animator.Bend, Leap.IsInAir ? Leap.Bend : Vector2.Zero, share);
        drawn = (Transform.Position + body.Shift, body.Turn * Transform.Rotation);
    }

    void Show(Quaternion turn, float share) =>
        body.Turn = Quaternion.Slerp(body.Turn, turn * Quaternion.Inverse(Transform.Rotation), share);

    /// The rules have put it elsewhere. In the picture it swims there.
    void StayWhereSeen()
    {
        lastRole = Role;
        if (Role == Part.Hooked)
            (body.Shift, body.Turn) = (drawn.Place - Transform.Position, drawn.Turn * Quaternion.Inverse(Transform.Rotation));
        else
            body.Shift = Vector3.Zero;
    }

    /// It comes from the side, holds the lure in its mouth and tugs at it.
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

    /// A flatfish is a stick when it is seen from its edge.
    Quaternion UpperSideToEye(Quaternion turn) =>
        body.Model.Body.Flat && Camera.Main?.Transform is { } eye
            ? Maths.LookRotation(
                Vector3.Transform(Vector3.UnitZ, turn),
                Vector3.Normalize(eye.Position - body.Center) + Vector3.Transform(Vector3.UnitY, turn) * KeepsLying
            )
            : turn;

    Vector3 OutOfLens()
    {
        if (Camera.Main?.Transform is not { } eye)
            return Vector3.Zero;
        var way = Transform.Position - eye.Position;
        var (distance, room) = (way.Length(), body.Length * RoomInLengths + Room);
        return distance >= room || distance < 1e-3f ? Vector3.Zero : way * (room / distance - 1);
    }

    /// It rolls only so far that its flank stays in view.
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
