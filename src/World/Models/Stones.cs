/*
 * Adds two rock shapes straight to the caller's mesh, which neither method clears or returns. The
 * first shapes a stack of rings and lofts it once; the second samples one surface function, Point,
 * for every corner of its quads, so neighbouring quads meet exactly. Variation comes from noise
 * with fixed inputs, so equal layers give equal stones. The order of layers runs upward, and the
 * second method needs at least two.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Single great stones of canyon country, in the colours of its walls.</summary>
static class Stones
{
    /// <summary>A table mountain that stands alone.</summary>
    public static void Butte(MeshBuilder mesh, Vector3[] layers)
    {
        const int sides = 34;
        (float Up, float Wide)[] profile =
        [
            (-2, 12.5f),
            (1.6f, 10.8f),
            (3.4f, 9.2f),
            (6, 8.4f),
            (6.4f, 7.3f),
            (11, 7),
            (11.5f, 6.2f),
            (17, 5.9f),
            (17.5f, 5.3f),
            (22, 5),
            (22.8f, 4.2f),
            (22.9f, .3f),
        ];
        var rings = new Vector3[profile.Length][];
        for (var k = 0; k < rings.Length; k++)
        {
            var (up, wide) = profile[k];
            rings[k] = MeshBuilder.Ring(Vector3.Zero, wide * 1.15f, wide * .72f, sides, 2.8f);
            for (var j = 0; j < sides; j++)
            {
                var way = Around(j * MathF.Tau / sides);
                // Integer division makes rings share noise: k / 5 changes only at rings 5 and 10,
                // so flutes run up through several ledges.
                var fluted = .74f + .40f * Noise.Smooth(way.X * 2.1f + 7, way.Z * 2.1f + 3 + k / 5, 5) + .14f * Noise.Hash(j, k / 3, 1);
                // The offset does not depend on k, so rings 2 to 9 shift together and keep their
                // spacing.
                var ledge = k is > 1 and < 10 ? (Noise.Smooth(way.X * 2 + 3, way.Z * 2, 8) - .5f) * 3.4f : 0;
                rings[k][j] = rings[k][j] * fluted + new Vector3(up * .06f, up + ledge, 0);
            }
        }
        mesh.Loft(rings, (k, j) => layers[k / 2 % layers.Length] * (.90f + .14f * Noise.Hash(j, k / 2, 3)), caps: false, smooth: false);
    }

    /// <summary>A bridge of stone over the end of a canyon.</summary>
    public static void Arch(MeshBuilder mesh, Vector3[] layers)
    {
        const int across = 44,
            up = 16;
        // A wall with a round window in it: each column reaches from the ground, or from the window's edge, to the top.
        foreach (var side in (ReadOnlySpan<int>)[1, -1])
            for (var i = 0; i < across; i++)
            for (var k = 0; k < up; k++)
            {
                var (a, b, c, d) = (Point(i, k, side), Point(i + 1, k, side), Point(i + 1, k + 1, side), Point(i, k + 1, side));
                // The far face takes its corners in reverse, so that both faces point outwards.
                if (side > 0)
                    mesh.Quad(b, a, d, c, ColourAt(a, i));
                else
                    mesh.Quad(a, b, c, d, ColourAt(a, i));
            }
        for (var i = 0; i < across; i++)
        {
            mesh.Quad(Point(i, 0, 1), Point(i + 1, 0, 1), Point(i + 1, 0, -1), Point(i, 0, -1), ColourAt(Point(i, 0, 1), i) * .6f);
            mesh.Quad(Point(i + 1, up, 1), Point(i, up, 1), Point(i, up, -1), Point(i + 1, up, -1), layers[1]);
        }

        Vector3 Point(int i, int k, int side)
        {
            var x = (i / (float)across * 2 - 1) * 24;
            // The window closes where x * x reaches 130, about 11.4 from the middle; Max keeps the
            // root real beyond that. Its edge is at 13.5 in the middle and -2 outside.
            var inWindow = MathF.Max(0, 1 - x * x / 130);
            var low = -2 + 15.5f * MathF.Sqrt(inWindow);
            var top = 21 - 5 * MathF.Pow(MathF.Abs(x) / 24, 3) + 1.6f * Noise.Smooth(x * .35f, 3, 4);
            var y = low + (top - low) * k / up;
            var thick =
                2.6f
                + 2.6f * MathF.Abs(x) / 24
                + (20 - y) * .09f
                + .9f * Noise.Smooth(x * .4f, y * .5f, 7)
                + .7f * Noise.Hash((int)(y / 2.2f), side, 5);
            return new Vector3(x, y, side * thick);
        }

        // Max keeps the index from going negative. Without noise, y = 10 gives 12 / 3.2, so layer
        // 3, or 0 again with three layers.
        Vector3 ColourAt(Vector3 at, int i) =>
            layers[(int)(MathF.Max(0, at.Y + 2 + Noise.Smooth(at.X * .12f, 0, 2)) / 3.2f) % layers.Length]
            * (.90f + .14f * Noise.Hash(i / 2, (int)(at.Y / 1.6f), 3));
    }
}
