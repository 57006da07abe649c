/*
 * Looks the animator up in `SetUp` and keeps it, so that `Trigger` and switching on only have to
 * set `TriggerString` on it.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>Pulls a trigger of the first animator in the anchor.</summary>
public sealed class SFXTriggerAnimator : SFXPackage
{
    Animator? animator;

    public string TriggerString { get; init; } = "Activate";

    public override void SetUp(SceneObject? anchor)
    {
        base.SetUp(anchor);
        // Without an anchor, the animator found by an earlier set-up stays in use.
        if (Anchor is not { } animated)
            return;
        EngineLog.Write(LogLevel.Info, $"Setting up SFXTriggerAnimator. Anchor = {animated}");
        animator = animated.GetBelow<Animator>(includeInactive: false);
    }

    public override void Trigger(SceneObject? anchor)
    {
        base.Trigger(anchor);
        if (!animator.Exists())
            return;
        animator.SetTrigger(TriggerString);
        EngineLog.Write(LogLevel.Info, $"Triggered the animator of {animator.Name}");
    }

    public override void Toggle(bool toggleState, SceneObject? anchor)
    {
        base.Toggle(toggleState, anchor);
        // Switching off sets nothing, while switching on again without a switch-off between sets
        // the trigger once more.
        if (toggleState)
            animator.OrNull()?.SetTrigger(TriggerString);
    }
}
