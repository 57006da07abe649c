/*
 * Adds whole buildings to the caller's mesh, round the origin and with the ground near y = 0. Each
 * method places boxes, tubes and lofts by fixed numbers, and noise takes only fixed inputs, so a
 * building comes out the same every time. Parts are sunk into each other or set a few hundredths
 * in front of a wall, which hides joints and keeps faces from lying in one plane. Moving one part
 * therefore often means moving its neighbours.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Buildings of other countries. Their front looks along +z.</summary>
static class Villages
{
    public static void RoundHut(MeshBuilder mesh)
    {
        Vector3 clay = Hex("#C98A58"),
            thatch = Hex("#C8A45C");
        mesh.Loft([Ring(-.5f, 1.9f), Ring(1.9f, 1.85f)], (i, j) => clay * (i == 0 ? .85f : 1 + .06f * (j % 2)), caps: false);
        // The eaves start at 1.6, below the wall top at 1.9, and reach .85 beyond the wall, so no
        // gap shows under the roof. Ring 0 is dark as the shaded underside.
        mesh.Loft(
            [Ring(1.6f, 2.7f), Ring(1.75f, 2.72f), Ring(2.7f, 1.8f), Ring(3.7f, .7f), Ring(4.2f, .08f)],
            (i, j) => thatch * (i == 0 ? .55f : .84f + .20f * Noise.Hash(i, j, 3)),
            smooth: false
        );
        mesh.Box(new Vector3(0, .8f, 1.78f), new Vector3(.8f, 1.7f, .25f), Hex("#4A3020"));
        mesh.Box(new Vector3(0, 1.45f, 1.90f), new Vector3(1.2f, .12f, .1f), Hex("#F1E4C6"));

        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(Up(height), radius, radius, 14);
    }

    /// <summary>A country house with a tiled roof and an arcade.</summary>
    public static void Villa(MeshBuilder mesh)
    {
        Vector3 wall = Hex("#F7E3B8"),
            tiles = Hex("#C8623C");
        mesh.Box(Up(2), new Vector3(9, 4.2f, 5), wall, null, .05f);
        // The tower starts at 3.7, inside the main block that ends at 4.1. Its own top is 6.3,
        // where the second roof sits.
        mesh.Box(new Vector3(-2.6f, 5, 0), new Vector3(3, 2.6f, 3.4f), wall, null, .05f);
        Hip(new Vector3(0, 4.1f, 0), 5, 3, 1.4f);
        Hip(new Vector3(-2.6f, 6.3f, 0), 2, 2.2f, 1.1f);
        for (var i = 0; i < 5; i++)
        {
            // The wall ends at z = 2.5. Doors and windows are centred at 2.52 and .08 thick, so
            // they stand .06 proud of it.
            mesh.Box(new Vector3(-3.6f + i * 1.8f, 1.2f, 2.52f), new Vector3(1.05f, 2.1f, .08f), Hex(i == 2 ? "#6E4A34" : "#7E5E48"));
            mesh.Box(new Vector3(-3.6f + i * 1.8f, 3.2f, 2.52f), new Vector3(.7f, .8f, .08f), Hex("#5E8E86"));
        }
        foreach (var x in (ReadOnlySpan<float>)[-6, 6.2f, 7.4f])
            mesh.Loft(
                [
                    MeshBuilder.Ring(new Vector3(x, 0, -1), .3f, .3f, 7),
                    MeshBuilder.Ring(new Vector3(x, 1.6f, -1), .55f, .55f, 7),
                    MeshBuilder.Ring(new Vector3(x, 5.4f, -1), .05f, .05f, 7),
                ],
                (i, _) => Hex(i == 0 ? "#2E4A30" : "#4E7440")
            );

        // The first two rings make the thickness of the eaves. The last is only .08 deep but still
        // wide, so the roof closes in a ridge and not in a point.
        void Hip(Vector3 at, float halfWidth, float halfDepth, float height) =>
            mesh.Loft(
                [
                    MeshBuilder.Ring(at, halfWidth * 1.3f, halfDepth * 1.25f, 4, 1),
                    MeshBuilder.Ring(at + Up(.14f), halfWidth * 1.3f, halfDepth * 1.25f, 4, 1),
                    MeshBuilder.Ring(at + Up(height), halfWidth * .6f, .08f, 4, 1),
                ],
                (i, _) => tiles * (i == 0 ? .7f : 1),
                smooth: false
            );
    }

    /// <summary>A red barn with a silo.</summary>
    public static void Barn(MeshBuilder mesh)
    {
        Vector3 red = Hex("#A63A2C"),
            white = Hex("#F6EAD0"),
            grey = Hex("#5A6468");
        mesh.Box(Up(2), new Vector3(7, 4, 9), red, null, .05f);
        // Listed from left to right, starting and ending at 4, the top of the box. The loop below
        // relies on this order for the roof panels and the gable.
        Vector3[] gable = [new(-3.5f, 4, 0), new(-2.5f, 5.9f, 0), new(0, 7.1f, 0), new(2.5f, 5.9f, 0), new(3.5f, 4, 0)];
        Vector3 front = new(0, 0, 4.5f),
            back = new(0, 0, -4.5f);
        for (var i = 0; i + 1 < gable.Length; i++)
        {
            // The roof is a tenth wider than the gable and, by the factor 1.06, longer than the
            // barn, so it overhangs. Panels 1 and 2 are the flatter upper ones and are lighter.
            var (a, b) = (gable[i] * new Vector3(1.1f, 1, 1), gable[i + 1] * new Vector3(1.1f, 1, 1));
            mesh.Quad(a + front * 1.06f, b + front * 1.06f, b + back * 1.06f, a + back * 1.06f, grey * (i is 1 or 2 ? 1.15f : .95f));
            // Fills the front gable as a fan from its first point. The first pass repeats that
            // point and so covers no area.
            mesh.Triangle(gable[0] + front, gable[i + 1] + front, gable[i] + front, red);
        }
        mesh.Box(new Vector3(0, 1.5f, 4.53f), new Vector3(2.6f, 3, .08f), white);
        // Lies .04 before the white panel and is .3 smaller each way, which leaves a white frame
        // .15 wide.
        mesh.Box(new Vector3(0, 1.5f, 4.57f), new Vector3(2.3f, 2.7f, .08f), red * .85f);
        mesh.Box(new Vector3(0, 5.2f, 4.53f), new Vector3(1, 1, .08f), white);
        mesh.Loft([Ring(0, 1.5f), Ring(7.4f, 1.5f), Ring(8.3f, 1), Ring(8.7f, .1f)], (i, _) => i < 2 ? Hex("#C9CEC8") : grey);

        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(new Vector3(5.6f, height, -1), radius, radius, 14);
    }

    /// <summary>An open temple hall with three roofs.</summary>
    public static void Pavilion(MeshBuilder mesh)
    {
        Vector3 gold = Hex("#E8B23A"),
            red = Hex("#B83A2C"),
            green = Hex("#2F7F5E");
        mesh.Box(Up(.3f), new Vector3(8, .8f, 8), Hex("#E9DFC8"), null, .08f);
        // The columns start inside the base, whose top is .7, and end at 3.7, inside the lowest
        // roof, which starts at 3.5.
        foreach (var x in (ReadOnlySpan<float>)[-3, -1, 1, 3])
        foreach (var z in (ReadOnlySpan<float>)[-3, 3])
            mesh.Tube([new Vector3(x, .6f, z), new Vector3(x, 3.7f, z)], [.18f, .15f], 8, _ => red);
        for (var tier = 0; tier < 3; tier++)
        {
            // Each roof is 1.3 high but the next starts 1.25 above it, so they overlap by .05. The
            // half widths are 4.9, 3.45 and 2. The top roof ends at 7.3, which covers the foot of
            // the spire at 7.2.
            var (low, half) = (3.5f + tier * 1.25f, 4.9f - tier * 1.45f);
            mesh.Loft(
                [
                    MeshBuilder.Ring(Up(low), half * 1.3f, half * 1.3f, 4, 1),
                    MeshBuilder.Ring(Up(low + .16f), half * 1.3f, half * 1.3f, 4, 1),
                    MeshBuilder.Ring(Up(low + 1.3f), half * .62f, half * .62f, 4, 1),
                ],
                (i, _) =>
                    i == 0 ? gold * .8f
                    : i == 1 ? gold
                    : green,
                smooth: false
            );
        }
        mesh.Tube([Up(7.2f), Up(8), Up(9.4f)], [.3f, .16f, .02f], 8, _ => gold);
    }

    /// <summary>What the sea left of a village.</summary>
    public static void Chimney(MeshBuilder mesh)
    {
        // Courses are .6 apart and .62 high, so they overlap slightly. They get smaller upwards,
        // and the sine shifts them up to .05 sideways to look uneven.
        for (var i = 0; i < 9; i++)
            mesh.Box(
                new Vector3(.05f * MathF.Sin(i * 2), -.4f + i * .6f, 0),
                new Vector3(1.5f - .07f * i, .62f, 1.2f - .05f * i),
                Hex(i % 2 == 0 ? "#A0583E" : "#B86A4A"),
                null,
                .05f
            );
        mesh.Box(new Vector3(2.6f, .3f, .4f), new Vector3(3.4f, 1.4f, .4f), Hex("#9A8F80"), null, .06f);
        mesh.Box(new Vector3(-2, .1f, -1), new Vector3(2, .9f, .4f), Hex("#8C8274"), null, .06f);
        mesh.Tube([new Vector3(3.6f, 0, -.6f), new Vector3(4.1f, 3, -.4f)], [.12f, .09f], 6, _ => Hex("#6E5A48"));
    }

    /// <summary>A stone watchtower with an iron lamp.</summary>
    public static void Watchtower(MeshBuilder mesh)
    {
        Vector3 stone = Hex("#B0A28C");
        // The rings do not only climb: the wall goes up to 7, turns in from 2.4 to 2 and drops to
        // 6.4, which makes a parapet round a sunken top. Their order is the path of the surface.
        mesh.Loft(
            [Ring(-1, 2.3f), Ring(6, 1.9f), Ring(6.2f, 2.4f), Ring(7, 2.4f), Ring(7.01f, 2), Ring(6.4f, 2)],
            (i, j) => stone * (.84f + .2f * Noise.Hash(i, j, 5)),
            smooth: false
        );
        // Six blocks, each a sixth of a turn (1.047) apart. The radius of 2.2 is the middle of the
        // rim between 2 and 2.4, and their feet are sunk .1 into it.
        for (var i = 0; i < 6; i++)
            mesh.Box(
                Around(i * 1.047f) * 2.2f + Up(7.2f),
                new Vector3(.7f, .6f, .5f),
                stone,
                Quaternion.CreateFromAxisAngle(Vector3.UnitY, MathF.PI / 2 - i * 1.047f)
            );
        mesh.Box(new Vector3(0, 3.6f, 2), new Vector3(.4f, 1.1f, .3f), Hex("#3E3A38"));

        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(Up(height), radius, radius, 12);
    }

    /// <summary>A low dam with three gates. Its keeper has left his hat on a pole.</summary>
    public static void Dam(MeshBuilder mesh)
    {
        Vector3 stone = Hex("#A8A294"),
            wood = Hex("#8A5A34"),
            iron = Hex("#3E5A64");
        // Eight piers, 4 apart, have seven gaps between them, so the last pier adds no filling. A
        // gap is 2.5 wide and a filling 2.6, which sinks .05 into the pier on either side.
        for (var i = 0; i < 8; i++)
        {
            var x = -14 + i * 4;
            mesh.Box(new Vector3(x, .9f, 0), new Vector3(1.5f, 4.6f, 3.2f), stone * (.92f + .12f * Noise.Hash(i, 3)), null, .12f);
            if (i == 7)
                continue;
            // These are the three middle gaps, centred at x = -4, 0 and 4.
            if (i is >= 2 and <= 4)
            {
                mesh.Box(new Vector3(x + 2, 1.1f, .5f), new Vector3(2.6f, 3, .22f), wood * (.9f + .2f * (i % 2)), null, .03f);
                mesh.Box(new Vector3(x + 2, 1.5f, .66f), new Vector3(2.6f, .16f, .14f), iron);
                // The rod starts within the gate and goes up past the walkway at 3.35.
                mesh.Tube([new Vector3(x + 2, 2.5f, .5f), new Vector3(x + 2, 4.7f, .5f)], [.07f, .07f], 6, _ => iron);
            }
            else
                mesh.Box(new Vector3(x + 2, .7f, -.2f), new Vector3(2.6f, 4, 2), stone * .9f, null, .08f);
        }
        mesh.Box(new Vector3(0, 3.35f, 0), new Vector3(31, .26f, 2.4f), wood * 1.15f, null, .04f);
        // Sixteen posts at steps of 2 run from -15 to 15, the same ends as the rail.
        for (var i = 0; i < 16; i++)
            mesh.Tube([new Vector3(-15 + i * 2, 3.4f, 1.1f), new Vector3(-15 + i * 2, 4.4f, 1.1f)], [.05f, .05f], 5, _ => iron);
        mesh.Tube([new Vector3(-15, 4.35f, 1.1f), new Vector3(15, 4.35f, 1.1f)], [.05f, .05f], 5, _ => iron);
        mesh.Tube([new Vector3(8.6f, 3.4f, .6f), new Vector3(8.8f, 8.4f, .6f)], [.06f, .04f], 6, _ => wood);
        mesh.Loft(
            [Ring(8.25f, .62f), Ring(8.32f, .62f), Ring(8.36f, .32f), Ring(8.72f, .26f), Ring(8.76f, .05f)],
            (i, _) => Hex(i == 2 ? "#2F4A5A" : "#E8D9A8")
        );

        // Centred on the pole's upper end at x = 8.8. The hat starts at 8.25, below the pole's tip
        // at 8.4, so the tip is hidden in it.
        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(new Vector3(8.8f, height, .6f), radius, radius, 12);
    }

    /// <summary>Three tents round a fire.</summary>
    public static void Tents(MeshBuilder mesh)
    {
        string[] colours = ["#F0704A", "#2FA0A8", "#F2C14A"];
        for (var i = 0; i < 3; i++)
        {
            // Each tent is built at the origin and then moved. The mark keeps that move from
            // dragging along the earlier tents or anything the caller has already added.
            var from = mesh.Mark;
            var colour = Hex(colours[i]);
            Vector3 top = Up(1.9f),
                front = new(0, 0, 1.5f);
            foreach (var side in (ReadOnlySpan<float>)[-1.4f, 1.4f])
            {
                Vector3 foot = new(side, 0, 0);
                // The two slopes mirror each other, so one takes its corners in the opposite order
                // to face outwards too.
                if (side > 0)
                    mesh.Quad(foot + front, foot - front, top - front, top + front, colour * .86f);
                else
                    mesh.Quad(foot - front, foot + front, top + front, top - front, colour);
            }
            mesh.Triangle(new Vector3(-1.4f, 0, 1.5f), new Vector3(1.4f, 0, 1.5f), top + front, Hex("#FFF3DC"));
            // The dark opening lies .02 before the front cloth, so the two do not share a plane.
            mesh.Triangle(new Vector3(-.4f, 0, 1.52f), new Vector3(.4f, 0, 1.52f), new Vector3(0, 1.5f, 1.52f), Hex("#4A3A30"));
            mesh.Triangle(new Vector3(1.4f, 0, -1.5f), new Vector3(-1.4f, 0, -1.5f), top - front, colour * .7f);
            // Turning first keeps each tent on its own spot. The turns of -.5, 0 and .5 and the
            // middle tent's step back form an arc round the fire.
            mesh.Transform(
                from,
                Matrix4x4.CreateRotationY(-.5f + i * .5f) * Matrix4x4.CreateTranslation(-4.6f + i * 4.4f, 0, i == 1 ? -1.4f : 0)
            );
        }
        for (var i = 0; i < 4; i++)
            mesh.Tube(
                [Around(i * 1.57f) * .5f + new Vector3(0, .05f, 3.2f), new Vector3(0, .35f, 3.2f)],
                [.08f, .06f],
                5,
                _ => Hex("#5E4030")
            );
        var fire = mesh.Mark;
        mesh.Loft(
            [MeshBuilder.Ring(new Vector3(0, .2f, 3.2f), .3f, .3f, 6), MeshBuilder.Ring(new Vector3(0, 1.1f, 3.2f), .03f, .03f, 6)],
            (i, _) => Hex(i == 0 ? "#FFC04A" : "#F0602A")
        );
        // Only the flame, added since the mark, gets this value; the logs and tents keep theirs.
        mesh.Change(fire, v => v.With(thin: 7));
    }
}
