/// <summary>Leads a scene that lies on top of another one. Escape leads back there.</summary>
public abstract class OverlaySceneController : SceneController
{
    internal bool IsLeaving { get; set; }

    /// <summary>The music of the scene below plays on.</summary>
    public override MusicSituation MusicSituation => MusicSituation.Previous;

    public override void EscapePressed() => Overlay.ActiveOverlay?.DismissOverlay();
}
