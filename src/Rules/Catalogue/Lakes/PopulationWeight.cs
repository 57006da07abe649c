using Vantor.Engine;

namespace Halvik;

/// <summary>How common a species is at a location, and how large it grows there (1 is usual, 0.5 to 2 useful).</summary>
public sealed class PopulationWeight(string fishID, float sizeMultiplier = 1, float weight = 1)
{
    const float CurveWidth = .25f;
    const float LegendaryShark = .975f;

    public string FishID => fishID;
    public float SizeMultiplier => sizeMultiplier;
    public float Weight { get; } = Math.Max(0, weight);

    public override string ToString() => FishID;

    /// <summary>
    /// Draws a fish. The cut-offs are the cumulative chances of medium, large and monster;
    /// beyond them only a hotspot holds legends.
    /// </summary>
    public FishEntry GenerateRandomEntry(float accuracy, HotspotType hotspot, IReadOnlyList<float> sizeCutoffs, float luck, Random chance)
    {
        if (FishID == FishDatabase.SharkID)
            return GenerateRandomShark(accuracy, luck, chance);
        var size = chance.NextSingle();
        var level =
            size <= sizeCutoffs[0] ? FishSize.Level.Medium
            : size <= sizeCutoffs[1] ? FishSize.Level.Large
            : size <= sizeCutoffs[2] || hotspot is HotspotType.None or HotspotType.SmartZone ? FishSize.Level.Monster
            : FishSize.Level.Legendary;
        return Entry(level, accuracy, luck, chance);
    }

    public FishEntry GenerateRandomShark(float accuracy, float luck, Random chance) =>
        Entry(chance.NextSingle() <= LegendaryShark ? FishSize.Level.Monster : FishSize.Level.Legendary, accuracy, luck, chance);

    FishEntry Entry(FishSize.Level level, float accuracy, float luck, Random chance) =>
        new(
            VeveduZoz.Instance.Fish.Get(FishID),
            new FishSize(level, BellCurve(CurveWidth, Maths.Lerp(.5f, 1.5f, luck) * accuracy, chance))
        );

    /// <summary>A scale around a center that moves up with the modifier and with the location's size.</summary>
    public float BellCurve(float curveWidth, float curveCenterModifier, Random chance)
    {
        var low = Maths.Lerp(curveWidth / 2, .5f, SizeMultiplier - 1);
        var high = Maths.Lerp(.5f, 1 - curveWidth / 2, SizeMultiplier - .5f);
        var center = Maths.LerpUnclamped(low, high, curveCenterModifier);
        return center + ((chance.NextSingle() + chance.NextSingle()) / 2 - .5f) * curveWidth;
    }
}
