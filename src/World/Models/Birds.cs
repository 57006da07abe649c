/*
 * Builds three kinds of bird out of tubes, balls and triangles with colours in their vertices.
 * Heron and Duck append to a mesh that the caller owns, while Flying makes its own mesh and
 * returns it. Parts are placed by hand as points with radii, and paired parts come from running
 * one block for side -1 and side 1. Only Flying writes extra data into its vertices, through
 * Change, which works on vertices already added, so each such call has to follow the geometry it
 * is meant for.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>
/// Birds, looking along +z. In those that fly, extra.x tells how far out on the wing a corner is; the shader beats with it.
/// </summary>
static class Birds
{
    static readonly Vector3 Horn = Hex("#E8A63A");

    /// <summary>Blue heron or white egret, standing in the shallows.</summary>
    public static void Heron(MeshBuilder mesh, bool white)
    {
        Vector3 body = Hex(white ? "#FBF7EC" : "#8FA7BD"),
            dark = Hex(white ? "#E9E4D6" : "#4A627E"),
            legs = Hex("#C9A24E") * .8f;
        // Multiplying x by side mirrors the parts, but the knee's z is multiplied too: it is .05
        // for side -1 and -.05 for side 1, so the two legs bend opposite ways instead of alike.
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            mesh.Tube(
                [
                    new Vector3(.04f * side, -.2f, -.02f),
                    new Vector3(.04f * side, .28f, -.05f * side),
                    new Vector3(.035f * side, .58f, -.02f),
                ],
                [.009f, .013f, .014f],
                4,
                _ => legs,
                caps: false
            );
            mesh.Tube(
                [new Vector3(.05f * side, .52f, -.32f), new Vector3(.09f * side, .64f, -.12f), new Vector3(.08f * side, .74f, .05f)],
                [.01f, .062f, .03f],
                7,
                i => i == 0 ? dark : Mix(body, dark, .45f)
            );
        }
        // The callback gets the index of a point, counted from the tail: 0 and 1 are dark, 2 to 4
        // have the body colour. A point added here needs a radius at the same place in the second
        // list and may shift that limit.
        mesh.Tube(
            [
                new Vector3(0, .50f, -.34f),
                new Vector3(0, .60f, -.18f),
                new Vector3(0, .70f, 0),
                new Vector3(0, .78f, .12f),
                new Vector3(0, .84f, .17f),
            ],
            [.012f, .085f, .115f, .080f, .03f],
            9,
            i => i < 2 ? dark : body
        );
        mesh.Tube(
            [
                new Vector3(0, .80f, .13f),
                new Vector3(0, .92f, .22f),
                new Vector3(0, 1.05f, .18f),
                new Vector3(0, 1.16f, .12f),
                new Vector3(0, 1.26f, .15f),
                new Vector3(0, 1.29f, .20f),
            ],
            [.048f, .032f, .026f, .025f, .034f, .026f],
            7,
            _ => body * 1.1f
        );
        mesh.Tube([new Vector3(0, 1.285f, .20f), new Vector3(0, 1.25f, .42f)], [.018f, .002f], 5, _ => Horn);
        mesh.Tube(
            [new Vector3(0, 1.30f, .17f), new Vector3(0, 1.28f, .06f), new Vector3(0, 1.22f, -.04f)],
            [.014f, .010f, .001f],
            4,
            _ => white ? body : Hex("#26364A")
        );
    }

    /// <summary>A duck that floats at height 0.</summary>
    public static void Duck(MeshBuilder mesh, bool young)
    {
        // The flag changes colours only. Both ages share one geometry, so a smaller duckling needs
        // scaling by the caller.
        Vector3 body = Hex(young ? "#F2D05A" : "#A8845C"),
            breast = Hex(young ? "#F8E088" : "#7A4A30"),
            head = Hex(young ? "#F2D05A" : "#1F7A52"),
            tail = Hex(young ? "#D8B048" : "#F4EEE0");
        // The middle point lies at .06 with radius .15, so the body reaches from -.09 to .21 there
        // and the waterline at 0 cuts through it.
        mesh.Tube(
            [
                new Vector3(0, .16f, -.34f),
                new Vector3(0, .09f, -.22f),
                new Vector3(0, .06f, -.02f),
                new Vector3(0, .08f, .16f),
                new Vector3(0, .12f, .24f),
            ],
            [.02f, .11f, .15f, .12f, .05f],
            9,
            i =>
                i == 0 ? tail
                : i > 2 ? breast
                : body
        );
        // The neck ends at .26, inside the head ball, whose underside is at .32 - .075 = .245, so
        // no open end shows.
        mesh.Tube([new Vector3(0, .13f, .18f), new Vector3(0, .26f, .21f)], [.055f, .05f], 7, i => i == 0 ? breast : tail);
        mesh.Ball(new Vector3(0, .32f, .23f), new Vector3(.070f, .075f, .085f), 8, 6, _ => head);
        mesh.Tube([new Vector3(0, .305f, .29f), new Vector3(0, .29f, .41f)], [.030f, .022f], 6, _ => Horn);
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            mesh.Ball(new Vector3(side * .058f, .34f, .275f), new Vector3(.012f), 5, 3, _ => Hex("#141414"));
            mesh.Ball(new Vector3(side * .12f, .13f, -.06f), new Vector3(.045f, .08f, .19f), 7, 5, t => body * (.75f + .3f * t));
        }
    }

    /// <summary>A gull, or with other colours a swallow or crow of that span.</summary>
    public static MeshBuilder Flying(Vector3 body, Vector3 tips, float span)
    {
        var mesh = new MeshBuilder();
        mesh.Tube(
            [
                new Vector3(0, 0, -.34f),
                new Vector3(0, .01f, -.15f),
                new Vector3(0, .01f, .08f),
                new Vector3(0, .035f, .20f),
                new Vector3(0, .03f, .27f),
            ],
            [.012f, .06f, .078f, .048f, .03f],
            7,
            _ => body
        );
        mesh.Tube([new Vector3(0, .025f, .26f), new Vector3(0, .01f, .36f)], [.014f, .003f], 4, _ => Horn);
        BothWays(new Vector3(-.07f, .01f, -.44f), new Vector3(.07f, .01f, -.44f), new Vector3(0, .02f, -.2f), body, body, body);
        // Runs from vertex 0, which is right only because the mesh was made above and holds
        // nothing but this bird. The wings come later and get their values in BothWays.
        mesh.Change(0, v => v.With(thin: .5f));
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            // Span scales the width alone; the depth along z stays. With a span of .7 and side -1,
            // the tip At(1, -.06) lands at x = -.7, z = -.06.
            var (rootFront, rootBack) = (At(.05f, .16f), At(.05f, -.14f));
            var (midFront, midBack, tip) = (At(.45f, .22f), At(.48f, -.13f), At(1, -.06f));
            // Three triangles make a wing. The corner midBack takes .3 of the tip colour in the
            // inner two and .5 in the outer one, so the shade steps at that joint.
            BothWays(rootFront, rootBack, midBack, body, body, Mix(body, tips, .3f));
            BothWays(rootFront, midBack, midFront, body, Mix(body, tips, .3f), body);
            BothWays(midFront, midBack, tip, body, Mix(body, tips, .5f), tips);

            Vector3 At(float out_, float along) => new(side * out_ * span, .03f, along);
        }
        return mesh;

        // Adds the triangle twice with opposite corner order, so that it faces both ways. The
        // copies share no vertices, which lets the second be darker and have its own normal.
        void BothWays(Vector3 a, Vector3 b, Vector3 c, Vector3 colourA, Vector3 colourB, Vector3 colourC)
        {
            var from = mesh.Mark;
            mesh.Triangle(a, b, c, colourA, colourB, colourC);
            mesh.Triangle(a, c, b, colourA * .86f, colourC * .86f, colourB * .86f);
            // Replaces the flat normal by one of two fixed ones, chosen by the sign of its y, so
            // that all upper faces are lit alike. The distance from the middle line goes in beside
            // it: 0 at the body's axis, the full span at a tip.
            mesh.Change(from, v => v.With(new Vector3(0, v.Normal.Y > 0 ? 1 : -.3f, -.3f), MathF.Abs(v.Position.X), .5f));
        }
    }
}
