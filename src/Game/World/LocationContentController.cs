using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;
using Vantor.Util;

/// The scene of a place on a lake: hands what the fishing needs of it to the `LakeController`.
public sealed class LocationContentController : SceneController, ITakesEscape
{
    public const string LoadedNotification = "LocationContentSceneLoaded";
    public const string ContentKey = "content";

    /// Everything 3D.
    public required SceneObject GameplayContent { get; init; }
    public required Camera Camera3D { get; init; }
    public required WaterTransitionDetector WaterTransition { get; init; }

    public LineOfSight LineOfSight { get; init; } = new();

    /// The fan of water that can be cast into; its `PopulationArea` is where the fish will be.
    public required LakeCastArea LakeCastArea { get; init; }
    public required FishingLineBehavior FishingLine { get; init; }

    /// Where the angler goes.
    public required SceneObject FishermanPlaceholder { get; init; }

    /// Stays in place while the hull rocks.
    public required SceneObject Boat { get; init; }

    /// Moves the water where a fish falls back into it.
    public required rippleSharp Splasher { get; init; }
    public required SceneObject AboveWater { get; init; }
    public required SceneObject UnderWater { get; init; }
    public WeatherSettings? Weather { get; init; }
    public WaterConditionsSettings? WaterConditions { get; init; }

    /// An outing has taken it over, or the place is shown without one.
    public bool FinishedLoading { get; set; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Fishing;

    /// The key belongs to the outing's scene.
    bool ITakesEscape.TakeEscape() => false;

    /// Announces itself; an outing's own scene has set everything else. One that was opened alone brings an outing along.
    protected override void OnCreate()
    {
        WaterTransition.SupplementalAboveWater.Add(AboveWater);
        WaterTransition.SupplementalBelowWater.Add(UnderWater);
        if (FishingLine.Glow is { } glow)
            WaterTransition.SupplementalBelowWater.Add(glow.Object);
        WaterTransition.PreloadUnderWater();
        NotificationCenter.DefaultCenter.PostNotification(LoadedNotification, this);
        if (FinishedLoading)
            return;
        EngineLog.Write(LogLevel.Info, "Location content loaded before fishing UI. Loading UI manually");
        SceneLoadHelper.LoadAdditive(
            new SceneRequest(LakeController.SceneName, LakeController.LoadedNotification, new() { [ContentKey] = this })
        );
    }

    protected override void OnStart() => SoundManager.RemapAudioSources(GameplayContent);
}
