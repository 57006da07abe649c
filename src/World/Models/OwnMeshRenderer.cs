using Vantor.Engine.Graphics;

/// <summary>Shows a mesh that nobody else has, and takes it along when it goes.</summary>
public class OwnMeshRenderer(GpuMesh mesh, Material material) : MeshRenderer(mesh, material)
{
    protected override void OnDestroy() => Mesh.Dispose();
}
