/*
 * Builds glacier ice and floes into a mesh builder that the caller owns. `Glacier` sets two rows
 * of jagged columns along a curved front, then lays a smoothed slope behind them; both take their
 * depth from `Front`, so they bend together. `Floe` lofts a single uneven block, and `which` makes
 * one differ from the next.
 */
using System.Numerics;
using Vantor.Engine.Graphics;
using static Shape;

static class Ice
{
    static readonly Vector3 Deep = Hex("#4FA8CC"), Pale = Hex("#CDEEF6"), Snow = Hex("#FAFEFF");

    /// The broken front of a glacier, 90 m wide, looking along +z, and the ice that comes down behind it.
    public static void Glacier(MeshBuilder mesh)
    {
        const int columns = 52, steps = 20;
        for (var i = 0; i < columns; i++)
            for (var row = 0; row < 2; row++)
            {
                // Before the noise, x runs from -46.8 at i = 0 to 45 at i = 51. `own` differs for
                // each column, as row stays below 7.
                var (x, own) = ((i - columns / 2f) * 1.8f + .8f * Noise.Hash(i, row, 2), i * 7 + row);
                var height = 8 + 2.6f * Noise.Smooth(i * .22f, row, 9) + row * 1.7f + 1.3f * Noise.Hash(i, row, 5);
                var z = Front(x) - row * 2.2f;
                mesh.Loft([Ring(-1, 1.1f), Ring(height * .34f, 1), Ring(height * .70f, 1.04f), Ring(height, .86f), Ring(height + .5f, .3f)],
                    (k, j) => k >= 3 ? Snow : Mix(Deep, Pale, .10f + .32f * k + .5f * (Noise.Hash(j, k, own) - .3f)), caps: false, smooth: false);

                Vector3[] Ring(float up, float share)
                {
                    var ring = MeshBuilder.Ring(new Vector3(x, up, z), 1.5f * share, 1.9f * share, 6, 2.4f);
                    // The noise depends on corner and column but not on the level, so a corner is
                    // shifted alike in all five rings and the edges stay parallel.
                    for (var j = 0; j < ring.Length; j++)
                        ring[j] += new Vector3(Noise.Hash(j, own, 1) - .5f, Noise.Hash(j, own, 2) - .5f, Noise.Hash(j, own, 3) - .5f) * .9f;
                    return ring;
                }
            }
        // Marked after the columns, so that smoothing rounds only the slope and leaves their
        // facets hard.
        var from = mesh.Mark;
        for (var i = 0; i < steps * 2; i++)
            for (var k = 0; k < steps; k++)
                mesh.Quad(Slope(i + 1, k), Slope(i, k), Slope(i, k + 1), Slope(i + 1, k + 1), Mix(Snow, Pale, .9f * Noise.Step(.45f, .7f, Noise.Fractal(i * .5f, k * 1.3f, 6, 3))));
        mesh.Smooth(from);

        static float Front(float x) => 5 * Noise.Smooth(x * .07f, 0, 4) - x * x * .006f;

        // Crevasses run across the flow.
        static Vector3 Slope(int i, int k)
        {
            // The half width narrows from 47 at k = 0 to 31 at k = 20.
            var x = (i / (float)steps - 1) * (47 - k * .8f);
            // Halving i as an integer gives neighbours such as 4 and 5 the same noise. At k = 0
            // the edge drops from 8.4 to 6.4 before noise, below the columns' least base height of
            // 8.
            return new Vector3(x + k * 1.1f, 8.4f + k * 1.5f + k * k * .045f + 1.4f * Noise.Hash(i / 2, k, 8) - (k == 0 ? 2 : 0), Front(x) - 2 - k * 4.4f);
        }
    }

    /// A piece that has broken off.
    public static void Floe(MeshBuilder mesh, int which)
    {
        const int sides = 9;
        (float Up, float Wide)[] profile = [(-.9f, .5f), (-.25f, 1.05f), (.02f, 1), (.35f, .84f), (.62f, .5f)];
        mesh.Loft([.. profile.Select((level, k) =>
        {
            var ring = MeshBuilder.Ring(Up(level.Up), level.Wide, level.Wide * .75f, sides, 2.4f);
            // The factor is the same for a corner at all levels, which keeps the outline; only the
            // levels above k = 2 get a lift of their own.
            for (var j = 0; j < sides; j++)
                ring[j] = ring[j] * (.78f + .42f * Noise.Hash(j, which, 4)) + Up(k > 2 ? .35f * Noise.Hash(j, which + k, 6) : 0);
            return ring;
        })], (k, j) => k >= 3 ? Snow : k == 2 ? Pale : Mix(Deep, Pale, .5f * Noise.Hash(j, k, which)), smooth: false);
    }
}
