/*
 * Extends the mesh builder with the small shapes of tackle, each added to whatever the mesh
 * already holds. `Loop` draws with `Wire`, `Hook` adds its eye with `Loop`, and `Treble` is three
 * hooks, so a change to one reaches those built on it. Material comes from the `Extra` that the
 * caller has set; `Strands` alone changes it, vertex by vertex, and puts it back. `Strands` and
 * `Leaf` lay their own quads and use the builder's mark to touch only what they have just added.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Small solids that tackle is made of. The builder's `Extra` says how metallic a part is and how far it sways.</summary>
public static class Tackle
{
    public static readonly Vector3 Steel = new(.62f, .66f, .70f),
        Black = new(.10f, .10f, .12f);

    /// <summary>
    /// The second number is the sway, zero here, so parts made with these stay stiff.
    /// </summary>
    public static readonly Vector2 Metal = new(1, 0),
        Painted = new(.12f, 0),
        Rubber = new(.04f, 0);

    public static void Wire(this MeshBuilder mesh, ReadOnlySpan<Vector3> path, float radius, Vector3 colour, int sides = 6)
    {
        // The radii live on the stack, so paths should stay short.
        Span<float> radii = stackalloc float[path.Length];
        radii.Fill(radius);
        mesh.Tube(path, radii, sides, _ => colour);
    }

    /// <summary>A closed loop of wire around an axis.</summary>
    public static void Loop(this MeshBuilder mesh, Vector3 center, float radius, float wire, Vector3 axis, Vector3 colour, int around = 14)
    {
        var turn = MeshBuilder.FromTo(Vector3.UnitY, Vector3.Normalize(axis));
        // One point more than `around`, as the last repeats the first and closes the loop. `axis`
        // may have any length except zero.
        var path = new Vector3[around + 1];
        for (var i = 0; i <= around; i++)
        {
            var (sin, cos) = MathF.SinCos(i * MathF.Tau / around);
            path[i] = center + Vector3.Transform(new Vector3(cos * radius, 0, sin * radius), turn);
        }
        mesh.Wire(path, wire, colour, 5);
    }

    /// <summary>One bent hook from its eye: `down` is the way of the shank, `side` the way the point lies.</summary>
    public static void Hook(this MeshBuilder mesh, Vector3 eye, Vector3 down, Vector3 side, float size, Vector3 colour, float wire = .045f)
    {
        // The path is the eye, the end of the shank, ten points of the bend and the point. `down`
        // and `side` should be of length one and at right angles, as all measures are multiples of
        // them.
        const int bend = 9;
        var path = new Vector3[bend + 4];
        var radii = new float[path.Length];
        Array.Fill(radii, size * wire);
        var gape = size * .19f;
        path[0] = eye;
        path[1] = eye + down * (size * .70f);
        for (var i = 0; i <= bend; i++)
        {
            var (sin, cos) = MathF.SinCos(MathF.PI * i / bend);
            // Half an ellipse, `gape` wide to either side of its middle. At size 1 it leaves the
            // shank at .74, dips to about .95 and comes back up at .38 to the side; the point then
            // rises to .46.
            path[i + 2] = eye + down * (size * .74f + sin * gape * 1.15f) + side * (gape * (1 - cos));
        }
        path[^1] = eye + down * (size * .46f) + side * (gape * 2.12f);
        // The wire thins at the end of the bend and runs out almost to nothing at the point.
        radii[^2] = size * wire * .85f;
        radii[^1] = size * .004f;
        mesh.Tube(path, radii, 6, _ => colour);
        // The barb.
        var barb = Vector3.Lerp(path[^2], path[^1], .55f);
        // Leaves the wire a little over halfway up to the point and runs back down, leaning
        // towards the shank.
        mesh.Tube([barb, barb + (down * .13f - side * .07f) * size], [size * wire * .55f, size * .003f], 4, _ => colour);
        mesh.Loop(eye - down * (size * .05f), size * .07f, size * wire * .8f, Vector3.Cross(down, side), colour, 8);
    }

    public static void Treble(this MeshBuilder mesh, Vector3 eye, Vector3 down, float size, Vector3 colour)
    {
        // Any direction across the shank will do, but crossing `down` with a parallel vector gives
        // zero, and normalizing that gives NaN. So Z is used when the shank is nearly vertical.
        // `down` must have length one for the turns of 120 degrees below.
        var across = Vector3.Normalize(Vector3.Cross(down, MathF.Abs(down.Y) > .9f ? Vector3.UnitZ : Vector3.UnitY));
        for (var i = 0; i < 3; i++)
            mesh.Hook(eye, down, Vector3.Transform(across, Quaternion.CreateFromAxisAngle(down, i * MathF.Tau / 3 + .5f)), size, colour);
    }

    /// <summary>A bunch of strands from one point: soft rubber, hair or feathers. They spread around `way` and hang a little.</summary>
    public static void Strands(
        this MeshBuilder mesh,
        Vector3 root,
        Vector3 way,
        float length,
        float spread,
        int count,
        float width,
        IReadOnlyList<Vector3> colours,
        int seed = 1,
        float droop = 0
    )
    {
        const int joints = 5;
        var turn = MeshBuilder.FromTo(Vector3.UnitY, Vector3.Normalize(way));
        var before = mesh.Extra;
        Span<Vector3> path = stackalloc Vector3[joints + 1];
        for (var i = 0; i < count; i++)
        {
            // Each strand goes about .618 of a turn further than the last, so that no count lines
            // them up in rows; the hash shifts it a bit.
            var around = (i + Grain.Hash(i, 1, seed) * .6f) * MathF.Tau * .618f;
            // The square root spreads the strands evenly over the disc instead of crowding its
            // middle. With four they open to .35, .61, .79 and .94 of `spread`.
            var open = spread * MathF.Sqrt((i + .5f) / count);
            var (sin, cos) = MathF.SinCos(around);
            // `colours` must hold at least one entry whenever `count` is above zero, or the
            // remainder divides by zero.
            var colour = colours[i % colours.Count] * (.85f + .3f * Grain.Hash(i, 2, seed));
            var reach = length * (.82f + .3f * Grain.Hash(i, 3, seed));
            for (var k = 0; k <= joints; k++)
            {
                var t = (float)k / joints;
                var away = open * (t - .35f * t * t) * reach;
                // Strands open quickly at the root and then run straighter. The droop is taken off
                // after the turn, so it pulls along -Y whichever way the bunch points, and grows
                // with the square of t.
                path[k] =
                    root
                    + Vector3.Transform(new Vector3(cos * away, t * reach * (1 - .25f * open), sin * away), turn)
                    - new Vector3(0, droop * t * t * reach, 0);
            }
            for (var k = 0; k < joints; k++)
            {
                var (a, b) = (path[k], path[k + 1]);
                var across = Vector3.Cross(b - a, Vector3.Transform(new Vector3(-sin, .3f, cos), turn));
                // A piece that runs along the reference vector, or has no length, gives no
                // direction across; X stands in to avoid NaN.
                across = across.LengthSquared() < 1e-12f ? Vector3.UnitX : Vector3.Normalize(across);
                // These are half widths: a strand is twice `width` across at the root and half of
                // that at its end.
                float w0 = width * (1 - .5f * k / joints),
                    w1 = width * (1 - .5f * (k + 1f) / joints);
                var from = mesh.Mark;
                mesh.Quad(a - across * w0, a + across * w0, b + across * w1, b - across * w1, colour);
                var (sway0, sway1) = (k / (float)joints, (k + 1f) / joints);
                // A corner takes the sway of the nearer end of its piece, so neighbouring pieces
                // agree at their joint and the strand does not tear. For k = 2 that is .024 and
                // .036; at the root it is zero.
                mesh.Change(
                    from,
                    v =>
                        v with
                        {
                            Extra = new Vector2(
                                before.X,
                                .06f * (Vector3.DistanceSquared(v.Position, a) < Vector3.DistanceSquared(v.Position, b) ? sway0 : sway1)
                            ),
                        }
                );
            }
        }
        mesh.Extra = before;
    }

    /// <summary>A thin, hollow leaf of metal or plastic: spinner blades, spoons, diving lips. It lies along -z from the origin.</summary>
    public static void Leaf(
        this MeshBuilder mesh,
        float length,
        float width,
        float hollow,
        Func<float, float> outline,
        Func<float, float, Vector3> colour,
        int steps = 14,
        float thick = .012f
    )
    {
        const int across = 8;
        var from = mesh.Mark;
        foreach (var skin in (ReadOnlySpan<int>)[1, -1])
        {
            var grid = new Vector3[steps + 1, across + 1];
            for (var i = 0; i <= steps; i++)
            for (var k = 0; k <= across; k++)
            {
                // Here t runs from the root to the far end and u from -1 to 1 across; `steps` must
                // be at least 1.
                float t = (float)i / steps,
                    u = 2f * k / across - 1,
                    half = outline(t) * width / 2;
                var sink = hollow * length * ((1 - u * u) * MathF.Sin(t * MathF.PI) * .9f);
                // The thickness falls to zero at the sides and both ends, so the two skins meet
                // there and close the leaf. Lengthwise it is full after the first eighth.
                var edge = (1 - MathF.Pow(MathF.Abs(u), 4)) * MathF.Min(1, MathF.Min(t, 1 - t) * 8);
                grid[i, k] = new Vector3(u * half, -sink + skin * thick * length * edge * .5f, -t * length);
            }
            for (var i = 0; i < steps; i++)
            for (var k = 0; k < across; k++)
            {
                float t = (i + .5f) / steps,
                    u = 2 * (k + .5f) / across - 1;
                // The lower skin's corners go round the other way so that it faces outward, and
                // its colour is asked for with u mirrored.
                if (skin > 0)
                    mesh.Quad(grid[i, k], grid[i, k + 1], grid[i + 1, k + 1], grid[i + 1, k], colour(t, u));
                else
                    mesh.Quad(grid[i, k], grid[i + 1, k], grid[i + 1, k + 1], grid[i, k + 1], colour(t, -u));
            }
        }
        // Comes after both skins are laid, and starts at the mark so that older parts keep their
        // normals.
        mesh.Smooth(from);
    }
}
