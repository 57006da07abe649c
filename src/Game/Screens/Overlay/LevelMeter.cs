using Vantor.Engine;

namespace Halvik;

/// <summary>
/// How the ring around the player's level follows their reputation: gently within a level, and quickly to its end when the
/// level changes.
/// </summary>
public sealed class LevelMeter
{
    /// <summary>How fast the ring fills when the level changes, in rings a second.</summary>
    const float QuickFillSpeed = .75f;
    const float SmoothTime = .5f;
    const float CloseEnough = .0005f;

    float speed;

    public int DisplayedLevel { get; private set; }
    public float DisplayedFill { get; private set; }
    public int TargetLevel { get; private set; }
    public float TargetFill { get; private set; }

    public bool IsMoving => DisplayedLevel != TargetLevel || DisplayedFill != TargetFill;

    public void SetTarget(int reputation) =>
        (TargetLevel, TargetFill) = (
            PrestorCalculator.LevelForPrestor(reputation),
            PrestorCalculator.CurrentLevelProgressForExperience(reputation)
        );

    public void Jump() => (DisplayedLevel, DisplayedFill, speed) = (TargetLevel, TargetFill, 0);

    /// <summary>Moves the ring. True when it reaches another level; levels between are skipped.</summary>
    public bool Step(float seconds)
    {
        if (DisplayedLevel == TargetLevel)
        {
            DisplayedFill = Maths.SmoothDamp(DisplayedFill, TargetFill, ref speed, SmoothTime, seconds);
            if (MathF.Abs(DisplayedFill - TargetFill) < CloseEnough)
                Jump();
            return false;
        }
        var end = TargetLevel > DisplayedLevel ? 1 : 0;
        DisplayedFill = Maths.MoveTowards(DisplayedFill, end, QuickFillSpeed * seconds);
        if (DisplayedFill != end)
            return false;
        (DisplayedLevel, DisplayedFill, speed) = (TargetLevel, 0, 0);
        return true;
    }
}
