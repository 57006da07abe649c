using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>
/// Lets the things around one place cast shadows on each other: those whose `Passes` hold `Shadow`.
/// A component of the camera that shows them.
/// </summary>
public sealed class SunShadow : CameraEffect
{
    const float Above = 16,
        Depth = 10;
    static readonly SharedTexture Map = new("shadowMap");
    readonly View sun = new();
    RenderTarget? target;
    int drawnInFrame;

    /// <summary>The object around which shadows are drawn.</summary>
    public SceneObject? Center { get; set; }
    public Vector3 Offset { get; set; } = new(0, 1.1f, 0);

    /// <summary>The radius in metres of the ball around `Center` in which things cast shadows.</summary>
    public float Radius { get; set; } = 3.2f;
    public int Resolution { get; set; } = 768;

    /// <summary>The shadow map is drawn anew every so many frames.</summary>
    public int Interval { get; set; } = 2;

    protected internal override void BeforePicture(View view)
    {
        if (SceneLight.SunDirection.Y <= 0)
            return;
        ShaderProgram.Keywords |= ShaderKeywords.Shadows;
        if (target != null && !IsDue(drawnInFrame, Interval, turn: 0))
            return;
        drawnInFrame = Clock.PictureCount;
        if (target == null || target.Width != Resolution)
        {
            target?.Dispose();
            target = new RenderTarget(Resolution, Resolution);
            Map.Texture = target.Depth;
        }
        var middle = (Center.OrNull()?.Transform.Position ?? Vector3.Zero) + Offset;
        var quality = QualitySettings.Current;
        var radius = Radius * quality.ShadowDistance / QualityLevel.UsualShadowDistance;
        var turn = Maths.LookRotation(-SceneLight.SunDirection);
        if (quality.ShadowProjection == ShadowProjection.StableFit)
        {
            var texel = 2 * radius / Resolution;
            middle = Vector3.Transform(Vector3.Round(Vector3.Transform(middle, Quaternion.Conjugate(turn)) / texel) * texel, turn);
        }
        sun.Set(middle + SceneLight.SunDirection * Above, turn, View.Level(radius, radius, Above - Depth / 2, Above + Depth / 2));
        Gpu.SetTarget(target);
        Gpu.Clear(null);
        Gpu.OnlyDepth = true;
        WorldLayer.DrawWorld(sun, DrawPass.Shadow);
        Gpu.OnlyDepth = false;
        SceneLight.WorldToShadow = sun.ToClip;
        SceneLight.Send();
    }

    protected override void OnDestroy()
    {
        Map.Texture = null;
        target?.Dispose();
        target = null;
    }
}
