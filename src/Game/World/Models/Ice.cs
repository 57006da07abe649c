using System.Numerics;
using Vantor.Engine.Graphics;
using static Shape;

static class Ice
{
    static readonly Vector3 Deep = Hex("#4FA8CC"), Pale = Hex("#CDEEF6"), Snow = Hex("#FAFEFF");

    /// The broken front of a glacier, 90 m wide, looking along +z, and the ice behind it.
    public static void Glacier(MeshBuilder mesh)
    {
        const int columns = 46, rows = 6;
        for (var i = 0; i < columns; i++)
            for (var row = 0; row < rows; row++)
            {
                var (x, z) = (-46 + i * 2 + 1.6f * (Noise.Hash(i, row, 2) - .5f), -row * 5.5f - 7 * MathF.Abs(i - columns / 2f) / columns + 3 * Noise.Smooth(i * .3f, row, 4));
                var height = 7.5f + 5 * Noise.Smooth(i * .35f, row * .5f, 9) + row * 3.4f + 2.4f * Noise.Hash(i, row, 5);
                var (wide, own) = (1.35f + .6f * Noise.Hash(i, row, 7), i * 7 + row);
                mesh.Loft([Ring(-1, 1.05f), Ring(height * .30f, .94f), Ring(height * .62f, .98f), Ring(height * .92f, .70f), Ring(height, .16f)],
                    (k, j) => k >= 3 ? Snow : Mix(Deep, Pale, .18f + .30f * k + .4f * Noise.Hash(j, k, own)), caps: false, smooth: false);

                Vector3[] Ring(float up, float share)
                {
                    var ring = MeshBuilder.Ring(new Vector3(x, up, z), wide * share, (row == rows - 1 ? 9 : 3.4f) * share, 6, 2.6f);
                    for (var j = 0; j < ring.Length; j++)
                        ring[j] += new Vector3(Noise.Hash(j, own, 1) - .5f, (Noise.Hash(j, own, 2) - .5f) * 1.6f * share, Noise.Hash(j, own, 3) - .5f) * .8f;
                    return ring;
                }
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
            for (var j = 0; j < sides; j++)
                ring[j] = ring[j] * (.78f + .42f * Noise.Hash(j, which, 4)) + Up(k > 2 ? .35f * Noise.Hash(j, which + k, 6) : 0);
            return ring;
        })], (k, j) => k >= 3 ? Snow : k == 2 ? Pale : Mix(Deep, Pale, .5f * Noise.Hash(j, k, which)), smooth: false);
    }
}
