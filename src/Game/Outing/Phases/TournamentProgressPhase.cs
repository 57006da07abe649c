using Vantor.Engine;

namespace Halvik;

/// <summary>The phase between the casts of a tournament and at its end, in which the player goes on or hands in the score.</summary>
public sealed class TournamentProgressPhase : GenericPhase
{
    /// <summary>The camera that looks over the lake after a catch. When the time runs out, the picture stands still instead.</summary>
    public required CameraController RestingCamera { get; init; }
    public bool ShowingBecauseTimeRanOut { get; private set; }

    public override bool Countdown => false;

    /// <summary>The fish that has just been caught, if one led here.</summary>
    FishEntry? caught;

    TournamentProgressController Panel => Lake.TournamentProgress!;

    protected override void OnEnable()
    {
        base.OnEnable();
        Findicator.Hide();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFishVisible = false;
        // A hand that fights on must not press anything there.
        Panel.IsAtLeft = ShowingBecauseTimeRanOut && Pointer.Position.X > .5f;
        Panel.Shown = true;
        MoveGiftAside();
        if (caught == null)
            return;
        RestingCamera.Enabled = true;
        Lake.Input.Get<CastLinePhase>()!.DepopulateLake();
        Panel.SetFishCaught(caught);
    }

    protected override void OnDisable()
    {
        base.OnDisable();
        ResumeTime();
        (ShowingBecauseTimeRanOut, caught) = (false, null);
        Lake.DisableHUD();
        Lake.Status.CurrentFishVisible = true;
        Panel.Shown = RestingCamera.Enabled = false;
        MoveGiftAside();
    }

    static void MoveGiftAside() => Overlay.ActiveOverlay?.HUD.FreeGiftBanner.FindPlace();

    public void SetCaughtFish(FishEntry fish) => caught = fish;

    public void TimeRanOut() => ShowingBecauseTimeRanOut = true;

    /// <summary>Keeps the time stopped. A time scale that is set meanwhile counts when the fishing goes on.</summary>
    protected override void OnLateUpdate()
    {
        if (ShowingBecauseTimeRanOut)
            KeepTimeStopped();
    }

    public void KeepFishing()
    {
        ResumeTime();
        if (ShowingBecauseTimeRanOut && Controller.PreviousPhase is { } interrupted)
            Controller.SwitchToPhase(interrupted.GetType());
        else
            Lake.ResetToFirstPhase(GameFishingEndReason.None);
    }

    public override void Reset() => Panel.PressedBack();
}
