/*
 * Passes the phases, jigs and pulls of an outing on to the displayers below its object, and
 * answers whether the player may cast, aim, dart, open the gear or pause: one displayer's refusal
 * is enough. The list of displayers is gathered in OnCreate and again whenever the children
 * change. What they show are the direct children of their objects, which Display and Hide fade
 * through the action runner that OnCreate sets up.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Ui;

/// The lessons of one outing: each of them hears what happens on the water and may forbid what would disturb it.
public sealed class TutorialsController : Component
{
    public abstract class AbstractTutorialsDisplayer : Component
    {
        protected TutorialsController Controller => Object.GetAbove<TutorialsController>()!;
        protected LakeController Lake => Controller.Lake;

        public virtual void SwitchedToPhase(GenericPhase phase) { }

        public virtual void Jigged() { }

        public virtual Vector2 SetFightingPosition(Vector2 deltaPos) => deltaPos;

        public virtual bool CanCast => true;
        public virtual bool CanDart => true;
        public virtual bool CanAim => true;
        /// <summary>
        /// Closed by default in a TutorialGame, so a lesson there must override this to open the
        /// gear, and every other displayer must agree.
        /// </summary>
        public virtual bool CanOpenGear => Lake.Game is not TutorialGame;
        public virtual bool CanPause => Lake.Game is not TutorialGame;
    }

    AbstractTutorialsDisplayer[] displayers = [];

    public required LakeController Lake { get; init; }

    /// <summary>
    /// With no displayers this is true, as TrueForAll holds for an empty array.
    /// </summary>
    public bool CanCast => Array.TrueForAll(displayers, displayer => displayer.CanCast);
    public bool CanAim => Array.TrueForAll(displayers, displayer => displayer.CanAim);
    public bool CanDart => Array.TrueForAll(displayers, displayer => displayer.CanDart);
    public bool CanOpenGear => Array.TrueForAll(displayers, displayer => displayer.CanOpenGear);
    public bool CanPause => Array.TrueForAll(displayers, displayer => displayer.CanPause);

    /// Fades go by the player's clock: a lesson may hold time still.
    protected override void OnCreate()
    {
        var runner = this.GetActionRunner();
        (runner.RunInParallel, runner.DisposeOnFinish, runner.UnscaledTime) = (true, false, true);
        OnChildrenChanged();
    }

    IEnumerable<SceneObject> Pieces => displayers.SelectMany(displayer => displayer.Object.Children);

    public bool AnyShowing => Pieces.Any(piece => piece.Active);

    /// Fades a piece in, and with a duration out again; then calls `after`. Null when it is there already.
    public IAction? Display(SceneObject? piece, float speed = .25f, float duration = 0, Action? after = null)
    {
        // A null piece is refused like one already active, and `after` is then not called.
        if (piece is not { Active: false })
            return null;
        piece.Active = true;
        var course = piece.Fade(speed, 0, 1).Then(null);
        // At a duration of 0 the piece stays until it is hidden, and `after` follows the fade in
        // instead of the fade out.
        if (duration > 0)
            course.ThenWait(duration).Then(piece.FadeOut(speed));
        this.AddAction(course.ThenRun(after));
        return course;
    }

    public void Hide(SceneObject? piece, float speed = .25f, bool immediate = false)
    {
        if (piece is not { Active: true })
            return;
        if (immediate)
            piece.Active = false;
        else
            this.AddAction(piece.FadeOut(speed));
    }

    public void HideAll(bool immediate = false)
    {
        foreach (var piece in Pieces)
            Hide(piece, immediate: immediate);
    }

    protected override void OnChildrenChanged() => displayers = [.. Object.GetAllBelow<AbstractTutorialsDisplayer>()];

    public void SwitchedToPhase(GenericPhase phase)
    {
        // Going into or out of a pause only switches the object off or on. Displayers hear nothing
        // of it, so a lesson keeps its pieces and time scale.
        if (phase is PausedPhase || Lake.Input.PreviousPhase is PausedPhase)
        {
            Object.Active = phase is not PausedPhase;
            return;
        }
        // Time and pieces are reset before the displayers hear of the phase, so that what they set
        // or show for it lasts.
        Clock.TimeScale = 1;
        HideAll();
        foreach (var displayer in displayers)
            displayer.SwitchedToPhase(phase);
    }

    public void Jigged()
    {
        foreach (var displayer in displayers)
            displayer.Jigged();
    }

    /// Each displayer may change how the player pulls.
    public Vector2 SetFightingPosition(Vector2 deltaPos) =>
        displayers.Aggregate(deltaPos, (pull, displayer) => displayer.SetFightingPosition(pull));
}
