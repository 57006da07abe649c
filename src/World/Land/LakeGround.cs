using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>The shape of a place: where the shore runs, how the land rises and the floor falls. The boat lies at (0, 0).</summary>
public sealed class LakeGround
{
    /// <summary>Half the width of the land that is modelled; beyond it stands the skyline.</summary>
    public const float Half = 110;
    public static readonly Vector2 Center = new(0, 40);

    const float Cell = 2;
    const int Cells = (int)(2 * Half / Cell) + 1;

    readonly LakePlace place;
    readonly float[] toShore = new float[Cells * Cells];
    readonly Vector2[] outline = new Vector2[540];

    /// <summary>Mounds on the lake's floor for things that must stand on it without sinking: x, z and half the width of each.</summary>
    readonly Vector3[] mounds;

    public LakeGround(LakePlace place)
    {
        this.place = place;
        mounds = [.. place.Things.Select(thing => new Vector3(thing.X, thing.Z, Landmark.FootingOf(thing))).Where(mound => mound.Z > 0)];
        for (var i = 0; i < outline.Length; i++)
        {
            var bearing = i * 360f / outline.Length - 180;
            var (sin, cos) = MathF.SinCos(bearing * MathF.PI / 180);
            outline[i] = new Vector2(sin, cos) * ShoreAt(bearing);
        }
        Parallel.For(
            0,
            Cells,
            j =>
            {
                for (var i = 0; i < Cells; i++)
                    toShore[j * Cells + i] = Measure(Center + new Vector2(i * Cell - Half, j * Cell - Half));
            }
        );
    }

    /// <summary>Metres from the boat to the shore in a direction.</summary>
    public float ShoreAt(float bearing)
    {
        var points = place.Shore;
        var count = points.Length / 2;
        for (var i = 0; i < count; i++)
        {
            var (from, to) = (points[i * 2], i + 1 < count ? points[i * 2 + 2] : points[0] + 360);
            var at = bearing < points[0] ? bearing + 360 : bearing;
            if (at < from || at > to)
                continue;
            var t = Maths.SmoothRamp(from, to, at);
            return float.Lerp(points[i * 2 + 1], points[(i + 1) % count * 2 + 1], t);
        }
        return points[1];
    }

    /// <summary>Metres from the shoreline: above 0 on land, below 0 in the water.</summary>
    public float ToShore(float x, float z)
    {
        var (u, v) = ((x - Center.X + Half) / Cell, (z - Center.Y + Half) / Cell);
        var (i, j) = (Math.Clamp((int)u, 0, Cells - 2), Math.Clamp((int)v, 0, Cells - 2));
        (u, v) = (Math.Clamp(u - i, 0, 1), Math.Clamp(v - j, 0, 1));
        var at = j * Cells + i;
        var distance = float.Lerp(
            float.Lerp(toShore[at], toShore[at + 1], u),
            float.Lerp(toShore[at + Cells], toShore[at + Cells + 1], u),
            v
        );
        distance +=
            (Noise.Fractal(x * .09f + 9 + place.Seed, z * .09f, 4, 3) - .45f)
            * 3.6f
            * place.Rough
            * Maths.SmoothRamp(4, 12, MathF.Sqrt(x * x + z * z));
        for (var k = 0; k + 2 < place.Islands.Length; k += 3)
        {
            var (dx, dz, radius) = (x - place.Islands[k], z - place.Islands[k + 1], place.Islands[k + 2]);
            var island =
                radius
                - MathF.Sqrt(dx * dx + dz * dz) * (1 + .12f * MathF.Sin(x * 1.3f + z))
                + (Noise.Fractal(x * .5f, z * .5f, 12, 2) - .4f) * 1.6f;
            distance = SoftMax(distance, island, 1.2f);
        }
        // Wherever a cast may fall there is water, and where it should fall the water is deep.
        var fan = place.Cast;
        var open = MathF.Min(
            FromFan(x, z, fan.Spread / 2, fan.MaxDistance * .84f) - 9.5f,
            FromFan(x, z, fan.MaxSpread / 2, fan.MaxDistance + 1) - 2.5f
        );
        return -SoftMax(-distance, -open, 3);
    }

    /// <summary>Metres from a slice of water in front of the boat; below 0 in it.</summary>
    public static float FromFan(float x, float z, float halfAngle, float reach)
    {
        var (far, aside) = (MathF.Sqrt(x * x + z * z), MathF.Abs(MathF.Atan2(x, z)) - halfAngle * MathF.PI / 180);
        if (aside <= 0)
            return MathF.Max(far - reach, far * MathF.Sin(MathF.Max(aside, -MathF.PI / 2)));
        var along = far * MathF.Cos(aside);
        return along < 0 ? far
            : along > reach ? float.Hypot(along - reach, far * MathF.Sin(aside))
            : far * MathF.Sin(aside);
    }

    /// <summary>Height above the water level; below 0 it is the lake's floor.</summary>
    public float HeightAt(float x, float z) => HeightAt(x, z, ToShore(x, z));

    public float HeightAt(float x, float z, float toShore)
    {
        if (toShore < 0)
            return WithMounds(x, z, FloorAt(x, z, -toShore));
        var land = place.Land;
        var rough = Noise.Fractal(x * .13f, z * .13f, 8 + place.Seed, 3);
        return land.Beach * MathF.Min(toShore, land.BeachWidth)
            + land.Bank * (1 - MathF.Exp(-toShore * .25f)) * (.4f + 1.2f * rough)
            + MathF.Max(0, toShore - 5) * land.Rise * (.4f + 1.3f * rough)
            + MathF.Max(0, toShore - 16) * land.Hills * rough * 2;
    }

    /// <summary>
    /// A shelf in the shallows, a drop, and an uneven bottom that stays below what fish and lures need. What single things
    /// stand on is left out.
    /// </summary>
    public float FloorAt(float x, float z, float fromShore)
    {
        var shelf = place.Land.Shelf;
        var depth = -place.Land.Shallows * MathF.Min(fromShore, shelf);
        var bottom = place.Depth + 1.3f * (Noise.Fractal(x * .11f + 5, z * .11f, 15 + place.Seed, 3) - .2f);
        return depth - bottom * Maths.SmoothRamp(shelf * .5f, shelf + 7, fromShore);
    }

    float WithMounds(float x, float z, float floor)
    {
        foreach (var mound in mounds)
        {
            var beyond = Vector2.Distance(new Vector2(x, z), new Vector2(mound.X, mound.Y)) - mound.Z;
            if (beyond < 7)
                floor = MathF.Max(floor, -.15f - MathF.Max(0, beyond) * 1.9f - .25f * Noise.Smooth(x, z, 3));
        }
        return floor;
    }

    float Measure(Vector2 at)
    {
        var nearest = float.MaxValue;
        for (var i = 0; i < outline.Length; i++)
        {
            var (a, b) = (outline[i], outline[(i + 1) % outline.Length]);
            var along = b - a;
            var t = Math.Clamp(Vector2.Dot(at - a, along) / MathF.Max(along.LengthSquared(), 1e-6f), 0, 1);
            nearest = MathF.Min(nearest, Vector2.DistanceSquared(at, a + along * t));
        }
        var distance = MathF.Sqrt(nearest);
        return at.Length() > ShoreAt(MathF.Atan2(at.X, at.Y) * 180 / MathF.PI) ? distance : -distance;
    }

    static float SoftMax(float a, float b, float soft)
    {
        var h = Math.Clamp(.5f + .5f * (a - b) / soft, 0, 1);
        return b + (a - b) * h + soft * h * (1 - h);
    }
}
