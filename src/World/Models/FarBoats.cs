using System.Numerics;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Boats and wrecks far off on the water. Bow at +z.</summary>
static class FarBoats
{
    static void Hull(MeshBuilder mesh, float length, float width, float height, Vector3 low, Vector3 high)
    {
        var rings = new Vector3[4][];
        for (var k = 0; k < rings.Length; k++)
        {
            var up = k / 3f;
            rings[k] = MeshBuilder.Ring(
                Up(-.3f * height + 1.3f * height * up),
                width * (.36f + .14f * up),
                length * (.44f + .06f * up),
                16,
                2.1f
            );
            for (var j = 0; j < 16; j++)
                if (rings[k][j].Z > 0)
                    rings[k][j].Y += height * .35f * MathF.Pow(rings[k][j].Z / length * 2, 3) * up;
        }
        mesh.Loft(rings, (k, _) => k < 2 ? low : high, smooth: false);
    }

    public static void Canoe(MeshBuilder mesh)
    {
        Hull(mesh, 4.6f, .8f, .42f, Hex("#6E4A2C"), Hex("#A0703E"));
        mesh.Box(Up(.34f), new Vector3(.6f, .05f, 3.2f), Hex("#4E3420"));
        foreach (var z in (ReadOnlySpan<float>)[-1, 0, 1])
            mesh.Box(new Vector3(0, .42f, z), new Vector3(.72f, .05f, .2f), Hex("#C08A50"));
    }

    /// <summary>A slim boat with a canopy and a long screw shaft.</summary>
    public static void Longtail(MeshBuilder mesh)
    {
        Hull(mesh, 7, 1.1f, .5f, Hex("#8A4A2C"), Hex("#D98A4A"));
        mesh.Tube([new Vector3(0, .6f, 3.2f), new Vector3(0, 1.5f, 4)], [.10f, .05f], 6, _ => Hex("#B4703C"));
        mesh.Tube([new Vector3(0, 1.1f, 3.72f), new Vector3(0, .85f, 3.5f)], [.10f, .12f], 6, i => Hex(i == 0 ? "#E8583C" : "#F2C14A"));
        foreach (var (x, z) in (ReadOnlySpan<(float, float)>)[(-.45f, -1.4f), (.45f, -1.4f), (-.45f, 1), (.45f, 1)])
            mesh.Tube([new Vector3(x, .4f, z), new Vector3(x, 1.7f, z)], [.03f, .03f], 5, _ => Hex("#F1E4C6"));
        mesh.Box(new Vector3(0, 1.76f, -.2f), new Vector3(1.2f, .08f, 3), Hex("#2FA0A8"));
        mesh.Tube([new Vector3(0, .8f, -3.1f), new Vector3(.3f, .1f, -5.4f)], [.05f, .03f], 5, _ => Hex("#5E6A70"));
        // The engine on its post, and its tank.
        mesh.Tube([new Vector3(0, .2f, -2.85f), new Vector3(0, .7f, -2.85f)], [.09f, .09f], 5, _ => Hex("#5E6A70"));
        mesh.Tube([new Vector3(0, .82f, -2.5f), new Vector3(0, .82f, -3.15f)], [.20f, .20f], 6, i => Hex(i == 0 ? "#5E6A70" : "#8A9698"));
        mesh.Tube([new Vector3(-.2f, 1.1f, -2.8f), new Vector3(.2f, 1.1f, -2.8f)], [.13f, .13f], 6, _ => Hex("#D9502E"));
    }

    public static void Ferry(MeshBuilder mesh)
    {
        Vector3 white = Hex("#FBF6EA"),
            blue = Hex("#1F6E96");
        Hull(mesh, 19, 5.4f, 1.6f, blue, white);
        mesh.Box(Up(2.7f), new Vector3(4.6f, 2, 13), white, null, .1f);
        mesh.Box(Up(4.4f), new Vector3(4, 1.5f, 8), white, null, .1f);
        mesh.Box(Up(5.25f), new Vector3(4.4f, .14f, 8.6f), Hex("#F0704A"));
        mesh.Box(new Vector3(0, 5.9f, 2.4f), new Vector3(2.6f, 1.3f, 2), white, null, .08f);
        mesh.Tube([new Vector3(0, 5.2f, -2.4f), new Vector3(0, 7.2f, -2.7f)], [.6f, .55f], 10, i => i == 0 ? Hex("#F0704A") : blue);
        for (var i = 0; i < 8; i++)
            foreach (var side in (ReadOnlySpan<float>)[-2.32f, 2.32f])
                mesh.Box(new Vector3(side, 2.9f, -5 + i * 1.45f), new Vector3(.06f, .8f, .95f), Hex("#4E8EA8"));
    }

    public static void Freighter(MeshBuilder mesh)
    {
        Hull(mesh, 60, 12, 6, Hex("#8E3A2C"), Hex("#2C3E4C"));
        mesh.Box(new Vector3(0, 12, -22), new Vector3(10, 12, 7), Hex("#F4EEE0"), null, .2f);
        string[] colours = ["#D9583C", "#2F7F8E", "#E8B23A", "#7A8A50", "#8C5A70"];
        for (var row = 0; row < 7; row++)
        for (var level = 0; level < 2 + (row * 7 + 3) % 3; level++)
            mesh.Box(
                new Vector3(0, 8.2f + level * 2.6f, -13 + row * 6.2f),
                new Vector3(10.5f, 2.5f, 6),
                Hex(colours[(row * 3 + level * 2) % 5]),
                null,
                .08f
            );
        mesh.Tube([new Vector3(0, 17, -24), new Vector3(0, 22, -24)], [1.4f, 1.2f], 8, _ => Hex("#E8743B"));
    }

    /// <summary>The masts and the bow of a steamer that did not make it.</summary>
    public static void Wreck(MeshBuilder mesh)
    {
        Vector3 rust = Hex("#8A4E34"),
            pale = Hex("#B8805A");
        var from = mesh.Mark;
        Hull(mesh, 26, 7, 4, rust, pale);
        mesh.Box(new Vector3(0, 5.6f, -3), new Vector3(4, 3, 6), pale * .9f, null, .1f);
        mesh.Tube([new Vector3(0, 6, 0), new Vector3(0, 10, -.4f)], [.9f, .85f], 10, i => i == 0 ? rust : Hex("#3E3A3C"));
        mesh.Tube([new Vector3(0, 3, 7), new Vector3(0, 14, 6.4f)], [.26f, .14f], 6, _ => Hex("#7A5A44"));
        mesh.Tube([new Vector3(0, 3, -8), new Vector3(0, 12, -8.6f)], [.26f, .14f], 6, _ => Hex("#7A5A44"));
        mesh.Tube([new Vector3(-2.2f, 10.5f, 6.6f), new Vector3(2.2f, 10.7f, 6.6f)], [.10f, .10f], 5, _ => Hex("#7A5A44"));
        mesh.Tube([new Vector3(0, 13.4f, 6.4f), new Vector3(0, 4.6f, 12.6f)], [.03f, .03f], 3, _ => Hex("#4E4A48"));
        // The wreck lies deeper at its stern, and over on one side.
        mesh.Transform(from, Matrix4x4.CreateRotationX(-.16f) * Matrix4x4.CreateRotationZ(.20f) * Matrix4x4.CreateTranslation(0, -2.5f, 0));
    }

    public static void Buoy(MeshBuilder mesh)
    {
        Vector3 red = Hex("#E8482C"),
            white = Hex("#FFF8EA");
        mesh.Loft([Ring(-.5f, .35f), Ring(-.1f, .72f), Ring(.25f, .72f), Ring(.42f, .5f)], (i, _) => i > 1 ? white : red);
        foreach (var angle in (ReadOnlySpan<float>)[.5f, 2.6f, 4.7f])
            mesh.Tube([Around(angle) * .42f + Up(.35f), Around(angle) * .12f + Up(1.9f)], [.04f, .03f], 5, _ => red);
        mesh.Loft([Ring(1, .34f), Ring(1.45f, .2f)], (_, _) => white, smooth: false);
        var from = mesh.Mark;
        mesh.Ball(Up(2.02f), new Vector3(.12f, .15f, .12f), 8, 5, _ => Hex("#FFE08A"));
        mesh.Change(from, v => v.With(thin: 7));

        static Vector3[] Ring(float height, float radius) => MeshBuilder.Ring(Up(height), radius, radius, 12);
    }

    /// <summary>A house on barrels with a porch all round.</summary>
    public static void RaftHouse(MeshBuilder mesh)
    {
        Vector3 bamboo = Hex("#D9B878"),
            thatch = Hex("#B08A4E");
        for (var i = 0; i < 4; i++)
            mesh.Tube(
                [new Vector3(-2.1f + i * 1.4f, .02f, -2.6f), new Vector3(-2.1f + i * 1.4f, .02f, 2.9f)],
                [.28f, .28f],
                8,
                _ => Hex("#2F6F96")
            );
        mesh.Box(Up(.36f), new Vector3(5.2f, .12f, 6.2f), bamboo * .9f);
        // Walls of upright canes.
        Vector3[] corners = [new(1.9f, .45f, 1.3f), new(1.9f, .45f, -2.3f), new(-1.9f, .45f, -2.3f), new(-1.9f, .45f, 1.3f)];
        Vector3[] feet = [.. Enumerable.Range(0, 48).Select(i => Vector3.Lerp(corners[i / 12], corners[(i / 12 + 1) % 4], i % 12 / 12f))];
        mesh.Loft(
            [feet, [.. feet.Select(static foot => foot + Up(2.3f))]],
            (_, j) => bamboo * (j % 2 == 0 ? 1 : .7f),
            caps: false,
            smooth: false
        );
        mesh.Box(new Vector3(0, 1.35f, 1.32f), new Vector3(.9f, 1.8f, .06f), Hex("#5E4630"));
        foreach (var side in (ReadOnlySpan<float>)[-1, 1])
        {
            var slope = new Vector3(side * 2.45f, -1.75f, 0);
            mesh.Box(new Vector3(side * 1.3f, 1.8f, 1.32f), new Vector3(.7f, .7f, .06f), Hex("#FFD27A"));
            // Bundles of unequal length, and the roof's shaded underside.
            for (var i = 0; i < 10; i++)
            {
                var (a, b, length) = (Ridge(i), Ridge(i + 1), 1 + .1f * Noise.Hash(i, (int)side));
                var straw = thatch * (.8f + .4f * Noise.Hash(i, 5, (int)side));
                mesh.Quad(a + slope * length, b + slope * length, b, a, straw * .8f, straw * .8f, straw, straw);
            }
            mesh.Quad(Ridge(0), Ridge(10), Ridge(10) + slope, Ridge(0) + slope, thatch * .5f);

            Vector3 Ridge(int bundle) => new(0, 4.15f, -.2f + side * (2.8f - .56f * bundle));
            mesh.Tube([new Vector3(side * 2.3f, .4f, 2.6f), new Vector3(side * 2.1f, 2.7f, 2.4f)], [.06f, .05f], 6, _ => bamboo * .8f);
        }
        mesh.Triangle(new Vector3(-1.9f, 2.75f, 1.3f), new Vector3(1.9f, 2.75f, 1.3f), new Vector3(0, 4, 1.3f), bamboo * .85f);
    }
}
