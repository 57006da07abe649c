using Vantor.Engine.Graphics;

/// Shows a mesh that nobody else has, and takes it along when it goes.
public class OwnMeshRenderer(GpuMesh mesh, Material material) : MeshRenderer(mesh, material)
{
    protected override void OnDestroy() => Mesh.Dispose();
}
