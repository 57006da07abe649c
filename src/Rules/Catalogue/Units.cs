using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Saving;

namespace Halvik;

/// <summary>Measures as the player wants to read them. The game counts in pounds and inches.</summary>
public static partial class Units
{
    const float KilogramsPerPound = .453592f;
    const float CentimetresPerInch = 2.54f;

    /// <summary>In percent. Without it 29 of 100 would be 28%.</summary>
    const double RoundingError = .0001;

    public static bool Imperial => (SaveGameExtensions.CurrentSaveGame as SaveGame)?.PreferencesData.ImperialUnits ?? true;

    public static float PoundsToKG(float pounds) => pounds * KilogramsPerPound;

    public static float InchesToCM(float inches) => inches * CentimetresPerInch;

    public static float GetWeight(float pounds) => Imperial ? pounds : PoundsToKG(pounds);

    public static float GetLength(float inches) => Imperial ? inches : InchesToCM(inches);

    /// <summary>A temperature from Fahrenheit in the player's units.</summary>
    public static float GetTemperature(float fahrenheit) => Imperial ? fahrenheit : (fahrenheit - 32) / 1.8f;

    public static string GetWeightString(float pounds, int lbDecimals, int kgDecimals, bool includeUnit) =>
        Imperial ? Text(pounds, lbDecimals, includeUnit, " lbs") : Text(PoundsToKG(Hundredths(pounds)), kgDecimals, includeUnit, " kg");

    /// <summary>
    /// Rounds a weight to what the player reads beside a fish, in pounds. A score that is made of such weights is the sum of what stands
    /// below it, in either unit.
    /// </summary>
    public static float WeightAsRead(float pounds) =>
        Imperial ? Hundredths(pounds) : Hundredths(PoundsToKG(Hundredths(pounds))) / KilogramsPerPound;

    /// <summary>Rounds a weight to hundredths. Scores are kept in those of a pound, so fish go through them too and read like scores.</summary>
    static float Hundredths(float weight) => (float)Math.Round(weight, 2, MidpointRounding.AwayFromZero);

    /// <summary>Rounds a length to tenths of an inch, as it is shown.</summary>
    public static float Tenths(float inches) => (float)Math.Round(inches, 1, MidpointRounding.AwayFromZero);

    public static string GetLengthString(float inches, int inchDecimals, int cmDecimals, bool includeUnit) =>
        Imperial ? Text(inches, inchDecimals, includeUnit, " in") : Text(InchesToCM(inches), cmDecimals, includeUnit, " cm");

    static string Text(float value, int decimals, bool includeUnit, string unit) =>
        value.ToString($"F{decimals}", CultureInfo.CurrentCulture) + (includeUnit ? unit : "");

    [GeneratedRegex(@"\b([0-9,]+)\b([^0-9]*?)(pounds?|lbs?)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Pounds { get; }

    [GeneratedRegex(@"\b([0-9,]+)\b([^0-9]*?)(inch(?:es)?)\b", RegexOptions.IgnoreCase)]
    private static partial Regex Inches { get; }

    /// <summary>A goal in the player's units. It is rounded up, so that reaching the written number is always enough.</summary>
    public static string Translate(string goal) =>
        Imperial ? goal : Replace(Inches, InchesToCM, "cm", Replace(Pounds, PoundsToKG, "kg", goal));

    static string Replace(Regex amounts, Func<float, float> toMetric, string unit, string text) =>
        amounts.Replace(
            text,
            match =>
            {
                var amount = int.Parse(match.Groups[1].Value, NumberStyles.AllowThousands, CultureInfo.InvariantCulture);
                return string.Create(CultureInfo.CurrentCulture, $"{MathF.Ceiling(toMetric(amount))}{match.Groups[2].Value}{unit}");
            }
        );

    /// <summary>A share as "45%", without the blank that some cultures put before the sign.</summary>
    public static string Percent(double share) => share.ToString("0%", CultureInfo.CurrentCulture);

    /// <summary>How much is done, in whole percent, so that what is still open never reads "100%".</summary>
    public static string PercentDone(double share) => Percent(Math.Floor(share * 100 + RoundingError) / 100);

    /// <summary>Seconds as a clock shows them: 1:05.</summary>
    public static string Minutes(int seconds) => Minutes(seconds, stackalloc char[LongestMinutes]).ToString();

    /// <summary>Seconds as a clock shows them, written without a string into `room`, which has `LongestMinutes` characters.</summary>
    public static ReadOnlySpan<char> Minutes(int seconds, Span<char> room)
    {
        (seconds / 60).TryFormat(room, out var minutes);
        room[minutes] = ':';
        (seconds % 60).TryFormat(room[(minutes + 1)..], out var rest, "00");
        return room[..(minutes + 1 + rest)];
    }

    public const int LongestMinutes = 16;
}
