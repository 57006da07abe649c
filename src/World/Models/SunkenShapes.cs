/*
 * Builds underwater landmarks, each in a new MeshBuilder that the caller receives, standing on a
 * bottom near y = 0. Shapes that take a seed repeat exactly for the same seed, because noise and a
 * locally seeded Random are their only sources of chance. The order of random draws is therefore
 * part of the shape: an added draw changes all that follows it. Rings gives the tapering bodies
 * their levels, and Put sets finished parts into a larger mesh. Plants get their bend and thin
 * values only after their vertices exist, over the range that starts at a Mark.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>
/// The large shapes by which a lake is known under water. In metres, for water that is `Depth` deep, so that they rise past the lure.
/// </summary>
static class SunkenShapes
{
    /// <summary>
    /// Changing this does not rescale everything: many heights are plain numbers, such as the lower
    /// bounds of random heights, the ropes of the hulk and the whole stupa.
    /// </summary>
    public const float Depth = 10;

    /// <summary>A cypress: a fluted foot, and a trunk up to the surface.</summary>
    public static MeshBuilder Trunk(int seed)
    {
        var mesh = new MeshBuilder();
        // The radius falls from 2.12 at the foot to .42 at the top. Even corners stand out and odd
        // ones draw in, by 1.3 and .84 at the foot but only 1.12 and .936 at the top. The number
        // of sides must stay even, or two ribs would meet where the ring closes.
        var rings = Rings(
            13,
            16,
            (t, j) => (.42f + 1.7f * MathF.Pow(1 - t, 2.6f)) * (1 + (j % 2 == 0 ? .3f : -.16f) * (1 - .6f * t)),
            seed
        );
        mesh.Loft(rings, (i, j) => Mix(Hex("#2E1E14"), Hex("#8A6242"), (j % 2 == 0 ? .6f : 0) + .4f * Noise.Hash(i, j, seed)));
        return mesh;
    }

    /// <summary>A drowned tree with bare branches.</summary>
    public static MeshBuilder Snag(int seed, Vector3 bark)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        // Three levels of forks with three branches each give 1 + 3 + 9 + 27 = 40 limbs, so one
        // more level would add 81. The start lies a little under the bottom to hide the open end.
        Grow(Up(-.3f), Vector3.Normalize(new(.25f, 1, 0)), 4.2f, .42f, 3);
        return mesh;

        void Grow(Vector3 from, Vector3 way, float length, float radius, int forks)
        {
            // The middle is pushed aside by .08 of the length, so no limb is quite straight. The
            // range 0 to 7 is a little more than a full turn in radians.
            var (middle, to) = (from + way * length / 2 + Around(random.Between(0, 7)) * length * .08f, from + way * length);
            mesh.Tube(
                [from, middle, to],
                [radius, radius * .8f, radius * .62f],
                forks > 1 ? 7 : 4,
                i => bark * (1.1f - .1f * forks + .05f * i),
                caps: false
            );
            // The test on forks ends the recursion. Branches 0 and 1 leave from the tip, branch 2
            // from the bent middle.
            for (var i = 0; forks > 0 && i < 3; i++)
            {
                // A step of 2.1 radians is about a third of a turn, so the three branches spread
                // to different sides before the random part is added.
                var aside = Around(i * 2.1f + random.Between(0, 1.5f)) * random.Between(.45f, 1);
                // The first branch goes on as thick as the trunk ends.
                var (bend, thick) = i == 0 ? (.5f, .62f) : (1, .5f);
                Grow(i == 2 ? middle : to, Vector3.Normalize(way + (aside + Up(.15f)) * bend), length * .6f, radius * thick, forks - 1);
            }
        }
    }

    /// <summary>Stilt roots that arch down from the surface.</summary>
    public static MeshBuilder Roots(int seed, Vector3 bark)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        for (var root = 0; root < 11; root++)
        {
            // Steps of 2.4 radians, close to the golden angle, keep successive roots from lining
            // up.
            var (way, reach, top) = (Around(root * 2.4f), random.Between(1.2f, 3.2f), random.Between(6, Depth));
            // Both angles run from 0 to about a quarter turn. A root starts on the axis at height
            // top and ends at its full reach; the cosine uses .2, so the last angle is 1.6 and the
            // end dips just below the bottom.
            var path = Enumerable.Range(0, 9).Select(i => way * reach * MathF.Sin(i * .196f) + Up(top * MathF.Cos(i * .2f)));
            mesh.Wire([.. path], random.Between(.07f, .16f), bark * random.Between(.7f, 1.2f));
        }
        // The stem starts at 5.8, below the lowest possible root top of 6, so every root springs
        // from it.
        mesh.Wire([Up(5.8f), Up(Depth)], .26f, bark);
        return mesh;
    }

    /// <summary>A tower of rock in ledges, one colour a layer.</summary>
    public static MeshBuilder Pillar(int seed, Vector3[] layers, float width)
    {
        const int ledges = 13,
            sides = 15;
        var mesh = new MeshBuilder();
        // Two rings a layer, its foot and its top: upright faces, with a step between them.
        var rings = Enumerable.Range(0, 2 * ledges).Select(i => Outline(i / 2, i % 2)).ToArray();
        mesh.Loft(
            rings,
            (i, j) => layers[i / 2 % layers.Length] * (i % 2 == 0 ? .8f : 1.12f) * (.86f + .28f * Noise.Hash(i / 2, j, seed)),
            smooth: false
        );
        return mesh;

        // Clefts run through all layers; each layer has weathered in its own way, and the upper ones stand back in terraces.
        Vector3[] Outline(int layer, int top)
        {
            // The top of a layer and the foot of the next share one seam number, and so the same
            // jitter: layer 2 with top 1 and layer 3 with top 0 both give 3.
            var seam = layer + top;
            // The first and last seams get no jitter, which fixes the foot near -.5 and the top
            // near 9.95, apart from the tilt along x.
            var height = (seam + (seam is 0 or ledges ? 0 : .8f * Noise.Hash(seam, 1, seed) - .4f)) / ledges;
            // The hash is the same for all layers of a seed and only shifts where terraces begin.
            // If it were 0, layers 0 to 3 would have 1.12, 4 to 7 .97, 8 to 10 .82, and the last
            // two .67.
            var terrace = 1.12f - .15f * MathF.Floor(layer / 3.6f + .6f * Noise.Hash(0, 2, seed));
            return
            [
                .. MeshBuilder
                    .Ring(default, 1, 1, sides)
                    .Select(
                        (way, j) =>
                            way
                                * width
                                * terrace
                                * (.66f + .36f * Noise.Hash(j, 3, seed) + .14f * Noise.Hash(layer, j / 2, seed) - .025f * top)
                            + Up(height * (Depth + .5f) - .55f + .05f * (1 - top) + .12f * way.X)
                    ),
            ];
        }
    }

    /// <summary>Boulders that lean on a great one, and small ones at their foot.</summary>
    public static MeshBuilder Heap(int seed, Vector3[] colours)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        // The heap has 6 great and 7 small boulders, 13 in all, so each seed uses its own run of
        // numbers: seed 1 takes 14 to 26, seed 2 takes 27 to 39. More boulders need a larger
        // factor here, or neighbouring seeds would share rocks.
        var number = seed * 13;
        (float Out, float Up, float Wide, float High)[] great =
        [
            (0, 0, 3, 5.4f),
            (2.4f, 0, 2.3f, 4),
            (2.8f, 0, 2, 2.8f),
            (.5f, 2.8f, 2, 3.1f),
            (2.3f, 2, 1.4f, 2.1f),
            (.7f, 4.4f, 1.1f, 1.6f),
        ];
        // Only the whole part of Out chooses the direction: 2.3, 2.4 and 2.8 all turn by 4.6 from
        // the seed, while .5 and .7 do not turn. The upper boulders thus lie over the lower ones.
        foreach (var (far, up, wide, high) in great)
            Boulder(Around(seed + MathF.Floor(far) * 2.3f) * far + Up(up), wide, high * random.Between(.9f, 1.1f));
        for (var i = 0; i < 7; i++)
            Boulder(
                Around(i * .9f + random.Between(-.2f, .2f)) * random.Between(2.9f, 4.1f),
                random.Between(.7f, 1.6f),
                random.Between(.8f, 2.2f)
            );
        return mesh;

        // The number goes up before each build and also sets the turn, so boulders must be added
        // in a fixed order to look the same.
        void Boulder(Vector3 at, float wide, float high) =>
            Put(mesh, Rocks.Build(++number, colours, near: true), new(wide, high, wide), at, number * 2);
    }

    /// <summary>A head of rock, grown over with corals.</summary>
    public static MeshBuilder Reef(int seed)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        // The pillar is squashed to .58 of its height, so its top comes to about 5.8. The factor
        // 5.7 for the corals below depends on this.
        Put(mesh, Pillar(seed, [Hex("#B0787A"), Hex("#D8A878"), Hex("#A08088")], 1.9f), new(1, .58f, 1), default, 0);
        for (var i = 0; i < 13; i++)
        {
            // The first three corals crown the top and draw no random height. The others sit on
            // the flank, farther out the lower they are: 1.56 from the axis at .3, and 1.04 at
            // .95.
            var up = i < 3 ? 1 : random.Between(.3f, .95f);
            var at = Around(i * 2.4f) * (i < 3 ? .6f : 1.8f - .8f * up) + Up(up * 5.7f);
            Put(mesh, Corals.Build(i % 3 + 1, near: i < 5), new(random.Between(.8f, 1.3f)), at, i);
        }
        return mesh;
    }

    /// <summary>What is left of a pier: two rows of posts, with weed on them, and their braces.</summary>
    public static MeshBuilder Pilings(int seed)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        for (var i = -1; i <= 1; i++)
        {
            foreach (var z in (float[])[-.9f, .9f])
            {
                // No post is shorter than 7.2, which keeps the braces at 5.6 and the long beam at
                // 6.8 below the post tops.
                var (foot, height) = (new Vector3(i * 2.2f, 0, z), random.Between(7.2f, Depth));
                mesh.Tube(
                    [foot, foot + Up(height * .5f), foot + Up(height)],
                    [.24f, .22f, .2f],
                    8,
                    k => Hex(k == 0 ? "#3A5A30" : "#8A6A44")
                );
            }
            mesh.Box(new(i * 2.2f, 5.6f, 0), new(.12f, .3f, 3), Hex("#A08050"), Maths.Euler(32, 0, 0));
        }
        mesh.Box(new(0, 6.8f, 1.1f), new(5.4f, .34f, .12f), Hex("#A08050"), Maths.Euler(0, 0, 4));
        return mesh;
    }

    /// <summary>The legs of an oil rig, braced crosswise.</summary>
    public static MeshBuilder RigLegs()
    {
        var mesh = new MeshBuilder();
        for (var leg = 0; leg < 4; leg++)
        {
            // The next leg of the last one is a full turn round, which is the first leg again, so
            // the bracing closes into a ring.
            var (foot, next) = (Around(leg * MathF.PI / 2) * 3, Around((leg + 1) * MathF.PI / 2) * 3);
            // Four storeys, at 0, 2.5, 5 and 7.5. These floats are exact; a Depth whose quarter is
            // not could round into a fifth pass.
            for (var level = 0f; level < Depth; level += Depth / 4)
            {
                var (low, high) = (Up(level), Up(level + Depth / 4));
                // The two rings at .25 and .3 make a sharp shoulder, where a yellow collar of .56
                // narrows to a leg of .42.
                mesh.Tube(
                    [foot + low, foot + low + Up(.25f), foot + low + Up(.3f), foot + high],
                    [.56f, .56f, .42f, .42f],
                    10,
                    i => Hex(i < 2 ? "#E8B030" : "#B0502C")
                );
                mesh.Wire([foot + low, next + high], .11f, Hex("#8A4428"));
                mesh.Wire([next + low, foot + high], .11f, Hex("#8A4428"));
                mesh.Wire([foot + low, next + low], .14f, Hex("#A85A30"));
            }
        }
        return mesh;
    }

    /// <summary>A ship on the bottom: planks amidships gone, ribs bare, two masts standing.</summary>
    public static MeshBuilder Hulk(Vector3 planks)
    {
        const int frames = 14,
            strakes = 7;
        var mesh = new MeshBuilder();
        foreach (var side in (int[])[-1, 1])
            for (var frame = 0; frame < frames; frame++)
            {
                // Ribs run to strake 8, one past the top of the planking. They are drawn before
                // planks are skipped, so they stay where the planks are gone.
                mesh.Wire([.. Enumerable.Range(0, strakes + 2).Select(strake => At(frame, strake, side))], .11f, planks * .6f, 4);
                for (var strake = 0; strake < strakes; strake++)
                {
                    // Only frames 4 to 8 lose planks, from a height that differs by frame and
                    // side. A hash of .5 would leave strakes 0 to 3; strakes 0 and 1 remain for
                    // any hash from 0 up.
                    if (frame is > 3 and < 9 && strake > 1 + 4 * Noise.Hash(frame, side, 2))
                        continue;
                    var (a, b) = (At(frame, strake, side), At(frame + 1, strake, side));
                    // A plank covers .94 of its strake, which leaves a thin gap below the next
                    // one.
                    var (c, d) = (At(frame + 1, strake + .94f, side), At(frame, strake + .94f, side));
                    var colour = strake == strakes - 2 ? Hex("#E0D0A8") : planks * (.7f + .5f * Noise.Hash(frame / 3, strake, 5));
                    mesh.Quad(a, b, c, d, colour);
                    // The same plank with its corners reversed, so that it also shows from inside
                    // the open hull.
                    mesh.Quad(d, c, b, a, colour);
                }
            }
        // Side 0 puts both ends on the centre line, so the bowsprit leaves from the tip of the
        // bow.
        mesh.Wire([At(frames, strakes, 0), At(frames, strakes, 0) + new Vector3(0, 1.2f, 2.6f)], .13f, planks);
        foreach (var z in (float[])[-2.4f, 2.4f])
        {
            mesh.Wire([new(0, 0, z), new(0, Depth, z)], .17f, planks * .8f);
            mesh.Wire([new(-2, 7.6f, z - .8f), new(2, 8.1f, z + .8f)], .09f, planks * .8f);
            for (var rope = -1; rope <= 1; rope++)
                mesh.Wire([new(0, 9.2f, z), new(1.9f, 4.5f, z + rope * .7f)], .025f, planks * .5f, 3);
        }
        // The list to one side comes last, so that hull, masts and ropes tilt together about the
        // keel. It also lowers the mast tops from 10 to about 9.8.
        mesh.Transform(0, Matrix4x4.CreateRotationZ(.2f));
        return mesh;

        static Vector3 At(int frame, float strake, int side)
        {
            var (along, up) = ((float)frame / frames, strake / strakes);
            // Shifting the sine by .12 leaves a blunt stern of half width 1.33, while the bow
            // closes to a point. There the sine of pi can round below zero, and Max keeps the root
            // from giving NaN.
            var beam = 2.2f * MathF.Sqrt(MathF.Max(0, MathF.Sin((.12f + .88f * along) * MathF.PI)));
            // The root of up makes the hull round out quickly above the keel. The squared term
            // raises the ends: the top strake is 4.6 high near the middle and about 6.4 at the
            // bow.
            return new(side * beam * MathF.Sqrt(up), up * (4.6f + 6 * (along - .45f) * (along - .45f)), (along - .5f) * (9.5f + 2.5f * up));
        }
    }

    /// <summary>The tower of a drowned temple: terraces, a bell and a spire.</summary>
    public static MeshBuilder Stupa()
    {
        var mesh = new MeshBuilder();
        // Each step is 1 high and centred at .5 + step, so four of them end at y = 4, where the
        // outline begins. The last is 2.95 wide, just enough for the bell's first radius of 1.45.
        for (var step = 0; step < 4; step++)
            mesh.Box(
                Up(.5f + step),
                new(4.6f - .55f * step, 1, 4.6f - .55f * step),
                Hex(step % 2 == 0 ? "#A8603E" : "#C89A6A"),
                bevel: .12f
            );
        (float Height, float Radius)[] outline =
        [
            (4, 1.45f),
            (4.3f, 1.45f),
            (4.4f, 1.2f),
            (5.4f, 1.1f),
            (6.1f, .8f),
            (6.4f, .4f),
            (6.5f, .6f),
            (6.9f, .6f),
            (7, .34f),
            (9.6f, .02f),
        ];
        mesh.Loft(
            [.. outline.Select(ring => MeshBuilder.Ring(Up(ring.Height), ring.Radius, ring.Radius, 14))],
            (i, _) => Hex(i > 5 ? "#F0C040" : "#E6DCC0")
        );
        return mesh;
    }

    /// <summary>The foot of a floe.</summary>
    public static MeshBuilder Keel(int seed)
    {
        var mesh = new MeshBuilder();
        // The root makes it widen fast from .1 at the bottom to 2.6 at the top, before the noise,
        // so it hangs like a blunt point.
        var rings = Rings(7, 7, (t, j) => (.1f + 2.5f * MathF.Sqrt(t)) * (.7f + .5f * Noise.Hash(j, (int)(t * 6), seed)), seed);
        mesh.Loft(rings, (i, j) => Mix(Hex("#48B4FF"), Hex("#A8ECFF"), i / 6f + .3f * Noise.Hash(i, j, seed)), smooth: false);
        mesh.Change(0, v => v.With(thin: 1));
        // Scaling must come before moving: the top at 10 becomes 6 and then 10 again, level with
        // the surface, and the bottom ends near 3.7. In the other order the top would stop at 8.4.
        mesh.Transform(0, Matrix4x4.CreateScale(1, .6f, 1) * Matrix4x4.CreateTranslation(Up(.4f * Depth)));
        return mesh;
    }

    /// <summary>Stems up to the light, with blades of `leaf` metres along them and a floating leaf of the radius `pad` on top.</summary>
    public static MeshBuilder Stems(int seed, int count, Vector3 dark, Vector3 bright, float leaf, float pad)
    {
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        for (var stem = 0; stem < count; stem++)
        {
            // With a pad the stem must reach the surface, so its height is fixed and no random
            // number is drawn for it.
            var (foot, height, bow) = (
                Around(stem * 2.4f) * random.Between(.3f, 1.9f),
                pad > 0 ? Depth : random.Between(6.5f, Depth),
                Around(random.Between(0, 7))
            );
            // Both bow terms are zero at t = 0, so the stem stays on its foot. Wire, leaves and
            // pad all take their places from this curve and so stay joined.
            Vector3 At(float t) => foot + Up(height * t) + bow * (.35f * MathF.Sin(t * 5) + .7f * t * t);
            mesh.Wire([.. Enumerable.Range(0, 8).Select(i => At(i / 7f))], .04f, Mix(dark, bright, random.NextSingle() * .7f), 3);
            // Starting at 3 keeps the lowest part bare, and a leaf of 0 skips the blades.
            for (var i = 3; leaf > 0 && i < 22; i++)
                Leaf(
                    At(i / 22f),
                    Around(i * 2.4f + stem),
                    leaf * random.Between(.8f, 1.2f),
                    Mix(dark, bright, i / 22f + random.Between(-.2f, .2f))
                );
            if (pad > 0)
                mesh.Ball(At(1), new Vector3(pad, .04f, pad) * random.Between(.7f, 1.1f), 12, 3, _ => bright);
        }
        // Runs after all stems are built, as it covers the whole mesh. Bend grows with height from
        // 0 at the bottom, so feet stay put while tops sway.
        mesh.Change(0, v => v.With(bend: v.Position.Y * .12f, thin: 1));
        return mesh;

        // A slim blade that rises from the stem and hangs over, with a darker rib.
        void Leaf(Vector3 from, Vector3 way, float length, Vector3 colour)
        {
            const int parts = 4;
            var start = mesh.Mark;
            // All three lines start at one point, so the first pair of quads narrows to the root
            // of the blade.
            var (left, rib, right) = (from, from, from);
            for (var part = 1; part <= parts; part++)
            {
                var u = part / (float)parts;
                // The rise is greatest near the middle, .2 of the length at u = .5, and falls back
                // to .05 at the tip.
                var next = from + way * (length * u) + Up(length * (.75f * u - .7f * u * u));
                var across = new Vector3(way.Z, 0, -way.X) * (length * .1f * MathF.Sin(MathF.PI * MathF.Min(.98f, .1f + .88f * u)));
                var (a, b, edge) = (next + across + Up(length * .03f), next - across + Up(length * .03f), colour * (.85f + .25f * u));
                mesh.Quad(left, rib, next, a, edge, colour * .7f, colour * .75f, edge);
                mesh.Quad(rib, right, b, next, colour * .7f, edge, edge, colour * .75f);
                (left, rib, right) = (a, next, b);
            }
            // Normals that face down are turned up and then drawn further upward, so both sides
            // take light from above. The mark limits this to the new blade.
            mesh.Change(start, static v => v.With((v.Normal.Y < 0 ? -v.Normal : v.Normal) + Up(.6f)));
        }
    }

    /// <summary>Ropes up to the light, with a float and a long ruffled frond at every knot. The fronds trail with the current.</summary>
    public static MeshBuilder Kelp(int seed, Vector3 dark, Vector3 bright)
    {
        const int parts = 11,
            knots = 13;
        var (mesh, random) = (new MeshBuilder(), new Random(seed));
        var current = Around(seed);
        for (var stem = 0; stem < 4; stem++)
        {
            var (foot, height, bow) = (
                Around(stem * 2.4f) * random.Between(.2f, 1.3f),
                random.Between(8, Depth),
                Around(random.Between(0, 7)) * .5f + current
            );
            Vector3 At(float t) => foot + Up(height * t) + bow * (.22f * MathF.Sin(t * 6) + .8f * t * t);
            var start = mesh.Mark;
            // The wire has points at twelfths, and knots sit at knot / 12, so every frond starts
            // exactly on a point of the rope. Change the two counts together.
            mesh.Wire([.. Enumerable.Range(0, 13).Select(i => At(i / 12f))], .03f, Mix(dark, bright, .2f), 4);
            // Must run before the fronds are added, because they set their own bend and this range
            // runs to the end of the mesh.
            mesh.Change(start, v => v.With(bend: v.Position.Y * .1f));
            for (var knot = 2; knot < knots; knot++)
            {
                var from = At(knot / (knots - 1f));
                var way = Vector3.Normalize(Around(knot * 2.4f + stem) + current * .7f);
                var colour = Mix(dark, bright, .2f + .5f * knot / knots + random.Between(-.15f, .15f));
                Frond(from, way, random.Between(1.5f, 2.3f), random.Between(.15f, .21f), random.Between(0, 7), colour);
            }
        }
        return mesh;

        void Frond(Vector3 from, Vector3 way, float length, float width, float phase, Vector3 colour)
        {
            var start = mesh.Mark;
            mesh.Ball(from + way * .06f + Up(.02f), new Vector3(.045f, .075f, .045f), 5, 2, _ => Mix(colour, bright, .5f));
            // The float takes one bend for all its vertices, that of the rope at the knot, so it
            // moves without stretching.
            mesh.Change(start, v => v.With(bend: from.Y * .1f, thin: .5f));
            // A new mark keeps the changes to the blade below from touching the float.
            start = mesh.Mark;
            var aside = new Vector3(way.Z, 0, -way.X);
            var (left, rib, right) = (from, from, from);
            for (var part = 1; part <= parts; part++)
            {
                // It is held up by its float, and hangs over towards its tip.
                var u = part / (float)parts;
                // The blade reaches .75 of its length outwards. It rises slightly at first, then
                // falls to .45 of its length below the knot.
                var next =
                    from
                    + way * (length * u * (1 - .25f * u))
                    + Up(length * (.5f * u - .95f * u * u))
                    + aside * (.1f * MathF.Sin(phase + u * 5));
                // The cap of .995 keeps the sine above zero at the tip. At exactly pi it can round
                // to a negative number, and a fractional power of that is NaN.
                var across = aside * (width * MathF.Pow(MathF.Sin(MathF.PI * MathF.Min(.995f, .06f + .94f * MathF.Pow(u, .75f))), .7f));
                // The two edges wave 2.2 radians apart, so the blade twists instead of only
                // rippling up and down.
                var (a, b) = (next + across + Ruffle(0), next - across + Ruffle(2.2f));
                var (low, high) = (colour * (.62f + .25f * u), Mix(colour, bright, .25f + .5f * u));
                mesh.Quad(left, rib, next, a, high, low, low, high);
                mesh.Quad(rib, right, b, next, low, high, high, low);
                (left, rib, right) = (a, next, b);

                Vector3 Ruffle(float shift) => (Up(1) + way * .4f) * (across.Length() * .38f * MathF.Sin(phase + shift + part * 1.9f));
            }
            // The tip swings farther than the knot.
            mesh.Change(start, static v => v.With(v.Normal.Y < 0 ? -v.Normal : v.Normal));
            mesh.Smooth(
                start,
                (v, _) =>
                {
                    // Runs from 0 at the knot, where the blade moves with the rope, towards 1 at
                    // the tip. Squared, it adds .07 halfway and .28 at a distance of one length.
                    var out_ = Vector3.Distance(v.Position, from) / length;
                    return v.With(v.Normal + Up(.5f), from.Y * .1f + .28f * out_ * out_, 1);
                }
            );
        }
    }

    /// <summary>
    /// Gives one ring a level, from y = -.5 up to Depth. The centre strays sideways by .3 * t, so
    /// the foot stays on the axis. It needs at least two levels, as one would divide zero by zero.
    /// </summary>
    static Vector3[][] Rings(int levels, int sides, Func<float, int, float> radius, int seed) =>
        [
            .. Enumerable
                .Range(0, levels)
                .Select(level =>
                {
                    var t = level / (levels - 1f);
                    var center = Up(t * (Depth + .5f) - .5f) + Around(seed + t * 3) * .3f * t;
                    return MeshBuilder.Ring(default, 1, 1, sides).Select((way, j) => center + way * radius(t, j)).ToArray();
                }),
        ];

    /// <summary>
    /// Scales along the part's own axes, then turns, then moves, so `at` is neither scaled nor
    /// turned.
    /// </summary>
    static void Put(MeshBuilder mesh, MeshBuilder part, Vector3 size, Vector3 at, float turn) =>
        mesh.Append(part, Matrix4x4.CreateScale(size) * Matrix4x4.CreateRotationY(turn) * Matrix4x4.CreateTranslation(at));
}
