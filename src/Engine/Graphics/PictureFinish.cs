using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>The last post effect: anti-aliasing, contrast, colour grading of shadows and lights, and a vignette.</summary>
public sealed class PictureFinish : CameraEffect
{
    static readonly ShaderProgram ForGpu = new("finish"),
        ForSoftware = new("finish", "QUADS");

    public float Contrast { get; set; } = .32f;
    public float Saturation { get; set; } = 1.10f;
    public float Corners { get; set; } = .42f;

    /// <summary>A colour that is added to the dark parts of the picture.</summary>
    public Vector3 ShadowTint { get; set; }

    /// <summary>A colour that is added to the bright parts of the picture.</summary>
    public Vector3 LightTint { get; set; }

    public override int Order => 1000;
    protected internal override bool ChangesPicture => true;
    protected internal override bool ReadsFar => false;

    protected internal override void ChangePicture(View view, RenderTarget source)
    {
        var isWhole = (source.Width, source.Height) == (Gpu.TargetWidth, Gpu.TargetHeight);
        var shader = Gpu.IsSoftware && isWhole ? ForSoftware : ForGpu;
        shader.Uniform<Vector4>("grade").Value = new Vector4(Contrast, Saturation, Corners, 0);
        shader.Uniform<Vector3>("shadowTint").Value = ShadowTint;
        shader.Uniform<Vector3>("lightTint").Value = LightTint;
        shader.Sampler("picture").Texture = source.Colour;
        Gpu.SetState(RenderState.Screen);
        Gpu.DrawScreen(shader, except: WorldLayer.Hidden);
    }
}
