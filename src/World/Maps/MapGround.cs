/*
 * Answers what the board is like at a point, from the outlines and numbers of a `LakeMap`.
 * Outlines and lines are rounded once on construction; after that nothing is changed, so threads
 * can ask at the same time. `ToShore` comes first: its result is handed to `HeightAt` and
 * `ColourAt` for the same point, which saves working it out again.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Shore, heights and colours of a lake's map at any point of the board.</summary>
sealed class MapGround(LakeMap map)
{
    readonly Vector2[][] waters = [.. map.Waters.Select(Outline)],
        islands = [.. map.Islands.Select(Outline)];
    /// <summary>
    /// The first two numbers are the widths, the rest are points.
    /// </summary>
    readonly (float From, float To, Vector2[] Line)[] channels =
    [
        .. map.Channels.Select(static numbers => (numbers[0], numbers[1], Rounded(Points(numbers[2..]), closed: false))),
    ];

    /// <summary>Distance to the shoreline; negative on the water.</summary>
    public float ToShore(Vector2 at)
    {
        // Shifts the point that is asked about instead of the outlines, so that waters, channels
        // and islands turn ragged together. With `Rough` at 0 they keep their drawn shape.
        at += new Vector2(Wobble(at, .22f, 1), Wobble(at, .22f, 5)) * 3 * map.Rough;
        // Stays at 99, far inland, if there is no water at all.
        var distance = 99f;
        foreach (var water in waters)
            distance = MathF.Min(distance, ToOutline(at, water));
        // A segment has one width along its length, and half of it is taken off the distance to
        // the middle line: at a width of 3, a point 1 unit away is at -.5, in the water.
        foreach (var (from, to, line) in channels)
            for (var i = 1; i < line.Length; i++)
                distance = MathF.Min(
                    distance,
                    MathF.Sqrt(SquareToSegment(at, line[i - 1], line[i])) - float.Lerp(from, to, (float)i / line.Length) / 2
                );
        // Must follow the waters and channels. The smallest distance joined those; the largest of
        // it and the negated outline cuts the island out again.
        foreach (var island in islands)
            distance = MathF.Max(distance, -ToOutline(at, island));
        return distance;
    }

    public float HeightAt(Vector2 at, float toShore)
    {
        if (toShore <= 0)
            return 0;
        var hills = 0f;
        // Hills merge by the highest, not by their sum. One with height 10 and radius 20 gives 10
        // * .5^1.15 ≈ 4.5 at a distance of 10. The inner `Max` keeps `Pow` from a negative base,
        // which would give NaN.
        foreach (var hill in map.Hills)
            hills = MathF.Max(hills, hill[3] * MathF.Pow(MathF.Max(0, 1 - Vector2.Distance(at, new(hill[0], hill[1])) / hill[2]), 1.15f));
        var ridges = 1.15f - MathF.Abs(Wobble(at, .16f, 9)) * 1.9f;
        // The shift grows with the distance from the shore and is 0 at the shoreline, so the
        // cliffs wander inland but not into the water.
        var inland = toShore + Wobble(at, .12f, 3) * MathF.Min(toShore, 6) * 1.6f;
        var steps =
            Maths.SmoothRamp(.3f, 1.3f, inland) * .4f
            + Maths.SmoothRamp(3.4f, 4.3f, inland) * .32f
            + Maths.SmoothRamp(8, 8.9f, inland) * .4f;
        // The ramps are 0 at the shore, so land meets the water without a step. The three rock
        // steps add up to 1.12 times `Cliffs`.
        return Maths.SmoothRamp(0, 1.6f, toShore) * .6f
            + Maths.SmoothRamp(1, 9, toShore) * (.9f + Wobble(at, .08f, 7) * 3)
            + Maths.SmoothRamp(0, 5, toShore) * hills * ridges
            + steps * map.Cliffs;
    }

    /// <summary>The colour of the ground. `slope` is 0 on level ground and 1 on a wall.</summary>
    public Vector3 ColourAt(Vector2 at, float toShore, float height, float slope)
    {
        var grain = Wobble(at, .5f, 13);
        var colour = Shape.Mix(map.Soil[1], map.Soil[2], .5f + Wobble(at, .1f, 11) * 3);
        // On maps with cliffs the sine lays bands in the rock, about 1.5 units of height apart.
        var rock = Shape.Mix(map.Rock[0], map.Rock[1], .55f + grain + (map.Cliffs > 0 ? MathF.Sin(height * 4.2f) * .45f : 0));
        var bare = MathF.Max(
            Maths.SmoothRamp(-1, 1, height + grain * 4 - map.Treeline),
            map.Cliffs > 0 ? Maths.SmoothRamp(.08f, .3f, slope) : 0
        );
        colour = Shape.Mix(colour, rock, bare);
        colour = Shape.Mix(colour, new Vector3(1, .99f, .96f), Maths.SmoothRamp(-.4f, .4f, height + grain * 6 - map.Snowline));
        // The beach is mixed in last and so covers rock and snow near the shore: with a `Beach` of
        // 2 it is pure up to 1.4 units and gone at 2.4.
        return Shape.Mix(map.Soil[0], colour, Maths.SmoothRamp(.7f, 1.2f, toShore / map.Beach));
    }

    /// <summary>Smooth noise around 0.</summary>
    static float Wobble(Vector2 at, float frequency, int seed) => Noise.Fractal(at.X * frequency, at.Y * frequency, seed, 3) - .44f;

    /// <summary>
    /// Needs an even count; a lone last number would throw.
    /// </summary>
    static Vector2[] Points(float[] numbers) => [.. numbers.Chunk(2).Select(static pair => new Vector2(pair[0], pair[1]))];

    /// <summary>
    /// Three numbers cannot be pairs, so they are free to mean a circle, drawn with ten corners.
    /// </summary>
    static Vector2[] Outline(float[] numbers) =>
        numbers is [var x, var z, var radius]
            ?
            [
                .. Enumerable
                    .Range(0, 10)
                    .Select(i => new Vector2(x + MathF.Cos(i * MathF.Tau / 10) * radius, z + MathF.Sin(i * MathF.Tau / 10) * radius)),
            ]
            : Rounded(Points(numbers), closed: true);

    /// <summary>Cuts every corner off (Chaikin).</summary>
    static Vector2[] Rounded(Vector2[] points, bool closed)
    {
        // An edge from 0 to 8 leaves points at 2 and 6. An open line also keeps its two ends, so
        // that a river still reaches them.
        var cut = Enumerable
            .Range(0, points.Length - (closed ? 0 : 1))
            .SelectMany(i => new[] { .25f, .75f }.Select(share => Vector2.Lerp(points[i], points[(i + 1) % points.Length], share)));
        return closed ? [.. cut] : [points[0], .. cut, points[^1]];
    }

    /// <summary>The distance of a point to an outline; negative inside.</summary>
    static float ToOutline(Vector2 at, Vector2[] outline)
    {
        // Starting from the last point includes the edge that closes the outline.
        var (nearest, inside, a) = (float.MaxValue, false, outline[^1]);
        foreach (var b in outline)
        {
            nearest = MathF.Min(nearest, SquareToSegment(at, a, b));
            // Flips for each edge that a ray towards +x crosses, so an odd count means inside. The
            // first test also rules out level edges, whose division would be by 0.
            inside ^= a.Y > at.Y != b.Y > at.Y && at.X < a.X + (at.Y - a.Y) / (b.Y - a.Y) * (b.X - a.X);
            a = b;
        }
        return MathF.Sqrt(nearest) * (inside ? -1 : 1);
    }

    /// <summary>
    /// The clamp holds the nearest point between the ends: from (13, 4) to the segment (0, 0)-(10,
    /// 0) it is (10, 0), giving 25. The small addend avoids 0/0 when both ends coincide.
    /// </summary>
    static float SquareToSegment(Vector2 at, Vector2 a, Vector2 b) =>
        Vector2.DistanceSquared(
            at,
            Vector2.Lerp(a, b, Math.Clamp(Vector2.Dot(at - a, b - a) / (Vector2.DistanceSquared(a, b) + 1e-6f), 0, 1))
        );
}
