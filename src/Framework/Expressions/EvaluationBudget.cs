namespace Vantor.Util;

/// <summary>
/// Bounds one evaluation, so that a text from outside can neither hang the game nor overflow its stack. The parser bounds
/// each tree; only equations that read equations can multiply its work, so only they are counted, by the length of their text.
/// </summary>
readonly ref struct EvaluationBudget
{
    const int MostSteps = 1_000_000;
    const int MostDepth = 4000;

    /// <summary>How much stack the parser takes for an equation, counted in levels of an expression tree.</summary>
    const int DepthOfReading = 32;
    const int LongestJoinedText = 65_536;

    [ThreadStatic]
    static int steps,
        depth;

    readonly int outerDepth;

    EvaluationBudget(int outerDepth) => this.outerDepth = outerDepth;

    /// <summary>Until it is disposed, all that is evaluated counts as one evaluation. Throws when that has used up its budget.</summary>
    public static EvaluationBudget Enter(int textLength)
    {
        var outer = depth;
        var inner = outer + DepthOfReading + Math.Min(textLength, PostfixReader.DeepestTree);
        if (inner > MostDepth)
            throw new InvalidOperationException("Its equations are nested too deeply.");
        var taken = (outer == 0 ? 0 : steps) + textLength + 1;
        if (taken > MostSteps)
            throw new InvalidOperationException("It takes too many steps.");
        (steps, depth) = (taken, inner);
        return new(outer);
    }

    public void Dispose() => depth = outerDepth;

    /// <summary>Joins two texts within a limit, since a text that is added to itself doubles with every step.</summary>
    public static string Join(string? left, string? right) =>
        (left?.Length ?? 0) + (right?.Length ?? 0) <= LongestJoinedText
            ? left + right
            : throw new InvalidOperationException("Its text grows too long.");
}
