/*
 * Builds the meshes of palms, mangroves, cypresses and cypress knees from tubes, lofts, leaf heaps
 * and single triangles, with a seed deciding the shape. Each public method makes its own Random
 * and MeshBuilder and returns the mesh, so nothing is kept between calls. Frond and Moss draw from
 * the caller's Random and add to the caller's mesh, so one draw more or less shifts what comes
 * after it. Fronds, sprays and moss take two steps: triangles are added after a mark, then Change
 * sets normals and sway from that mark on. The near flag picks the finer or the coarser build.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Trees of warm coasts and swamps. One unit high.</summary>
static class WarmTrees
{
    /// <summary>
    /// The lean is drawn before anything depends on near, so the near and the far palm of one seed
    /// lean alike. The crowns differ, since the number of fronds sets the angles between them.
    /// </summary>
    public static MeshBuilder Palm(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        var (leanX, leanZ) = (random.Between(.06f, .20f), random.Between(-.08f, .08f));
        var rings = near ? 9 : 3;
        var (trunk, radii) = (new Vector3[rings], new float[rings]);
        for (var i = 0; i < rings; i++)
        {
            trunk[i] = Trunk(i / (rings - 1f)) - Up(i == 0 ? .05f : 0);
            // Tapers from .030 to .018, while even rings swell by 1.12 and odd ones shrink to .95,
            // which notches the trunk. The foot gets .012 more: .030 * 1.12 + .012 = .0456.
            radii[i] = (.030f - .012f * i / (rings - 1f)) * (i % 2 == 0 ? 1.12f : .95f) + (i == 0 ? .012f : 0);
        }
        mesh.Tube(trunk, radii, near ? 7 : 4, i => Hex(i % 2 == 0 ? "#A78662" : "#C4A67C"), caps: false);

        var top = Trunk(1);
        var fronds = near ? 13 : 7;
        for (var f = 0; f < fronds; f++)
            Frond(
                mesh,
                random,
                top,
                f * MathF.Tau / fronds + random.Between(-.15f, .15f),
                (f % 3) switch
                {
                    0 => .75f,
                    1 => .35f,
                    _ => .02f,
                },
                near
            );
        for (var i = 0; near && i < 4; i++)
            mesh.Ball(top + Around(i * 1.6f) * .03f - Up(.03f), new Vector3(.02f, .024f, .02f), 6, 4, _ => Hex("#8A5A30"));
        return mesh;

        Vector3 Trunk(float t) => new(leanX * t * t, t * .86f, leanZ * t * t);
    }

    static void Frond(MeshBuilder mesh, Random random, Vector3 top, float angle, float rise, bool near)
    {
        var length = random.Between(.34f, .42f);
        var way = Around(angle);
        var side = new Vector3(-way.Z, 0, way.X);
        var parts = near ? 8 : 3;
        Vector3 dark = Hex("#1F5A3C"),
            bright = Mix(Hex("#5C9A48"), Hex("#B4BC58"), random.Between(0, .6f));
        // Read before the frond's first triangle is added; read any later, Change would miss some
        // of them.
        var from = mesh.Mark;
        for (var k = 0; k < parts; k++)
        {
            var (t0, t1) = (k / (float)parts, (k + 1f) / parts);
            // The sine stays above 0 at both ends, so neither root nor tip closes to a point: with
            // 8 parts the first reaches .053 to each side, the middle about .105 and the last
            // .042.
            var width = .105f * MathF.Sin(MathF.PI * (.12f + .80f * (t0 + t1) / 2));
            var (a, b) = (Rib(t0), Rib(t1));
            var hang = Up(-.045f - .04f * t1);
            foreach (var edge in (ReadOnlySpan<int>)[-1, 1])
            {
                // The leaflet points forward, .55 of a part beyond b, and so overlaps the part
                // that follows. It hangs lower the farther out it sits.
                var tip = b + (b - a) * .55f + side * (width * edge) + hang;
                mesh.Triangle(a, b, tip, Mix(dark, bright, t0), Mix(dark, bright, t1), bright * 1.08f);
                // With only 3 parts the leaflets leave wide gaps beside the rib; this second
                // triangle fills them.
                if (!near)
                    mesh.Triangle(a, tip, a + side * (width * edge * .8f) + hang * .8f, Mix(dark, bright, t0), bright, bright);
            }
        }
        mesh.Change(
            from,
            v =>
            {
                var out_ = Vector3.Distance(v.Position, top);
                // The two sides of the rib are wound in opposite ways, so one of them faces down;
                // turning its normals up lights both alike. Sway grows with the distance from the
                // crown, and open goes from .6 to 1 at .2 out.
                return v.With(
                    new Vector3(way.X * .5f, .75f, way.Z * .5f) + (v.Normal.Y < 0 ? -v.Normal : v.Normal) * .35f,
                    .05f + .10f * out_,
                    .35f,
                    open: .6f + .4f * Math.Clamp(out_ * 5, 0, 1)
                );
            }
        );

        // The lift grows with t, the fall with t squared, and a low rise falls harder. At t = 1 a
        // rise of .75 ends .08 lengths above the crown, .35 ends .47 below it and .02 ends .92
        // below.
        Vector3 Rib(float t) =>
            top + way * (length * (t - .12f * t * t)) + Up(length * (rise * t - 1.05f * t * t * (.55f + .35f * (1 - rise))));
    }

    /// <summary>A mangrove: a thick crown on roots like stilts.</summary>
    public static MeshBuilder Mangrove(int seed, bool near)
    {
        var random = new Random(seed * 17);
        var mesh = new MeshBuilder();
        Vector3 bark = Hex("#7A6450");
        var roots = near ? 11 : 5;
        for (var i = 0; i < roots; i++)
        {
            var way = Around(i * MathF.Tau / roots + random.Between(-.3f, .3f));
            // A root starts .30 below the ground, passes .20 from the axis at a height of .10 and
            // ends close to the axis at .30. Only its lowest end is darkened.
            mesh.Tube(
                [way * random.Between(.24f, .38f) - Up(.30f), way * .20f + Up(.10f), way * .03f + Up(.30f)],
                [.014f, .016f, .020f],
                near ? 5 : 3,
                k => k == 0 ? bark * .55f : bark,
                caps: false
            );
        }
        var heaps = near ? 15 : 5;
        for (var i = 0; i < heaps; i++)
        {
            var up = (i + .5f) / heaps;
            // Steps of 2.4 radians, close to the golden angle, keep heaps from lining up above
            // each other. The 1.05 keeps the square root above 0; with 15 heaps the crown narrows
            // from .34 to .10. Far trees make up for having 5 heaps with 1.6 times the size.
            LeafTrees.LeafHeap(
                mesh,
                Around(i * 2.4f + seed) * (.34f * MathF.Sqrt(1.05f - up)) + Up(.36f + .40f * up),
                new Vector3(.17f, .13f, .17f) * (near ? random.Between(.85f, 1.2f) : 1.6f),
                near ? 7 : 5,
                near ? 5 : 3,
                Hex("#1E5638"),
                Hex("#86B04E"),
                seed * 9 + i,
                .7f,
                .02f
            );
        }
        return mesh;
    }

    /// <summary>A bald cypress with a fluted foot and hanging moss.</summary>
    public static MeshBuilder Cypress(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        var lean = random.Between(-.04f, .04f);
        // Must run before the branches: it ends with a Change from vertex 0, which would also take
        // the sway from anything already in the mesh.
        Trunk();
        Vector3 shade = Hex("#253F33"),
            sun = Hex("#6F8A4E");
        var branches = near ? 21 : 9;
        for (var i = 0; i < branches; i++)
        {
            var up = (i + .5f) / branches;
            var height = .40f + .55f * up;
            // Branches shorten towards the top: halfway up by .68 * .35 = .24, at the very top to
            // about a third.
            var length = random.Between(.17f, .26f) * (1 - .68f * MathF.Pow(up, 1.5f));
            var way = Around(i * 2.4f + seed);
            var side = new Vector3(-way.Z, 0, way.X);
            if (near)
                mesh.Tube([Middle(height - .02f), Branch(.5f), Branch(1)], [.010f, .006f, .002f], 4, _ => Hex("#6F6152"), caps: false);
            var sprays = near ? 40 : 15;
            for (var k = 0; k < sprays; k++)
            {
                // Runs from .17 to 1.09 on a near tree, so the last sprays stand beyond the wooden
                // end of the branch, which is at 1.
                var t = .16f + .94f * (k + .5f) / sprays;
                var foot = Branch(t);
                // Sprays are longest about halfway along the branch; the .014 leaves them some
                // length where the sine nears 0.
                var reach = length * .46f * MathF.Sin(MathF.PI * MathF.Min(1, .12f + t * .78f)) + .014f;
                var tip =
                    foot
                    + side * ((k % 2 == 0 ? 1 : -1) * reach * random.Between(.55f, 1.25f))
                    + way * random.Between(.01f, .06f)
                    - Up(random.Between(.012f, .075f));
                // Fewer sprays are made wider: 40 * .0046 = .184 and 15 * .0125 = .188, so near
                // and far branches look about equally dense.
                var width = (near ? .0046f : .0125f) * random.Between(.8f, 1.5f);
                // As up lies between 0 and 1, the share of sun stays between .05 and 1.
                var colour = Mix(shade, sun, .25f + .50f * up + random.Between(-.2f, .25f));
                var from = mesh.Mark;
                var middle = Vector3.Lerp(foot, tip, .55f) + way * (width * 1.3f);
                mesh.Triangle(foot - way * width, foot + way * width, middle, colour, colour, colour * 1.1f);
                mesh.Triangle(foot - way * width, middle, tip, colour, colour * 1.1f, Mix(colour, sun, .6f));
                mesh.Change(from, v => v.With(new Vector3(way.X * .4f, .8f, way.Z * .4f), .02f + .03f * t, .20f));
            }
            for (var k = 0; k < (near ? 7 : 3); k++)
                Moss(
                    mesh,
                    random,
                    Branch(random.Between(.25f, 1)) + side * random.Between(-.03f, .03f),
                    random.Between(.07f, .24f),
                    near ? .0066f : .0095f,
                    near ? 3 : 1
                );

            Vector3 Branch(float t) => Middle(height) + way * (length * t) + Up(.05f * t - .035f * t * t);
        }
        return mesh;

        Vector3 Middle(float y) => new(lean * y * y, y, lean * .6f * y);

        void Trunk()
        {
            // Near rings crowd at the foot, where flare and flutes change fastest.
            float[] heights = near ? [-.06f, 0, .035f, .08f, .14f, .24f, .45f, .7f, .92f] : [-.06f, .05f, .20f, .9f];
            var sides = near ? 14 : 6;
            var rings = new Vector3[heights.Length][];
            for (var i = 0; i < rings.Length; i++)
            {
                var y = heights[i];
                // A slow taper plus a flare that dies away quickly: .078 at the ground, .020 at
                // .24, .009 at .92. Max stops the flare from growing below the ground, where the
                // buried ring would otherwise be nearly twice as thick.
                var radius = .020f * (1 - .62f * y) + .058f * MathF.Exp(-MathF.Max(y, 0) * 13);
                rings[i] = MeshBuilder.Ring(Middle(y), radius, radius, sides);
                // Even points move out and odd ones in, so sides must be even for the pattern to
                // close. The hash takes only j and seed, so a flute keeps its character from ring
                // to ring while the exponential fades it upwards.
                for (var j = 0; near && j < sides; j++)
                    rings[i][j] =
                        Middle(y)
                        + (rings[i][j] - Middle(y))
                            * (1 + (j % 2 == 0 ? .34f : -.26f) * MathF.Exp(-MathF.Max(y, 0) * 10) * (.7f + .6f * Noise.Hash(j, seed)));
            }
            mesh.Loft(
                rings,
                (i, j) => Mix(Hex("#4A3F35"), Hex("#A08D76"), .15f + heights[i] * 1.5f + (j % 2 == 0 ? .2f : -.1f)),
                caps: false
            );
            mesh.Change(0, v => v.With(bend: 0, thin: .4f));
        }
    }

    static void Moss(MeshBuilder mesh, Random random, Vector3 from, float length, float width, int parts)
    {
        // Half a turn covers every heading, since the strip reaches equally to both sides of its
        // middle.
        var angle = random.Between(0, 3.1f);
        var side = Around(angle);
        Vector3 low = Hex("#4F5E52"),
            high = Hex("#7F8D74");
        var mark = mesh.Mark;
        for (var k = 0; k < parts; k++)
        {
            var (t0, t1) = (k / (float)parts, (k + 1f) / parts);
            var upper = width * (1 - t0 * .75f);
            // A piece ends at .55 or 1.1 of the tapered width at which the next one starts, which
            // makes the edge ragged. The last piece ends almost in a point, and a strand of one
            // part is a plain wedge.
            var lower = k == parts - 1 ? .001f : width * (1 - t1 * .75f) * (k % 2 == 0 ? .55f : 1.1f);
            var drift = new Vector3(MathF.Sin(t0 * 5 + angle) * .006f, 0, 0);
            mesh.Quad(
                from - side * upper - Up(length * t0),
                from + side * upper - Up(length * t0),
                from + side * lower - Up(length * t1) + drift,
                from - side * lower - Up(length * t1) + drift,
                Mix(high, low, t0),
                Mix(high, low, t0),
                Mix(high, low, t1),
                Mix(high, low, t1)
            );
        }
        // Sway grows with the drop below the branch: the end of a strand .24 long gets .03 + .35 *
        // .24 = .114.
        mesh.Change(
            mark,
            v => v.With(new Vector3(v.Normal.X * .3f, .6f, v.Normal.Z * .3f + .3f), .03f + .35f * MathF.Max(0, from.Y - v.Position.Y), .13f)
        );
    }

    /// <summary>The knees that cypress roots push out of the water.</summary>
    public static MeshBuilder Knees(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        // A knee takes three draws whether near or not, so the far mesh shows the first three
        // knees of the near one, at the same spots and sizes.
        for (var i = 0; i < (near ? 7 : 3); i++)
        {
            var foot = Around(i * 2.4f) * random.Between(.25f, .75f);
            var (height, width) = (random.Between(.18f, .55f), random.Between(.05f, .09f));
            mesh.Tube(
                [foot - Up(.3f), foot + Up(height * .35f), foot + new Vector3(.02f, height * .8f, 0), foot + new Vector3(.02f, height, 0)],
                [width * 1.5f, width, width * .62f, width * .25f],
                near ? 7 : 4,
                k => Hex(k < 2 ? "#54463A" : "#A18A70")
            );
        }
        return mesh;
    }
}
