using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

public sealed partial class FishingLine : InventoryItem
{
    const float DefaultMaxTension = 10;
    const float DefaultHP = 50;

    /// <summary>The tension above which the line loses hit points.</summary>
    public float MaxTension { get; }

    /// <summary>The line's hit points in one fight.</summary>
    public float HP { get; }

    /// <summary>How visible the line is, 0..1, which weakens the lure's attraction.</summary>
    public float Visibility { get; }

    /// <summary>How the line fares against fish of different weights, the lightest first.</summary>
    public LineWeightMultiplierInfo[] WeightMultipliers { get; }

    /// <summary>Lines are named after their strength, which metric players read in kilograms.</summary>
    public override string? Name
    {
        get =>
            Units.Imperial || base.Name is not { } name
                ? base.Name
                : Strength.Replace(
                    name,
                    static match =>
                        Units.GetWeightString(int.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture), 0, 1, includeUnit: true)
                );
        set => base.Name = value;
    }

    [GeneratedRegex(@"\b([0-9]{1,4}) Pound\b")]
    private static partial Regex Strength { get; }

    public FishingLine(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        // A line without tension or hit points would end every fight at once, so the default is used.
        MaxTension = source.Get("maxTension", DefaultMaxTension) is > 0 and var tension ? tension : DefaultMaxTension;
        HP = source.Get("hp", DefaultHP) is > 0 and var hitPoints ? hitPoints : DefaultHP;
        Visibility = source.Get("visibility", .15f);
        var bands = source.GetParts("multipliers").Select(LineWeightMultiplierInfo.Read).ToArray();
        WeightMultipliers = [.. (bands.Length > 0 ? bands : BandsFor(PoundsInName())).OrderBy(band => band.MaxWeight)];
    }

    /// <summary>The pounds in the line's name, which are its second-to-last word: "Strandix 4 Pound".</summary>
    int PoundsInName() =>
        (base.Name ?? "").Split(' ') is [.., var word, _]
        && int.TryParse(word, NumberStyles.Integer, CultureInfo.InvariantCulture, out var pounds)
            ? pounds
            : 4;

    static LineWeightMultiplierInfo[] BandsFor(int pounds) =>
        [new(Maths.RoundToInt(pounds * .8f), 30, .5f, 2), new(Maths.RoundToInt(pounds * 1.2f), 100, 1, 1), new(int.MaxValue, 100, 2, .5f)];

    public LineWeightMultiplierInfo GetMultipliersForFish(FishEntry fish)
    {
        var weight = fish.ReferenceFish?.Weight[fish] ?? 0;
        var above = Array.FindIndex(WeightMultipliers, band => weight <= band.MaxWeight);
        if (above <= 0)
            return WeightMultipliers[above < 0 ? ^1 : 0];
        var (lighter, heavier) = (WeightMultipliers[above - 1], WeightMultipliers[above]);
        return LineWeightMultiplierInfo.Interpolate(lighter, heavier, Maths.InverseLerp(lighter.MaxWeight, heavier.MaxWeight, weight));
    }

    static FishingLine? defaultLine;

    /// <summary>The line that stands in where the catalogue has none.</summary>
    public static FishingLine DefaultLine =>
        defaultLine ??= new(
            new ObjectDictionary
            {
                ["id"] = "defaultLine",
                ["icon"] = "loadout_imageline_placeholder",
                ["name"] = "17 Pound Line",
            },
            0
        );
}

/// <summary>How a line fares against fish of up to `MaxWeight` pounds.</summary>
public sealed record LineWeightMultiplierInfo(
    int MaxWeight,
    float HPDecreaseMultiplier,
    float LineTensionIncreaseMultiplier,
    float LineTensionDecreaseMultiplier
)
{
    public static LineWeightMultiplierInfo Read(ItemSource band) =>
        new(
            band.Get("MaxWeight", int.MaxValue),
            band.Get("HpDecreaseMultiplier", 100),
            band.Get("LineTensionIncreaseMultiplier", 1f),
            band.Get("LineTensionDecreaseMultiplier", 1f)
        );

    public static LineWeightMultiplierInfo Interpolate(LineWeightMultiplierInfo a, LineWeightMultiplierInfo b, float t) =>
        t switch
        {
            <= 0 => a,
            >= 1 => b,
            _ => new(
                b.MaxWeight,
                Maths.Lerp(a.HPDecreaseMultiplier, b.HPDecreaseMultiplier, t),
                Maths.Lerp(a.LineTensionIncreaseMultiplier, b.LineTensionIncreaseMultiplier, t),
                Maths.Lerp(a.LineTensionDecreaseMultiplier, b.LineTensionDecreaseMultiplier, t)
            ),
        };
}
