using System.Numerics;

namespace Halvik;

/// <summary>
/// Where a cast landed and how good it was. A hotspot draws the lure to its center and makes the accuracy exactly 1.
/// `Distance` is what was thrown, before that.
/// </summary>
public sealed record CastResult(
    Vector3 Location,
    float Accuracy,
    CastDistance SpeedAccuracy,
    CastDirection AngleAccuracy,
    HotspotType Hotspot,
    float Distance
);

/// <summary>How far a cast went, measured against the target.</summary>
public enum CastDistance
{
    Short,
    OnTarget,
    Long,
}

public enum CastDirection
{
    Left,
    OnLine,
    Right,
}
