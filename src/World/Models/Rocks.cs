/*
 * Models boulders and fallen trunks from stacked rings of points, roughened by noise and lofted
 * into a skin. `Build` returns a new mesh for one boulder, while `Log` adds a trunk to the
 * caller's mesh and recolours only what it has added. Both shape first and paint the moss
 * afterwards, because moss depends on which way the finished surface faces.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

public static class Rocks
{
    /// <summary>A boulder of about one unit to each side; wet at its foot, mossy on top.</summary>
    public static MeshBuilder Build(int seed, Vector3[] colours, bool near)
    {
        var mesh = new MeshBuilder();
        var (sides, levels) = near ? (9, 6) : (6, 4);
        var rings = new Vector3[levels][];
        for (var i = 0; i < levels; i++)
        {
            // The angle climbs from -.5 to about 1.49 radians, just short of the pole. Before the
            // bumps, heights therefore run from about -.30 to .62, which puts the foot below the
            // origin.
            var (sin, cos) = MathF.SinCos(-.5f + (MathF.PI / 2 + .42f) * i / (levels - 1));
            var width = MathF.Max(cos, .03f);
            rings[i] = MeshBuilder.Ring(Up(sin * .62f), width, width * .8f, sides, 2.5f);
            for (var j = 0; j < sides; j++)
            {
                var p = rings[i][j];
                // The noise is read at the point's place and not by its index, so the coarse and
                // the fine boulder of one seed bulge in the same regions.
                var bump = Noise.Smooth(p.X * 1.6f + seed * 7, p.Z * 1.6f + p.Y * 1.9f, seed);
                rings[i][j] = p * new Vector3(.72f + .5f * bump, .75f + .5f * bump, .72f + .5f * bump);
            }
        }
        mesh.Loft(rings, (i, j) => Mix(colours[0], colours[1], .2f * i + Noise.Hash(i, j, seed) * .3f), smooth: false);

        // Half facets, half soft: stone that was worn by water.
        mesh.Smooth(
            0,
            (v, facet) =>
            {
                var colour = v.Colour.Rgb;
                // The sun stands above the moss, and would bleach it if it were as bright as the stone.
                if (facet.Y > .72f && v.Position.Y > .25f)
                    colour = Mix(colour, colours[2], .6f) * .7f;
                // The ramp's edges run downwards: stone below .02 loses 45 % of its brightness,
                // stone above .16 nothing.
                colour *= 1 - .45f * Maths.SmoothRamp(.16f, .02f, v.Position.Y);
                // `With` normalizes the blend, so .45 and .65 set only a ratio and need not add up
                // to 1.
                return v.With(v.Normal * .45f + facet * .65f, colour: colour, open: .7f + .3f * Maths.SmoothRamp(-.1f, .4f, v.Position.Y));
            }
        );
        return mesh;
    }

    /// <summary>A fallen trunk from a to b, mossy on top, with a few stubs of branches.</summary>
    public static void Log(MeshBuilder mesh, Vector3 a, Vector3 b, float radius)
    {
        const int rings = 14,
            sides = 14;
        var from = mesh.Mark;
        // a and b must differ, since a zero vector normalizes to NaN and would spoil every ring.
        var turn = MeshBuilder.FromTo(Vector3.UnitY, Vector3.Normalize(b - a));
        var loft = new Vector3[rings][];
        for (var i = 0; i < rings; i++)
        {
            var t = i / (rings - 1f);
            // The trunk arches by .12 near its middle and comes back to about .02 above b.
            var center = Vector3.Lerp(a, b, t) + Up(.12f * MathF.Sin(t * 3));
            var r = radius * (1 - .4f * t);
            loft[i] = MeshBuilder.Ring(center, r, r, sides, 2, turn);
            // Even sides stand out as ridges (1.09) and odd ones sink as grooves (.93), each give
            // or take .04. `sides` has to stay even, or two ridges would meet where the ring
            // closes.
            for (var j = 0; j < sides; j++)
                loft[i][j] = center + (loft[i][j] - center) * (1 + (j % 2 == 0 ? .09f : -.07f) + .08f * (Noise.Hash(i, j, 4) - .5f));
        }
        mesh.Loft(
            loft,
            (i, j) => i == rings - 1 ? Hex("#C9A66E") : Hex(j % 2 == 0 ? "#8E7258" : "#54443A") * (.88f + .24f * Noise.Hash(i, j, 2))
        );
        foreach (var (t, lean) in (ReadOnlySpan<(float, float)>)[(.35f, .5f), (.7f, -.4f)])
        {
            var foot = Vector3.Lerp(a, b, t);
            mesh.Tube(
                [foot, foot + new Vector3(lean * .5f, radius * 1.3f, .2f), foot + new Vector3(lean * 1.5f, radius * 2.1f, .3f)],
                [radius * .30f, radius * .20f, radius * .06f],
                6,
                _ => Hex("#7A5E3C")
            );
        }
        // This runs after the stubs so that they can grow moss too, and starts at `from` to spare
        // whatever the mesh held before.
        mesh.Change(
            from,
            v =>
                v.Normal.Y > .5f
                    ? v.With(
                        colour: Mix(
                            v.Colour.Rgb,
                            Hex("#84A050"),
                            .62f * Maths.SmoothRamp(.38f, .62f, Noise.Smooth(v.Position.X * 1.7f, v.Position.Z * 1.7f, 3))
                        )
                    )
                    : v
        );
    }
}
