/*
 * Builds two boats, each as a mesh together with a rim line. Rowboat and Skiff both rest on a
 * local function Side, which turns a place along the hull, a height between keel and rail and an
 * inset into a point on the right half. Skins, decks, rails and ribs ask Side for their corners,
 * so a change of the hull's curve carries them along, while loose gear and the console have fixed
 * coordinates. BothSides and Left supply the mirrored half. Each method starts a new mesh, and
 * Rowboat sets its shading last, once everything is in the mesh.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>The boats that the angler stands in. Bow at +z, waterline at y = 0.</summary>
static class Boats
{
    /// <summary>A boat's mesh, and the outline that keeps water out of it: half the width at points from stern to bow.</summary>
    public sealed record Hull(MeshBuilder Mesh, Vector3[] Rim);

    /// <summary>
    /// Number of slices from stern to bow, for both boats. Lines of points have Parts + 1 entries.
    /// Skiff also uses the slice numbers 11 and 12 directly, so another value here moves its
    /// foredeck and hand rail.
    /// </summary>
    const int Parts = 18;

    public static Hull Rowboat()
    {
        var mesh = new MeshBuilder();
        Vector3[] paint = [Hex("#1F5566"), Hex("#22606F"), Hex("#256A78"), Hex("#F1E4C6")];
        Vector3[] wood = [Hex("#8A5A34"), Hex("#9C693D"), Hex("#AD7847"), Hex("#B98450")];
        Vector3 rail = Hex("#E3C48D");
        for (var i = 0; i < Parts; i++)
        for (var strake = 0; strake < 4; strake++)
        {
            // Heights are shares of the way from keel to rail: strake 2 runs from .45 to .75. The
            // negative inset at the top pushes that edge .012 outwards, so it laps over the foot
            // of the next strake.
            var (t0, t1, top) = ((float)i / Parts, (i + 1f) / Parts, (strake + 1) / 4f);
            // Each strake reaches a little below the one under it, or light shines through the seam.
            var bottom = strake == 0 ? 0 : strake / 4f - .05f;
            BothSides(
                mesh,
                Side(t0, bottom, 0),
                Side(t1, bottom, 0),
                Side(t1, top, -.012f),
                Side(t0, top, -.012f),
                paint[strake] * .9f,
                paint[strake]
            );
            var inner = wood[strake] * (1 + .06f * (Noise.Hash(i, strake, 3) - .5f));
            // The same strake seen from inside. The corners at t1 and t0 change places compared
            // with the outer skin, which turns the faces inwards.
            BothSides(
                mesh,
                Side(t1, bottom, .045f),
                Side(t0, bottom, .045f),
                Side(t0, top, .035f),
                Side(t1, top, .035f),
                inner * .72f,
                inner
            );
        }
        Floor();
        Transom();
        Fittings();
        Gear(mesh);
        // Has to come after Gear, so that the box, bucket and rope are shaded with the hull. The
        // value falls with height: .62 at y = -.02 and below, rising towards 1 near the limit of
        // .36. Only the position is tested, so low parts of the outer skin are included.
        mesh.Change(
            0,
            v =>
                v.Position.Y < .36f && MathF.Abs(v.Position.X) < .75f
                    ? v.With(open: .62f + .38f * Maths.SmoothRamp(-.02f, .40f, v.Position.Y))
                    : v
        );
        // The rim is the right half only, 19 points at rail height, set .03 in from the skin.
        return new Hull(mesh, [.. Enumerable.Range(0, Parts + 1).Select(i => Side((float)i / Parts, 1, .03f))]);

        // The hull's three curves, with t from 0 at the stern to 1 at the bow. Along runs from z =
        // -1.55 to 2.2, and Sheer gives a rail height of .45 at the stern and .70 at the bow.
        // HalfWidth is .632 at the stern and about .84 at t = .45, where the tapering factor
        // starts at 1, so there is no kink; at the bow only .012 is left. Max keeps a rounding
        // error from giving Pow a negative base, which would be NaN.
        static float Along(float t) => 3.75f * t - 1.55f;
        static float Sheer(float t) => .40f + .30f * MathF.Pow(MathF.Max(0, t - .35f) / .65f, 2) + .05f * (1 - t);
        static float HalfWidth(float t) =>
            (.62f + .22f * MathF.Sin(t * MathF.PI * .9f))
                * (t > .45f ? MathF.Pow(MathF.Max(0, 1 - MathF.Pow((t - .45f) / .55f, 2.2f)), .72f) : 1)
            + .012f;

        // A point of the right side: t from stern to bow, up from keel to rail, inwards from the skin.
        static Vector3 Side(float t, float up, float inwards)
        {
            // Near the bow the inset is larger than the half width: .012 - .045 is negative. The
            // floor of .006 keeps inner points from crossing to the other side.
            var width = MathF.Max(.006f, HalfWidth(t) - inwards);
            // An inset also lifts the keel by .7 of its size, but the terms cancel at up = 1, so
            // every layer ends at Sheer(t). The value of up must not be negative, or Pow gives
            // NaN. The last term rakes the bow forward by up to .18 at the rail.
            return new Vector3(
                width * (.62f + .38f * MathF.Pow(up, .75f)) * (up < .001f ? .92f : 1),
                -.12f + inwards * .7f + (Sheer(t) + .12f - inwards * .7f) * up,
                Along(t) + .18f * up * Maths.SmoothRamp(.7f, 1, t)
            );
        }

        void Floor()
        {
            for (var i = 0; i < Parts; i++)
            {
                var (a, b) = (Level((float)i / Parts), Level((i + 1f) / Parts));
                for (var plank = 0; plank < 6; plank++)
                {
                    // Plank edges as shares of the half width, from -1 to 1. Plank 0 runs from
                    // -.988 to about -.679, and the .012 left at each edge makes the gaps. The
                    // planks narrow with the hull because both ends are scaled by their own X.
                    var (left, right) = (-1 + plank / 3f + .012f, -1 + (plank + 1) / 3f - .012f);
                    mesh.Quad(
                        a with
                        {
                            X = a.X * right,
                        },
                        a with
                        {
                            X = a.X * left,
                        },
                        b with
                        {
                            X = b.X * left,
                        },
                        b with
                        {
                            X = b.X * right,
                        },
                        Hex("#A97546") * (.86f + .22f * Noise.Hash(plank, 7, 2))
                    );
                }
                // A dark sheet .022 below the planks, seen through their gaps. It reaches .025
                // further out on both sides, so no light shows along the edge.
                var gap = new Vector3(.025f, .022f, 0);
                mesh.Quad(a + gap * new Vector3(1, -1, 0), Left(a) - gap, Left(b) - gap, b + gap * new Vector3(1, -1, 0), Hex("#4A2F1E"));
            }

            // Solves Side for the height .07. The .0885 is the keel depth .12 less the lift .7 *
            // .045, so it must change with the inset. At the stern Sheer is .45, up is .1585 /
            // .5385 = .294, and y comes out as .07.
            static Vector3 Level(float t) => Side(t, (.07f + .0885f) / (Sheer(t) + .0885f), .045f);
        }

        void Transom()
        {
            // The stern is closed by two sheets .05 apart, the inner one in reverse corner order
            // to face the bow. The rail box sits over the gap between their top edges.
            var (low, high, colour) = (Side(0, 0, 0), Side(0, 1, 0), Hex("#256A78"));
            mesh.Quad(low, Left(low), Left(high), high, colour * .85f, colour * .85f, colour, colour);
            var inside = new Vector3(0, 0, .05f);
            mesh.Quad(Left(low) + inside, low + inside, high + inside, Left(high) + inside, wood[2]);
            mesh.Box(new Vector3(0, high.Y + .005f, high.Z + .025f), new Vector3(high.X * 2 + .05f, .05f, .10f), rail);
            mesh.Box(new Vector3(0, .22f, low.Z - .012f), new Vector3(.62f, .15f, .02f), Hex("#F1E4C6"));
        }

        void Fittings()
        {
            foreach (var side in (ReadOnlySpan<int>)[-1, 1])
            {
                // The tube follows the same rail curve as the skin, so it covers the open edge
                // between outer and inner planking.
                var edge = new Vector3[Parts + 1];
                for (var i = 0; i <= Parts; i++)
                    edge[i] = Side((float)i / Parts, 1, .01f) * new Vector3(side, 1, 1) + Up(.012f);
                mesh.Tube(edge, [.. edge.Select(_ => .036f)], 7, _ => rail);
                foreach (var t in (ReadOnlySpan<float>)[.12f, .30f, .48f, .64f, .78f])
                    mesh.Tube(
                        [Rib(t, .05f, .05f) + Up(.04f), Rib(t, .5f, .055f), Rib(t, .95f, .05f)],
                        [.024f, .024f, .02f],
                        4,
                        _ => Hex("#7C4F2C")
                    );

                Vector3 Rib(float t, float up, float inwards) => Side(t, up, inwards) * new Vector3(side, 1, 1);
            }
            // The stem hides the seam at the bow, where the two halves stay up to .012 from the
            // middle and never meet. Its radius of about .05 is wide enough to cover both.
            mesh.Tube(
                [
                    new Vector3(0, -.12f, Along(1) - .03f),
                    new Vector3(0, .30f, Along(1) + .05f),
                    new Vector3(0, Sheer(1) + .07f, Along(1) + .175f),
                    new Vector3(0, Sheer(1) + .13f, Along(1) + .20f),
                ],
                [.05f, .05f, .048f, .036f],
                7,
                _ => rail
            );
            // Each seat is two planks, set .26 of the depth before and behind its centre and .49
            // of it wide. For a depth of .30 that is .147 each with a gap of .009. Their length
            // comes from the hull at that t, so they end at the planking.
            foreach (var (t, depth) in (ReadOnlySpan<(float, float)>)[(.085f, .30f), (.66f, .28f)])
                for (var plank = 0; plank < 2; plank++)
                {
                    var seat = Side(t, .62f, .05f);
                    mesh.Box(
                        new Vector3(0, seat.Y + .03f, seat.Z - (plank - .5f) * depth * .52f),
                        new Vector3(seat.X * 2 - .01f, .04f, depth * .49f),
                        Hex("#C99559") * (.96f + .08f * plank)
                    );
                }
            var (back, front) = (Side(.90f, .85f, .04f), Side(.995f, .85f, .03f));
            mesh.Triangle(back, Left(back), front with { X = 0 }, Hex("#C08A50"));
        }
    }

    /// <summary>Oar, tackle box, bucket and rope.</summary>
    static void Gear(MeshBuilder mesh)
    {
        Vector3 orange = Hex("#E8743B"),
            cream = Hex("#F1E4C6");
        Vector3 grip = new(-.50f, .47f, -1.15f),
            neck = new(-.60f, .54f, .65f);
        var way = Vector3.Normalize(neck - grip);
        mesh.Tube([grip, neck], [.024f, .02f], 6, _ => Hex("#D9B47A"));
        // The blade's long side is y, so it is turned from UnitY to the direction of the shaft.
        // Its centre is .19 beyond the neck and its half length .21, so it overlaps the shaft by
        // .02.
        mesh.Box(neck + way * .19f, new Vector3(.15f, .42f, .022f), orange, MeshBuilder.FromTo(Vector3.UnitY, way), .01f);

        var turned = Quaternion.CreateFromAxisAngle(Vector3.UnitY, -.3f);
        mesh.Box(new Vector3(.36f, .12f, -.66f), new Vector3(.42f, .17f, .27f), Hex("#2F6F86"), turned, .025f);
        mesh.Box(new Vector3(.36f, .225f, -.66f), new Vector3(.44f, .06f, .29f), orange, turned);
        // These handle points are already in boat space and don't pass through the turn above; if
        // the box is moved or turned, they have to be moved by hand.
        mesh.Tube(
            [
                new Vector3(.28f, .25f, -.81f),
                new Vector3(.30f, .31f, -.80f),
                new Vector3(.42f, .31f, -.75f),
                new Vector3(.44f, .25f, -.74f),
            ],
            [.012f, .012f, .012f, .012f],
            5,
            _ => cream
        );

        var from = mesh.Mark;
        Vector3 bucket = new(-.36f, 0, -.85f);
        // One loft makes the outside, the lip and the inside: the rings climb to .29, step inwards
        // from .15 to .13, then go down to .22, where the colour changes to that of the filling.
        mesh.Loft(
            [Ring(.08f, .11f), Ring(.28f, .145f), Ring(.29f, .15f), Ring(.29f, .13f), Ring(.22f, .125f)],
            (i, _) =>
                Hex(
                    i >= 4 ? "#3E7E8C"
                    : i >= 2 ? "#E9EDEB"
                    : "#B9C6C8"
                )
        );
        mesh.Change(from, v => v.With(thin: .3f));

        for (var coil = 0; coil < 3; coil++)
        {
            // Thirteen points for twelve steps: the last repeats the first and closes the loop, so
            // caps are not needed. Both have an even index, so the stripes meet in the same
            // colour.
            var rope = new Vector3[13];
            for (var i = 0; i < rope.Length; i++)
                rope[i] =
                    new Vector3(.08f, .07f + .035f * coil, 1.28f)
                    + Around(i * MathF.Tau / 12) * new Vector3(.16f - .02f * coil, 0, .14f - .02f * coil);
            mesh.Tube(rope, [.. rope.Select(_ => .02f)], 5, i => Hex("#E6D3A3") * (i % 2 == 0 ? 1 : .86f), caps: false);
        }

        Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(bucket + Up(height), radius, radius, 12);
    }

    /// <summary>A small sea boat with a console.</summary>
    public static Hull Skiff()
    {
        var mesh = new MeshBuilder();
        Vector3 white = Hex("#EFE7D4"),
            steel = Hex("#E8EEEE"),
            coral = Hex("#F0704A"),
            dark = Hex("#2F3E4A");
        for (var i = 0; i < Parts; i++)
        for (var band = 0; band < 5; band++)
        {
            var t0 = (float)i / Parts;
            var t1 = (i + 1f) / Parts;
            var low = band / 5f;
            var high = (band + 1) / 5f;
            var colour = band switch
            {
                0 => Hex("#B6402E"),
                3 => Hex("#1F8A94"),
                _ => white,
            };
            BothSides(mesh, Side(t0, low, 0), Side(t1, low, 0), Side(t1, high, 0), Side(t0, high, 0), colour, colour);
            // The deck meets the hull at about .55 of its height at the stern and .39 at the bow,
            // so the two lowest bands need no inside. What little is missing near the bow lies
            // under the foredeck.
            if (band >= 2)
                BothSides(
                    mesh,
                    Side(t1, low, .06f),
                    Side(t0, low, .06f),
                    Side(t0, high, .06f),
                    Side(t1, high, .06f),
                    Hex("#EFE6D2") * .85f,
                    Hex("#EFE6D2")
                );
        }
        for (var i = 0; i < Parts; i++)
        {
            // The deck is inset by .05 and the inner skin by .06, so the deck's edge runs .01 into
            // the skin and leaves no gap. From slice 12 on, a second sheet at .9 of the height
            // adds the foredeck.
            var (a, b) = (Deck((float)i / Parts), Deck((i + 1f) / Parts));
            mesh.Quad(a, Left(a), Left(b), b, Hex(i % 2 == 0 ? "#D9C7A0" : "#D2BE94"));
            if (i < 12)
                continue;
            (a, b) = (Side((float)i / Parts, .9f, .03f), Side((i + 1f) / Parts, .9f, .03f));
            mesh.Quad(a, Left(a), Left(b), b, Hex("#E9DDBF"));
        }
        var (keel, rail) = (Side(0, 0, 0), Side(0, 1, 0));
        mesh.Quad(keel, Left(keel), Left(rail), rail, white);
        // The bulkhead under the foredeck, with its hatch.
        var (foot, head) = (Deck(12f / Parts), Side(12f / Parts, .9f, .03f));
        mesh.Quad(foot, head, Left(head), Left(foot), white * .92f);
        // The three boxes share one centre and differ in depth, .03, .05 and .09, so that each
        // smaller one stands out from the one behind it.
        Vector3 hatch = new(0, (foot.Y + head.Y) / 2, foot.Z - .01f);
        mesh.Box(hatch, new Vector3(.66f, .34f, .03f), Hex("#C98A4A"), null, .02f);
        mesh.Box(hatch, new Vector3(.58f, .26f, .05f), white, null, .02f);
        mesh.Box(hatch, new Vector3(.12f, .03f, .09f), steel, null, .01f);
        mesh.Box(new Vector3(0, rail.Y - .02f, rail.Z + .06f), new Vector3(rail.X * 2, .10f, .14f), white);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            var edge = new Vector3[Parts + 1];
            for (var i = 0; i <= Parts; i++)
                edge[i] = Side((float)i / Parts, 1, .02f) * new Vector3(side, 1, 1) + Up(.01f);
            mesh.Tube(edge, [.. edge.Select(_ => .045f)], 7, _ => Hex("#C98A4A"));
            // The hand rail copies the last eight rim points, 11 to 18, raised by .30 and moved
            // .05 inwards. Posts stand at every second one, and edge[11 + i] is the point right
            // below bar[i].
            var bar = edge[11..].Select(p => p + new Vector3(-.05f * side, .30f, -.02f)).ToArray();
            mesh.Tube(bar, [.. bar.Select(_ => .018f)], 5, _ => steel);
            for (var i = 0; i < bar.Length; i += 2)
                mesh.Tube([edge[11 + i], bar[i]], [.014f, .014f], 4, _ => steel);
            // Rods in their holders on the console.
            mesh.Tube([new Vector3(side * .30f, .9f, -1.98f), new Vector3(side * .32f, 1.38f, -2.02f)], [.03f, .03f], 6, _ => steel);
        }

        // The console's foot is at .70 - .40 = .30, the height of the deck.
        mesh.Box(new Vector3(0, .70f, -1.62f), new Vector3(.72f, .80f, .50f), white, null, .07f);
        mesh.Box(
            new Vector3(0, 1.11f, -1.52f),
            new Vector3(.66f, .10f, .42f),
            Hex("#1F5566"),
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, .25f),
            .03f
        );
        mesh.Box(
            new Vector3(0, 1.24f, -1.36f),
            new Vector3(.66f, .22f, .03f),
            Hex("#A9DCE2"),
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, -.3f),
            .01f
        );
        // The awning is rolled up at the stern.
        mesh.Tube([new Vector3(-.90f, .96f, -2.25f), new Vector3(.90f, .96f, -2.25f)], [.10f, .10f], 9, _ => coral);
        mesh.Box(new Vector3(0, .95f, -2.62f), new Vector3(.42f, .62f, .50f), dark, null, .12f);
        mesh.Box(new Vector3(0, 1.14f, -2.62f), new Vector3(.44f, .10f, .52f), coral, null, .04f);
        // The leg of the motor spans -.25 to .75, so it starts inside the dark housing and ends
        // below the waterline.
        mesh.Box(new Vector3(0, .25f, -2.66f), new Vector3(.16f, 1, .22f), dark, null, .04f);
        mesh.Box(new Vector3(.42f, .50f, -.55f), new Vector3(.72f, .38f, .42f), Hex("#F4EFE2"), null, .06f);
        mesh.Box(new Vector3(.42f, .71f, -.55f), new Vector3(.74f, .07f, .44f), Hex("#2FA0A8"), null, .03f);
        // The rim takes its x and z from the edge of the deck, not from the rail, and has a
        // constant height of 1.
        return new Hull(mesh, [.. Enumerable.Range(0, Parts + 1).Select(i => Deck((float)i / Parts) with { Y = 1 })]);

        static float Sheer(float t) => .78f + .42f * MathF.Pow(MathF.Max(0, t - .25f) / .75f, 2);

        static Vector3 Side(float t, float up, float inwards)
        {
            var half =
                (.98f + .12f * MathF.Sin(t * MathF.PI))
                    * (t > .42f ? MathF.Pow(MathF.Max(0, 1 - MathF.Pow((t - .42f) / .58f, 2.1f)), .66f) : 1)
                + .012f;
            // From t = .5 on, the bow flares: the width at the keel falls from .70 to .48 of that
            // at the rail. The two shares add up to 1 at up = 1, so the rail line stays the same.
            // The flare also pushes the rail forward by up to .42.
            var flare = Maths.SmoothRamp(.5f, 1, t);
            return new Vector3(
                MathF.Max(.006f, half - inwards) * (.70f - .22f * flare + (.30f + .22f * flare) * MathF.Pow(up, .8f)),
                -.28f + (Sheer(t) + .28f) * up,
                5.4f * t - 2.4f + .42f * up * flare
            );
        }

        // Solves Side for the height .30, with .28 as the depth of the keel. Setting Y again
        // removes rounding, so that the deck is flat.
        static Vector3 Deck(float t) => Side(t, (.30f + .28f) / (Sheer(t) + .28f), .05f) with { Y = .30f };
    }

    /// <summary>
    /// Mirrors a point across the middle plane x = 0. This also reverses the corner order of a
    /// face, which callers have to make up for.
    /// </summary>
    static Vector3 Left(Vector3 right) => right with { X = -right.X };

    /// <summary>The quad on the right side of the boat and its mirror image on the left.</summary>
    static void BothSides(MeshBuilder mesh, Vector3 a, Vector3 b, Vector3 c, Vector3 d, Vector3 low, Vector3 high)
    {
        // Takes a and b as the lower corners, c and d as the upper ones, with c above b. The right
        // quad goes b, a, d, c and the mirrored one a, b, c, d, so both face outwards; callers
        // swap the ends of the slice to get an inside.
        mesh.Quad(b, a, d, c, low, low, high, high);
        mesh.Quad(Left(a), Left(b), Left(c), Left(d), low, low, high, high);
    }
}
