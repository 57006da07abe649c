/*
 * Lays ice geometry into a mesh that the caller owns. `Glacier` builds the front wall first, takes
 * a mark, adds the slope behind it and smooths from that mark, so the wall is left out of the
 * smoothing. Wall and slope both take their depth from `Front` and so follow one curve. The
 * irregularities come from `Noise`, so a floe with the same `which` has the same shape on each
 * run.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using static Halvik.Shape;

namespace Halvik;

static class Ice
{
    static readonly Vector3 Deep = Hex("#4FA8CC"),
        Pale = Hex("#CDEEF6"),
        Snow = Hex("#FAFEFF");

    /// <summary>The broken front of a glacier, 90 m wide, looking along +z, and the ice that comes down behind it.</summary>
    public static void Glacier(MeshBuilder mesh)
    {
        const int columns = 74,
            levels = 7,
            steps = 20;
        // The front is one broken wall: pillars of all widths, with blue clefts between them.
        for (var i = 0; i < columns; i++)
        for (var k = 0; k < levels; k++)
        {
            var (a, b, c, d) = (Wall(i, k), Wall(i + 1, k), Wall(i + 1, k + 1), Wall(i, k + 1));
            // Whole-number division gives columns 0 and 1 the same hash, so the tone changes by
            // pairs; the weights .6 and .4 keep `light` within 0 to 1.
            var light = Noise.Hash(i / 2, 0, 5) * .6f + Noise.Smooth(i * 1.7f, k * .35f, 6) * .4f;
            var colour = Mix(Mix(Deep, Pale, .25f + .5f * light), Snow, Maths.SmoothRamp(.45f, 1, k / (levels - 1f)) * .8f + .25f * light);
            mesh.Quad(a, b, c, d, colour * (k == 0 ? .8f : 1), colour * (k == 0 ? .8f : 1), colour, colour);
        }
        var from = mesh.Mark;
        for (var i = 0; i < steps * 2; i++)
        for (var k = 0; k < steps; k++)
            mesh.Quad(
                Slope(i + 1, k),
                Slope(i, k),
                Slope(i, k + 1),
                Slope(i + 1, k + 1),
                Mix(Snow, Pale, .9f * Maths.SmoothRamp(.45f, .7f, Noise.Fractal(i * .5f, k * 1.3f, 6, 3)))
            );
        mesh.Smooth(from);

        static Vector3 Wall(int i, int k)
        {
            // With 74 columns this runs from about -47 to 47. The shift of at most .35 either way
            // is less than the step of 1.28, so columns keep their order.
            var x = (i - columns / 2f) * 1.28f + .7f * (Noise.Hash(i, 1, 2) - .5f);
            var height = 8.6f + 2.2f * Noise.Smooth(i * .16f, 0, 9) + 1.6f * Noise.Hash(i / 2, 3, 4);
            var cleft = 2.2f * Maths.SmoothRamp(.62f, .90f, Noise.Smooth(i * .83f, k * .12f, 7)) + 1.1f * Noise.Hash(i / 3, k / 2, 8);
            return new Vector3(x, -1 + (height + 1) * k / levels, Front(x) - cleft - .12f * k);
        }

        static float Front(float x) => 5 * Noise.Smooth(x * .07f, 0, 4) - x * x * .006f;

        // Crevasses run across the flow.
        static Vector3 Slope(int i, int k)
        {
            // `i` runs to 40, so the bracket goes from -1 to 1; the half width shrinks from 47 at
            // the front to 31 at `k` = 20.
            var x = (i / (float)steps - 1) * (47 - k * .8f);
            return new Vector3(
                x + k * 1.1f,
                9.4f + k * 1.5f + k * k * .045f + 1.1f * Noise.Hash(i / 2, k, 8) - (k == 0 ? .6f : 0),
                Front(x) - 1.4f - k * 4.4f
            );
        }
    }

    /// <summary>A piece that has broken off.</summary>
    public static void Floe(MeshBuilder mesh, int which)
    {
        const int sides = 9;
        (float Up, float Wide)[] profile = [(-.9f, .5f), (-.25f, 1.05f), (.02f, 1), (.35f, .84f), (.62f, .5f)];
        mesh.Loft(
            [
                .. profile.Select(
                    (level, k) =>
                    {
                        var ring = MeshBuilder.Ring(Up(level.Up), level.Wide, level.Wide * .75f, sides, 2.4f);
                        // The factor, .78 to 1.2, depends on the side but not on the ring, so a
                        // bulge runs the full height; only the two top rings also get uneven
                        // lifts.
                        for (var j = 0; j < sides; j++)
                            ring[j] =
                                ring[j] * (.78f + .42f * Noise.Hash(j, which, 4)) + Up(k > 2 ? .35f * Noise.Hash(j, which + k, 6) : 0);
                        return ring;
                    }
                ),
            ],
            (k, j) =>
                k >= 3 ? Snow
                : k == 2 ? Pale
                : Mix(Deep, Pale, .5f * Noise.Hash(j, k, which)),
            smooth: false
        );
    }
}
