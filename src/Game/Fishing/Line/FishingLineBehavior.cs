using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// The fishing line from the rod tip to the lure, the fish, or a loose end. It sags, swings after the rod, and glows with
/// its tension. Late in every frame: whatever follows its end runs after it.
[LateOrder(-30)]
public sealed class FishingLineBehavior : Component
{
    const float HeightOnWater = .03f;

    Vector3[] points = [];
    Vector3[] velocities = [];
    float midPointSpeed = 5,
        frozenMidPointSpeed;
    float smoothTime = 1;
    float ropeyLinePercent = 1;
    float ropeExtraLength = .35f;
    float ropeMidPoint = 1;
    bool resetPoints = true;
    Vector3? caughtPosition;

    public required SceneObject Boat { get; init; }

    /// The rod's tip. Without it there is no line.
    public SceneObject? Rod { get; set; }
    public SceneObject? AttatchedTo { get; set; }

    /// The line's own look, and the glow that shows its tension.
    public LineRenderer? Line { get; init; }
    public LineRenderer? Glow { get; init; }
    public float LineWidth { get; init; } = .0015f;
    public int RopeyPoints { get; init; } = 20;
    public float MinGlowWidth { get; init; } = .003f;
    public float MaxGlowWidth { get; init; } = .1f;
    public Colour[] TensionColors { get; init; } = ["#8fe3ff00", "#ffd54a90", "#ff4a32ff"];

    /// The line that the player chose.
    public FishingLine? ReferenceLine { get; set; }

    /// Share of its greatest tension.
    public float TensionPercent { get; set; }

    /// How near the boat the fish is; takes the sag out.
    public float ReelInPercent { get; set; }
    public bool RodPulling { get; set; }
    public bool FishPulling { get; set; }
    public bool Reeling
    {
        get;
        set
        {
            field = value;
            if (value)
                smoothTime = 1;
        }
    }

    /// Where the drawn line ends.
    public Vector3 EndOfLine => points.Length > 0 ? points[^1] : AttatchedTo?.Transform.Position ?? Transform.Position;

    /// A perfect cast flies on a taut line, any other on a slack one; the shape stays until the lure hits the water.
    public void Cast(CastResult castResult)
    {
        var perfect = castResult.Accuracy >= 1;
        ropeMidPoint = perfect ? 1 : 0;
        SetWidth(LineWidth * (perfect ? 2 : 4));
        ropeExtraLength = .35f;
        ropeyLinePercent = 1;
        if (!IsCast)
            frozenMidPointSpeed = midPointSpeed;
        (smoothTime, midPointSpeed, ReelInPercent) = (0, 0, 0);
        resetPoints = true;
        Reeling = false;
        caughtPosition = null;
    }

    public void HitWater()
    {
        ropeyLinePercent = 1 / 3f;
        ropeExtraLength = 0;
        smoothTime = 8;
        if (IsCast)
            (midPointSpeed, frozenMidPointSpeed) = (frozenMidPointSpeed, 0);
        SetWidth(LineWidth);
        Invoke(ResetRopeLength, .1f);
    }

    /// From the cast until the eye is under water its shape stays.
    bool IsCast => frozenMidPointSpeed > 0;

    void ResetRopeLength() => ropeExtraLength = .35f;

    /// A jerk of the rod: the end of the line lags behind.
    public void Jigged()
    {
        (ropeMidPoint, smoothTime) = (1, .3f);
    }

    public void Hooked()
    {
        (ropeMidPoint, ropeyLinePercent) = (0, .5f);
        Reeling = true;
    }

    /// The fish hangs at the rod: the line's upper end stays above it.
    public void Caught(Vector3 at)
    {
        (ropeyLinePercent, smoothTime) = (1, 0);
        Reeling = false;
        caughtPosition = at with { Y = (Rod?.Transform.Position.Y ?? at.Y) + .1f };
    }

    void SetWidth(float width) => Line?.StartWidth = Line.EndWidth = width;

    protected override void OnLateUpdate()
    {
        if (!Rod.Exists())
            return;
        var target =
            !Reeling ? 1
            : RodPulling ? 0
            : FishPulling ? 1
            : .5f;
        ropeMidPoint = Maths.MoveTowards(ropeMidPoint, target, midPointSpeed * Clock.DeltaTime);
        if (AttatchedTo.Exists())
            Follow(caughtPosition ?? Rod.Transform.Position, AttatchedTo.Transform.Position);
        else
            points = [];
        Line?.Set(points);
        if (Glow == null)
            return;
        Glow.Set(points);
        Glow.StartWidth = Glow.EndWidth = Maths.Lerp(MinGlowWidth, MaxGlowWidth, TensionPercent);
        Glow.StartColour = Glow.EndColour = TensionColour;
    }

    /// The glow's colour for the tension now.
    Colour TensionColour
    {
        get
        {
            var at = Maths.Clamp01(TensionPercent) * (TensionColors.Length - 1);
            var index = Math.Min((int)at, TensionColors.Length - 2);
            return Colour.Lerp(TensionColors[index], TensionColors[index + 1], at - index);
        }
    }

    /// Point 0 is the rod; the others lie on the last part of a curve that sags towards the end, the nearer to the rod the slower.
    void Follow(Vector3 from, Vector3 to)
    {
        if (points.Length != RopeyPoints + 1)
        {
            points = new Vector3[RopeyPoints + 1];
            velocities = new Vector3[RopeyPoints];
            resetPoints = true;
        }
        var ropeStart = Maths.Lerp(from, to, 1 - ropeyLinePercent);
        var control = Maths.Lerp(ropeStart, to, ropeMidPoint);
        // Only a slack line sags.
        control.Y -= Maths.Lerp(0, MathF.Abs(from.Y - to.Y), ropeExtraLength * (1 - ReelInPercent) * (1 - ropeMidPoint));
        var imagined = RopeyPoints / ropeyLinePercent;
        points[0] = from;
        for (var i = 0; i < RopeyPoints; i++)
        {
            var place = Maths.Bezier(from, control, to, (imagined - RopeyPoints + i) / (imagined - 1));
            if (resetPoints)
            {
                points[i + 1] = place;
                velocities[i] = Vector3.Zero;
                continue;
            }
            var share = Maths.Clamp01(1 - ropeyLinePercent + i / (imagined - 1));
            points[i + 1] = Maths.SmoothDamp(
                points[i + 1],
                place,
                ref velocities[i],
                Maths.Lerp(smoothTime, 0, share),
                float.PositiveInfinity,
                Clock.DeltaTime
            );
        }
        resetPoints = false;
        if (IsCast)
            LieOnWater();
    }

    /// From the boat one sees the line end where the lure went in.
    void LieOnWater()
    {
        foreach (ref var point in points.AsSpan())
            point.Y = MathF.Max(point.Y, HeightOnWater);
    }
}
