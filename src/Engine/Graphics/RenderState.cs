namespace Vantor.Engine.Graphics;

public enum Blend
{
    None,
    Alpha,
    Premultiplied,
    Add,
    Multiply,
}

/// <summary>Face culling: which side of the triangles is left out.</summary>
public enum Cull
{
    Back,
    Front,
    None,
}

/// <summary>
/// Blending, culling and depth test of a draw call. `Clips` cuts them where the shader's `gl_ClipDistance[0]` falls below 0.
/// </summary>
public readonly record struct RenderState(
    Blend Blend = Blend.None,
    Cull Cull = Cull.Back,
    bool DepthTest = true,
    bool DepthWrite = true,
    bool ColourWrite = true,
    bool Clips = false
)
{
    public static readonly RenderState Solid = new(Blend.None);
    public static readonly RenderState SolidBothSides = new(Blend.None, Cull.None);
    public static readonly RenderState Glass = new(Blend.Alpha, Cull.None, DepthWrite: false);
    public static readonly RenderState Glow = new(Blend.Add, Cull.None, DepthWrite: false);
    public static readonly RenderState Screen = new(Blend.None, Cull.None, DepthTest: false, DepthWrite: false);
}
