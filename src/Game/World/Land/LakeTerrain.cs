using Vantor.Engine;

/// The level of detail of all ground below its object, shore and lake floor, with what grows on it. A change shows in
/// the next frame.
public sealed class LakeTerrain : Component
{
    public const float UsualError = 5;

    /// Pixels by which things may look coarser than they are. More shows plain models sooner and thins out far plants.
    public float heightmapPixelError
    {
        get;
        set
        {
            field = value;
            foreach (var plants in Object.GetAllBelow<PlantField>())
                plants.Detail = UsualError / value;
        }
    } = UsualError;

    /// Metres from which the ground is painted without its patterns of grain and light.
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
