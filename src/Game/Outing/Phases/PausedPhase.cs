using Vantor.Util;

namespace Halvik;

/// <summary>The pause, in which the time stands still until the player comes back.</summary>
public sealed class PausedPhase : GenericPhase
{
    public const string PausedNotification = "PausePhasePaused";
    public const string ResumedNotification = "PausePhaseResumed";

    public override bool Countdown => false;

    public void Pause()
    {
        if (!Lake.Tutorials.CanPause)
            return;
        NotificationCenter.DefaultCenter.PostNotification(PausedNotification, this);
        SwitchToPhase<PausedPhase>();
    }

    public void Unpause()
    {
        NotificationCenter.DefaultCenter.PostNotification(ResumedNotification, this);
        if (Controller.PreviousPhase is { } before)
        {
            Controller.SwitchToPhase(before.GetType());
            return;
        }
        // During the angler's swing no phase is enabled, so no change of phase would bring the lessons back.
        Enabled = false;
        Lake.Tutorials.Object.Active = true;
    }

    public void TogglePaused()
    {
        if (Enabled)
            Unpause();
        else
            Pause();
    }

    protected override void OnEnable()
    {
        base.OnEnable();
        StopTime();
        Findicator.Hide();
        Lake.Status.SetResetButtonToNothing();
        Lake.Status.CurrentFishVisible = false;
        Lake.UpdateGuide();
        Lake.PauseController.Show();
    }

    /// <summary>Keeps the time stopped. A time scale that is set during the pause counts from its end on.</summary>
    protected override void OnLateUpdate() => KeepTimeStopped();

    protected override void OnDisable()
    {
        base.OnDisable();
        ResumeTime();
        Lake.Status.CurrentFishVisible = true;
        ZAZDialog.SetZAZHudden(false);
        Lake.PauseController.Shown = false;
    }
}
