/*
 * Holds a fish's size as a value that is clamped on construction and ordered by level before
 * scale.
 */
namespace Halvik;

/// <summary>How big a fish is for its kind: a level, and a scale 0..1 within it.</summary>
public readonly struct FishSize(FishSize.Level level, float scale) : IComparable<FishSize>, IComparable
{
    /// <summary>
    /// Order matters: it decides comparisons, and formulas receive the number as `FishSize`.
    /// </summary>
    public enum Level
    {
        Medium,
        Large,
        Monster,
        Legendary,
    }

    public Level FishLevel { get; } = (Level)Math.Clamp((int)level, (int)Level.Medium, (int)Level.Legendary);
    public float FishScale { get; } = Math.Clamp(scale, 0, 1);

    /// <summary>
    /// The scale only breaks ties: `Large` at 0 is above `Medium` at 1.
    /// </summary>
    public int CompareTo(FishSize other) =>
        (FishLevel, FishScale).CompareTo((other.FishLevel, other.FishScale)) switch
        {
            > 0 => 1,
            < 0 => -1,
            _ => 0,
        };

    /// <summary>
    /// Null throws as well.
    /// </summary>
    public int CompareTo(object? obj) =>
        obj is FishSize other ? CompareTo(other) : throw new ArgumentException("Only fish sizes compare with fish sizes.", nameof(obj));
}
