/*
 * Builds small land plants as meshes, mostly from single triangles, with fewer and often larger
 * pieces when `near` is false. Lupins and daisies share `Flowers`, which grows the stalks and
 * calls back for each blossom; vines and sage start from `LeafTrees.LeafHeap`. Randomness comes
 * from the seed, so a plant is repeatable only while the order of the random draws stays the same.
 * Except for the vine, each plant finally gets normals and a bend through `With`, replacing those
 * of the bare triangles.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Grass, flowers and bushes on land.</summary>
static class SmallPlants
{
    public static MeshBuilder Grass(int seed, Vector3 root, Vector3 tip)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        for (var i = 0; i < 12; i++)
        {
            // `way` both places the blade and tilts it, so the tuft splays outwards from its
            // middle.
            var way = Around(random.Between(0, MathF.Tau));
            var foot = way * random.Between(0, .4f) - Up(.03f);
            // Half a turn is enough, because a blade's foot reaches equally to both sides.
            var side = Around(random.Between(0, 3.1f)) * .03f;
            mesh.Triangle(
                foot - side,
                foot + side,
                foot + way * random.Between(.05f, .25f) + Up(random.Between(.25f, .6f)),
                root,
                root,
                Mix(tip, Hex("#D9C56A"), random.Between(0, 1))
            );
        }
        // The upward normal lights the blades alike, whichever way their flat sides face. Bend
        // grows with height: a tip at .5 gets .06, and roots below the ground are held at 0.
        mesh.Change(0, v => v.With(Vector3.UnitY, MathF.Max(v.Position.Y, 0) * .12f, .8f));
        return mesh;
    }

    /// <summary>A vine on its wires, two metres of a row that runs along x.</summary>
    public static MeshBuilder Vine(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        if (near)
            mesh.Tube([Up(-.2f), new Vector3(.03f, .5f, 0), Up(.9f)], [.05f, .04f, .03f], 5, _ => Hex("#6E5238"));
        for (var i = 0; i < (near ? 5 : 2); i++)
        {
            // Near heaps stand at -.9, -.45, 0, .45 and .9; the two far ones at -.5 and .5 are
            // wider to fill the same row.
            var x = near ? -.9f + .45f * i : -.5f + i;
            // Five seeds are set aside for each vine: seed 1 uses 5 to 9 and seed 2 starts at 10,
            // so neighbours share no heap.
            LeafTrees.LeafHeap(
                mesh,
                new Vector3(x, .95f + .12f * random.NextSingle(), 0),
                new Vector3(near ? .36f : .62f, .50f, .26f),
                near ? 7 : 5,
                near ? 5 : 3,
                Hex("#4E7430"),
                Hex("#B4C456"),
                seed * 5 + i,
                .5f,
                .01f
            );
        }
        return mesh;
    }

    /// <summary>
    /// A dark heap fills the core, and loose leaves stick out of it. Each leaf makes the same four
    /// draws near or far, so the 18 far leaves point the same ways as the first 18 near ones.
    /// </summary>
    public static MeshBuilder Sage(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        Vector3 shade = Hex("#56694F"),
            sun = Hex("#A3B088");
        LeafTrees.LeafHeap(mesh, Up(.14f), new Vector3(.28f, .16f, .28f), near ? 7 : 5, near ? 4 : 3, shade * .75f, shade, seed, .8f, .02f);
        for (var i = 0; i < (near ? 60 : 18); i++)
        {
            var rise = random.Between(.1f, 1.35f);
            // Steps of 2.4 radians, close to the golden angle, keep the leaves from lining up in
            // rows. The cosine and sine of `rise` keep `way` at length 1.
            var way = Around(i * 2.4f) * MathF.Cos(rise) + Up(MathF.Sin(rise));
            var foot = Up(.12f) + way * .22f;
            // The skewed vector only serves to find a direction across the leaf. An upright one
            // would nearly coincide with the steepest leaves, whose rise reaches 1.35 radians.
            var side = Vector3.Normalize(Vector3.Cross(way, new Vector3(.3f, .2f, 1))) * (near ? .034f : .075f);
            var colour = Mix(shade, sun, random.Between(0, .5f)) * .8f;
            var from = mesh.Mark;
            // Every seventh leaf may turn up to 90 % towards yellow, the others at most 30 %.
            mesh.Triangle(
                foot - side,
                foot + side,
                foot + way * random.Between(.20f, .36f),
                colour,
                colour,
                Mix(sun, Hex("#D9CF86"), random.Between(0, i % 7 == 0 ? .9f : .3f))
            );
            // Changed leaf by leaf, since each normal follows its own `way`; the heap beneath
            // keeps what `LeafHeap` gave it.
            mesh.Change(from, v => v.With(way + Vector3.UnitY, .04f, .3f));
        }
        return mesh;
    }

    /// <summary>Tall candles of blossoms.</summary>
    public static MeshBuilder Lupins(int seed, Vector3 low, Vector3 high, bool near) =>
        Flowers(
            seed,
            near,
            .36f,
            .62f,
            (mesh, foot, top, _) =>
            {
                var tiers = near ? 7 : 2;
                for (var k = 0; k < tiers; k++)
                {
                    var up = k / (float)tiers;
                    var radius = (near ? .046f : .055f) * (1 - .75f * up);
                    // The blossoms begin at 48 % of the stalk. The last near tier has `up` = 6/7
                    // and lands at about 1.01, just covering the tip.
                    var center = foot + (top - foot) * (.48f + .62f * up);
                    for (var q = 0; q < (near ? 4 : 2); q++)
                    {
                        // Each tier is turned by .8 radians, about half the gap between four near
                        // blossoms, so that they fill the gaps of the tier below.
                        var way = Around(q * MathF.Tau / (near ? 4 : 2) + k * .8f);
                        var side = new Vector3(-way.Z, 0, way.X) * (radius * .75f);
                        mesh.Triangle(
                            center,
                            center + way * radius + side + Up(.022f),
                            center + way * radius - side + Up(.022f),
                            low,
                            Mix(low, high, up),
                            high
                        );
                        // The second triangle stands upright across `way`, giving the candle body
                        // where the first one is seen edge-on.
                        mesh.Triangle(
                            center - Up(.03f),
                            center + side * 1.1f + Up(.03f),
                            center - side * 1.1f + Up(.03f),
                            low * .9f,
                            Mix(low, high, up),
                            low
                        );
                    }
                }
            }
        );

    /// <summary>Open blossoms: daisies, arnica, pinks.</summary>
    public static MeshBuilder Daisies(int seed, Vector3 inner, Vector3 outer, bool near) =>
        Flowers(
            seed,
            near,
            .20f,
            .40f,
            (mesh, _, top, random) =>
            {
                var petals = near ? 7 : 4;
                var radius = random.Between(.026f, .040f);
                // The blossom always leans towards -z, by a varying amount. Its y part is never
                // zero, so the cross product below cannot vanish.
                var up = Vector3.Normalize(new Vector3(random.Between(-.3f, .3f), 1, -random.Between(.1f, .9f)));
                var x = Vector3.Normalize(Vector3.Cross(up, new Vector3(1, 0, .2f)));
                // `up` and `x` are perpendicular and of length 1, so `y` needs no normalizing.
                var y = Vector3.Cross(up, x);
                for (var q = 0; q < petals; q++)
                {
                    var (sin, cos) = MathF.SinCos(q * MathF.Tau / petals);
                    var way = x * cos + y * sin;
                    var side = Vector3.Cross(up, way) * (radius * .42f);
                    mesh.Triangle(
                        top,
                        top + way * radius + side + up * .012f,
                        top + way * radius - side + up * .012f,
                        inner * .92f,
                        outer,
                        inner
                    );
                }
                // Three flat-sided pieces form a low cone over the petals' inner ends. Three steps
                // of 2.1 radians make 6.3, slightly over a full turn, so no gap is left.
                for (var q = 0; q < 3; q++)
                    mesh.Triangle(top + up * .012f + Spoke(q), top + up * .012f + Spoke(q + 1), top + up * .022f, Hex("#F2B632"));

                Vector3 Spoke(int q) => (x * MathF.Cos(q * 2.1f) + y * MathF.Sin(q * 2.1f)) * .016f;
            }
        );

    /// <summary>
    /// `blossom` receives the mesh, the foot, the top and the shared random source. Whatever it
    /// draws shifts all later flowers, and near leaves draw too, so near and far plants differ
    /// after the first stalk.
    /// </summary>
    static MeshBuilder Flowers(int seed, bool near, float lowest, float highest, Action<MeshBuilder, Vector3, Vector3, Random> blossom)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        for (var i = 0; i < (near ? 11 : 6); i++)
        {
            // The square root spreads the feet evenly over a disc of radius .40; without it they
            // would crowd in the middle.
            var foot = Around(i * 2.4f) * (.40f * MathF.Sqrt(random.NextSingle())) - Up(.03f);
            var top = foot + new Vector3(random.Between(-.05f, .05f), random.Between(lowest, highest), random.Between(-.05f, .05f));
            var stalk = new Vector3(.009f, 0, .004f);
            var from = mesh.Mark;
            mesh.Triangle(foot - stalk, foot + stalk, top, Hex("#4F7A38"), Hex("#4F7A38"), Hex("#7FA04A"));
            for (var leaf = 0; near && leaf < 3; leaf++)
            {
                var way = (Around(random.Between(0, MathF.Tau)) + Up(.7f)) * random.Between(.10f, .17f);
                var side = new Vector3(-way.Z, 0, way.X) * .2f;
                mesh.Triangle(foot - side, foot + side, foot + way, Hex("#4C7A3A"), Hex("#4C7A3A"), Hex("#9DBB5A"));
            }
            blossom(mesh, foot, top, random);
            // This has to follow `blossom`, so that petals bend by the same rule as their stalk
            // and do not come loose in the wind.
            mesh.Change(from, v => v.With(new Vector3(0, 1, -.25f), .10f * MathF.Max(v.Position.Y, 0), .9f));
        }
        return mesh;
    }
}
