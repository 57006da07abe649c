using System.Numerics;

/// Where a cast landed and how good it was. Lengths in metres.
/// Accuracy is 0..1 and 1 for a hit hotspot. Speed: 0 short, 1 on target, 2 long. Angle: 0 left, 1 on line, 2 right.
public sealed record CastResult(Vector3 Location, float Accuracy, int SpeedAccuracy, int AngleAccuracy, HotspotType Hotspot, float Distance);
