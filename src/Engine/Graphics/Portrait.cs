using System.Numerics;
using System.Runtime.InteropServices;
using SkiaSharp;

namespace Vantor.Engine.Graphics;

/// <summary>RGBA pixels in main memory: top row first, premultiplied alpha.</summary>
public sealed record Bitmap(int Width, int Height, byte[] Pixels)
{
    /// <summary>The share of the pixels that are black to the eye.</summary>
    public float BlackShare
    {
        get
        {
            var black = 0;
            foreach (var pixel in MemoryMarshal.Cast<byte, uint>(Pixels))
                if ((pixel & 0xF8F8F8) == 0)
                    black++;
            return (float)black / (Width * Height);
        }
    }

    public byte[] ToPng()
    {
        using var image = SKImage.FromPixelCopy(new SKImageInfo(Width, Height, SKColorType.Rgba8888, SKAlphaType.Premul), Pixels);
        using var data = image.Encode(SKEncodedImageFormat.Png, 100);
        return data.ToArray();
    }

    /// <summary>Reads JPEG too. The size is checked before any pixel is unpacked.</summary>
    public static Bitmap FromPng(ReadOnlySpan<byte> file, int longestSide = 8192)
    {
        using var data = SKData.CreateCopy(file);
        using var codec = SKCodec.Create(data) ?? throw new InvalidDataException("These bytes are not a picture.");
        if (Math.Max(codec.Info.Width, codec.Info.Height) > longestSide)
            throw new InvalidDataException($"The picture is larger than {longestSide} pixels.");
        using var image = SKBitmap.Decode(codec) ?? throw new InvalidDataException("These bytes are not a picture.");
        using var plain = new SKBitmap(new SKImageInfo(image.Width, image.Height, SKColorType.Rgba8888, SKAlphaType.Premul));
        image.ScalePixels(plain, SKSamplingOptions.Default);
        return new Bitmap(image.Width, image.Height, plain.Bytes);
    }
}

/// <summary>Takes pictures of single models on a transparent ground, for icons. Needs the window; call it outside of drawing.</summary>
public static class Portrait
{
    /// <summary>The empty part of the picture at each side of the model.</summary>
    const float Margin = .03f;

    /// <summary>`turn` is how the model stands before the camera, which looks along +z.</summary>
    public static Bitmap Take(SceneObject model, int width, int height, Quaternion turn)
    {
        var (place, rotation) = (model.Transform.LocalPosition, model.Transform.LocalRotation);
        (model.Transform.LocalPosition, model.Transform.LocalRotation) = (Vector3.Zero, turn);
        Gpu.Begin();
        try
        {
            SceneLight.SendStudio(new Vector3(-.35f, .8f, -.62f));
            var window = Fit(model, (float)width / height);
            using var target = new RenderTarget(width, height, samples: 4);
            Draw(model, window, target);
            return new Bitmap(width, height, TopFirst(target.ReadPixels(), width, height));
        }
        finally
        {
            Gpu.End();
            (model.Transform.LocalPosition, model.Transform.LocalRotation) = (place, rotation);
        }
    }

    /// <summary>Where the model is seen: center and half the size of the part of the world that belongs in the picture.</summary>
    static (Vector2 Center, Vector2 Half) Fit(SceneObject model, float aspect)
    {
        const int probe = 256;
        var reach = .01f;
        foreach (var renderer in model.GetAllBelow<Renderer>())
            reach = MathF.Max(reach, renderer.Bounds.Center.Length() + renderer.Bounds.Radius);
        using var target = new RenderTarget(probe, probe);
        Draw(model, (Vector2.Zero, new Vector2(reach)), target);
        var pixels = target.ReadPixels();
        var (low, high) = (new Vector2(probe), Vector2.Zero);
        for (var y = 0; y < probe; y++)
        for (var x = 0; x < probe; x++)
            if (pixels[(y * probe + x) * 4 + 3] > 8)
                (low, high) = (Vector2.Min(low, new Vector2(x, y)), Vector2.Max(high, new Vector2(x + 1, y + 1)));
        if (high == Vector2.Zero)
            return (Vector2.Zero, new Vector2(reach));
        var center = (low + high) / probe * reach - new Vector2(reach);
        var half = (high - low) / probe * reach * (1 + 2 * Margin);
        return (center, half.X / half.Y > aspect ? new Vector2(half.X, half.X / aspect) : new Vector2(half.Y * aspect, half.Y));
    }

    static void Draw(SceneObject model, (Vector2 Center, Vector2 Half) window, RenderTarget target)
    {
        var far = MathF.Max(window.Half.X, window.Half.Y) * 20;
        var view = new View();
        view.Set(new Vector3(window.Center, -far), Quaternion.Identity, View.Level(window.Half.X, window.Half.Y, far * .5f, far * 1.5f));
        Gpu.SetTarget(target);
        Gpu.Clear(Vector4.Zero);
        WorldLayer.DrawAlone(view, model);
        Gpu.SetTarget(null);
    }

    static byte[] TopFirst(byte[] pixels, int width, int height)
    {
        var turned = new byte[pixels.Length];
        for (var y = 0; y < height; y++)
            Array.Copy(pixels, y * width * 4, turned, (height - 1 - y) * width * 4, width * 4);
        return turned;
    }
}
