using System.Diagnostics;
using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// A finished picture, scaled down well to the size it is shown at.
sealed class PhotoSprite(string name, Graphics.Picture picture) : RasterSprite
{
    public override string Name => name;
    public override Vector2 Size => new(picture.Width, picture.Height);

    private protected override void Draw(SKCanvas canvas, int width, int height) => Draw(picture, canvas, width, height);

    internal static void Draw(Graphics.Picture picture, SKCanvas canvas, int width, int height)
    {
        var pixels = GCHandle.Alloc(picture.Pixels, GCHandleType.Pinned);
        try
        {
            using var image = SKImage.FromPixels(new SKImageInfo(picture.Width, picture.Height, SKColorType.Rgba8888, SKAlphaType.Premul), pixels.AddrOfPinnedObject());
            canvas.DrawImage(image, new SKRect(0, 0, width, height), new SKSamplingOptions(SKFilterMode.Linear, SKMipmapMode.Linear));
        }
        finally
        {
            pixels.Free();
        }
    }
}

/// A picture that is taken once somebody looks at it. Nothing is drawn until then.
sealed class LateSprite(string name, Vector2 size, Func<Graphics.Picture> take) : RasterSprite
{
    const double MostMilliseconds = 8;
    static readonly List<LateSprite> Wanted = [];

    /// Packed, as hundreds may be held at once.
    byte[]? picture;

    static LateSprite() => FreshStart.Add(Wanted.Clear);

    public override string Name => name;
    public override Vector2 Size => size;

    /// Between two drawings. Some each frame, at least one; all at once in stepped runs, whose pictures must not depend on time.
    /// True when the frame should show them already.
    public static bool MakeWanted()
    {
        if (Wanted.Count == 0)
            return false;
        var began = Stopwatch.GetTimestamp();
        do
        {
            var next = Wanted[0];
            Wanted.RemoveAt(0);
            next.Take();
        }
        while (Wanted.Count > 0 && (Clock.IsStepped || Stopwatch.GetElapsedTime(began).TotalMilliseconds < MostMilliseconds));
        return Clock.IsStepped;
    }

    void Take()
    {
        try
        {
            picture = take().ToPng();
        }
        catch (Exception e)
        {
            World.Report(e, $"The picture {name} could not be taken");
            picture = new Graphics.Picture(1, 1, new byte[4]).ToPng();
        }
    }

    internal override bool TryResolve(float pixelWidth, float pixelHeight, out SpriteSource source)
    {
        if (picture != null)
            return base.TryResolve(pixelWidth, pixelHeight, out source);
        if (!Wanted.Contains(this))
            Wanted.Add(this);
        source = default;
        return false;
    }

    private protected override void Draw(SKCanvas canvas, int width, int height) => PhotoSprite.Draw(Graphics.Picture.FromPng(picture), canvas, width, height);
}

/// A texture that changes from frame to frame, such as a model that turns.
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
