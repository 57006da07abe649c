using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Reef life in strong colours: fans, brains, fingers and tubes. About one unit wide.</summary>
static class Corals
{
    public static MeshBuilder Build(int kind, bool near)
    {
        var mesh = new MeshBuilder();
        var random = new Random(kind * 13);
        switch (kind % 4)
        {
            case 0:
                Fan(mesh, random, near);
                break;
            case 1:
                Brain(mesh, near);
                break;
            case 2:
                Fingers(mesh, random, near);
                break;
            default:
                Tubes(mesh, random, near);
                break;
        }
        // Corals seem to shine by themselves.
        mesh.Change(0, v => v.With(thin: 1));
        return mesh;
    }

    static void Fan(MeshBuilder mesh, Random random, bool near)
    {
        Vector3 root = Hex("#8E3A7A"),
            edge = Hex("#F08AC0");
        for (var fan = 0; fan < 3; fan++)
        {
            var side = Around(fan * 1.1f + .4f);
            var foot = Around(fan * 2.3f) * .18f;
            var height = random.Between(.9f, 1.4f);
            var ribs = near ? 9 : 5;
            var from = mesh.Mark;
            for (var i = 0; i < ribs; i++)
            {
                var (a, b) = (Tip(i), Tip(i + 1));
                mesh.Triangle(foot, a, b, root, edge, edge);
                mesh.Triangle(foot, b, a, root, edge, edge);
            }
            mesh.Change(from, v => v.With(v.Normal * .4f + Up(.7f), .05f * v.Position.Y * v.Position.Y));

            Vector3 Tip(int i)
            {
                var (sin, cos) = MathF.SinCos(.5f + 2.1f * i / ribs);
                return foot + side * (cos * height * .75f) + Up(sin * height * (i % 2 == 0 ? 1 : .9f));
            }
        }
    }

    static void Brain(MeshBuilder mesh, bool near)
    {
        Vector3 dark = Hex("#B5763A"),
            bright = Hex("#F2CE7A");
        mesh.Ball(Up(.2f), new Vector3(.7f, .5f, .65f), near ? 14 : 8, near ? 8 : 5, _ => Vector3.One);
        mesh.Change(
            0,
            v =>
                v.With(
                    colour: Mix(
                        dark,
                        bright,
                        MathF.Abs(MathF.Sin(v.Position.X * 16 + MathF.Sin(v.Position.Z * 9) * 2)) * .5f + v.Position.Y
                    )
                )
        );
    }

    static void Fingers(MeshBuilder mesh, Random random, bool near)
    {
        Vector3 dark = Hex("#C4562E"),
            bright = Hex("#FFB25E");
        for (var i = 0; i < (near ? 16 : 8); i++)
        {
            var way = Around(i * 2.4f) * random.Between(.1f, .5f);
            var height = random.Between(.4f, .95f);
            mesh.Tube(
                [way * .3f, way * .8f + Up(height * .55f), way + Up(height)],
                [.07f, .06f, .045f],
                near ? 6 : 4,
                k => Mix(dark, bright, k * .5f)
            );
        }
    }

    static void Tubes(MeshBuilder mesh, Random random, bool near)
    {
        Vector3 dark = Hex("#5A3A8E"),
            bright = Hex("#C4A0EC");
        for (var i = 0; i < (near ? 9 : 5); i++)
        {
            var way = Around(i * 2.4f) * random.Between(.05f, .42f);
            var (height, radius) = (random.Between(.5f, 1.25f), random.Between(.07f, .12f));
            // Up the ribbed outside, over the lip and down into the mouth.
            mesh.Loft(
                [Ring(0, .6f), Ring(1, 1.15f), Ring(1.02f, .85f), Ring(.8f, .5f)],
                (k, corner) => k is 1 or 2 ? bright * (1 - .15f * (corner % 2)) : dark * .8f,
                caps: false
            );

            Vector3[] Ring(float up, float wide) =>
                [
                    .. MeshBuilder
                        .Ring(default, wide * radius, wide * radius, near ? 8 : 5)
                        .Select(
                            (corner, j) =>
                                corner * (1 - .14f * (j % 2)) + way * (1 + .4f * up) + Up(height * up * (1 - .06f * Noise.Hash(i, j)))
                        ),
                ];
        }
    }
}
