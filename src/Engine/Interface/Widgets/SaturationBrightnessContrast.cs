using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>
/// Grades the colours of the picture on its object while it is enabled. Each value runs from 0 to 1; 0.5 changes nothing.
/// </summary>
public sealed class SaturationBrightnessContrast : Component
{
    Sprite? lastBase,
        graded;

    public float Saturation
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = .5f;
    public float Brightness
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = .5f;
    public float Contrast
    {
        get;
        set
        {
            field = value;
            Refresh();
        }
    } = .5f;

    public void Refresh() => lastBase = null;

    /// <summary>The graded copy is kept until the sprite or a value changes. Live textures stay as they are.</summary>
    public Sprite GetModifiedSprite(Sprite original)
    {
        if (!Enabled || original is not RasterSprite raster)
            return original;
        if (lastBase != original)
            (lastBase, graded) = (original, raster.Filtered(ColourMatrix()));
        return graded!;
    }

    /// <summary>Four rows of red, green, blue, alpha and a constant.</summary>
    float[] ColourMatrix()
    {
        ReadOnlySpan<float> grey = [.3f, .59f, .11f];
        var matrix = new float[20];
        for (var row = 0; row < 3; row++)
        {
            for (var column = 0; column < 3; column++)
                matrix[row * 5 + column] = float.Lerp(grey[column], row == column ? 1 : 0, Saturation * 2) * Brightness * 2 * Contrast * 2;
            matrix[row * 5 + 4] = .5f - Contrast;
        }
        matrix[18] = 1;
        return matrix;
    }

    protected override void OnEnable() => Get<Picture>()?.Grading = this;

    protected override void OnDisable() => Get<Picture>()?.Grading = null;
}
