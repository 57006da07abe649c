/*
 * Draws one tackle mesh with alpha blending and no culling, and sets the sway uniform right before
 * each draw because all renderers share it.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shows a piece of tackle.</summary>
public sealed class GearRenderer : Renderer
{
    static readonly ShaderProgram Shader = new("gear");
    static readonly Uniform<Vector4> SwayBy = Shader.Uniform<Vector4>("sway");
    static readonly RenderState State = new(Blend.Alpha, Cull.None);

    /// <summary>Skirts, feathers and legs move with the water.</summary>
    public float Sway { get; set; } = 1;

    public GearRenderer(GpuMesh mesh)
    {
        Mesh = mesh;
        Queue = DrawQueue.Transparent;
    }

    public GpuMesh Mesh { get; set; }

    public override Sphere Bounds => Mesh.Bounds.Transformed(Transform.ToWorld);

    protected override void Draw(View view, DrawPass pass)
    {
        // The phase wraps after ten full turns, which keeps the number small while a sine of it
        // runs on without a jump.
        SwayBy.Value = new Vector4(Clock.Time * 3.1f % (MathF.Tau * 10), Sway, Mesh.Bounds.Radius * 2, 0);
        Gpu.SetState(State);
        Gpu.Draw(Mesh, Shader, Transform.ToWorld);
    }
}
