/*
 * Checks that the fish meshes are closed, face outwards and keep their bulk at lower detail. For
 * each body in FishBodies.All the test builds a FishForm and one SkinLayout, makes the mesh at
 * three levels of detail and compares their enclosed volumes.
 */
using System.Numerics;
using Vantor.Engine.Graphics;

namespace Halvik.Tests;

public class FishModelTests : CleanTest
{
    /// <summary>The volume that the triangles enclose: negative when they are turned round, and too small when some are missing.</summary>
    static float Volume(MeshData mesh)
    {
        var sum = 0f;
        for (var i = 0; i < mesh.Indices.Length; i += 3)
        {
            var (a, b, c) = (At(i), At(i + 1), At(i + 2));
            // Each triangle forms a tetrahedron with the origin, whose signed volume is a sixth of
            // the triple product: corners one unit out on X, Y and Z give 1/6. Over a closed mesh
            // the parts outside the body cancel out.
            sum += Vector3.Dot(a, Vector3.Cross(b, c)) / 6;
        }
        return sum;

        Vector3 At(int index) => mesh.Vertices[mesh.Indices[index]].Position;
    }

    [Fact]
    public void A_species_has_the_same_body_from_near_and_from_afar()
    {
        foreach (var (species, body) in FishBodies.All)
        {
            var form = new FishForm(body);
            var layout = new SkinLayout(form, 256);
            var near = Volume(FishMesher.Build(form, layout));
            // This has to come first: if both meshes were inside out, the two signs would cancel
            // in the ratio below.
            Assert.True(near > 0, species);
            foreach (var detail in (FishDetail[])[FishDetail.Far, FishDetail.Tiny])
                Assert.True(Volume(FishMesher.Build(form, layout, detail)) / near is > .7f and < 1.2f, $"{species}, {detail}");
        }
    }
}
