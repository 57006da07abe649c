using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The camera's lens at the water: keeps the eye out of the waves, and while a waterline passes over the lens shows the
/// other side of the surface beyond it, with bubbles or drops.
/// </summary>
public sealed class WaterLens(LakeWorld lake) : CameraEffect
{
    /// <summary>How far the eye stays above and below the surface in usual waves, in metres, and the least that it ever does.</summary>
    const float Above = .17f,
        Below = .13f,
        Least = .008f;

    /// <summary>
    /// When the water is flattened for an eye that stays at the surface, no crest may stand between it and what passes the waterline:
    /// the share of the waves up to which this holds, how far the surface makes way, and how far the eye is from the waterline.
    /// </summary>
    const float Flattened = .05f,
        MakesWay = .1f,
        AtLine = .0005f;

    /// <summary>Half the height of the picture that `WaterTransitionCamera` counts in, and how far the line's waves reach.</summary>
    const float HalfHeight = 10,
        Waves = .09f;

    /// <summary>The share of the line's waves that is left on calm water.</summary>
    const float CalmWaves = .35f;

    static readonly ShaderProgram Shader = new("waterline"),
        BubbleShader = new("lensbubbles");
    readonly Sampler picture = Shader.Sampler("picture"),
        beyond = Shader.Sampler("beyond"),
        drops = Shader.Sampler("drops");
    readonly Uniform<Vector4> line = Shader.Uniform<Vector4>("line"),
        film = Shader.Uniform<Vector4>("film"),
        bubbleState = BubbleShader.Uniform<Vector4>("state");
    readonly GpuMesh bubbles = BuildBubbles(90);
    readonly View other = new();
    RenderTarget? target;
    bool isPrepared,
        isBelow,
        isCrossing;
    float level,
        dropsTime;

    /// <summary>Size of the other side's picture relative to the window.</summary>
    public static float Resolution { get; set; } = 1;

    public override int Order => 900;
    protected override bool ChangesPicture => isCrossing || dropsTime > 0;

    protected override void Aim(View view)
    {
        var eye = view.Position;
        isBelow = eye.Y <= 0;
        var overlay = WaterTransitionCamera.Latest;
        var isPassing = overlay is { TransitionBase.Active: true };
        level = isPassing ? overlay!.TransitionBase.Transform.Position.Y / HalfHeight : 0;
        isCrossing = isPassing && MathF.Abs(level) < 1 + Waves;
        lake.MakesWay = isCrossing && LakeWaves.Strength <= Flattened ? MakesWay : 0;
        view.Set(view, OnSide(eye, isBelow));
        dropsTime = overlay is { Droplets.Object.Active: true } ? overlay.Droplets.Time + .001f : 0;
    }

    Vector3 OnSide(Vector3 eye, bool below)
    {
        if (lake.MakesWay > 0)
            return eye with { Y = below ? MathF.Min(eye.Y, -AtLine) : MathF.Max(eye.Y, AtLine) };
        // The side is decided by the lake's level, but in a high sea the wave at the eye may stand above or below that.
        var surface = LakeWaves.HeightAt(eye.X, eye.Z);
        var (above, under) = (MathF.Max(Least, Above * LakeWaves.Strength), MathF.Max(Least, Below * LakeWaves.Strength));
        return eye with { Y = below ? MathF.Min(eye.Y, MathF.Min(surface, 0) - under) : MathF.Max(eye.Y, MathF.Max(surface, 0) + above) };
    }

    protected override void BeforePicture(View view)
    {
        if (!isCrossing && isPrepared)
            return;
        // Outside of a crossing a small picture is drawn once, to have everything on the GPU before the first dive.
        var size = isCrossing ? Resolution : .1f;
        var (width, height) = ((int)(Window.Width * size), (int)(Window.Height * size));
        if (target == null || target.Width != width || target.Height != height)
        {
            target?.Dispose();
            target = new RenderTarget(width, height);
        }
        isPrepared = true;
        other.Set(view, OnSide(view.Position, !isBelow));
        if (isBelow)
            Get<WaterMirror>()!.Draw(other);
        lake.SendLook(other);
        Gpu.SetTarget(target);
        if (isCrossing)
            Gpu.SetBand(isBelow ? (Height(level - Waves), 1) : (0, Height(level + Waves)));
        // Out at sea there is no floor that would cover the background.
        WorldLayer.DrawOther(other, new Vector4(isBelow ? SceneLight.FogColour : SceneLight.WaterMiddle, 1));
        Gpu.SetBand(null);
        lake.SendLook(view);
    }

    static float Height(float level) => Maths.Clamp01(level * .5f + .5f);

    protected override void ChangePicture(View view, RenderTarget source)
    {
        var overlay = WaterTransitionCamera.Latest;
        line.Value = new Vector4(
            isCrossing ? level
                : isBelow ? 2
                : -2,
            isBelow ? 1 : 0,
            dropsTime,
            overlay?.Droplets.Pattern ?? 0
        );
        var colour = overlay != null ? Vector3.Lerp(overlay.BaseImage.Colour, SceneLight.WaterLit, .5f) : Vector3.One;
        film.Value = new Vector4(colour, float.Lerp(CalmWaves, 1, LakeWaves.Strength));
        (picture.Texture, beyond.Texture, drops.Texture) = (source.Colour, target!.Colour, LakeTextures.LensDrops);
        Gpu.SetState(RenderState.Screen);
        Gpu.DrawScreen(Shader);
        if (overlay is not { Bubbles.Object.Active: true })
            return;
        bubbleState.Value = new Vector4(
            overlay.Bubbles.Time,
            level,
            1 - Maths.SmoothStep(0, 1, (MathF.Abs(level) - .45f) / .8f),
            Window.Aspect
        );
        Gpu.SetState(RenderState.Glass with { DepthTest = false });
        Gpu.Draw(bubbles, BubbleShader, Matrix4x4.Identity);
    }

    static GpuMesh BuildBubbles(int count)
    {
        var random = new Random(5);
        var mesh = new MeshBuilder();
        for (var i = 0; i < count; i++)
            mesh.Billboard(new(random.NextSingle(), random.NextSingle(), random.NextSingle()));
        return mesh.ToGpu();
    }

    protected override void OnDestroy()
    {
        target?.Dispose();
        bubbles.Dispose();
    }
}
