using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

/// <summary>The scene of a place on a lake: hands what the fishing needs of it to the `LakeController`.</summary>
public sealed class LocationContentController : SceneController, ITakesEscape
{
    public const string LoadedNotification = "LocationContentSceneLoaded";
    public const string ContentKey = "content";

    public required LocationContent Content { get; init; }

    public override string NotificationName => LoadedNotification;
    public override MusicSituation MusicSituation => MusicSituation.Fishing;

    /// <summary>The key belongs to the outing's scene.</summary>
    bool ITakesEscape.TakeEscape() => false;

    /// <summary>
    /// Announces itself; an outing's own scene has set everything else. One that was opened alone brings an outing along.
    /// </summary>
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
