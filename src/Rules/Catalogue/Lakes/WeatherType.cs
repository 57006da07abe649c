/*
 * Keeps one table of the kinds of weather and answers from it how likely each is, how it is worded
 * and how often the water is clear. `Lake` sums the probabilities into its cumulative chances and
 * later passes a draw of the day to `WaterCondition`.
 */
using System.Globalization;
using Vantor.Config.File;

namespace Halvik;

public enum WeatherType
{
    Sunny,
    LightRain,
    HeavyRain,
}

public enum WaterConditionType
{
    Clear,
    Murky,
}

public static class WeatherTypeAdditions
{
    /// <summary>
    /// A kind of weather with its temperatures in degrees Fahrenheit, of which the upper end is never reached. The water is
    /// clear on `ClearShare` of such days.
    /// </summary>
    sealed record Weather(
        string ProbabilityKey,
        float DefaultProbability,
        string[] Descriptions,
        int Coldest,
        int Warmest,
        float ClearShare
    );

    /// <summary>
    /// Rows are found by the number of the enum value, so they must keep the order of
    /// `WeatherType`, and a new value needs a row.
    /// </summary>
    static readonly Weather[] Weathers =
    [
        new("sunnyPercent", .7f, ["Sunny", "Mostly Sunny", "Partly Cloudy"], 68, 80, .8f),
        new("lightRainPercent", .2f, ["Light Rain", "Light Showers", "Scattered Showers"], 50, 70, .5f),
        new("rainPercent", .1f, ["Heavy Rain", "Rainy", "Heavy Showers"], 45, 65, .2f),
    ];

    /// <summary>
    /// The shares need not add up to 1, because `Lake` divides by their sum.
    /// </summary>
    public static float GetProbability(this WeatherType type, ItemSource lake) =>
        Math.Clamp(lake.Get(Weathers[(int)type].ProbabilityKey, Weathers[(int)type].DefaultProbability), 0, 1);

    /// <summary>`iteration` picks among the wordings and temperatures.</summary>
    public static string Description(this WeatherType type, int iteration, bool includeTemperature)
    {
        // Sunny with iteration 5 gives wording 5 % 3 = 2, "Partly Cloudy", and 68 + 5 % 12 = 73
        // degrees Fahrenheit before conversion. The iteration must not be negative, or the index
        // would be too.
        var weather = Weathers[(int)type];
        var words = weather.Descriptions[iteration % weather.Descriptions.Length];
        var temperature = weather.Coldest + iteration % (weather.Warmest - weather.Coldest);
        return includeTemperature
            ? string.Create(CultureInfo.CurrentCulture, $"{words} - {Units.GetTemperature(temperature):0} degrees")
            : words;
    }

    /// <summary>
    /// A draw of .5 is clear in light rain, where the border counts as clear, and murky in heavy
    /// rain.
    /// </summary>
    public static WaterConditionType WaterCondition(this WeatherType type, float randomChance) =>
        randomChance <= Weathers[(int)type].ClearShare ? WaterConditionType.Clear : WaterConditionType.Murky;
}

public static class WaterConditionTypeAdditions
{
    public static string Description(this WaterConditionType type) => type.ToString();
}
