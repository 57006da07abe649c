/*
 * Builds trees around a trunk at the origin, each in a new mesh that goes to the caller. A tree
 * method lays tubes for wood, then sets heaps of leaves around the axis in angle steps of 2.4;
 * `near` chooses between many small heaps and a few large ones. A heap is a ball whose corners are
 * then pushed about and recoloured, by a local function in `Birch` and by `LeafHeap` for the other
 * two. Sizes drawn from `Random` depend on the order of the draws, so a draw added early changes
 * the heaps after it.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Trees with heaped leaves. One unit high.</summary>
static class LeafTrees
{
    public static MeshBuilder Birch(int seed, Vector3 shade, Vector3 sun, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        mesh.Tube(
            [Up(-.03f), new Vector3(.01f, .3f, 0), new Vector3(.03f, .62f, .01f)],
            [.018f, .014f, .008f],
            5,
            i => Hex(i == 0 ? "#8F8676" : "#E9E2D0"),
            caps: false
        );
        // The far tree ends here with two fixed heaps and uses no random numbers.
        if (!near)
        {
            Heap(new Vector3(-.02f, .56f, 0), .20f, 7, 5);
            Heap(new Vector3(.05f, .70f, .03f), .17f, 6, 4);
            return mesh;
        }
        Heap(Up(.62f), .20f, 9, 7);
        for (var i = 0; i < 13; i++)
        {
            // Heights are spread evenly over a ball: `i` = 0 gives .92, 6 gives 0 and 12 gives
            // -.92. The root below is the ball's half width at that height, so the heaps lie on a
            // closed crown, widest at .62.
            var y = 1 - 2 * (i + .5f) / 13;
            Heap(Around(i * 2.4f) * (MathF.Sqrt(1 - y * y) * .165f) + Up(.62f + y * .235f), random.Between(.075f, .105f), 6, 4);
        }
        return mesh;

        void Heap(Vector3 center, float radius, int sides, int levels)
        {
            // The mark limits the change below to this ball; without it the trunk and earlier
            // heaps would be displaced and recoloured too.
            var from = mesh.Mark;
            mesh.Ball(center, new Vector3(radius, radius * .86f, radius), sides, levels, _ => Vector3.One);
            mesh.Change(
                from,
                v =>
                {
                    var lump = Noise.Smooth(v.Position.X * 17 + seed, v.Position.Z * 17 + v.Position.Y * 23, 7);
                    // `lump` lies in 0 to 1, so with a radius of .2 a corner moves between .045
                    // inwards and .055 outwards.
                    var at = v.Position + v.Normal * ((lump - .45f) * radius * .5f);
                    var out_ = new Vector2(at.X, at.Z).Length();
                    // Mixing in the direction from a point at height .55 lets the heaps take light
                    // as one round crown. The last value is lowest, .55, close to the axis and
                    // below height .6, and reaches 1 at .2 from there.
                    return (v with { Position = at }).With(
                        v.Normal * .6f + Vector3.Normalize(at - Up(.55f)) * .7f,
                        .035f * at.Y,
                        .8f,
                        Mix(shade, sun, Maths.SmoothRamp(.34f, .92f, at.Y) * .95f + .25f * (lump - .4f) + .1f),
                        .55f + .45f * Maths.SmoothRamp(0, .2f, out_ + MathF.Max(0, at.Y - .6f))
                    );
                }
            );
        }
    }

    /// <summary>A wide old tree: oak, maple or mangrove, as its colours say.</summary>
    public static MeshBuilder Oak(int seed, Vector3 shade, Vector3 sun, bool near)
    {
        var random = new Random(seed * 31);
        var mesh = new MeshBuilder();
        Vector3 bark = Hex("#6B5140"),
            paleBark = Hex("#8C6F58");
        mesh.Tube(
            [Up(-.04f), new Vector3(.02f, .18f, 0), new Vector3(-.01f, .40f, .02f)],
            [.055f, .036f, .024f],
            near ? 7 : 4,
            i => i == 1 ? paleBark : bark,
            caps: false
        );
        if (near)
            for (var i = 0; i < 4; i++)
                mesh.Tube(
                    [Up(.24f + .03f * i), Around(i * 1.7f + seed) * .16f + Up(.42f), Around(i * 1.7f + seed) * .25f + Up(.56f)],
                    [.022f, .015f, .006f],
                    4,
                    _ => bark,
                    caps: false
                );
        var heaps = near ? 19 : 5;
        for (var i = 0; i < heaps; i++)
        {
            var up = (i + .5f) / heaps;
            // The root falls only to about .45 at the top, so the crown ends broad, not in a
            // point. Every third heap is drawn in to .45 of the distance to fill the middle.
            var out_ = .30f * MathF.Sqrt(1 - up * up * .8f) * (i % 3 == 0 ? .45f : 1);
            // Five far heaps are scaled by 1.75 to cover what 19 do near by. The random size is
            // drawn only for the near tree.
            LeafHeap(
                mesh,
                Around(i * 2.4f + seed) * out_ + Up(.44f + .42f * up),
                new Vector3(.15f, .115f, .15f) * (near ? random.Between(.85f, 1.15f) : 1.75f) * (1 - .2f * up),
                near ? 7 : 6,
                near ? 5 : 4,
                shade,
                sun,
                seed * 7 + i,
                .8f,
                .025f
            );
        }
        return mesh;
    }

    /// <summary>A low tree of dry country.</summary>
    public static MeshBuilder Juniper(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        Vector3 shade = Hex("#2C4A33"),
            sun = Hex("#7F9B57"),
            tips = Hex("#B9C56A");
        if (near)
        {
            mesh.Tube(
                [Up(-.05f), new Vector3(.05f, .16f, .02f), new Vector3(-.02f, .32f, .03f), new Vector3(.06f, .5f, 0)],
                [.06f, .045f, .036f, .02f],
                6,
                i => Hex(i % 2 == 0 ? "#8A6A50" : "#A5856A"),
                caps: false
            );
            mesh.Tube(
                [new Vector3(.03f, .14f, 0), new Vector3(.18f, .30f, .05f), new Vector3(.25f, .42f, .06f)],
                [.03f, .022f, .012f],
                5,
                _ => Hex("#8A6A50"),
                caps: false
            );
        }
        var heaps = near ? 20 : 5;
        for (var i = 0; i < heaps; i++)
        {
            // The cast matters: whole-number division would give 0 for each heap. Near, this runs
            // from 0 to .95, so `out_` narrows from .34 to about .13 before the inner heaps are
            // drawn in.
            var up = i / (float)heaps;
            var out_ = (.34f - .22f * up) * (i % 3 == 0 ? .55f : 1);
            var center = Around(i * 2.4f + seed) * (out_ * .8f) + Up(.34f + up * .50f);
            LeafHeap(
                mesh,
                center,
                new Vector3(random.Between(.13f, .19f), random.Between(.08f, .13f), random.Between(.13f, .19f))
                    * (near ? .80f : 1.5f)
                    * (1 - .3f * up),
                near ? 8 : 6,
                near ? 6 : 4,
                shade,
                sun,
                seed * 7 + i,
                .95f,
                .03f
            );
            // `near` stands in the condition, so a far tree gets no tufts, while a near one gets
            // 16 on each of its 20 heaps.
            for (var k = 0; near && k < 16; k++)
            {
                // From -.5 to 1.3 radians, so tufts point from somewhat below level to steeply up,
                // and few hang under the heap.
                var rise = random.Between(-.5f, 1.3f);
                var way = Around(k * 2.4f + i) * MathF.Cos(rise) + Up(MathF.Sin(rise));
                // The foot uses fixed radii in the middle of the heap's random range, not the
                // heap's own, so tufts sit more or less deep in the leaves.
                var foot = center + way * new Vector3(.13f, .085f, .13f) * (1 - .3f * up);
                var side = Vector3.Normalize(Vector3.Cross(way, new Vector3(.3f, .9f, .2f))) * .018f;
                var from = mesh.Mark;
                var colour = Mix(shade, sun, .5f + .4f * way.Y);
                mesh.Triangle(
                    foot - side,
                    foot + side,
                    foot + way * random.Between(.035f, .065f) + Up(.015f),
                    colour,
                    colour,
                    Mix(sun, tips, .5f)
                );
                // Replaces the flat triangle's own normal, so that a tuft is lit like the leaves
                // around it.
                mesh.Change(from, v => v.With(way + Up(.5f), .02f, .4f));
            }
        }
        return mesh;
    }

    /// <summary>A lumpy mass of leaves, darker below.</summary>
    public static void LeafHeap(
        MeshBuilder mesh,
        Vector3 center,
        Vector3 radii,
        int sides,
        int levels,
        Vector3 shade,
        Vector3 sun,
        int seed,
        float lumps,
        float bend
    )
    {
        var from = mesh.Mark;
        mesh.Ball(center, radii, sides, levels, _ => Vector3.One);
        mesh.Change(
            from,
            v =>
            {
                var lump = Noise.Smooth(v.Position.X * 15 + seed * 3, v.Position.Z * 15 + v.Position.Y * 21, seed);
                // Dividing by the radii makes this a unit direction on the ball, whatever its
                // proportions. No radius may be 0.
                var outwards = (v.Position - center) / radii;
                // With `lump` at .45 the top gives 1.05, clamped to 1, the middle .5 and the
                // underside -.05, clamped to 0.
                var light = Math.Clamp(.5f + .55f * outwards.Y + .5f * (lump - .45f), 0, 1);
                // The push is bounded by the smaller of width and 1.6 times height, so flat heaps
                // are not torn open. The bend grows with height and is held at 0 below the ground.
                return (v with { Position = v.Position + v.Normal * ((lump - .45f) * lumps * MathF.Min(radii.X, radii.Y * 1.6f)) }).With(
                    v.Normal * .7f + outwards * .5f + Up(.15f),
                    bend * MathF.Max(v.Position.Y, 0),
                    .7f,
                    Mix(shade, sun, light),
                    .55f + .45f * light
                );
            }
        );
    }
}
