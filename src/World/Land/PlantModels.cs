using Vantor.Engine.Graphics;

/// <summary>Builds the models of plants on request.</summary>
static class PlantModels
{
    public static GpuMesh Get(string name, int variant, LakePlace place, bool near) =>
        PlantKind.All[name].Model(variant, place, near).ToGpu();
}
