/*
 * Registers the scenes of the lake places with the engine.
 */
using Vantor.Engine;

public static class WorldFeature
{
    public static void Register()
    {
        LakePlaces.RegisterScenes();
    }
}
