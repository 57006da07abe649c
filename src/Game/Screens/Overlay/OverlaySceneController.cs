namespace Halvik;

/// <summary>Leads a scene that lies on top of another one. Escape leads back there.</summary>
public abstract class OverlaySceneController : SceneController
{
    internal bool IsLeaving { get; set; }

    /// <summary>The music of an overlay scene, which is that of the scene below it.</summary>
    public override MusicSituation MusicSituation => MusicSituation.Previous;

    public override void EscapePressed() => Overlay.ActiveOverlay?.DismissOverlay();
}
