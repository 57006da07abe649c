using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The level of detail of all ground below its object, shore and lake floor, with what grows on it. A change shows in
/// the next frame.
/// </summary>
public sealed class LakeTerrain : Component
{
    public const float UsualError = 5;

    /// <summary>From this error on nothing casts a shadow.</summary>
    const float ShadowlessError = 20;

    /// <summary>
    /// Pixels by which things may look coarser than they are. More shows plain models sooner, thins out far plants, leaves
    /// far land out of the reflection, and in the end drops the shadows.
    /// </summary>
    public float heightmapPixelError
    {
        get;
        set
        {
            field = value;
            foreach (var plants in Object.GetAllBelow<PlantField>())
                plants.Detail = UsualError / value;
            foreach (var ground in Object.GetAllBelow<SceneryRenderer>().Where(static ground => ground.Name == "Land"))
                ground.MirroredUpTo = value > UsualError ? 200 / value : float.PositiveInfinity;
            Object.GetBelow<SunShadow>()?.Enabled = value < ShadowlessError;
        }
    } = UsualError;

    /// <summary>Metres from which the ground is painted without its patterns of grain and light.</summary>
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
