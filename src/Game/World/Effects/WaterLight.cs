/*
 * Draws a flat square of light on the water in one colour. All instances share the shader and one
 * mesh, which Build makes at the first Draw with sides from -1 to 1. Draw scales it by Radius and
 * sends the colour each time, so a change of either shows at the next draw without a rebuild.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

/// Rings of light on the water around a good place to fish. Belongs at height 0.
public sealed class WaterLight : Renderer
{
    const int Cells = 20;

    static readonly ShaderProgram Shader = new("waterlight");
    static readonly Uniform<Vector4> Paint = Shader.Uniform<Vector4>("colour");
    static GpuMesh? mesh;

    static WaterLight() => FreshStart.Add(static () =>
    {
        mesh?.Dispose();
        mesh = null;
    });

    /// Metres.
    public float Radius { get; set; } = 2;
    public Colour Colour { get; set; } = Colour.White;

    public WaterLight()
    {
        Queue = DrawQueue.Transparent;
        Passes = DrawPass.Picture;
    }

    public override Sphere Bounds => new(Transform.Position, Radius * Transform.WorldScale.X);

    protected override void Draw(View view, DrawPass pass)
    {
        Paint.Value = Colour.ToVector();
        Gpu.SetState(RenderState.Glass);
        // The scale by Radius comes first, in the object's own space; the object's own scale, turn
        // and place apply after it.
        Gpu.Draw(mesh ??= Build(), Shader, Matrix4x4.CreateScale(Radius) * Transform.ToWorld);
    }

    /// Fine enough to follow the waves.
    static GpuMesh Build()
    {
        var (corners, indices) = (new List<Vertex>(), new List<int>());
        for (var i = 0; i <= Cells; i++)
            for (var k = 0; k <= Cells; k++)
            {
                // Runs from -1 to 1 both ways: k = 5 of 20 gives -.5.
                var at = new Vector2(k, i) / Cells * 2 - Vector2.One;
                corners.Add(new Vertex(new Vector3(at.X, 0, at.Y), Vector3.UnitY, at, default, Rgba.White));
                var here = i * (Cells + 1) + k;
                if (i < Cells && k < Cells)
                    indices.AddRange([here, here + Cells + 1, here + 1, here + 1, here + Cells + 1, here + Cells + 2]);
            }
        return new GpuMesh(new MeshData([.. corners], [.. indices]));
    }
}
