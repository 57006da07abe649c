/*
 * Switches between the phases that sit as components on one object, and pauses the game when the
 * player leaves it. SwitchToPhase is the way through: it disables the other phases, remembers the
 * one it left, enables the target and then tells the tutorials and the sound. Pausing is a phase
 * like the rest, and PreviousPhase is what leads back from it.
 */
using Vantor.Engine;
using Vantor.Util;

/// <summary>The state of the fishing: the one phase on this object that is enabled.</summary>
public sealed class GamePhaseController : Component
{
    public required LakeController LakeController { get; init; }
    public GenericPhase? PreviousPhase { get; private set; }
    public GenericPhase? CurrentPhase { get; private set; }

    protected override void OnStart()
    {
        Zereze.Instance.OnPause += PauseWhenLeavingGame;
        Zereze.Instance.OnUnfocus += PauseWhenLeavingGame;
    }

    protected override void OnDestroy()
    {
        Zereze.Instance.OnPause -= PauseWhenLeavingGame;
        Zereze.Instance.OnUnfocus -= PauseWhenLeavingGame;
    }

    void PauseWhenLeavingGame()
    {
        // Losing focus pauses only where the player could do so too, and not when already paused,
        // as a second switch would clear PreviousPhase and with it the way back.
        if (
            LakeController.Tutorials.CanPause
            && LakeController.Status.PauseButtonVisible
            && CurrentPhase is not PausedPhase
            && !Clock.IsHeld
            && !StaticDialog.ActiveStaticDialog.Exists()
        )
            Get<PausedPhase>()?.Pause();
    }

    /// <summary>With `reset` the phase begins anew even when it is the one that is enabled. Null when there is no such phase.</summary>
    public T? SwitchToPhase<T>(bool reset = false)
        where T : GenericPhase => (T?)SwitchToPhase(typeof(T), reset);

    public GenericPhase? SwitchToPhase(Type newPhaseType, bool reset = false)
    {
        var phases = Object.Components.OfType<GenericPhase>().ToList();
        // A phase of a derived type matches as well, and the first match among the components
        // wins. Without a match nothing has been changed yet.
        if (phases.Find(newPhaseType.IsInstanceOfType) is not { } target)
            return null;
        PreviousPhase = null;
        foreach (var phase in phases)
            if (phase.Enabled && (phase != target || reset))
            {
                // A phase that is reset is disabled too but not recorded, so PreviousPhase stays
                // null unless another phase was left.
                if (phase != target)
                    PreviousPhase = phase;
                phase.Enabled = false;
            }
        // Set before enabling, so that code run by the target's OnEnable already finds it as the
        // current phase.
        CurrentPhase = target;
        target.Enabled = true;
        LakeController.SaveGame.Tutorials.Step(TutorialStep.PhaseChange, target);
        LakeController.Tutorials.SwitchedToPhase(target);
        Get<FishingSoundManager>()?.SwitchedToPhase(target);
        return target;
    }

    public void EscapePressed()
    {
        if (!LakeController.Tutorials.CanPause)
            return;
        // The button may be hidden while paused, so the phase is checked as well; otherwise Escape
        // could not end the pause.
        if (LakeController.Status.PauseButtonVisible || CurrentPhase is PausedPhase)
            Get<PausedPhase>()?.TogglePaused();
        else
            ResetPhase();
    }

    /// <summary>What that means is up to the phase.</summary>
    public void ResetPhase()
    {
        if (CurrentPhase is { Enabled: true } phase)
            phase.Reset();
    }
}
