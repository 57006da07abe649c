using Vantor.Engine;

namespace Halvik;

/// <summary>What a swipe was for the lure's pattern.</summary>
public enum JigStep
{
    Plain,
    Wrong,
    Correct,
    Finished,
}

/// <summary>A swipe. `Direction` is null for a swipe that points nowhere in particular. `Power` is 0 to 1.</summary>
public readonly record struct JigSwipe(JigStep Step, LureSwipeDirection? Direction, float Power);

/// <summary>
/// Matches swipes with the pattern that makes a lure irresistible. One wrong swipe, or a second without any, starts it anew.
/// </summary>
public sealed class JigSequence(IReadOnlyList<LureSwipeDirection> pattern)
{
    public const float MinJigPower = .125f;
    public const float MaxJigPower = .25f;

    /// <summary>Degrees to each side of a direction that still count as it.</summary>
    const float DirectionWidth = 40;
    public const float LongestPause = 1;

    static readonly (LureSwipeDirection Direction, float Angle)[] Directions =
    [
        (LureSwipeDirection.Up, 0),
        (LureSwipeDirection.Right, 90),
        (LureSwipeDirection.Down, 180),
        (LureSwipeDirection.Left, 270),
    ];

    int matched;
    float lastSwipeTime = float.NegativeInfinity;

    /// <summary>
    /// How many swipes of the pattern were right so far. After the last one the number stays until the next swipe or pause.
    /// </summary>
    public int CorrectSwipeCount { get; private set; }

    /// <summary>Takes a swipe. The angle is in degrees from straight up, positive to the right; the time in game seconds.</summary>
    public JigSwipe Swipe(float angle, float time)
    {
        if (time - lastSwipeTime > LongestPause)
            matched = 0;
        lastSwipeTime = time;
        CorrectSwipeCount = 0;
        var direction = DirectionOf(angle);
        if (pattern.Count <= 1)
            return new(JigStep.Plain, direction, MinJigPower);
        if (direction != pattern[matched])
        {
            matched = 0;
            return new(JigStep.Wrong, direction, MinJigPower);
        }
        CorrectSwipeCount = ++matched;
        if (matched < pattern.Count)
            return new(JigStep.Correct, direction, Maths.Lerp(MinJigPower, MaxJigPower, (float)matched / pattern.Count));
        matched = 0;
        return new(JigStep.Finished, direction, 1);
    }

    /// <summary>Has the pause begin only now, as the last swipe is still under way. Slow hands need that for a pattern.</summary>
    public void SwipeOn(float time) => lastSwipeTime = time;

    /// <summary>Ends an attempt that was interrupted for too long. True once, when that happens.</summary>
    public bool TimesOut(float time)
    {
        if (CorrectSwipeCount == 0 || time - lastSwipeTime <= LongestPause)
            return false;
        CorrectSwipeCount = 0;
        return true;
    }

    public static LureSwipeDirection? DirectionOf(float angle)
    {
        foreach (var (direction, at) in Directions)
            if (MathF.Abs(Maths.DeltaAngle(angle, at)) < DirectionWidth)
                return direction;
        return null;
    }
}
