using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Rings of light around something in the water.</summary>
public sealed class Halo : Renderer
{
    static readonly ShaderProgram Shader = new("halo");
    static readonly Uniform<Vector4> Right = Shader.Uniform<Vector4>("right"),
        Up = Shader.Uniform<Vector4>("up"),
        Away = Shader.Uniform<Vector4>("away");
    static readonly Uniform<Vector4> Paint = Shader.Uniform<Vector4>("colour"),
        Light = Shader.Uniform<Vector4>("rings");

    static readonly RenderState State = new(Blend.Premultiplied, Cull.None, DepthWrite: false);

    static readonly GpuMesh Square = new(new MeshData([Corner(-1, -1), Corner(1, -1), Corner(-1, 1), Corner(1, 1)], [0, 2, 1, 1, 2, 3]));

    static Vertex Corner(float x, float y) => new(default, default, new Vector2(x, y), default, Rgba.White);

    /// <summary>Metres from the middle to the edge.</summary>
    public float Radius { get; set; } = .5f;
    public Colour Colour { get; set; } = Colour.White;

    /// <summary>Metres that it lies behind its middle, so that the flat light does not cut through a long fish.</summary>
    public float Behind { get; init; }

    /// <summary>How many rings stand around it; a part of one is a faint ring.</summary>
    public float Rings { get; set; }

    /// <summary>The light in the middle, 0 to 1.</summary>
    public float Glow { get; set; }

    /// <summary>How far rings that run outwards have come, 0 to 1.</summary>
    public float Wave { get; set; }

    public Halo()
    {
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture | DrawPass.Below;
    }

    public override bool HasSilhouette => false;

    public override Sphere Bounds => new(Transform.Position, Radius * Transform.WorldScale.X);

    protected override void Draw(View view, DrawPass pass)
    {
        if (Rings <= 0 && Glow <= 0 && Wave is <= 0 or >= 1)
            return;
        var radius = Radius * Transform.WorldScale.X;
        (Right.Value, Up.Value) = (new Vector4(view.Right * radius, 0), new Vector4(view.Up * radius, 0));
        Away.Value = new Vector4(view.Forward * Behind * Transform.WorldScale.X, 0);
        Paint.Value = Colour.ToVector();
        Light.Value = new Vector4(Rings, Glow, Wave, Clock.Time % 1000);
        Gpu.SetState(State);
        Gpu.Draw(Square, Shader, Transform.ToWorld);
    }
}
