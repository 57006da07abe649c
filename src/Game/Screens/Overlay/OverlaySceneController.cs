/// Leads a scene that lies on top of another one. Escape leads back there.
public abstract class OverlaySceneController : SceneController
{
    internal bool IsLeaving { get; set; }

    /// The music of the scene below plays on.
    public override MusicSituation MusicSituation => MusicSituation.Previous;

    public override void EscapePressed() => Overlay.ActiveOverlay?.DismissOverlay();
}
