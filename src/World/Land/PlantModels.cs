/*
 * Builds the mesh of a named plant kind and hands it to the GPU.
 */
using Vantor.Engine.Graphics;

namespace Halvik;

static class PlantModels
{
    public static GpuMesh Get(string name, int variant, LakePlace place, bool near) =>
        PlantKind.All[name].Model(variant, place, near).ToGpu();
}
