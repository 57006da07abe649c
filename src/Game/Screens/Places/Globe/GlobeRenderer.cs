/*
 * Draws the ball with a shader that covers the whole window and gets the ball's place and
 * direction from the `Globe` at each draw. The earth's texture is made by one background job that
 * all instances share, so `Preload` must have started it before the first `Draw`.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Draws the sky and the ball of a `Globe` in one pass over the window.</summary>
sealed class GlobeRenderer(Globe globe) : Renderer
{
    const int EarthWidth = 3072;
    static readonly ShaderProgram Shader = new("globe");
    static Job<Texture>? earth;

    readonly Sampler picture = Shader.Sampler("picture");
    readonly Uniform<Vector3> ball = Shader.Uniform<Vector3>("ball"),
        facing = Shader.Uniform<Vector3>("facing");

    public override Sphere Bounds => new(default, 1000);

    /// <summary>Paints the earth's texture in the background, once.</summary>
    public static void Preload()
    {
        // Does nothing until the GPU is ready, so an early call is harmless; `OnCreate` calls it
        // again.
        if (Gpu.IsReady)
            earth ??= App.StartJob(static () =>
            {
                var land = Art.Paint("scenery/earth", EarthWidth)!;
                return new Texture(land.Width, land.Height, land.Pixels, new TextureUse(Repeat: true));
            });
    }

    protected override void OnCreate() => Preload();

    protected override void Draw(View view, DrawPass pass)
    {
        var (sin, cos) = MathF.SinCos(globe.Facing.Y * Maths.ToRadians);
        picture.Texture = earth!.Result;
        // Turns units from the window's middle into pixels: at 1920 by 1080 with one pixel per
        // unit, the centre is (960, 456) and the radius 520.
        ball.Value = new(
            new Vector2(Window.Width, Window.Height) / 2 + globe.Center * Canvas.PixelsPerUnit,
            Globe.Radius * Canvas.PixelsPerUnit
        );
        facing.Value = new(globe.Facing.X * Maths.ToRadians, sin, cos);
        Gpu.SetState(RenderState.Screen);
        Gpu.DrawScreen(Shader);
    }
}
