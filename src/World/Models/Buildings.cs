/*
 * Builds the houses, jetties and sea marks of the shore, mostly from boxes and tubes. Each public
 * method appends one model to a mesh that the caller owns, in local coordinates, so placing it in
 * the world is left to the caller. Roof serves the three houses and takes half sizes that have to
 * agree with their wall boxes. Light adds window glass and marks its vertices with Lamp, and
 * Lighthouse does the same for its lantern by hand. Pier and Dock work out their number of planks
 * and posts from the length.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Houses and jetties along the shore. Their front looks along +z.</summary>
static class Buildings
{
    /// <summary>
    /// Written into the thin value of glowing glass. It lies far above the .9 that the sails use,
    /// so the two can be told apart.
    /// </summary>
    const float Lamp = 7;
    static readonly Quaternion Upright = Quaternion.Identity;

    public static void Cabin(MeshBuilder mesh)
    {
        Vector3 plank = Hex("#C99559"),
            cream = Hex("#F1E4C6");
        // Eight layers, .32 apart and .33 high, so each overlaps the next by .01 and no slit shows
        // between them. The top one ends at 2.855.
        for (var i = 0; i < 8; i++)
            mesh.Box(Up(.45f + i * .32f), new Vector3(4.6f, .33f, 3.6f), Hex(i % 2 == 0 ? "#A9683A" : "#935830"), null, .06f);
        // The 2.3 and 1.8 are half of the wall's 4.6 and 3.6. Roof starts its gables .1 below the
        // eaves, here at 2.8, which is under the top of the logs and closes the wall.
        Roof(mesh, 2.3f, 1.8f, 2.9f, 4.0f, Hex("#C4512F"), Hex("#B5743F"));
        mesh.Box(new Vector3(1.3f, 3.9f, -.6f), new Vector3(.55f, 1.8f, .55f), Hex("#8C8577"));
        foreach (var x in (ReadOnlySpan<float>)[-1.35f, 1.2f])
        {
            // The frame's front is at z = 1.88 and the glass reaches 1.92, so the smaller pane
            // stands out from its frame instead of being buried in it.
            mesh.Box(new Vector3(x, 1.75f, 1.83f), new Vector3(1, 1, .1f), cream);
            Light(mesh, new Vector3(x, 1.75f, 1.88f), new Vector3(.76f, .76f, .08f));
        }
        mesh.Box(new Vector3(0, 1.3f, 1.84f), new Vector3(.85f, 1.9f, .08f), Hex("#1F5566"));
        mesh.Box(new Vector3(0, .2f, 2.9f), new Vector3(5.2f, .18f, 2.2f), plank);
        // The planks carry on from the porch, which ends at z = 4.0. They are .72 apart and .62
        // deep, which leaves gaps of .10.
        for (var i = 0; i < 9; i++)
            mesh.Box(new Vector3(0, .02f, 4.2f + i * .72f), new Vector3(1.7f, .12f, .62f), plank * (.9f + .16f * Noise.Hash(i, 3)));
        // The posts go down to -1.9 so that they still reach the ground where it falls away under
        // the jetty.
        for (var i = 0; i < 4; i++)
            foreach (var side in (ReadOnlySpan<float>)[-.85f, .85f])
                mesh.Tube(
                    [new Vector3(side, -1.9f, 4.4f + i * 1.85f), new Vector3(side, .42f, 4.4f + i * 1.85f)],
                    [.1f, .1f],
                    6,
                    _ => Hex("#7C4F2C")
                );
    }

    /// <summary>A beach or village house in one of a few cheerful colours.</summary>
    public static void Hut(MeshBuilder mesh, int which)
    {
        // Wall and roof take different remainders of the same number, so the pairs repeat only
        // after twelve. For 5 the wall is case 1 and the roof case 2. A negative number falls into
        // the default or case 0 and does no harm.
        var wall = Hex(
            (which % 4) switch
            {
                0 => "#FFF3DC",
                1 => "#8FD0CC",
                2 => "#F7C6A0",
                _ => "#FFE39A",
            }
        );
        mesh.Box(Up(1.5f), new Vector3(3.6f, 2.6f, 3), wall, null, .04f);
        mesh.Box(new Vector3(0, 1.3f, 1.52f), new Vector3(.8f, 1.8f, .08f), Hex("#FFF6E2"));
        foreach (var x in (ReadOnlySpan<float>)[-1.2f, 1.2f])
            Light(mesh, new Vector3(x, 1.7f, 1.52f), new Vector3(.7f, .7f, .08f));
        Roof(
            mesh,
            1.8f,
            1.5f,
            2.8f,
            4.0f,
            Hex(
                (which % 3) switch
                {
                    0 => "#E8663E",
                    1 => "#2F7F8E",
                    _ => "#D9502E",
                }
            ),
            wall
        );
    }

    /// <summary>A wide wooden house with a porch, as they stand in the woods and on farms.</summary>
    public static void Lodge(MeshBuilder mesh)
    {
        mesh.Box(Up(.35f), new Vector3(9, .7f, 6), Hex("#8B8578"), null, .05f);
        mesh.Box(Up(2.3f), new Vector3(8.4f, 3.4f, 5.2f), Hex("#8F4A38"), null, .05f);
        // One loop for two rows with their own spacing: windows at x = -3, -1, 1 and 3, porch
        // posts at -3.9, -1.3, 1.3 and 3.9.
        for (var i = 0; i < 4; i++)
        {
            mesh.Box(new Vector3(-3 + i * 2, 2.5f, 2.62f), new Vector3(1.1f, 1.3f, .08f), Hex("#F6EAD0"));
            Light(mesh, new Vector3(-3 + i * 2, 2.5f, 2.66f), new Vector3(.85f, 1.05f, .08f));
            mesh.Tube(
                [new Vector3(-3.9f + i * 2.6f, .7f, 4), new Vector3(-3.9f + i * 2.6f, 2.9f, 4)],
                [.09f, .08f],
                6,
                _ => Hex("#F6EAD0")
            );
        }
        mesh.Box(new Vector3(0, .6f, 3.4f), new Vector3(8.6f, .16f, 1.8f), Hex("#B98A5A"));
        // The positive turn about x lowers the front edge, so the porch roof slopes away from the
        // house. At z = 4 its underside is at about 2.88, and the posts end at 2.9, just inside
        // it.
        mesh.Box(
            new Vector3(0, 3.05f, 3.5f),
            new Vector3(9, .14f, 2.1f),
            Hex("#4E5A5C"),
            Quaternion.CreateFromAxisAngle(Vector3.UnitX, .2f)
        );
        Roof(mesh, 4.2f, 2.6f, 4, 6.2f, Hex("#4E5A5C"), Hex("#8F4A38"));
        mesh.Box(new Vector3(-2.4f, 6, -.8f), new Vector3(.8f, 2, .8f), Hex("#9A8F80"));
    }

    /// <summary>A jetty of some length that runs out along +z, with a hut at its end.</summary>
    public static void Pier(MeshBuilder mesh, float length)
    {
        // The cast drops the rest, and the platform covers what is left over. A length of 20 gives
        // 22 planks, the last centred at 18.9, while the platform begins at 18.95.
        for (var i = 0; i < (int)(length / .9f); i++)
            mesh.Box(new Vector3(0, 1.9f, i * .9f), new Vector3(3.4f, .14f, .82f), Hex("#D9B27C") * (.88f + .2f * Noise.Hash(i, 4)));
        // Here the division is not cut, so a started section gets its posts too: a length of 20
        // gives i = 0 to 4. The last rail then ends at 22.5, past the length but before the
        // platform's far edge at 25.45.
        for (var i = 0; i < length / 4.5f; i++)
            foreach (var side in (ReadOnlySpan<float>)[-1.6f, 1.6f])
            {
                mesh.Tube(
                    [new Vector3(side, -2.5f, i * 4.5f), new Vector3(side, 2.9f, i * 4.5f)],
                    [.17f, .14f],
                    6,
                    k => Hex(k == 0 ? "#5E4A3A" : "#A07C55")
                );
                mesh.Tube(
                    [new Vector3(side, 2.75f, i * 4.5f), new Vector3(side, 2.75f, i * 4.5f + 4.5f)],
                    [.05f, .05f],
                    4,
                    _ => Hex("#F4E6C6")
                );
            }
        // Centre of the platform, on which the hut and its piles are placed. It is built for any
        // length, even one too short for a plank.
        Vector3 end = new(0, 0, length + 2.2f);
        mesh.Box(end + Up(1.9f), new Vector3(8.5f, .2f, 6.5f), Hex("#CFA570"), null, .04f);
        foreach (var x in (ReadOnlySpan<float>)[-3.8f, 3.8f])
        foreach (var z in (ReadOnlySpan<float>)[-2.9f, 0, 2.9f])
            mesh.Tube([end + new Vector3(x, -2.5f, z), end + new Vector3(x, 2, z)], [.19f, .17f], 6, _ => Hex("#7C5E42"));
        mesh.Box(end + Up(3.3f), new Vector3(4.6f, 2.6f, 3.6f), Hex("#FFF3DC"), null, .05f);
        mesh.Box(end + new Vector3(0, 3, 1.82f), new Vector3(1, 1.9f, .08f), Hex("#2F8C96"));
        foreach (var x in (ReadOnlySpan<float>)[-1.5f, 1.5f])
            mesh.Box(end + new Vector3(x, 3.5f, 1.82f), new Vector3(.9f, .9f, .08f), Hex("#5FC0C8"));
        // The first two rings form the upright edge of the roof, and the third draws it together
        // to almost a point. The first ring is darker, which shades the eaves.
        mesh.Loft(
            [
                MeshBuilder.Ring(end + Up(4.5f), 3.7f, 3, 4, 12),
                MeshBuilder.Ring(end + Up(4.65f), 3.7f, 3, 4, 12),
                MeshBuilder.Ring(end + Up(6.5f), .2f, .2f, 4, 12),
            ],
            (i, _) => Hex("#F0704A") * (i == 0 ? .8f : 1),
            smooth: false
        );
    }

    /// <summary>A plain boat dock.</summary>
    public static void Dock(MeshBuilder mesh, float length)
    {
        for (var i = 0; i < (int)(length / .62f); i++)
            mesh.Box(
                new Vector3(0, .42f, i * .62f),
                new Vector3(1.9f, .1f, .54f),
                Hex("#C2A078") * (.88f + .2f * Noise.Hash(i, 8)),
                null,
                .015f
            );
        // Unlike in Pier the limit is included, so a length of 4.8 has posts at 0, 2.4 and 4.8,
        // and a length of 0 still gets one pair.
        for (var i = 0; i <= length / 2.4f; i++)
            foreach (var side in (ReadOnlySpan<float>)[-.95f, .95f])
                mesh.Tube([new Vector3(side, -2.2f, i * 2.4f), new Vector3(side, .75f, i * 2.4f)], [.1f, .09f], 6, _ => Hex("#7A5C40"));
    }

    public static void Lighthouse(MeshBuilder mesh)
    {
        // Thirteen rings from 0 to 12 * .95 = 11.4, with the radius going from 1.5 to .84. The
        // gallery below starts at that same 11.4, so both change together.
        var rings = new Vector3[13][];
        for (var i = 0; i < rings.Length; i++)
            rings[i] = MeshBuilder.Ring(Up(i * .95f), 1.5f - .055f * i, 1.5f - .055f * i, 14);
        // Integer division first, then the remainder: rings 0 and 1 are white, 2 and 3 red, 4 and
        // 5 white again.
        mesh.Loft(rings, (i, _) => Hex(i / 2 % 2 == 0 ? "#FFF8EA" : "#E8583C"));
        mesh.Loft([Ring(11.4f, 1.35f), Ring(11.7f, 1.35f)], (_, _) => Hex("#2F4A5A"), smooth: false);
        // Marked after the gallery and changed before the roof is added, so only the lantern
        // glows. Geometry put between these lines would glow too.
        var from = mesh.Mark;
        mesh.Loft([Ring(11.7f, .75f), Ring(13, .75f)], (_, _) => Hex("#FFE9A0"));
        mesh.Change(from, v => v.With(thin: Lamp));
        mesh.Loft([Ring(13, 1), Ring(14.1f, .05f)], (_, _) => Hex("#E8583C"), smooth: false);

        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(Up(height), radius, radius, 14);
    }

    /// <summary>A drilling platform that has been left to the fish.</summary>
    public static void Rig(MeshBuilder mesh)
    {
        Vector3 rust = Hex("#B5623C"),
            steel = Hex("#8C9AA0"),
            yellow = Hex("#E8B23A");
        // Runs once for each corner. The legs lean inwards, from 1.15 times the corner's distance
        // at the foot to exactly that at the deck.
        foreach (var x in (ReadOnlySpan<float>)[-7, 7])
        foreach (var z in (ReadOnlySpan<float>)[-6, 6])
        {
            mesh.Tube([new Vector3(x * 1.15f, -8, z * 1.15f), new Vector3(x, 12, z)], [.85f, .7f], 8, i => i == 0 ? rust * .7f : yellow);
            // One brace goes to the corner across x, the next to the corner across z. As all four
            // corners do this, each side of the rig gets two that cross. The factors 1.1 and 1.02
            // roughly follow the lean of the legs at heights 1 and 10.
            mesh.Tube([new Vector3(x * 1.1f, 1, z * 1.1f), new Vector3(-x * 1.02f, 10, z)], [.28f, .28f], 5, _ => rust);
            mesh.Tube([new Vector3(x * 1.1f, 1, z * 1.1f), new Vector3(x * 1.02f, 10, -z)], [.28f, .28f], 5, _ => rust);
        }
        mesh.Box(Up(12.6f), new Vector3(19, 1.2f, 16), steel, null, .1f);
        mesh.Box(Up(16.6f), new Vector3(17, .8f, 14), steel * .9f, null, .1f);
        mesh.Box(new Vector3(-3.6f, 14.8f, 2), new Vector3(7, 3, 8), Hex("#D9D2BE"), null, .1f);
        mesh.Box(new Vector3(4.5f, 18.6f, 3), new Vector3(5.6f, 3.2f, 5), Hex("#E9E2CE"), null, .1f);
        for (var i = 0; i < 4; i++)
            Light(mesh, new Vector3(2.6f + i * 1.3f, 18.8f, 5.54f), new Vector3(.7f, .8f, .1f));
        // A tower of seven stages, each 2.6 high, that starts on the upper deck's top at 16.6 + .4
        // = 17. The half width shrinks by .32 a stage, from 2.6 to .36, and each stage begins with
        // the width at which the last one ended.
        for (var i = 0; i < 7; i++)
        {
            var (low, high) = (2.6f - .32f * i, 2.6f - .32f * (i + 1));
            foreach (var (x, z) in (ReadOnlySpan<(int, int)>)[(-1, -1), (1, -1), (1, 1), (-1, 1)])
            {
                mesh.Tube(
                    [new Vector3(-4 + x * low, 17 + i * 2.6f, -2 + z * low), new Vector3(-4 + x * high, 19.6f + i * 2.6f, -2 + z * high)],
                    [.16f, .14f],
                    4,
                    _ => rust
                );
                // A diagonal to the next corner: (x, z) becomes (-z, x), a quarter turn. From (1,
                // -1) it leads to (1, 1), so the four go round the tower and each face gets one.
                mesh.Tube(
                    [new Vector3(-4 + x * low, 17 + i * 2.6f, -2 + z * low), new Vector3(-4 - z * high, 19.6f + i * 2.6f, -2 + x * high)],
                    [.09f, .09f],
                    3,
                    _ => rust
                );
            }
        }
        mesh.Tube([new Vector3(6, 17, -5), new Vector3(12, 25, -9), new Vector3(19, 31, -13)], [.4f, .3f, .15f], 5, _ => yellow);
    }

    /// <summary>A white sail on a small hull, far out.</summary>
    public static void Sailboat(MeshBuilder mesh, int which)
    {
        mesh.Loft(
            [MeshBuilder.Ring(Up(-.2f), .5f, 1.7f, 12, 1.7f), MeshBuilder.Ring(Up(.55f), .85f, 2.2f, 12, 1.7f)],
            (i, _) => i == 0 ? Hex("#B6402E") : Hex("#FBF6EA")
        );
        mesh.Tube([new Vector3(0, .4f, .3f), new Vector3(0, 6.6f, .3f)], [.06f, .04f], 5, _ => Hex("#C98A4A"));
        var sail = Hex(
            (which % 3) switch
            {
                0 => "#FFFFFF",
                1 => "#F7C6A0",
                _ => "#EAF4F4",
            }
        );
        var from = mesh.Mark;
        // Each sail is two sheets .04 apart with opposite corner order, so it can be seen from
        // both sides without the sheets fighting for the same depth.
        foreach (var side in (ReadOnlySpan<float>)[.02f, -.02f])
        {
            // The bulge of .5 is added to side, not multiplied by it, so both sheets swell towards
            // +x and stay parallel.
            Vector3 foot = new(side, .95f, .2f),
                clew = new(side + .5f, .95f, -2.1f),
                head = new(side, 6.4f, .25f);
            Vector3 tack = new(side, .85f, .5f),
                jib = new(side + .4f, .9f, 2.2f),
                top = new(side, 5.4f, .45f);
            if (side > 0)
            {
                mesh.Triangle(foot, head, clew, sail);
                mesh.Triangle(tack, jib, top, sail * .96f);
            }
            else
            {
                mesh.Triangle(foot, clew, head, sail);
                mesh.Triangle(tack, top, jib, sail * .96f);
            }
        }
        mesh.Change(from, v => v.With(thin: .9f));
    }

    /// <summary>
    /// Two sloping halves and two gables, with the ridge along x. The sizes are half those of the
    /// walls, and halfDepth must be above 0, as the length below is divided by the cosine of the
    /// slope.
    /// </summary>
    static void Roof(MeshBuilder mesh, float halfWidth, float halfDepth, float eaves, float ridge, Vector3 colour, Vector3 gable)
    {
        // The slope runs from ridge to eaves and goes on .55 past the wall. For the cabin it is
        // atan(1.1 / 1.8), about .55 rad, and the length is 2.35 / .853 = 2.75.
        var slope = MathF.Atan2(ridge - eaves, halfDepth);
        var length = (halfDepth + .55f) / MathF.Cos(slope);
        foreach (var side in (ReadOnlySpan<int>)[-1, 1])
        {
            for (var course = 0; course < 4; course++)
            {
                // Distance from the ridge to the middle of this course, measured along the slope.
                // Each box is .1 longer than a quarter of it, so neighbours overlap and leave no
                // slits.
                var down = (course + .5f) / 4 * length;
                mesh.Box(
                    new Vector3(0, ridge + .12f - down * MathF.Sin(slope), side * down * MathF.Cos(slope)),
                    new Vector3(halfWidth * 2 + .9f, .14f, length / 4 + .1f),
                    colour * (.92f + .05f * (course % 2) + .06f * (1 - course / 4f)),
                    Quaternion.CreateFromAxisAngle(Vector3.UnitX, side * slope),
                    .03f
                );
            }
            // The gable is a bare triangle without thickness, so it is added again below in
            // reverse order to be visible from inside the overhang as well.
            mesh.Triangle(
                new Vector3(side * halfWidth, eaves - .1f, -halfDepth * side),
                new Vector3(side * halfWidth, eaves - .1f, halfDepth * side),
                new Vector3(side * halfWidth, ridge, 0),
                gable
            );
            mesh.Triangle(
                new Vector3(side * halfWidth, eaves - .1f, halfDepth * side),
                new Vector3(side * halfWidth, eaves - .1f, -halfDepth * side),
                new Vector3(side * halfWidth, ridge, 0),
                gable
            );
        }
    }

    static void Light(MeshBuilder mesh, Vector3 at, Vector3 size)
    {
        // The mark limits the change to this one box; without it, the walls added before would
        // glow as well.
        var from = mesh.Mark;
        mesh.Box(at, size, Hex("#FFD27A"), Upright);
        mesh.Change(from, v => v.With(thin: Lamp));
    }
}
