namespace Halvik;

/// <summary>
/// Finds a lure's jig pattern as a player does: keeps the steps that were right, and tries one direction after the other for the next.
/// </summary>
public sealed class PatternGuess
{
    static readonly LureSwipeDirection[] Directions =
    [
        LureSwipeDirection.Left,
        LureSwipeDirection.Right,
        LureSwipeDirection.Down,
        LureSwipeDirection.Up,
    ];

    readonly List<LureSwipeDirection> found = [];
    int misses;

    public LureSwipeDirection Step(int index) => index < found.Count ? found[index] : Directions[misses % Directions.Length];

    /// <summary>Takes whether the swipe for a step was right.</summary>
    public void Learn(int index, bool wasRight)
    {
        // A slip of the hand can be right by chance and lead past the first unknown step.
        if (index != found.Count)
            return;
        if (wasRight)
            found.Add(Step(index));
        misses = wasRight ? 0 : misses + 1;
    }
}
