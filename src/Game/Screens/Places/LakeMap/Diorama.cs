using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>Shows a lake's map: a still picture of its model, with glints on the water and drifting clouds painted over it.</summary>
public sealed class Diorama : Graphic
{
    /// <summary>Pixels of the picture for each of the window, for smooth edges.</summary>
    const float Oversampling = 2;
    const int MostPixels = 3600;
    static readonly Sprite Cloud = "map/cloud",
        Ripple = "shapes/ripple";

    /// <summary>The clouds with their place in the picture and their size.</summary>
    static readonly (Vector2 At, float Size)[] Clouds =
    [
        (new(.14f, .80f), 1.1f),
        (new(.86f, .86f), .9f),
        (new(.07f, .42f), .8f),
        (new(.9f, .2f), 1.15f),
    ];

    readonly DioramaModel model;
    readonly Vector2[] glints;
    RenderTarget? picture;
    Sprite? sprite;

    public Diorama(DioramaModel model) =>
        (this.model, glints, Size) = (model, Array.ConvertAll(model.OpenWater, DioramaCamera.Project), DioramaCamera.Size);

    /// <summary>The place on the screen above a point of the water.</summary>
    public static Place Above(Vector2 onWater) => DioramaCamera.Project(onWater) is var at ? Place.On(at.X, at.Y) : default;

    /// <summary>Takes the picture, and takes it anew when the window has become much larger.</summary>
    protected override void OnLateUpdate()
    {
        var width = Math.Min(MostPixels, (int)(DioramaCamera.Size.X * Canvas.PixelsPerUnit * Oversampling));
        if (!Gpu.IsReady || width < (picture?.Width ?? 2) * 1.3f)
            return;
        picture?.Dispose();
        picture = DioramaCamera.Take(model, width);
        sprite = Sprite.Of(model.Map.Id, picture.Colour);
    }

    protected override void OnDestroy() => picture?.Dispose();

    protected override void Paint(Painter painter, Area area)
    {
        if (sprite != null)
            painter.Draw(sprite, area, Colour.White);
        var (corner, time) = (new Vector2(area.Left, area.Bottom), Clock.UnscaledTime);
        for (var i = 0; i < glints.Length; i++)
        {
            var age = (time * .3f + Noise.Hash(i, 1)) % 1;
            var at = corner + glints[i] * area.Size + new Vector2(age * 14 - 7, 0);
            painter.Draw(Ripple, Area.Around(at, new(22, 6)), Colour.White.WithAlpha(MathF.Pow(MathF.Sin(age * 3.14f), 2) * .55f));
        }
        for (var i = 0; i < Clouds.Length; i++)
        {
            var drift = new Vector2(MathF.Sin(time * .11f + i * 2) * 46, MathF.Sin(time * .4f + i) * 5);
            painter.Draw(
                Cloud,
                Area.Around(corner + Clouds[i].At * area.Size + drift, Cloud.Size * Clouds[i].Size),
                Colour.White.WithAlpha(.95f),
                mirrored: i % 2 == 1
            );
        }
    }
}
