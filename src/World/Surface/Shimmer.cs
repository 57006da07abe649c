using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Light that plays under the surface, for an eye below it. See shimmer.glsl.</summary>
sealed class Shimmer : MeshRenderer
{
    // How far the light reaches around the eye, and how deep it hangs below the surface, in metres.
    const float Reach = 11,
        Depth = .3f;

    static readonly ShaderProgram Shader = new("shimmer");

    Shimmer()
        : base(BuildSheet(), new Material(Shader, RenderState.Glass).Set("picture", LakeTextures.Caustics[0])) =>
        (Queue, Passes, StaysKnown) = (DrawQueue.Transparent, DrawPass.Below, true);

    public override Sphere Bounds => new(Vector3.Zero, 1e4f);

    public static SceneObject Make() => new("Shimmer", new Shimmer(), new surfaceUnder { textures = LakeTextures.Caustics, delay = .09f });

    static GpuMesh BuildSheet()
    {
        var mesh = new MeshBuilder();
        mesh.Quad(
            new(-Reach, -Depth, -Reach),
            new(Reach, -Depth, -Reach),
            new(Reach, -Depth, Reach),
            new(-Reach, -Depth, Reach),
            Vector3.One
        );
        return mesh.ToGpu();
    }

    protected override void OnDestroy() => Mesh.Dispose();
}
