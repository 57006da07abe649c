using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The fishing line from the rod tip to the lure, the fish, or a loose end. It sags, swings after the rod, and glows with
/// its tension. Late in every frame: whatever follows its end runs after it.
/// </summary>
[LateOrder(LateStep.Lines)]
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

    /// <summary>The tip of the rod; without it there is no line.</summary>
    public SceneObject? Rod { get; set; }
    public SceneObject? AttatchedTo { get; set; }

    /// <summary>The line's own look, and the glow that shows its tension.</summary>
    public LineRenderer? Line { get; init; }
    public LineRenderer? Glow { get; init; }
    public float LineWidth { get; init; } = .0015f;
    public int RopeyPoints { get; init; } = 20;
    public float MinGlowWidth { get; init; } = .003f;
    public float MaxGlowWidth { get; init; } = .1f;

    /// <summary>Metres by which a jig jerks the rod's end of the line, and metres a second at which that goes back.</summary>
    public float RodOffsetLength { get; init; } = 25;
    public float RodOffsetReturnSpeed { get; init; } = 25;

    /// <summary>The share of the line that follows a jig at once, and how much more of it does with every second.</summary>
    public float MinPercentMoving { get; init; } = .9f;
    public float ReactionSpeed { get; init; } = .4f;
    public float PercentMoving { get; private set; } = 1;
    public Vector3 RodOffset { get; private set; }

    public Colour[] TensionColors { get; init; } = ["#8fe3ff00", "#ffd54a90", "#ff4a32ff"];

    /// <summary>The line that the player chose.</summary>
    public FishingLine? ReferenceLine { get; set; }

    /// <summary>The line's tension as a share of the greatest one.</summary>
    public float TensionPercent { get; set; }

    /// <summary>How far the fish has been reeled in, 0 to 1; the line sags less the nearer it is.</summary>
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

    /// <summary>Where the drawn line ends.</summary>
    public Vector3 EndOfLine => points.Length > 0 ? points[^1] : AttatchedTo?.Transform.Position ?? Transform.Position;

    /// <summary>A perfect cast flies on a taut line, any other on a slack one; the shape stays until the lure hits the water.</summary>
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

    /// <summary>Whether the line keeps the shape of the cast, as it does until the camera is under water.</summary>
    bool IsCast => frozenMidPointSpeed > 0;

    void ResetRopeLength() => ropeExtraLength = .35f;

    /// <summary>Jerks the rod; the end of the line lags behind.</summary>
    public void Jigged(Vector3 worldDirection)
    {
        (ropeMidPoint, smoothTime) = (1, .3f);
        (PercentMoving, RodOffset) = (MinPercentMoving, Vector3.Normalize(worldDirection) * RodOffsetLength);
    }

    public void Hooked()
    {
        (ropeMidPoint, ropeyLinePercent) = (0, .5f);
        (PercentMoving, RodOffset) = (1, Vector3.Zero);
        Reeling = true;
    }

    /// <summary>Lets the line begin at the angler's hand, from which a caught fish hangs.</summary>
    public void Caught(Vector3 at)
    {
        (ropeyLinePercent, smoothTime) = (1, 0);
        Reeling = false;
        caughtPosition = at;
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
        PercentMoving = Maths.MoveTowards(PercentMoving, 1, ReactionSpeed * Clock.DeltaTime);
        RodOffset = Maths.MoveTowards(RodOffset, Vector3.Zero, RodOffsetReturnSpeed * Clock.DeltaTime);
        if (AttatchedTo.Exists())
            Follow(Rod.Transform.Position, AttatchedTo.Transform.Position);
        else
            points = [];
        Line?.Set(points);
        if (Glow == null)
            return;
        Glow.Set(points);
        Glow.StartWidth = Glow.EndWidth = Maths.Lerp(MinGlowWidth, MaxGlowWidth, TensionPercent);
        Glow.StartColour = Glow.EndColour = TensionColour;
    }

    /// <summary>The glow's colour for the tension now.</summary>
    Colour TensionColour
    {
        get
        {
            var at = Maths.Clamp01(TensionPercent) * (TensionColors.Length - 1);
            var index = Math.Min((int)at, TensionColors.Length - 2);
            return Colour.Lerp(TensionColors[index], TensionColors[index + 1], at - index);
        }
    }

    /// <summary>
    /// Moves the line's points. Point 0 is the rod; the others lie on the last part of a curve that sags towards the end, the
    /// nearer to the rod the slower.
    /// </summary>
    void Follow(Vector3 rod, Vector3 end)
    {
        if (points.Length != RopeyPoints + 1)
        {
            points = new Vector3[RopeyPoints + 1];
            velocities = new Vector3[RopeyPoints];
            resetPoints = true;
        }
        var imagined = RopeyPoints / ropeyLinePercent;
        points[0] = caughtPosition ?? rod + RodOffset;
        for (var i = 0; i < RopeyPoints; i++)
        {
            var share = Maths.Clamp01(1 - ropeyLinePercent + i / (imagined - 1));
            // The last point stays on the lure, which has a motion of its own.
            var moved =
                i == RopeyPoints - 1 ? 0
                : share <= PercentMoving ? 1
                : (1 - share) / (1 - PercentMoving);
            var place = PointOfCurve(
                caughtPosition ?? rod + RodOffset * moved,
                end + RodOffset * moved,
                (imagined - RopeyPoints + i) / (imagined - 1)
            );
            if (resetPoints)
            {
                points[i + 1] = place;
                velocities[i] = Vector3.Zero;
                continue;
            }
            points[i + 1] = Maths.SmoothDamp(points[i + 1], place, ref velocities[i], Maths.Lerp(smoothTime, 0, share), Clock.DeltaTime);
        }
        resetPoints = false;
        if (IsCast)
            LieOnWater();
    }

    Vector3 PointOfCurve(Vector3 from, Vector3 to, float along)
    {
        var control = Maths.Lerp(Maths.Lerp(from, to, 1 - ropeyLinePercent), to, ropeMidPoint);
        var sag = Maths.Lerp(0, from.Y - to.Y, ropeExtraLength * (1 - ReelInPercent));
        // Beyond either end the line would loop, and reach a lure that hangs still from below.
        control.Y = Math.Clamp(control.Y - sag, Math.Min(from.Y, to.Y), Math.Max(from.Y, to.Y));
        return Maths.Bezier(from, control, to, along);
    }

    /// <summary>Ends the drawn line where the lure went into the water, as it is seen from the boat.</summary>
    void LieOnWater()
    {
        foreach (ref var point in points.AsSpan())
            point.Y = MathF.Max(point.Y, HeightOnWater);
    }
}
