/*
 * Draws one square of fractal noise into the atlas through Skia and hands that same picture to
 * whoever resolves the sprite, drawing it again only when the atlas's generation has changed.
 */
using System.Numerics;
using SkiaSharp;

namespace Vantor.Engine.Interface.Painting;

/// <summary>A seamless tile of grain: opacity where the material is darker.</summary>
sealed class Noise(string name, float frequencyX, float frequencyY, int octaves) : Sprite
{
    const int Pixels = 512;
    SpriteSource source;
    int generation;

    public override string Name => name;
    public override Vector2 Size => new(Pixels);

    /// <summary>
    /// The requested size is ignored: the grain exists at 512 by 512 only, and a pattern sets its
    /// scale by its tile length instead.
    /// </summary>
    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource found)
    {
        if (generation != Atlas.Generation)
        {
            generation = Atlas.Generation;
            source = Atlas.Draw(
                Pixels,
                Pixels,
                canvas =>
                {
                    // Giving the shader the tile's own size makes opposite edges of the noise
                    // match, so repeated tiles show no seams.
                    using var shader = SKShader.CreatePerlinNoiseFractalNoise(
                        frequencyX,
                        frequencyY,
                        octaves,
                        3,
                        new SKSizeI(Pixels, Pixels)
                    );
                    // Dark grains become opaque, light ones clear.
                    using var filter = SKColorFilter.CreateColorMatrix([
                        0,
                        0,
                        0,
                        0,
                        1,
                        0,
                        0,
                        0,
                        0,
                        1,
                        0,
                        0,
                        0,
                        0,
                        1,
                        -.9f,
                        -.9f,
                        0,
                        0,
                        1.2f,
                    ]);
                    // The matrix sets colour to white and alpha to 1.2 - .9 * (red + green): .5
                    // and .5 give .3, while a sum above 1.33 is fully clear.
                    using var paint = new SKPaint { Shader = shader, ColorFilter = filter };
                    canvas.DrawRect(0, 0, Pixels, Pixels, paint);
                }
            );
        }
        found = source;
        return true;
    }
}
