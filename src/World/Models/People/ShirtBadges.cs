using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Art = Vantor.Engine.Interface.Art;

namespace Halvik;

/// <summary>
/// Sews the sponsors' badges onto the vest as round patches: all of them on the back, which the player sees most, and the first
/// two also above the breast pockets.
/// </summary>
public static class ShirtBadges
{
    /// <summary>The free cloth between the shoulder blades and the hem, in metres of the mesh.</summary>
    const float BackWidth = .29f,
        BackHeight = .33f,
        BackTop = 1.375f,
        LargestPatch = .19f;

    /// <summary>How many badges stand in each row on the back, for one badge, two badges and so on.</summary>
    static readonly int[][] PlacementsByCount =
    [
        [1],
        [2],
        [1, 2],
        [2, 2],
        [2, 1, 2],
        [3, 3],
        [2, 3, 2],
        [3, 2, 3],
        [3, 3, 3],
        [3, 2, 3, 2],
    ];

    static readonly Vector3 Felt = new(.09f, .31f, .42f),
        Thread = new(1, .96f, .89f);

    /// <summary>`Center` is to the right of the middle and above the soles, as somebody sees it who looks at that side.</summary>
    public readonly record struct Patch(int Badge, Vector2 Center, float Radius, bool OnBack);

    public static IEnumerable<Patch> Lay(int count)
    {
        if (count == 0)
            yield break;
        var rows =
            count <= PlacementsByCount.Length
                ? PlacementsByCount[count - 1]
                :
                [
                    .. new byte[count]
                        .Chunk(4)
                        .Select(static row => row.Length),
                ];
        var step = MathF.Min(LargestPatch, MathF.Min(BackWidth / rows.Max(), BackHeight / rows.Length));
        var (badge, top) = (0, BackTop - (BackHeight - step * rows.Length) / 4);
        foreach (var (row, length) in rows.Index())
            for (var column = 0; column < length; column++)
                yield return new(badge++, new((column - (length - 1) / 2f) * step, top - (row + .5f) * step), step * .475f, OnBack: true);
        for (badge = 0; badge < Math.Min(2, count); badge++)
            yield return new(badge, new(badge == 0 ? .112f : -.112f, 1.326f), .036f, OnBack: false);
    }

    /// <summary>
    /// Paints the badges onto the unrolled torso. Each texel is measured where it lies on the body, so that a patch looks round
    /// however the cloth is stretched.
    /// </summary>
    internal static void Sew(byte[] pixels, int size, AnglerBody body, IReadOnlyList<string> badges)
    {
        var logos = badges.Select(static name => Art.Paint(name, 128)).ToArray();
        var patches = Lay(logos.Length).ToArray();
        var (halfWidth, halfDepth) = (.182f * body.Shoulders, .13f);
        for (var x = 0; x < size; x++)
        {
            var (sin, cos) = MathF.SinCos(((x + .5f) / size - .5f) * MathF.Tau);
            var across = sin / new Vector2(sin / halfWidth, cos / halfDepth).Length() / body.Shoulders;
            foreach (var patch in patches)
            {
                var side = ((patch.OnBack ? across : -across) - patch.Center.X) / patch.Radius;
                if (patch.OnBack != cos < 0 || MathF.Abs(side) > 1.1f)
                    continue;
                for (var y = 0; y < Wardrobe.TorsoShare * size; y++)
                {
                    var height = float.Lerp(Wardrobe.TorsoLow, Wardrobe.TorsoHigh, (y + .5f) / size / Wardrobe.TorsoShare);
                    Stitch(pixels.AsSpan((y * size + x) * 4, 3), logos[patch.Badge], new(side, (height - patch.Center.Y) / patch.Radius));
                }
            }
        }
    }

    /// <summary>The colour of a badge at a point, whose distance from the middle is 1 at the patch's rim.</summary>
    static void Stitch(Span<byte> texel, Bitmap? logo, Vector2 at)
    {
        var radius = at.Length();
        if (radius > 1.1f)
            return;
        var colour = Felt;
        var inLogo = new Vector2(at.X, -at.Y) / 1.5f + new Vector2(.5f);
        if (logo != null && inLogo is { X: >= 0 and < 1, Y: >= 0 and < 1 })
        {
            var premultiplied = logo.Pixels.AsSpan(((int)(inLogo.Y * logo.Height) * logo.Width + (int)(inLogo.X * logo.Width)) * 4, 4);
            colour = colour * (1 - premultiplied[3] / 255f) + new Vector3(premultiplied[0], premultiplied[1], premultiplied[2]) / 255;
        }
        var hem = Thread * (.9f + .1f * MathF.Sin(MathF.Atan2(at.Y, at.X) * 36));
        colour = Vector3.Lerp(colour, hem, Maths.SmoothRamp(.86f, .9f, radius));
        var shadowedCloth = new Vector3(texel[0], texel[1], texel[2]) / 255 * (1 - .3f * Maths.SmoothRamp(1.1f, 1, radius));
        colour = Vector3.Lerp(colour, shadowedCloth, Maths.SmoothRamp(.97f, 1.01f, radius));
        for (var i = 0; i < texel.Length; i++)
            texel[i] = (byte)Math.Clamp(colour[i] * 255, 0, 255);
    }
}
