/*
 * Turns catalogue data about gear into what the shop's entries show. Of rates the qualities of a
 * rod, reel or lure against all gear of the same type, for use in bars.
 * GetDescriptionWithCorrectUnit rewrites measures inside a description by regular expression.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Config.File;
using Vantor.Engine;

namespace Halvik;

/// <summary>A quality of a piece of gear, 0..1 among all of its kind in the catalogue.</summary>
public readonly record struct GearFact(string Name, float Value);

/// <summary>What the shop says about gear.</summary>
public static partial class GearFacts
{
    /// <summary>The value of the worst gear, so that its bars are not empty.</summary>
    const float Least = .12f;

    /// <summary>
    /// The order of the facts is fixed for each type, and callers compare two pieces by position.
    /// Line tension is negated because a smaller increase is better. Null and other kinds of item
    /// give an empty array.
    /// </summary>
    public static GearFact[] Of(InventoryItem? item) =>
        item switch
        {
            Rod rod =>
            [
                Rate("Distance", rod, static one => one.MaxDistance),
                Rate("Accuracy", rod, static one => one.AccuracyModifier),
                Rate("Hotspots", rod, static one => one.HotspotRadiusMultiplier),
            ],
            Reel reel =>
            [
                Rate("Strength", reel, static one => one.Force),
                Rate("Speed", reel, static one => one.Speed),
                Rate("Calm", reel, static one => -one.LineTensionIncrease),
            ],
            Lure lure => [Rate("Depth", lure, static one => one.BuoyantDepth)],
            _ => [],
        };

    /// <summary>
    /// Places the item between the lowest and the highest value in the catalogue, then maps that to
    /// Least..1. The worst gets .12, the best 1, and one halfway .56.
    /// </summary>
    static GearFact Rate<T>(string name, T item, Func<T, float> quality)
        where T : InventoryItem
    {
        var all = VeveduZoz.Instance.Inventory.GetItems<T>();
        return new(name, float.Lerp(Least, 1, Maths.InverseLerp(all.Min(quality), all.Max(quality), quality(item))));
    }

    [GeneratedRegex(@"\b([0-9][0-9,]*)\s*lbs\b", RegexOptions.IgnoreCase)]
    private static partial Regex Pounds { get; }

    /// <summary>
    /// Inches are optional, but a measure in inches alone does not match. In metric, 6'6" becomes 6
    /// * 12 + 6 = 78 inches, 198.12 cm, and is shown as 1.98 with the culture's decimal sign.
    /// </summary>
    [GeneratedRegex("([0-9]+)'(?:([0-9]+)\")?")]
    private static partial Regex FeetAndInches { get; }

    /// <summary>A description with its pounds, feet and inches in the player's units.</summary>
    public static string GetDescriptionWithCorrectUnit(string text)
    {
        text = Pounds.Replace(text, static match => Units.GetWeightString(Number(match.Groups[1]), 0, 1, includeUnit: true));
        return Units.Imperial
            ? text
            : FeetAndInches.Replace(
                text,
                static match =>
                    string.Create(
                        CultureInfo.CurrentCulture,
                        $"{Units.InchesToCM(Number(match.Groups[1]) * 12 + Number(match.Groups[2])) / 100:N2}m"
                    )
            );

        // The inches group fails to match in a text such as 7', and then counts as 0. Thousands
        // separators are allowed for weights such as 1,200.
        static float Number(Group digits) =>
            digits.Success ? float.Parse(digits.Value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture) : 0;
    }
}
