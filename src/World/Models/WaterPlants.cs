/*
 * Makes the meshes of reeds, of floating pads with lilies, and of weeds that grow from the bottom,
 * one blade or pad for each turn of a loop. A turn draws its random numbers, adds faces after a
 * mark, then lets Change set the normals and, for reeds and weeds, a sway that grows with height.
 * The draws for a blade or pad do not depend on near, which picks only counts, widths and faces,
 * so both versions of a seed match in place and size. A draw made only when near is set would
 * break that match.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>What grows in the water and on it.</summary>
static class WaterPlants
{
    public static MeshBuilder Reeds(int seed, int blades, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        for (var i = 0; i < blades; i++)
        {
            var angle = random.Between(0, MathF.Tau);
            // The square root spreads the feet evenly over the disc, where a plain draw would
            // crowd them in the middle: .25 gives .5 * .42 = .21. The feet stand at a height of
            // -.25.
            var foot = Around(angle) * (MathF.Sqrt(random.NextSingle()) * .42f) - Up(.25f);
            var height = random.Between(.9f, 1.75f);
            // Reeds lean outwards, and taller ones farther. Scaling x and z separately also turns
            // the lean a little away from the angle of the foot.
            var lean = Around(angle) * new Vector3(random.Between(.05f, .38f), 0, random.Between(.05f, .38f)) * (height * .6f);
            var side = Around(random.Between(0, 3.14f)) * random.Between(.016f, .028f);
            Vector3 low = Hex("#3F5F35"),
                high = Mix(Hex("#86A348"), Hex("#C7B75A"), random.Between(0, 1));
            var from = mesh.Mark;
            for (var k = 0; k < 2; k++)
            {
                var (t0, t1) = (k / 2f, (k + 1) / 2f);
                // Both quads have .7 of side at t = .5, so they join without a step; .05 makes the
                // tip nearly a point.
                var (wide, thin) = (side * (1 - t0 * .6f), side * (k == 1 ? .05f : 1 - t1 * .6f));
                mesh.Quad(
                    At(t0) - wide,
                    At(t0) + wide,
                    At(t1) + thin,
                    At(t1) - thin,
                    Mix(low, high, t0),
                    Mix(low, high, t0),
                    Mix(low, high, t1),
                    Mix(low, high, t1)
                );
            }
            mesh.Change(from, v => v.With(new Vector3(v.Normal.X * .3f, .8f, v.Normal.Z * .3f), Bend(v), .9f, open: .45f + .55f * Up01(v)));

            // The new mark keeps the second Change off the blade. For a reed without a head there
            // is nothing after it to change.
            from = mesh.Mark;
            if (near && i % 5 == 0)
            {
                var top = At(.97f);
                mesh.Tube([top - Up(.05f), top, top + Up(.16f), top + Up(.19f)], [.008f, .026f, .026f, .006f], 5, _ => Hex("#7A4A28"));
                mesh.Tube([At(0), At(.5f), At(1)], [.007f, .006f, .005f], 3, _ => Hex("#8A9A4A"), caps: false);
            }
            else if (!near && i % 4 == 0)
            {
                var top = At(.97f);
                // Far heads are one flat quad with a fixed heading, as high at the top as the near
                // tube.
                var wide = Vector3.Normalize(new Vector3(1, 0, .3f)) * .030f;
                mesh.Quad(top - wide, top + wide, top + wide + Up(.19f), top - wide + Up(.19f), Hex("#7A4A28"));
            }
            // Heads take their sway from the same Bend as the blade, or they would part from it
            // when it moves. The flat far quad gets an upward normal in place of its sideways one.
            mesh.Change(from, v => v.With(near ? null : Vector3.UnitY, Bend(v), .3f));

            // The tip rises to .88 of height above the foot. The lean grows with t squared, so a
            // reed starts upright and curves towards its tip.
            Vector3 At(float t) => foot + Up(height * t * (1 - .12f * t)) + lean * (t * t);
            // Adding .25 undoes the depth of the foot, which gives 0 there and .88 at the tip of
            // the blade. The clamp holds heads that reach above height at 1.
            float Up01(in Vertex v) => Math.Clamp((v.Position.Y + .25f) / height, 0, 1);
            float Bend(in Vertex v) => .09f * Up01(v) * Up01(v);
        }
        return mesh;
    }

    public static MeshBuilder Pads(int seed, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        for (var i = 0; i < 6; i++)
        {
            // The first pad lies in the middle, the others .35 to .95 out. Each is .004 higher
            // than the one before, from .035 to .055, so the centres of overlapping pads do not
            // share a plane.
            var center = Around(i * 2.4f + random.Between(-.3f, .3f)) * (i == 0 ? 0 : random.Between(.35f, .95f)) + Up(.035f + i * .004f);
            var (radius, turn) = (random.Between(.17f, .31f), random.Between(0, MathF.Tau));
            var green = Mix(Hex("#4F8A4A"), Hex("#8DB350"), random.Between(0, 1));
            var rim = Mix(green, Hex("#D5CF7A"), near ? .5f : .25f);
            var sides = near ? 11 : 7;
            var from = mesh.Mark;
            for (var j = 0; j < sides; j++)
            {
                // The slices cover the circle but for .44 radians, about 25 degrees, which stay
                // open as the notch of the pad, centred on turn.
                var (a, b) = (turn - .22f - j * (MathF.Tau - .44f) / sides, turn - .22f - (j + 1) * (MathF.Tau - .44f) / sides);
                if (near)
                {
                    mesh.Triangle(center, Edge(a, .82f), Edge(b, .82f), green * .86f, green, green);
                    mesh.Quad(Edge(a, .82f), Edge(a, 1), Edge(b, 1), Edge(b, .82f), green, rim, rim, green);
                }
                else
                {
                    mesh.Triangle(center, Edge(a, 1), Edge(b, 1), green * .86f, rim, rim);
                }
            }
            // Downward normals are turned up first, since adding UnitY to them would nearly cancel
            // them out.
            mesh.Change(from, v => v.With((v.Normal.Y < 0 ? -v.Normal : v.Normal) + Vector3.UnitY));
            // The && binds before the ||: the second pad bears a lily for any seed, the fifth only
            // for an even one.
            if (i == 1 || i == 4 && seed % 2 == 0)
                Lily(mesh, center + Up(.03f), near);

            // Points beyond .9 of the radius are raised by .022. Near pads thus stay flat up to
            // .82 and then curl, while far ones slope from centre to edge.
            Vector3 Edge(float angle, float out_) => center + Around(angle) * (radius * out_) + Up(out_ > .9f ? .022f : 0);
        }
        return mesh;
    }

    /// <summary>
    /// Takes no random numbers, so a flower does not shift the draws of the pads that follow.
    /// </summary>
    static void Lily(MeshBuilder mesh, Vector3 foot, bool near)
    {
        Vector3 pink = Hex("#F6D9DC"),
            white = Hex("#FFF6EA");
        var from = mesh.Mark;
        for (var ring = 0; ring < (near ? 2 : 1); ring++)
        for (var j = 0; j < (near ? 7 : 5); j++)
        {
            // The .45 is half of the 6.28 / 7 = .90 between petals, so the inner ring stands in
            // the gaps of the outer one.
            var way = Around(j * MathF.Tau / 7 + ring * .45f);
            var side = new Vector3(-way.Z, 0, way.X) * .032f;
            // The inner petals are shorter and steeper: .08 out and .12 up, against .13 and .07.
            var length = .13f - .05f * ring;
            var tip = foot + way * length + Up(.07f + .05f * ring);
            var middle = foot + way * (length * .55f) + Up(.02f + .03f * ring);
            mesh.Triangle(foot, middle + side, middle - side, Hex("#F2C45A"), pink, pink);
            mesh.Triangle(middle - side, middle + side, tip, pink, pink, white);
            // The same two triangles again in reverse order, so the petal also has a face on its
            // other side. The common normal set below lights both alike.
            mesh.Triangle(foot, middle - side, middle + side, pink);
            mesh.Triangle(middle + side, middle - side, tip, pink);
        }
        mesh.Change(from, v => v.With(Vector3.UnitY));
    }

    /// <summary>Plants that grow from the floor: ribbons, or stalks with leaves. 3 units high.</summary>
    public static MeshBuilder Weed(int seed, bool ribbons, Vector3 low, Vector3 high, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        // A blade draws the same numbers near or far, so the 7 far ribbons are the first 7 of the
        // near 13.
        var blades =
            !ribbons ? 4
            : near ? 13
            : 7;
        for (var blade = 0; blade < blades; blade++)
        {
            var angle = random.Between(0, MathF.Tau);
            var foot = Around(angle) * random.Between(0, .35f) - Up(.1f);
            var (height, phase) = (random.Between(1.1f, 3.1f), random.Between(0, 6));
            var tip = Mix(high, Hex("#B7C65A"), random.Between(0, ribbons ? .5f : 1));
            // Ribbons hang over in an arch, stalks stand.
            var lean = ribbons ? random.Between(.3f, .95f) : 0;
            var from = mesh.Mark;
            if (ribbons)
                Ribbon(near ? 9 : 4, random.Between(0, 3.1f));
            else
                Stalk(near ? 11 : 5);
            mesh.Change(
                from,
                v =>
                {
                    // Adding .1 undoes the depth of the foot. Sway grows with the square: halfway
                    // up it is .17 * .25 = .043, at full height .17.
                    var up = Math.Clamp((v.Position.Y + .1f) / height, 0, 1);
                    return v.With(new Vector3(v.Normal.X * .4f, .9f, v.Normal.Z * .4f), .17f * up * up, 0, open: .45f + .55f * up);
                }
            );

            // The sideways terms carry a factor t, so the line starts exactly at the foot. A lean
            // of .95 lowers the tip to 1 - .22 * .95 = .79 of height and moves it .43 of height
            // outwards.
            Vector3 At(float t) =>
                foot
                + new Vector3(
                    MathF.Sin(t * 3.2f + phase) * .13f * t + MathF.Cos(angle) * .25f * t,
                    height * t * (1 - .22f * lean * t * t),
                    MathF.Cos(t * 2.7f + phase) * .12f * t
                )
                + Around(angle) * (lean * t * t * height * .45f);

            // The strip twists by 1.4 radians on its way up and has its full width from t = .45.
            // In Side the .98 keeps the square root above 0, so the tip is still .14 as wide. Far
            // ribbons are broader to make up for their number: 7 * .06 = .42 against 13 * .033 =
            // .43.
            void Ribbon(int parts, float turn)
            {
                for (var i = 0; i < parts; i++)
                {
                    var (t0, t1) = (i / (float)parts, (i + 1f) / parts);
                    mesh.Quad(
                        At(t0) - Side(t0),
                        At(t0) + Side(t0),
                        At(t1) + Side(t1),
                        At(t1) - Side(t1),
                        Mix(low, tip, t0),
                        Mix(low, tip, t0) * 1.15f,
                        Mix(low, tip, t1) * 1.15f,
                        Mix(low, tip, t1)
                    );
                }

                // As wide all along, and rounded at the tip.
                Vector3 Side(float t) =>
                    Around(turn + t * 1.4f) * ((near ? .033f : .06f) * MathF.Min(.55f + t, 1) * MathF.Sqrt(1 - .98f * MathF.Pow(t, 6)));
            }

            void Stalk(int tiers)
            {
                mesh.Tube([At(0), At(.5f), At(1)], [.014f, .012f, .004f], 3, _ => low, caps: false);
                // Begins at 1 and stops before tiers, which leaves foot and tip bare.
                for (var i = 1; i < tiers; i++)
                for (var leaf = 0; leaf < (near ? 3 : 2); leaf++)
                {
                    var t = i / (float)tiers;
                    // Leaves of a tier stand a third of a turn apart, and each tier is turned by
                    // 1.1 radians from the last. Up tilts the leaf, but side uses only x and z, so
                    // its width stays level.
                    var way = Around(i * 1.1f + leaf * 2.09f) + Up(.55f);
                    var side = new Vector3(-way.Z, 0, way.X) * (near ? .042f : .10f);
                    // Near leaves shrink from .29 at the lowest tier to .13 at the highest; far
                    // ones are fewer, so they are longer and broader.
                    var length = (near ? .27f : .40f) * (1.15f - t * .75f);
                    var root = At(t);
                    mesh.Triangle(
                        root,
                        root + way * (length * .5f) + side,
                        root + way * length,
                        Mix(low, tip, .3f),
                        Mix(low, tip, t + .2f),
                        tip
                    );
                    // The other half of the leaf shares the edge from root to end; its corners are
                    // ordered so that both halves face the same way.
                    mesh.Triangle(
                        root,
                        root + way * length,
                        root + way * (length * .5f) - side,
                        Mix(low, tip, .3f),
                        tip,
                        Mix(low, tip, t + .1f)
                    );
                }
            }
        }
        return mesh;
    }
}
