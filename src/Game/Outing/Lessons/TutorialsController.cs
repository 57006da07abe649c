using System.Numerics;
using Vantor.Engine;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The lessons of one outing. Each is told what happens on the water, and may forbid what would disturb it. What a lesson shows
/// are its pieces, the children of its object.
/// </summary>
public sealed class TutorialsController : Component
{
    public abstract class AbstractTutorialsDisplayer : Component
    {
        /// <summary>Share of the picture's height.</summary>
        const float ShortestAnswer = .08f;

        float strokeStart;

        protected TutorialsController Controller => field ??= Object.GetAbove<TutorialsController>()!;
        protected LakeController Lake => Controller.Lake;
        protected GenericPhase? CurrentPhase => Controller.CurrentPhase;
        protected TutorialManager Seen => Lake.SaveGame.Tutorials;

        /// <summary>Whether a fish looks at the lure. Whoever keeps it still then does well.</summary>
        protected bool IsFishComing => Lake.Status.CurrentFish.Exists();

        /// <summary>Whether the lure has met the water. A late update can still take the cast back before the camera follows the lure down.</summary>
        protected bool CastHasLanded => CurrentPhase is BeforeJiggingPhase { Lure.Transform.Position.Y: <= 0 };

        public virtual void SwitchedToPhase(GenericPhase phase) { }

        public virtual void Jigged() { }

        public virtual Vector2 SetFightingPosition(Vector2 deltaPos) => deltaPos;

        public virtual bool CanCast => true;
        public virtual bool CanDart => true;
        public virtual bool CanAim => true;
        public virtual bool CanOpenGear => !Lake.Game.IsGearLent;
        public virtual bool CanPause => Lake.Game.CanLeave;

        /// <summary>Whether the outing's clock waits, so that what is taught costs no time of a challenge.</summary>
        public virtual bool HoldsClock => false;

        /// <summary>
        /// Has the guide say a line. `then` runs when the player puts the line away, or at once when the guide cannot say it, but never
        /// after the lesson has ended.
        /// </summary>
        protected void Say(ZAZMessageKey key, float delay = 0, ZAZFlags flags = ZAZFlags.None, Action? then = null)
        {
            if (ZAZDialog.MakeZAZSay(TutorialScript.Instance[key], delay, flags, GoOn) == null)
                GoOn();

            void GoOn()
            {
                if (this.Exists() && Lake.Exists())
                    then?.Invoke();
            }
        }

        protected static void DismissGuide() => ZAZDialog.MakeZAZSay(null);

        /// <summary>While the guide greets, the water looks as if one could cast. A swipe up puts her line away like its button.</summary>
        protected void TakeSwipeForAnswer()
        {
            if (Pointer.WentDown)
                strokeStart = Pointer.Position.Y;
            if (
                Pointer.WentUp
                && Pointer.Position.Y > strokeStart + ShortestAnswer
                && CurrentPhase is CastLinePhase { InputDisabled: true }
            )
                ZAZDialog.Speaking?.Dismiss();
        }
    }

    const float FadeTime = .25f;

    /// <summary>Chooses the lessons and hints of an outing and puts them on an object of their own; set at the start.</summary>
    public static Func<LakeController, TutorialsController>? Make { get; set; }

    readonly Dictionary<SceneObject, IAction> fadingOut = [];
    AbstractTutorialsDisplayer[] displayers = [];

    public required LakeController Lake { get; init; }

    /// <summary>The last phase that the displayers were told of. They are not told of pauses.</summary>
    public GenericPhase? CurrentPhase { get; private set; }

    public bool CanCast => Array.TrueForAll(displayers, static displayer => displayer.CanCast);
    public bool CanAim => Array.TrueForAll(displayers, static displayer => displayer.CanAim);
    public bool CanDart => Array.TrueForAll(displayers, static displayer => displayer.CanDart);
    public bool CanOpenGear => Array.TrueForAll(displayers, static displayer => displayer.CanOpenGear);
    public bool CanPause => Array.TrueForAll(displayers, static displayer => displayer.CanPause);

    public bool HoldsClock => Array.Exists(displayers, static displayer => displayer.HoldsClock);

    /// <summary>Lets fades run while a lesson holds the time still.</summary>
    protected override void OnCreate()
    {
        var runner = this.GetActionRunner();
        (runner.RunInParallel, runner.DisposeOnFinish, runner.UnscaledTime) = (true, false, true);
        OnChildrenChanged();
    }

    /// <summary>Whether a piece is shown, and not fading out.</summary>
    public bool IsShowing(SceneObject piece) => piece.Active && !fadingOut.ContainsKey(piece);

    /// <summary>Whether any piece is shown. A lesson on a child object counts too, so that no hints appear while it teaches.</summary>
    public bool AnyShowing
    {
        get
        {
            for (var i = 0; i < Object.Children.Count; i++)
                if (IsShowing(Object.Children[i]) && Object.Children[i].Get<TutorialFinger>() == null)
                    return true;
            return false;
        }
    }

    /// <summary>Fades a piece in, and with a duration out again; then calls `after`. Null when the piece is shown already.</summary>
    public IAction? Display(SceneObject? piece, float speed = FadeTime, float duration = 0, Action? after = null)
    {
        if (piece == null || IsShowing(piece))
            return null;
        StopFadingOut(piece);
        piece.Active = true;
        var fadeIn = piece.Fade(speed, 0, 1);
        fadeIn.Update(0);
        var course = fadeIn.Then(null);
        if (duration > 0)
            course.ThenWait(duration).Then(piece.FadeOut(speed));
        this.AddAction(course.ThenRun(after));
        return course;
    }

    public void Hide(SceneObject? piece, float speed = FadeTime, bool immediate = false)
    {
        if (piece is not { Active: true })
            return;
        if (immediate)
        {
            StopFadingOut(piece);
            piece.Active = false;
        }
        else if (IsShowing(piece))
        {
            FadeOut(piece, speed);
        }
    }

    /// <summary>Fades a piece out. It is apart from `Hide`, which is called in every frame and must not allocate a closure.</summary>
    void FadeOut(SceneObject piece, float speed) =>
        this.AddAction(fadingOut[piece] = piece.FadeOut(speed).ThenRun(() => fadingOut.Remove(piece)));

    void StopFadingOut(SceneObject piece)
    {
        if (fadingOut.Remove(piece, out var fade))
            this.GetActionRunner().RemoveAction(fade);
    }

    /// <summary>Hides all pieces except fingers, which are hidden by their own lessons.</summary>
    public void HideAll(bool immediate = false) => HidePieces(Object, immediate);

    void HidePieces(SceneObject holder, bool immediate)
    {
        foreach (var child in holder.Children)
            if (child.Get<AbstractTutorialsDisplayer>() != null)
                HidePieces(child, immediate);
            else if (child.Get<TutorialFinger>() == null)
                Hide(child, immediate: immediate);
    }

    protected override void OnChildrenChanged() => displayers = [.. Object.GetAllBelow<AbstractTutorialsDisplayer>()];

    public void SwitchedToPhase(GenericPhase phase)
    {
        if (phase is PausedPhase || Lake.Input.PreviousPhase is PausedPhase)
        {
            Object.Active = phase is not PausedPhase;
            return;
        }
        CurrentPhase = phase;
        Clock.TimeScale = 1;
        HideAll();
        // A lesson may switch to another phase, of which all have been told by then.
        foreach (var displayer in displayers)
            if (CurrentPhase == phase)
                displayer.SwitchedToPhase(phase);
    }

    public void Jigged()
    {
        foreach (var displayer in displayers)
            displayer.Jigged();
    }

    /// <summary>Lets each displayer change how far the ring follows the player's pull.</summary>
    public Vector2 SetFightingPosition(Vector2 deltaPos)
    {
        foreach (var displayer in displayers)
            deltaPos = displayer.SetFightingPosition(deltaPos);
        return deltaPos;
    }
}
