/*
 * Converts reputation totals to levels and back, and names a level by title and rank. Up to
 * MaxLevel both directions use one table of totals; beyond it they use a quadratic formula and its
 * inverse, which must agree with the end of the table.
 */
using System.Globalization;

namespace Halvik;

/// <summary>Reputation totals, the levels that they make, and what a level is called.</summary>
public static class PrestorCalculator
{
    /// <summary>The last level of the table; beyond it each level takes 100 more than the one before.</summary>
    public const int MaxLevel = 70;
    const int FirstStepBeyond = 7000;
    const int StepGrowth = 100;

    /// <summary>The points between two levels are the factor times the lower level.</summary>
    static readonly (int LastLevel, int Factor)[] Steps =
    [
        (16, 20),
        (26, 25),
        (36, 30),
        (46, 35),
        (56, 40),
        (66, 50),
        (67, 60),
        (68, 70),
        (69, 80),
        (70, 90),
    ];

    static readonly string[] Titles =
    [
        "First-Timer",
        "Seasonal Dabbler",
        "Hobbyist",
        "Early Riser",
        "Weekend Warrior",
        "Local Legend",
        "Rookie",
        "Semi-Pro",
        "Pro",
        "Superstar",
        "Great One",
        "Legend",
        "Super Legend",
        "Halvik Pro",
    ];

    static readonly string[] Ranks = ["Bronze", "Silver", "Gold", "Platinum", "Diamond"];

    /// <summary>
    /// The index is the level, the value the lowest total that reaches it. Must stand after Steps,
    /// because static fields are initialized in textual order.
    /// </summary>
    static readonly int[] LevelBoundaries = MakeBoundaries();

    static int[] MakeBoundaries()
    {
        var boundaries = new int[MaxLevel + 1];
        (boundaries[1], boundaries[2]) = (5, 20);
        // First needs Steps sorted by LastLevel. Level 3 takes 20 + 20 * 2 = 60.
        for (var level = 3; level <= MaxLevel; level++)
            boundaries[level] = boundaries[level - 1] + Steps.First(step => level <= step.LastLevel).Factor * (level - 1);
        return boundaries;
    }

    public static int LevelForPrestor(int total)
    {
        // Inverts the formula in TotalPrestorForLevel: 108,600 gives the root 705, and (705 + 5) /
        // 10 = 71. The constant depends on the table's end (101,600 at level 70) and on both step
        // constants, so it must change with them.
        if (total > LevelBoundaries[MaxLevel])
            return ((int)MathF.Sqrt(2L * total + 279_825) + 5) / 10;
        // A miss returns the complement of the next higher index: 30 lies below 60 at index 3, so
        // the level is 2.
        var found = Array.BinarySearch(LevelBoundaries, Math.Max(0, total));
        return found >= 0 ? found : ~found - 1;
    }

    public static int TotalPrestorForLevel(int level)
    {
        if (level <= MaxLevel)
            return LevelBoundaries[Math.Max(0, level)];
        var beyond = (double)level - MaxLevel;
        // Sums the growing steps: level 72 needs 101,600 + 7,000 + 7,100 = 115,700. Doubles and
        // the cap avoid integer overflow.
        return (int)Math.Min(int.MaxValue, LevelBoundaries[MaxLevel] + beyond * (2 * FirstStepBeyond + StepGrowth * (beyond - 1)) / 2);
    }

    /// <summary>How far the player has come to the next level, 0..1.</summary>
    public static float CurrentLevelProgressForExperience(int total)
    {
        var level = LevelForPrestor(total);
        var start = TotalPrestorForLevel(level);
        // A total of 30 is 10 of the 40 points from level 2 to 3, so .25.
        return Math.Clamp((total - start) / (float)(TotalPrestorForLevel(level + 1) - start), 0, 1);
    }

    public static string TitleForLevel(int level)
    {
        // Five levels share a title: level 70 has index 13, the last title, and level 71 becomes
        // "Halvik Pro 1".
        var index = Math.Max(0, level - 1) / Ranks.Length;
        return index < Titles.Length
            ? Titles[index]
            : string.Create(CultureInfo.CurrentCulture, $"{Titles[^1]} {index - Titles.Length + 1}");
    }

    public static string RankForLevel(int level) => level < 1 ? "" : Ranks[(level - 1) % Ranks.Length];
}
