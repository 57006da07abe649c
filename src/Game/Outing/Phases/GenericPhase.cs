using Vantor.Engine;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// A phase of the fishing, such as the cast or the fight. While it is enabled, its camera is too, and the outing's clock runs.
/// </summary>
public abstract class GenericPhase : Component
{
    float oldTimeScale;

    /// <summary>The lure of the current cast.</summary>
    public LureBehavior? Lure { get; private set; }
    public CameraController? CameraController { get; init; }

    GamePhaseController? controller;
    ReelSoundManager? reelingSounds;

    public GamePhaseController Controller => controller ??= Object.Require<GamePhaseController>();
    public LakeController Lake => Controller.LakeController;
    protected ReelSoundManager? ReelingSounds => reelingSounds ??= Get<ReelSoundManager>();
    protected Camera Camera3D => Lake.Camera3D;
    protected FindicatorController Findicator => Lake.Findicator;

    /// <summary>Whether the phase counts as time spent fishing. Only then there is a pause button.</summary>
    public virtual bool Countdown => true;
    public virtual bool ShouldShowRewards => false;
    public virtual MusicSituation MusicSituation => MusicSituation.Fishing;

    public virtual void LureCreated(LureBehavior lure) => Lure = lure;

    /// <summary>Shows the hooked lure in the fish's mouth, as a likeness: the lure itself is drawn larger than life.</summary>
    protected void PutLureInMouth(FishRenderer fish)
    {
        Lure!.Hidden = true;
        Lake.FishingLine.AttatchedTo = HeldLure.Give(fish, Lure).LineEnd;
    }

    /// <summary>Called when the player wants out of the phase.</summary>
    public virtual void Reset() { }

    protected T? SwitchToPhase<T>()
        where T : GenericPhase => Controller.SwitchToPhase<T>();

    protected void SwitchToPhase<T>(Action<T> prepare)
        where T : GenericPhase => Controller.SwitchToPhase(prepare);

    protected override void OnEnable()
    {
        CameraController?.Enabled = true;
        var status = Lake.Status;
        status.PauseButtonVisible = Lake.Tutorials.CanPause && Countdown;
        status.RewardButtonVisible = Lake.Game.ShouldShowRewards && ShouldShowRewards;
        status.ShowClock(Countdown);
    }

    protected override void OnDisable() => CameraController?.Enabled = false;

    protected override void OnUpdate()
    {
        if (
            Countdown
            && MessageQueueManager.Instance.ActiveQueue == null
            && !StaticDialog.ActiveStaticDialog.Exists()
            && !Lake.SaveGame.Tutorials.ActiveTutorial.Exists()
            && !Lake.Tutorials.HoldsClock
        )
            Lake.Game.TimeElapsed += Clock.DeltaTime;
    }

    public virtual void StopTime()
    {
        if (Clock.TimeScale > 0)
            (oldTimeScale, Clock.TimeScale) = (Clock.TimeScale, 0);
    }

    /// <summary>
    /// Keeps the time stopped; called in every frame. While another screen lies over the lake the time runs, because that screen moves with
    /// it.
    /// </summary>
    protected void KeepTimeStopped()
    {
        if (Lake.IsCovered)
            ResumeTime();
        else
            StopTime();
    }

    public void ResumeTime()
    {
        if (oldTimeScale > 0)
            (Clock.TimeScale, oldTimeScale) = (oldTimeScale, 0);
    }
}
