/*
 * Pairs a species with a size, from which weight and length are computed on demand by the species'
 * formulas rather than stored.
 */
using System.Globalization;

namespace Halvik;

/// <summary>One fish: its species, which may be none, and its size.</summary>
public sealed class FishEntry(Fish? referenceFish, FishSize size)
{
    public Fish? ReferenceFish => referenceFish;
    public FishSize Size => size;
    /// <summary>
    /// Depends on the size alone, so it can be true without a species.
    /// </summary>
    public bool IsLegendary => size.FishLevel == FishSize.Level.Legendary;

    /// <summary>
    /// Without a species there are no formulas, so the raw scale is shown.
    /// </summary>
    public override string ToString() =>
        ReferenceFish is { } fish
            ? string.Format(
                CultureInfo.CurrentCulture,
                "A {0} {1:F2} lb, {2:F2} in. {3}",
                size.FishLevel,
                fish.Weight[size],
                fish.Length[size],
                fish.Name
            )
            : string.Format(CultureInfo.CurrentCulture, "An invalid {0} fish with scale {1:F4}", size.FishLevel, size.FishScale);
}
