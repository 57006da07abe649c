using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>A flat grid, one unit wide, for a material that moves it with the water.</summary>
public sealed class RippleDeform(Material material, MeshData grid) : OwnMeshRenderer(new GpuMesh(grid), material)
{
    const float RingSeconds = 3.2f;

    static readonly ShaderProgram RingShader = new("ring");
    static readonly MeshData RingGrid = Grid(12, 12);

    static readonly Clip Spreading = new(RingSeconds)
    {
        { "", new Change(static (ring, age) => ring.Require<RippleDeform>().Material.Set("age", age)), Curve.Linear(0, 0, RingSeconds, 1) },
        { RingSeconds, nameof(DestroyOnFinish.Finished) },
    };

    /// <summary>Cells from left to right, then from near to far.</summary>
    public static MeshData Grid(int width, int height)
    {
        var stride = width + 1;
        var corners = new Vertex[stride * (height + 1)];
        for (var i = 0; i < corners.Length; i++)
        {
            var place = new Vector3(i % stride / (float)width - .5f, 0, i / stride / (float)height - .5f);
            corners[i] = new Vertex(place, Vector3.UnitY, default, default, Rgba.White);
        }
        var indices = new List<int>(width * height * 6);
        for (var row = 0; row < height; row++)
        for (var v = row * stride; v < row * stride + width; v++)
            indices.AddRange([v, v + stride, v + 1, v + 1, v + stride, v + stride + 1]);
        return new MeshData(corners, [.. indices]);
    }

    /// <summary>Rings that spread from a place on the water up to that radius, and are gone.</summary>
    public static SceneObject Ring(Vector3 at, float radius)
    {
        var animator = new Animator();
        animator.State("Spreads", Spreading);
        var rings = new RippleDeform(new Material(RingShader, RenderState.Glass), RingGrid)
        {
            Queue = DrawQueue.Transparent,
            Order = -1,
            Passes = DrawPass.Picture,
        };
        return new SceneObject("Ring", rings, new DestroyOnFinish(), animator)
        {
            Transform = { LocalPosition = at, LocalScale = new Vector3(2 * radius) },
        };
    }
}
