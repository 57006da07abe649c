using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Light that lies on the water and moves with it: where to cast, and where fish are.</summary>
public sealed class WaterMark : Renderer
{
    public enum Sign
    {
        Target,
        Hotspot,
        Secret,
    }

    const int Cells = 18;
    static readonly ShaderProgram[] Shaders = [new("watermark", "TARGET"), new("watermark", "HOTSPOT"), new("watermark", "SECRET")];
    static readonly RenderState State = new(Blend.Premultiplied, Cull.None, DepthWrite: false);
    static readonly GpuMesh Sheet = new(RippleDeform.Grid(Cells, Cells));

    readonly ShaderProgram shader;
    readonly Uniform<Vector4> mark;

    public WaterMark(Sign sign)
    {
        shader = Shaders[(int)sign];
        mark = shader.Uniform<Vector4>("mark");
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture;
    }

    /// <summary>Metres from the middle to the outer ring.</summary>
    public float Radius { get; set; } = 1.5f;

    /// <summary>How bright the mark is, 0 to 1.</summary>
    public float Strength { get; set; } = 1;

    public override Sphere Bounds => new(Transform.Position, Radius * 1.6f * Transform.WorldScale.X);

    protected override void Draw(View view, DrawPass pass)
    {
        mark.Value = new Vector4(Radius * 1.5f * Transform.WorldScale.X, Strength, 0, 0);
        Gpu.SetState(State);
        Gpu.Draw(Sheet, shader, Transform.ToWorld);
    }
}
