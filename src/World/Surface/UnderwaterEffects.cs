using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Something that the eye under water may see differently; off until it is wanted. `UnderwaterPicture` draws them all at once.
/// </summary>
public abstract class UnderwaterEffect : Component
{
    protected UnderwaterEffect() => Enabled = false;
}

/// <summary>Makes the whole picture soft.</summary>
public sealed class Blur : UnderwaterEffect
{
    /// <summary>The radius of the blur, in pixels of a picture 720 high.</summary>
    public float Size { get; set; } = 2;
}

/// <summary>Keeps the picture sharp at one distance only.</summary>
public sealed class DepthOfField : UnderwaterEffect
{
    /// <summary>The object that stays sharp.</summary>
    public SceneObject? FocusTarget { get; set; }

    /// <summary>Metres around `FocusTarget` that stay sharp.</summary>
    public float FocalSize { get; set; } = 3;
}

/// <summary>Darkens the corners of the picture, and parts its colours towards them.</summary>
public sealed class VignetteAndChromaticAberration : UnderwaterEffect
{
    public float Darkness { get; set; } = 1;
    public float Aberration { get; set; } = 2;
}

/// <summary>Twists the picture around its middle, coming and going.</summary>
public sealed class Twirl : UnderwaterEffect
{
    public float Angle { get; set; } = 5;
}

/// <summary>Twists the picture around two moving points.</summary>
public sealed class Vortex : UnderwaterEffect
{
    public float Angle { get; set; } = 7;
}

/// <summary>Draws the effects that are switched on, in one go.</summary>
sealed class UnderwaterPicture(DepthOfField depth, Blur blur, VignetteAndChromaticAberration vignette, Twirl twirl, Vortex vortex)
    : CameraEffect
{
    static readonly ShaderProgram Shader = new("underwater");
    readonly Sampler picture = Shader.Sampler("picture"),
        distances = Shader.Sampler("distances");
    readonly Uniform<Vector4> soft = Shader.Uniform<Vector4>("soft"),
        bend = Shader.Uniform<Vector4>("bend"),
        planes = Shader.Uniform<Vector4>("planes");

    public override int Order => 950;
    protected override bool ChangesPicture =>
        depth.IsRunning || blur.IsRunning || vignette.IsRunning || twirl.IsRunning || vortex.IsRunning;

    protected override void ChangePicture(View view, RenderTarget source)
    {
        var focus = depth.FocusTarget.OrNull() is { } target ? Vector3.Dot(target.Transform.Position - view.Position, view.Forward) : 8;
        soft.Value = new Vector4(blur.IsRunning ? blur.Size : 0, depth.IsRunning ? 1 : 0, focus, depth.FocalSize);
        bend.Value = new Vector4(
            twirl.IsRunning ? twirl.Angle * Maths.ToRadians : 0,
            vortex.IsRunning ? vortex.Angle * Maths.ToRadians : 0,
            vignette.IsRunning ? vignette.Darkness : 0,
            vignette.IsRunning ? vignette.Aberration : 0
        );
        var camera = Get<Camera>()!;
        planes.Value = new Vector4(camera.Near, camera.Far, 0, 0);
        (picture.Texture, distances.Texture) = (source.Colour, source.Depth);
        Gpu.SetState(RenderState.Screen);
        Gpu.DrawScreen(Shader);
    }
}
