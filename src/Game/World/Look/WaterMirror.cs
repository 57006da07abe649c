/*
 * Renders the world mirrored at height 0 into a target of its own and publishes it as the shared
 * texture "mirror". `BeforePicture` decides whether a frame needs a new picture, and `Draw` makes
 * it. In between, the last one stays in use.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Draws the world upside down for the water to mirror, every second frame and at half the size.
sealed class WaterMirror(LakeWorld lake) : CameraEffect
{
    static readonly SharedTexture Picture = new("mirror");
    readonly View mirrored = new();
    RenderTarget? target;
    int frame;

    /// Size of the mirrored picture relative to the window.
    public static float Resolution { get; set; } = .5f;

    public override int Order => -10;

    protected override void BeforePicture(View view)
    {
        lake.SendLook(view);
        // The counter moves only while the camera is above 0. Odd counts keep the old picture,
        // unless there is none yet or the clock is stepped.
        if (view.Position.Y <= 0 || frame++ % 2 != 0 && target != null && !Clock.IsStepped)
            return;
        Draw(view);
        lake.SendLook(view);
    }

    public void Draw(View view)
    {
        // The lower bounds keep the target from having no size when the window has none.
        var (width, height) = (Math.Max(64, (int)(Window.Width * Resolution)), Math.Max(36, (int)(Window.Height * Resolution)));
        if (target == null || target.Width != width || target.Height != height)
        {
            target?.Dispose();
            Picture.Texture = null;
            target = new RenderTarget(width, height);
            Picture.Texture = target.Colour;
        }
        mirrored.SetMirrored(view, 0);
        lake.WorldToMirror = mirrored.ToClip;
        // These keywords are global, so they are put back after the reflection pass.
        var keywords = ShaderProgram.Keywords;
        ShaderProgram.Keywords = ShaderKeywords.None;
        Gpu.SetTarget(target);
        Gpu.Clear(new Vector4(SceneLight.FogColour, 1));
        WorldLayer.DrawWorld(mirrored, DrawPass.Reflection);
        ShaderProgram.Keywords = keywords;
    }

    protected override void OnDestroy()
    {
        Picture.Texture = null;
        target?.Dispose();
        target = null;
    }
}
