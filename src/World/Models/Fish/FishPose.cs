using System.Numerics;

namespace Halvik;

/// <summary>
/// How a fish is bent at one moment. The shader bends the mesh; `Bend` does the same for single points,
/// so that lure, hook and line sit on the mouth.
/// </summary>
public record struct FishPose()
{
    /// <summary>Where the tail beat is, in radians, and how strong it is.</summary>
    public float Phase { get; set; }
    public float Beat { get; set; } = 1;

    /// <summary>Steady bends: to the right and upwards, in radians along the body.</summary>
    public float Aside { get; set; }
    public float Up { get; set; }

    /// <summary>How far the lower jaw hangs, in radians.</summary>
    public float Jaw { get; set; }

    /// <summary>Waves along the body, and how much of the body stays stiff.</summary>
    public float Waves { get; set; } = 5.2f;
    public float Stiff { get; set; }

    /// <summary>Where a point of the resting body goes. Points are in the model's own space, x to the right, head towards +z.</summary>
    public readonly Vector3 Bend(Vector3 point, Vector2 hinge, float jawShare = 0)
    {
        var (x, y, z) = (point.Z, point.Y, point.X);
        var (sin, cos) = MathF.SinCos(Jaw * jawShare);
        var (dx, dy) = (x - hinge.X, y - hinge.Y);
        (x, y) = (hinge.X + dx * cos + dy * sin, hinge.Y + dy * cos - dx * sin);

        var b = FishForm.Middle - x;
        var grow = Beat * float.Lerp(.016f - .050f * b + .125f * b * b, .004f + .085f * b * b * b * b, Stiff);
        var slope = Beat * float.Lerp(-.050f + .25f * b, .34f * b * b * b, Stiff);
        var (waveSin, waveCos) = MathF.SinCos(Waves * b - Phase);
        var aside = grow * waveSin;
        var turned = MathF.Atan(slope * waveSin + grow * Waves * waveCos);
        var k = MathF.Abs(Aside) < 1e-3f ? 1e-3f : Aside;
        // Skull and bill are stiff: what is ahead of the jaw's hinge goes on straight.
        var ahead = MathF.Max(0, x - hinge.X);
        var (turnSin, turnCos) = MathF.SinCos(turned + Aside * (ahead - x));
        var (bendSin, bendCos) = MathF.SinCos(k * (ahead - x));
        (x, z) = (
            -bendSin / k + aside * bendSin + z * turnSin + ahead * bendCos,
            (1 - bendCos) / k + aside * bendCos + z * turnCos - ahead * bendSin
        );

        var r = MathF.Abs(Up) < 1e-3f ? 1e-3f : Up;
        ahead = MathF.Max(0, x - hinge.X);
        (sin, cos) = MathF.SinCos((ahead - x) * r);
        return new Vector3(z, (1 - cos) / r + y * cos - ahead * sin, -sin / r + y * sin + ahead * cos);
    }
}
