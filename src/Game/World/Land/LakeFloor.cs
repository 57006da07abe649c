using Vantor.Engine;

/// The lake's floor with what grows on it, for the level of detail.
public sealed class LakeFloor : Component
{
    const float UsualError = 5;

    /// Pixels by which things may look coarser than they are. More shows plain models sooner.
    public float heightmapPixelError
    {
        get;
        set
        {
            field = value;
            foreach (var plants in Object.Parent!.GetAllBelow<PlantField>())
                plants.Detail = UsualError / value;
        }
    } = UsualError;

    /// Metres from which the floor is painted without its patterns of sand and light.
    public float basemapDistance
    {
        get;
        set
        {
            field = value;
            foreach (var ground in Object.GetAllBelow<SceneryRenderer>())
                ground.PlainFrom = value;
        }
    } = 1000;
}
