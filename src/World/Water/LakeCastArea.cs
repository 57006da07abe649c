using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The fan of water in front of the boat that the player can cast into: slices side by side, each at its own distance.
/// Turns a flick into the place where the lure lands. Metres and degrees, left is negative; heights don't count.
/// </summary>
public sealed class LakeCastArea : Component, IFightWater
{
    /// <summary>`Width` is the slice's share of the fan. Any `HotSpotWidth` above 0 means that it has a hotspot.</summary>
    public record struct CastingArea(float HotSpotWidth, float Width, float Distance);

    public readonly record struct CalculatedCastingArea(
        Vector3 LeftEdge,
        Vector3 Center,
        Vector3 RightEdge,
        float HotSpotRadius,
        float TotalWidth
    );

    /// <summary>How far a hooked fish reaches from its middle as it is drawn, in metres: to its nose, and to its belly.</summary>
    const float FishReach = 1,
        FishAbove = .45f;

    public required CastingArea[] CastAreas { get; init; }
    public FishPopulationArea? PopulationArea { get; set; }

    /// <summary>Height of the lake's floor at x and z.</summary>
    public Func<float, float, float>? Floor { get; init; }

    /// <summary>What hides the sky behind the water: x, z and half the width of each thing.</summary>
    public Vector3[] LargeThings { get; set; } = [];

    /// <summary>The middle of the smart zone, counted from the boat.</summary>
    public Vector3 SmartZonePosition { get; init; }
    public float SmartZoneRadius { get; init; }

    public float AngleSpread { get; init; } = 60;

    /// <summary>How wide a cast can go astray.</summary>
    public float MaxAngleSpread { get; init; } = 90;

    /// <summary>How far the aiming camera pans to each side.</summary>
    public float PanAngleSpread { get; init; } = 15;

    public float MaxDistance { get; init; } = 40;

    // These are shares of the greatest distance of a cast.
    public float DangerZoneDistance { get; init; } = .8f;
    public float FightStartDistance { get; init; } = .7f;
    public float MaxJumpDistance { get; init; } = .5f;
    public float MinSecretHotspotDistance { get; init; } = .2f;

    public static LakeCastArea At(LakePlace place, Func<float, float, float>? floor = null) =>
        new()
        {
            CastAreas = [.. place.Cast.Slices.Chunk(3).Select(slice => new CastingArea(slice[0], slice[1], slice[2]))],
            AngleSpread = place.Cast.Spread,
            MaxAngleSpread = place.Cast.MaxSpread,
            MaxDistance = place.Cast.MaxDistance,
            SmartZonePosition = new(place.Cast.SmartZone[0], 0, place.Cast.SmartZone[1]),
            SmartZoneRadius = place.Cast.SmartZone[2],
            Floor = floor,
        };

    public CalculatedCastingArea[] RealCastAreas { get; private set; } = [];
    public Vector3 SecretHotspot { get; private set; }
    public float SecretHotspotRadius { get; private set; }
    public int ActiveHotspot { get; private set; }
    public Vector3 CastTarget { get; private set; }

    public Vector3 Origin => Transform.Position;
    public Vector3 Ahead => Transform.Forward;

    protected override void OnCreate()
    {
        if (CastAreas.Length == 0 || CastAreas.Any(area => area.Width <= 0))
            throw new InvalidOperationException($"{Name} needs slices, each with a width.");
        CalculateCastingAreas();
        ResetCastTarget();
    }

    public void ResetCastTarget() => CastTarget = PointAt(0, MaxDistance * DangerZoneDistance * .5f);

    /// <summary>Aims straight ahead, at a share of the greatest distance, whatever the rod.</summary>
    public void AimStraightAhead(float share) => SetCastTarget(PointAt(0, MaxDistance * share), MaxDistance);

    /// <summary>The same landing, graded as a hit in a hotspot.</summary>
    public CastResult AsPerfect(CastResult cast) =>
        new(cast.Location, 1, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.Normal, Vector3.Distance(CastTarget, Origin));

    void CalculateCastingAreas()
    {
        var total = CastAreas.Sum(area => area.Width);
        RealCastAreas = new CalculatedCastingArea[CastAreas.Length];
        var from = 0f;
        for (var i = 0; i < CastAreas.Length; i++)
        {
            var area = CastAreas[i];
            var to = from + area.Width / total;
            var left = PointAt((from - .5f) * AngleSpread, area.Distance);
            var right = PointAt((to - .5f) * AngleSpread, area.Distance);
            var width = Vector3.Distance(left, right);
            RealCastAreas[i] = new(left, (left + right) / 2, right, width / 2 * (area.HotSpotWidth > 0 ? 1 : area.HotSpotWidth), width);
            from = to;
        }
    }

    Vector3 PointAt(float yaw, float distance) => Origin + Vector3.Transform(Vector3.UnitZ * distance, Transform.Rotation * Maths.Yaw(yaw));

    public Vector3 GetAreaLeftEdge(int i) => RealCastAreas[i].LeftEdge;

    public Vector3 GetAreaRightEdge(int i) => RealCastAreas[i].RightEdge;

    public Vector3 GetAreaCenter(int i) => RealCastAreas[i].Center;

    public float GetHotSpotRadius(int i) => RealCastAreas[i].HotSpotRadius;

    public Vector3 GetMaxLeftEdge() => PointAt(-MaxAngleSpread / 2, MaxDistance);

    public Vector3 GetMaxRightEdge() => PointAt(MaxAngleSpread / 2, MaxDistance);

    /// <summary>Leaves one hotspot of the fan. False when the slice has none and must not be forced to have one.</summary>
    public bool SetActiveHotspot(int idx, bool force)
    {
        if (CastAreas[idx].HotSpotWidth <= 0 && !force)
            return false;
        for (var i = 0; i < CastAreas.Length; i++)
            CastAreas[i].HotSpotWidth =
                i != idx ? 0
                : force ? .5f
                : CastAreas[i].HotSpotWidth;
        CalculateCastingAreas();
        ActiveHotspot = idx;
        return true;
    }

    /// <summary>Places the secret hotspot by two shares, 0..1: from the left edge to the right one, from near to far.</summary>
    public void SetSecretHotspot(float anglePercent, float distancePercent, float radius)
    {
        var (left, right) = Edges();
        var way = Maths.RotateTowards(left, right, AngleSpread * anglePercent * Maths.ToRadians, 0);
        SecretHotspot =
            Origin + Vector3.Normalize(way) * MaxDistance * Maths.Lerp(MinSecretHotspotDistance, DangerZoneDistance, distancePercent);
        SecretHotspotRadius = radius;
    }

    (Vector3 Left, Vector3 Right) Edges() => (RealCastAreas[0].LeftEdge - Origin, RealCastAreas[^1].RightEdge - Origin);

    /// <summary>Aims at a point, or at the nearest one that the fan and the rod allow. A point behind the boat changes nothing.</summary>
    public void SetCastTarget(Vector3 value, float maxRodDistance)
    {
        var way = value - Origin;
        if (way.Z < 0)
            return;
        var reach = MathF.Min(MaxDistance, maxRodDistance);
        if (way.Length() > reach)
            way *= reach / way.Length();
        var (left, right) = Edges();
        if (IsRightOf(left, way))
            way = Project(way, left);
        else if (IsRightOf(way, right))
            way = Project(way, right);
        var nearest = MaxDistance * MinSecretHotspotDistance;
        if (way.LengthSquared() < 1e-6f)
            return;
        if (way.Length() < nearest)
            way *= nearest / way.Length();
        CastTarget = Origin + way;
    }

    static bool IsRightOf(Vector3 b, Vector3 a) => Vector3.Cross(a, b).Y > 0;

    static Vector3 Project(Vector3 way, Vector3 line) => line * (Vector3.Dot(way, line) / line.LengthSquared());

    /// <summary>Lifts a point that lies in the ground, and lowers one that lies in the air.</summary>
    public Vector3 KeepInWater(Vector3 point)
    {
        const float room = .15f;
        var floor = (Floor?.Invoke(point.X, point.Z) ?? float.MinValue) + room;
        return point with { Y = MathF.Min(-room, MathF.Max(point.Y, floor)) };
    }

    /// <summary>Metres of water at that point; negative on land.</summary>
    public float DepthAt(Vector3 point) => -(Floor?.Invoke(point.X, point.Z) ?? float.MinValue);

    public float RoomAt(Vector3 point)
    {
        const int Directions = 8;
        var room = DepthAt(point);
        for (var i = 0; i < Directions; i++)
            room = MathF.Min(room, DepthAt(point + Vector3.Transform(Vector3.UnitX * FishReach, Maths.Yaw(i * 360f / Directions))));
        return room;
    }

    public float FishRoom => 2 * FishAbove;

    public Vector3 KeepFishInWater(Vector3 point) =>
        point with
        {
            Y = MathF.Min(-FishAbove, MathF.Max(point.Y, FishAbove - RoomAt(point))),
        };

    /// <summary>Metres of water from a point to the land or a large thing in a direction, up to the given distance.</summary>
    public float OpenWater(Vector3 from, Vector3 way, float most)
    {
        const float Nearest = 3,
            Growing = 1.25f,
            Beside = .5f;
        foreach (var thing in LargeThings)
        {
            var to = new Vector3(thing.X - from.X, 0, thing.Y - from.Z);
            var far = Vector3.Dot(to, way);
            if (far > 0 && (to - way * far).Length() < thing.Z + far * Beside)
                most = MathF.Min(most, far);
        }
        for (var far = Nearest; far < most; far *= Growing)
            if (DepthAt(from + way * far) < 0)
                return far;
        return most;
    }

    /// <summary>Whether a large thing is in the picture that an eye takes in a direction, no farther away than the given distance.</summary>
    public bool IsInPicture(Vector3 eye, Vector3 way, float distance)
    {
        // How fast a wide picture grows to each side.
        const float Beside = .95f;
        return Array.Exists(
            LargeThings,
            thing =>
            {
                var to = new Vector3(thing.X - eye.X, 0, thing.Y - eye.Z);
                var far = Vector3.Dot(to, way);
                return far > -thing.Z && far < distance + thing.Z && (to - way * far).Length() < thing.Z + MathF.Max(0, far) * Beside;
            }
        );
    }

    /// <summary>Whether the water is that deep at a point, and no large thing stands there.</summary>
    public bool IsOpen(Vector3 point, float depth)
    {
        const float Room = 1.5f;
        return DepthAt(point) >= depth
            && !Array.Exists(LargeThings, thing => Vector2.Distance(new(thing.X, thing.Y), new(point.X, point.Z)) < thing.Z + Room);
    }

    public float StraysFromDepth(Vector3 point, FishDepth depth) => PopulationArea!.StraysFromDepth(point, depth);

    /// <summary>The direction of a point as a share of the fan: 0 on its left edge, 1 on its right one.</summary>
    public float GetAnglePercent(Vector3 pos) => Maths.Angle(Edges().Left, pos - Origin) / AngleSpread;

    /// <summary>Whether a point lies in a hotspot. The multiplier is on the squared radius.</summary>
    public static bool InHotspot(Vector3 point, Vector3 hotspotCenter, float hotspotRadius, float hotspotRadiusMultiplier) =>
        Vector3.DistanceSquared(point, hotspotCenter) < hotspotRadius * hotspotRadius * hotspotRadiusMultiplier;

    /// <summary>Works out where a flick throws the lure. `angleOffset` is its direction, -1..1; `distance` how far it throws.</summary>
    public CastResult GetCastResult(float angleOffset, float distance, Rod rod) =>
        GetCastResult(angleOffset, distance, rod.TargetRadius, rod.AngleRange, rod.AccuracyModifier, rod.HotspotRadiusMultiplier);

    public CastResult GetCastResult(
        float angleOffset,
        float distance,
        float targetRadius,
        float angleRange,
        float accuracyModifier,
        float hotspotRadiusMultiplier
    )
    {
        var aim = CastTarget - Origin;
        var edge = (angleOffset < 0 ? GetMaxLeftEdge() : GetMaxRightEdge()) - Origin;
        var turn = MathF.Abs(angleOffset) * angleRange * Maths.ToRadians;
        var thrown = Maths.RotateTowards(Vector3.Normalize(aim) * MathF.Min(MaxDistance, distance), edge, turn, 0);

        // A good rod draws the lure towards the target.
        var point = Maths.Lerp(Origin + thrown, CastTarget, accuracyModifier);
        var onTarget = Vector3.DistanceSquared(point, CastTarget) < targetRadius * targetRadius;
        if (onTarget)
            point = CastTarget;
        var reached = Vector3.Distance(point, Origin);
        var grade =
            onTarget ? CastDistance.OnTarget
            : reached < aim.Length() ? CastDistance.Short
            : CastDistance.Long;

        if (Hits(SecretHotspot, SecretHotspotRadius))
            return Hit(SecretHotspot, HotspotType.Secret);
        var slice = SliceAt(point);
        if (RealCastAreas[slice].HotSpotRadius > 0 && Hits(RealCastAreas[slice].Center, RealCastAreas[slice].HotSpotRadius))
            return Hit(RealCastAreas[slice].Center, HotspotType.Normal);
        if (Hits(Origin + SmartZonePosition, SmartZoneRadius))
            return Hit(Origin + SmartZonePosition, HotspotType.SmartZone);

        var accuracy = 1 - MathF.Abs(CastAreas[slice].Distance - reached) / MaxDistance;
        accuracy = RealCastAreas[slice].HotSpotRadius > 0 ? MathF.Min(accuracy, .99999f) : accuracy * .75f;
        var onLine = onTarget || Vector3.DistanceSquared(Maths.RotateTowards(aim, edge, turn, 0), aim) < targetRadius * targetRadius;
        return new(
            point,
            accuracy,
            grade,
            onLine ? CastDirection.OnLine
                : angleOffset < 0 ? CastDirection.Left
                : CastDirection.Right,
            HotspotType.None,
            reached
        );

        bool Hits(Vector3 center, float radius) => InHotspot(point, center, radius, hotspotRadiusMultiplier);
        CastResult Hit(Vector3 center, HotspotType hotspot) => new(center, 1, grade, CastDirection.OnLine, hotspot, reached);
    }

    int SliceAt(Vector3 point)
    {
        var slice = 0;
        while (slice < RealCastAreas.Length - 1 && !IsRightOf(RealCastAreas[slice].RightEdge - Origin, point - Origin))
            slice++;
        return slice;
    }
}
