using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

/// <summary>Firs, spruces and larches: cones of ragged skirts. One unit high.</summary>
static class Conifers
{
    public static MeshBuilder Build(int seed, int skirts, int points, float width, Vector3[] colours, bool near)
    {
        var random = new Random(seed);
        var mesh = new MeshBuilder();
        var (dark, bright, tips) = (colours[0], colours[1], colours[2]);
        if (near)
            mesh.Tube([Up(-.03f), Up(.2f)], [.020f, .014f], 5, _ => Hex("#5B4030"), caps: false);

        var corners = points * 2;
        var (ring, ringColours) = (new Vector3[corners], new Vector3[corners]);
        for (var skirt = 0; skirt < skirts; skirt++)
        {
            var up = (float)skirt / skirts;
            var bottom = .085f + .83f * MathF.Pow(up, .94f);
            var height = (.20f * (1 - up) + .115f) * (skirts < 8 ? 1.25f : 1);
            var radius = width * MathF.Pow(1 - up * .93f, .86f) * random.Between(.90f, 1.10f);
            var turn = random.Between(0, 6);
            var apex = new Vector3(random.Between(-.006f, .006f), MathF.Min(bottom + height, 1), random.Between(-.006f, .006f));
            for (var j = 0; j < corners; j++)
            {
                var outer = j % 2 == 0;
                var reach = radius * (outer ? random.Between(1.02f, 1.28f) : random.Between(.60f, .70f));
                ring[j] =
                    Around(turn - j * MathF.Tau / corners + random.Between(-.08f, .08f)) * reach
                    + Up(bottom - (outer ? random.Between(.022f, .045f) : -.012f) * (1 - up * .6f));
                ringColours[j] = outer
                    ? Mix(Mix(dark, bright, .35f + .5f * up + random.Between(-.12f, .12f)), tips, random.Between(.35f, .75f))
                    : Mix(dark, bright, .25f + .35f * up);
            }

            var from = mesh.Mark;
            var apexColour = skirt == skirts - 1 ? tips : Mix(dark, bright, .10f + .35f * up);
            for (var j = 0; j < corners; j++)
                mesh.Triangle(ring[j], ring[(j + 1) % corners], apex, ringColours[j], ringColours[(j + 1) % corners], apexColour);
            mesh.Change(
                from,
                v =>
                {
                    var out_ = new Vector3(v.Position.X - apex.X, 0, v.Position.Z - apex.Z);
                    var far = out_.Length();
                    var outwards = far > 1e-4f ? out_ / far : Vector3.Zero;
                    return v.With(
                        (near ? v.Normal * .45f : Vector3.Zero) + outwards * .62f + Up(.42f),
                        .03f * v.Position.Y * v.Position.Y,
                        .35f + .75f * Math.Clamp(far / radius - .2f, 0, 1),
                        open: Math.Clamp(.45f + .55f * far / radius, 0, 1)
                    );
                }
            );

            if (!near)
                continue;
            from = mesh.Mark;
            for (var j = 0; j < corners; j++)
                mesh.Triangle(Up(bottom + .035f), ring[(j + 1) % corners], ring[j], dark * .5f, dark * .75f, dark * .75f);
            mesh.Change(from, v => v.With(-Vector3.UnitY, .03f * v.Position.Y * v.Position.Y, .25f));
        }
        return mesh;
    }
}
