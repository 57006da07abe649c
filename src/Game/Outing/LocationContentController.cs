using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>The controller of a place's scene, which hands the place to the `LakeController`.</summary>
public sealed class LocationContentController : SceneController, ITakesEscape
{
    public const string LoadedNotification = "LocationContentSceneLoaded";
    public const string ContentKey = "content";

    public required LocationContent Content { get; init; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Fishing;

    /// <summary>Leaves the Escape key to the outing's scene.</summary>
    bool ITakesEscape.TakeEscape() => false;

    /// <summary>Announces the place. A place that was opened without an outing opens the fishing scene too.</summary>
    protected override void OnCreate()
    {
        NotificationCenter.DefaultCenter.PostNotification(LoadedNotification, this);
        if (Content.FinishedLoading)
            return;
        EngineLog.Write(LogLevel.Info, "Location content loaded before fishing UI. Loading UI manually");
        SceneLoadHelper.LoadAdditive(
            new SceneRequest(LakeController.SceneName, LakeController.LoadedNotification, new() { [ContentKey] = Content })
        );
    }
}
