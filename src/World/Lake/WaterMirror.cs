using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Draws the world upside down for the water to mirror, only every few frames when time is short.</summary>
sealed class WaterMirror(LakeWorld lake) : CameraEffect
{
    /// <summary>How far the eye may have moved and turned since the last picture for the next one to come half as soon.</summary>
    const float NearMetres = .05f,
        NearRadians = .01f;

    static readonly SharedTexture Picture = new("mirror");
    readonly View mirrored = new();
    RenderTarget? target;
    int drawnInFrame;
    (Vector3 Position, Vector3 Forward) drawnFrom;

    public override int Order => -10;

    protected override void BeforePicture(View view)
    {
        lake.SendLook(view);
        // What stands still keeps its place in it when the eye moves, so near its old place only what sways grows old, behind the ripples.
        // A leaping fish is too fast for that.
        var isNear =
            Vector3.Distance(view.Position, drawnFrom.Position) < NearMetres
            && Vector3.Distance(view.Forward, drawnFrom.Forward) < NearRadians;
        var interval = lake.Surface.FramesPerReflection * (isNear && FishRenderer.MirroredInFrame != drawnInFrame ? 2 : 1);
        if (view.Position.Y <= 0 || target != null && !IsDue(drawnInFrame, interval, turn: 1) && !Clock.IsStepped && !WorldLayer.IsFine)
            return;
        (drawnInFrame, drawnFrom) = (Clock.PictureCount, (view.Position, view.Forward));
        Draw(view);
        lake.SendLook(view);
    }

    public void Draw(View view)
    {
        var width = Math.Max(64, lake.Surface.textureSize);
        var height = Math.Max(36, (int)(width / Window.Aspect));
        if (target == null || target.Width != width || target.Height != height)
        {
            target?.Dispose();
            Picture.Texture = null;
            target = new RenderTarget(width, height);
            Picture.Texture = target.Colour;
        }
        mirrored.SetMirrored(view, 0);
        lake.WorldToMirror = mirrored.ToClip;
        var keywords = ShaderProgram.Keywords;
        ShaderProgram.Keywords = ShaderKeywords.None;
        Gpu.SetTarget(target);
        Gpu.Clear(new Vector4(SceneLight.FogColour, 1));
        if (QualitySettings.Current.RealtimeReflections)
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
