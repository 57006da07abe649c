/*
 * Drives the animator's fight amount towards a random target that is redrawn every few frames, and
 * marks the fish as fighting only while enabled.
 */
using Vantor.Engine;

namespace Halvik;

/// <summary>While enabled the fish throws itself about, now more, now less.</summary>
public sealed class FishThrashBehavior : Component
{
    FishAnimator? animator;
    float changesIn,
        target;

    protected override void OnEnable()
    {
        animator ??= Get<FishAnimator>();
        animator?.Fighting = true;
    }

    protected override void OnDisable() => animator.OrNull()?.Fighting = false;

    protected override void OnUpdate()
    {
        changesIn -= Clock.DeltaTime;
        if (changesIn <= 0)
        {
            target = GlobalRandom.Value;
            changesIn = GlobalRandom.Range(.1f, .3f);
        }
        // Moves by at most 1 a second, so within .1 to .3 seconds a distant target is approached,
        // not reached.
        if (animator != null)
            animator.FightAmount = Maths.MoveTowards(animator.FightAmount, target, Clock.DeltaTime);
    }
}
