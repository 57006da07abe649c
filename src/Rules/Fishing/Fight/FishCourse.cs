using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Where a hooked fish tries to swim. It keeps to a heading, and to a speed up or down, for a second or two, and then chooses anew.
/// </summary>
sealed class FishCourse(IFightWater water, Vector3 boat, Random chance)
{
    public const float SwimUpToJumpSpeed = 4.5f;

    /// <summary>The greatest speed up or down outside of a leap, in metres a second.</summary>
    const float GreatestRise = 1.5f;

    // Counted from the boat.
    readonly Vector3 leftEdge = water.GetMaxLeftEdge() - boat,
        rightEdge = water.GetMaxRightEdge() - boat;

    // Seconds until the fish chooses a new heading, and a new speed up or down.
    float pullTime,
        riseTime;

    // How a resting fish shakes its head: the phase, and seconds of shaking left, or of calm when below 0.
    float restingAnglePeriod,
        restingThrashTime;

    /// <summary>A level direction, one metre long; zero while the fish rests.</summary>
    public Vector3 Heading { get; private set; }

    /// <summary>Metres a second up.</summary>
    public float Rise { get; set; }

    /// <summary>The heading in degrees, 0 to 360: 0 is to the left, 90 away from the boat, 180 to the right.</summary>
    public float Angle => Heading == Vector3.Zero ? 0 : Maths.Angle(Heading, -Vector3.UnitX) + (Heading.Z < 0 ? 180 : 0);

    public FishPull Pull =>
        Heading == Vector3.Zero
            ? FishPull.None
            : Angle switch
            {
                > 180 => FishPull.None,
                < 70 => FishPull.Left,
                < 110 => FishPull.Away,
                _ => FishPull.Right,
            };

    /// <summary>Lets time pass, and tells whether the fish has to choose a new heading.</summary>
    public bool IsHeadingOver(float dt)
    {
        pullTime -= dt;
        riseTime -= dt;
        return pullTime <= 0;
    }

    /// <summary>Heads up and to the nearer side until the fish leaps out of the water. `place` is where the fish is.</summary>
    public void Leap(Vector3 place)
    {
        var offset = Offset(place);
        riseTime = float.PositiveInfinity;
        Rise = SwimUpToJumpSpeed;
        Head(
            float.PositiveInfinity,
            Vector3.DistanceSquared(offset, leftEdge) < Vector3.DistanceSquared(offset, rightEdge) ? Whole(45, 89) : Whole(-90, -46)
        );
    }

    /// <summary>Heads away from the boat for a second or two.</summary>
    public void SwimOut() => Head(chance.Between(1, 2), Whole(-5, 4));

    /// <summary>Heads anywhere within the fan of water for a second or two, and back from its far edge.</summary>
    public void Run(Vector3 place)
    {
        var seconds = chance.Between(1, 2);
        var offset = Offset(place);
        var (beyondLeft, beyondRight) = BeyondEdges(offset);
        var dangerous = water.MaxDistance * water.DangerZoneDistance;
        if (offset.LengthSquared() > dangerous * dangerous)
            Head(
                .1f,
                beyondLeft ? Whole(135, 179)
                    : beyondRight ? Whole(180, 224)
                    : Whole(170, 189)
            );
        else
            Head(
                seconds,
                beyondLeft ? Whole(45, 89)
                    : beyondRight ? Whole(-90, -46)
                    : Whole(-70, 69)
            );
    }

    /// <summary>Keeps a heading in degrees for some seconds: 0 is away from the boat, 90 to the right.</summary>
    public void Head(float seconds, int angle)
    {
        var (sin, cos) = MathF.SinCos(angle * Maths.ToRadians);
        (pullTime, Heading) = (seconds, new(sin, 0, cos));
    }

    int Whole(int from, int to) => chance.Next(from, to + 1);

    /// <summary>The level way from the tip of the fan of water to a place.</summary>
    Vector3 Offset(Vector3 place) => (place - water.Origin) with { Y = 0 };

    /// <summary>Whether the fish has left the fan to the left or to the right. Behind the boat it has done both.</summary>
    (bool Left, bool Right) BeyondEdges(Vector3 offset)
    {
        return (Side(leftEdge) > 0, Side(rightEdge) < 0);

        float Side(Vector3 edge) => offset.Z * edge.X - offset.X * edge.Z;
    }

    public bool IsBehindBoat(Vector3 place) => BeyondEdges(Offset(place)) is (true, true);

    /// <summary>Chooses a new speed up or down when it is time for one.</summary>
    public void ChooseRise()
    {
        if (riseTime <= 0)
            ChangeRise(-GreatestRise, GreatestRise);
    }

    void ChangeRise(float from, float to) => (riseTime, Rise) = (chance.Between(1, 2), chance.Between(from, to));

    /// <summary>Turns a fish back that leaves its depth. `above` is how far it is above the middle of it.</summary>
    public void ReturnToDepth(float above)
    {
        if (above < 0 && Rise < 0)
            ChangeRise(0, GreatestRise);
        else if (above > 0 && Rise > 0)
            ChangeRise(-GreatestRise, 0);
    }

    /// <summary>Lets the fish choose a new heading at once.</summary>
    public void ForgetHeading() => pullTime = 0;

    /// <summary>Lets the fish choose a new heading and a new speed up or down at once.</summary>
    public void Forget() => pullTime = riseTime = 0;

    /// <summary>Turns the fish straight away from the boat, for as long as it can flee.</summary>
    public void Flee()
    {
        pullTime = 10000;
        riseTime = 10000;
        Heading = Vector3.UnitZ;
        Rise = 0;
    }

    /// <summary>The level way from a place to the middle of the water.</summary>
    public Vector3 ToOpenWater(Vector3 place) => water.Ahead * (water.MaxDistance / 2) - Offset(place);

    /// <summary>Turns the fish to the middle of the water for a second.</summary>
    public void TurnToOpenWater(Vector3 place) => (Heading, pullTime) = (Vector3.Normalize(ToOpenWater(place)), 1);

    /// <summary>
    /// Where a level step ends that would lead from one place to another. Where the water has no room for the fish it goes round, on the
    /// side of the middle of the water. A fish that was hooked in such shallows leaves them for that middle.
    /// </summary>
    public Vector3 GoRoundShallows(Vector3 from, Vector3 to)
    {
        const int Turn = 15;
        if (HasRoom(to))
            return to;
        var (step, open) = ((to - from) with { Y = 0 }, ToOpenWater(from));
        if (!HasRoom(from))
            return from + Vector3.Normalize(open) * step.Length();
        var side = Vector3.Cross(step, open).Y < 0 ? -Turn : Turn;
        for (var turn = side; Math.Abs(turn) < 360; turn += side)
            if (from + Vector3.Transform(step, Maths.Yaw(turn)) is var place && HasRoom(place))
                return place;
        return from;

        bool HasRoom(Vector3 place) => water.RoomAt(place) >= water.FishRoom;
    }

    public void Stop() => (Heading, Rise) = (Vector3.Zero, 0);

    public void StartRestingAnimation() => (restingAnglePeriod, restingThrashTime) = (0, chance.Between(2, 4));

    /// <summary>The degrees by which a resting fish turns its head aside.</summary>
    public float ShakeHead(float dt)
    {
        if (restingThrashTime > 0)
        {
            restingThrashTime -= dt;
            restingAnglePeriod += dt;
            if (restingThrashTime <= 0)
                restingThrashTime = chance.Between(-1.25f, -.5f);
        }
        else
        {
            restingThrashTime += dt;
            restingAnglePeriod += 4 * dt;
            if (restingThrashTime >= 0)
                restingThrashTime = chance.Between(2, 4);
        }
        return 30 * MathF.Sin(5 * restingAnglePeriod);
    }
}

/// <summary>The side to which a fish pulls, seen from the boat.</summary>
public enum FishPull
{
    Away = -1,
    None,
    Left,
    Right,
}
