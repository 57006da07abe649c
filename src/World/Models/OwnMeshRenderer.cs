using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shows a mesh that nothing else uses, and deletes it when the renderer is destroyed.</summary>
public class OwnMeshRenderer(GpuMesh mesh, Material material) : MeshRenderer(mesh, material)
{
    protected override void OnDestroy() => Mesh.Dispose();
}
