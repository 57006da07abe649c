using Vantor.Engine;

namespace Halvik;

/// <summary>A place on a lake as it stands in its scene, with everything that the fishing needs of it.</summary>
public sealed class LocationContent : Component
{
    /// <summary>Makes the controller that announces the place to an outing; set at the start.</summary>
    public static Func<LocationContent, Component>? MakeController { get; set; }

    /// <summary>The object that holds everything 3D.</summary>
    public required SceneObject GameplayContent { get; init; }
    public required Camera Camera3D { get; init; }
    public required WaterTransitionDetector WaterTransition { get; init; }

    public LineOfSight LineOfSight { get; init; } = new();

    /// <summary>The fan of water that can be cast into; its `PopulationArea` is where the fish will be.</summary>
    public required LakeCastArea LakeCastArea { get; init; }
    public required FishingLineBehavior FishingLine { get; init; }

    /// <summary>The object in whose place the angler stands.</summary>
    public required SceneObject FishermanPlaceholder { get; init; }

    /// <summary>The boat's object, which stays in place while the hull on it rocks.</summary>
    public required SceneObject Boat { get; init; }

    /// <summary>Moves the water where a fish falls back into it.</summary>
    public required rippleSharp Splasher { get; init; }
    public required SceneObject AboveWater { get; init; }
    public required SceneObject UnderWater { get; init; }
    public WeatherSettings? Weather { get; init; }
    public WaterConditionsSettings? WaterConditions { get; init; }

    /// <summary>Whether an outing has taken the place over, or it is shown without one.</summary>
    public bool FinishedLoading { get; set; }

    protected override void OnCreate()
    {
        WaterTransition.SupplementalAboveWater.Add(AboveWater);
        WaterTransition.SupplementalBelowWater.Add(UnderWater);
        if (FishingLine.Glow is { } glow)
            WaterTransition.SupplementalBelowWater.Add(glow.Object);
        WaterTransition.PreloadUnderWater();
    }

    protected override void OnStart() => SoundManager.RemapAudioSources(GameplayContent);
}
