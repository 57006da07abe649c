using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// The box of water around a cast that its fish live in, with a depth band for each kind. The object must stand upright
/// and unscaled: while the lure is worked, `Center` follows it in world metres.
/// </summary>
public sealed class FishPopulationArea : Component, IFishWater
{
    public enum OutsideFishPopulationAreaImportance
    {
        Inside,
        SoftReturn,
        TurnBackNow,
    }

    /// <summary>Where the middle of a band lies, as a share of the box's height, and how high the band is in metres.</summary>
    public readonly record struct DepthBand(float Offset, float Height);

    public DecorativeFishSet? DecorativeFish { get; set; }

    /// <summary>The box's width, height and depth in metres.</summary>
    public Vector3 Size { get; set; } = new(8, 5, 8);
    public Vector3 Center { get; set; }

    /// <summary>What the width of the box is multiplied by for the accuracy of the cast.</summary>
    public float AccuracySizeModifier { get; set; } = 1;

    public DepthBand HighArea { get; set; } = new(.55f, 2.25f);
    public DepthBand MediumArea { get; set; } = new(0, 5);
    public DepthBand LowArea { get; set; } = new(-.66f, 2.5f);

    protected override void OnCreate()
    {
        foreach (var school in DecorativeFish?.Object.GetAllBelow<SchoolSwimBehavior>() ?? [])
            school.BoundingArea = this;
    }

    public void SetCastResult(CastResult castResult)
    {
        AccuracySizeModifier = 1;
        DecorativeFish?.SetAccuracy(castResult.Accuracy);
    }

    public Vector3 RandomPositionInside(Random chance)
    {
        var (x, y, z) = (chance.Between(-.5f, .5f), chance.Between(-.5f, .5f), chance.Between(-.5f, .5f));
        return Transform.TransformPoint(new Vector3(x * Size.X * AccuracySizeModifier, y * Size.Y, z * Size.Z) + Center);
    }

    public bool Contains(Vector3 place) => IsPointInArea(place, FishDepth.Undefined) == OutsideFishPopulationAreaImportance.Inside;

    public bool IsAtDepth(Vector3 place) => IsPointInArea(place, FishDepth.Undefined) != OutsideFishPopulationAreaImportance.TurnBackNow;

    DepthBand BandOf(FishDepth depth) =>
        depth switch
        {
            FishDepth.High => HighArea,
            FishDepth.Medium => MediumArea,
            FishDepth.Low => LowArea,
            _ => new(0, Size.Y),
        };

    public OutsideFishPopulationAreaImportance IsPointInArea(Vector3 point, FishDepth depth)
    {
        var local = Transform.InverseTransformPoint(point);
        var band = BandOf(depth);
        var middle = band.Offset * Size.Y;
        var away = Vector3.Abs(local - Center - new Vector3(0, middle, 0));
        if (away.X <= Size.X * AccuracySizeModifier / 2 && away.Y <= band.Height / 2 && away.Z <= Size.Z / 2)
            return OutsideFishPopulationAreaImportance.Inside;
        return MathF.Abs(local.Y - middle) > band.Height / 2
            ? OutsideFishPopulationAreaImportance.TurnBackNow
            : OutsideFishPopulationAreaImportance.SoftReturn;
    }

    /// <summary>Metres by which a point is above the middle of the fish's depth band, and 0 while they need not turn back.</summary>
    public float StraysFromDepth(Vector3 point, FishDepth depth) =>
        IsPointInArea(point, depth) == OutsideFishPopulationAreaImportance.TurnBackNow ? point.Y - AbsoluteCenterAtDepth(depth).Y : 0;

    public float OffsetForDepth(FishDepth depth) => BandOf(depth).Offset * Size.Y;

    public Vector3 CenterAtDepth(float offset) => Center + new Vector3(0, Size.Y * offset, 0);

    public Vector3 CenterAtDepth(FishDepth depth) => CenterAtDepth(BandOf(depth).Offset);

    public Vector3 AbsoluteCenterAtDepth(float offset) => Transform.TransformPoint(CenterAtDepth(offset));

    public Vector3 AbsoluteCenterAtDepth(FishDepth depth) => Transform.TransformPoint(CenterAtDepth(depth));

    public Vector3 AbsoluteCenter => AbsoluteCenterAtDepth(0f);
}
