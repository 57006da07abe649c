using System.Numerics;
using Vantor.Engine;

/// How a fish is drawn, whatever the rules make of it: a dwarf larger and a giant smaller, so that both can be seen whole, and
/// once it is hooked with a light of its own and its flank to the eye. Before the animator, which finds the mouth.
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

    /// Degrees: the steepest that a leap is drawn.
    const float SteepestLeap = 48;

    /// The eye stands back from a big leap; the fish is drawn larger by as much, up to a length in metres.
    const float LeapGrowth = 2,
        LongestLeaper = 2.4f;

    const float SwayHidden = .85f;

    /// Shares of the way a second.
    const float Easing = 7;

    FishRenderer body = null!;
    float side = 1;
    CatchSize? size;

    public Part Role { get; set; }

    /// Degrees by which it has swung about the line that it hangs on.
    public float Sway { get; set; }

    /// Metres. Between the two a fish is drawn as long as it is; beyond them a larger one is still drawn larger.
    (float Short, float Long) TrueLengths =>
        Role switch
        {
            Part.Passing => (0, 1.8f),
            _ => (1.25f, 1.8f),
        };

    bool IsInBigLeap => Get<FishFightBehavior>() is { Jumping: true, BigJump: true } && Transform.Position.Y > -1;

    float Magnification
    {
        get
        {
            var length = MathF.Max(.01f, body.Model.Body.Length * Transform.WorldScale.Z);
            if (Role is Part.Netted or Part.Shown)
                return (size ??= CatchSize.Of(Object.Require<FishFightBehavior>().FishEntry)).Length / (2 * body.Model.Extents.Z * length);
            var within = Math.Clamp(length, TrueLengths.Short, TrueLengths.Long);
            var drawn = within * MathF.Pow(length / within, .33f);
            return (IsInBigLeap ? MathF.Max(drawn, MathF.Min(drawn * LeapGrowth, LongestLeaper)) : drawn) / length;
        }
    }

    protected override void OnCreate() => body = Object.Require<FishRenderer>();

    protected override void OnStart() => Settle();

    /// For a cut: no easing.
    public void Settle() => Approach(1);

    protected override void OnLateUpdate() => Approach(1 - MathF.Exp(-Easing * Clock.UnscaledDeltaTime));

    void Approach(float share)
    {
        var isStriking = Get<FishSwimBehavior>() is { CurrentAttraction: LureBehavior.AttractionType.Strike };
        body.Limelight = float.Lerp(body.Limelight, Role != Part.Passing || isStriking ? 1 : 0, share);
        // One that is put away shrinks to nothing.
        body.Magnification = MathF.Min(float.Lerp(body.Magnification, Magnification, share), 8);
        body.Turn = Quaternion.Slerp(body.Turn, Role == Part.Hooked ? TurnToFlank() : AgainstSway(), share);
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
        var wanted = Get<FishFightBehavior>() is { Jumping: true }
            ? Maths.Euler(-Math.Clamp(climb, -SteepestLeap, SteepestLeap), side * 90, 0)
            : Maths.Euler(-climb * .5f, side * Math.Clamp(MathF.Abs(heading), ThreeQuarters, 180 - ThreeQuarters), 0);
        return sight * wanted * Quaternion.Inverse(Transform.Rotation);
    }
}
