using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>A finished picture, scaled down well to the size it is shown at.</summary>
sealed class PhotoSprite(string name, Graphics.Bitmap picture) : RasterSprite
{
    public override string Name => name;
    public override Vector2 Size => new(picture.Width, picture.Height);

    private protected override void Draw(SKCanvas canvas, int width, int height) => Draw(picture, canvas, width, height);

    internal static void Draw(Graphics.Bitmap picture, SKCanvas canvas, int width, int height)
    {
        var pixels = GCHandle.Alloc(picture.Pixels, GCHandleType.Pinned);
        try
        {
            using var image = SKImage.FromPixels(
                new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul),
                pixels.AddrOfPinnedObject()
            );
            Draw(image, canvas, width, height);
        }
        finally
        {
            pixels.Free();
        }
    }

    /// <summary>Smaller copies are only made for a picture that is scaled down: a full screen would take four times as long.</summary>
    internal static void Draw(SKImage image, SKCanvas canvas, int width, int height) =>
        canvas.DrawImage(
            image,
            new SKRect(0, 0, width, height),
            new SKSamplingOptions(SKFilterMode.Linear, width < image.Width ? SKMipmapMode.Linear : SKMipmapMode.None)
        );
}

/// <summary>A PNG or JPEG file, decoded for each size that is asked for. A file that cannot be read shows nothing.</summary>
sealed class EncodedSprite(string name, Func<SKImage?> open, Vector2 size) : RasterSprite
{
    public override string Name => name;
    public override Vector2 Size => size;

    private protected override void Draw(SKCanvas canvas, int width, int height)
    {
        using var image = open();
        if (image != null)
            PhotoSprite.Draw(image, canvas, width, height);
    }
}

/// <summary>A texture that changes from frame to frame, such as a model that turns.</summary>
sealed class TextureSprite(string name, Texture texture) : Sprite
{
    public override string Name => name;
    public override Vector2 Size => new(texture.Width, texture.Height);

    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source)
    {
        source = new SpriteSource(new Vector4(0, 0, 1, 1), SpriteSource.OutsideSlot, texture.Width, texture.Height, texture);
        return Gpu.IsReady;
    }
}
