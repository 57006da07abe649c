/*
 * Moves the clock's time scale from its present value to a target over a given time. SetSlowMotion
 * records both ends, and OnUpdate counts down in unscaled seconds, so that the slowing does not
 * stretch the transition itself. FinishScaling sets the exact target.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>Eases the game into slow motion and back. The times are those of the player's clock.</summary>
public sealed class TimeScaleController : Component
{
    public const string TimeScaleFinishedChangingNotification = "TimeScaleFinishedChangingNotification";

    float startScale,
        targetScale,
        startingTime,
        remainingTime;
    bool animating;

    public void SetSlowMotion(float scale, float time)
    {
        if (scale < 0 || time < 0)
            return;
        (startScale, targetScale) = (Clock.TimeScale, scale);
        startingTime = remainingTime = time;
        animating = true;
        // Takes effect at once, even while time stands still and OnUpdate would wait.
        if (time == 0)
            FinishScaling();
    }

    protected override void OnUpdate()
    {
        // While time stands still the transition waits.
        if (!animating || Clock.TimeScale == 0)
            return;
        remainingTime -= Clock.UnscaledDeltaTime;
        if (remainingTime <= 0)
            FinishScaling();
        else
            Clock.TimeScale = Maths.SmoothStep(startScale, targetScale, 1 - remainingTime / startingTime);
    }

    void FinishScaling()
    {
        (remainingTime, animating) = (0, false);
        // A listener called during this post still reads the earlier scale.
        NotificationCenter.DefaultCenter.PostNotification(TimeScaleFinishedChangingNotification, this);
        Clock.TimeScale = targetScale;
    }
}
