/*
 * Mixes colours by weighted mean. AddDab and ReplacePortion only choose the weights and leave the
 * summing and dividing to BlendColors; Grayscalify works alone on a single colour.
 */
using System.Numerics;
using Vantor.Engine;

namespace Vantor.Util;

public readonly record struct ColorWeight(Colour color, float weight);

public static class ColorUtilities
{
    /// <summary>The weighted mean of colours. A `forceAlpha` of -1 blends the opacity too.</summary>
    public static Colour BlendColors(IReadOnlyList<ColorWeight> colors, float forceAlpha = -1)
    {
        // With no parts the total weight would stay 0 and the division below would be 0 / 0.
        if (colors.Count == 0)
            return Colour.Black;
        var (sum, weight) = (Vector4.Zero, 0f);
        foreach (var part in colors)
            (sum, weight) = (sum + part.color.ToVector() * part.weight, weight + part.weight);
        sum /= weight;
        return new Colour(sum.X, sum.Y, sum.Z, MathF.Abs(forceAlpha + 1) <= 0.01f ? sum.W : forceAlpha);
    }

    public static Colour Grayscalify(Colour color)
    {
        var grey = 0.3f * color.R + 0.59f * color.G + 0.11f * color.B;
        return new Colour(grey, grey, grey, color.A);
    }

    /// <summary>
    /// The input weighs 1, so a dab of strength 1 makes up half of the result and one of strength 3
    /// three quarters.
    /// </summary>
    public static Colour AddDab(Colour inputColor, Colour dabColor, float dabStrength) =>
        BlendColors([new(inputColor, 1), new(dabColor, dabStrength)]);

    public static Colour ReplacePortion(Colour inputColor, Colour replacingColor, float replacedPortion)
    {
        var portion = Maths.Clamp01(replacedPortion);
        return BlendColors([new(inputColor, 1 - portion), new(replacingColor, portion)]);
    }
}
