/*
 * Shows a lake's weather and water for one day as two cells, each an icon beside a text. The
 * constructor builds both cells once, and Show then overwrites their texts and icons in place, so
 * one instance can serve other lakes and days.
 */
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>The weather and the water that a lake has on a day, side by side.</summary>
public sealed class WeatherCells : Row
{
    readonly Picture sky = new(Icons.Sun, 40) { Colour = Palette.Rust },
        water = new(Icons.WaterClear, 40) { Colour = Palette.Blue };

    public WeatherCells()
        : base(8) => Children.Add([Cell(sky, WeatherCondition), Cell(water, WaterCondition)]);

    public Text WeatherCondition { get; } = new("", 28) { Wrap = false, ShrinkToFit = true };
    public Text WaterCondition { get; } = new("", 28) { Wrap = false, ShrinkToFit = true };

    public void Show(Lake lake, DateTime day)
    {
        var (weather, condition) = (lake.GetWeather(day), lake.GetWaterCondition(day));
        (WeatherCondition.Value, WaterCondition.Value) = (weather.Description(0, includeTemperature: false), condition.Description());
        // Sunny and LightRain have icons of their own, and every other weather type falls to
        // HeavyRain. Likewise, water that is not Clear gets the murky icon.
        sky.Sprite = weather switch
        {
            WeatherType.Sunny => Icons.Sun,
            WeatherType.LightRain => Icons.Rain,
            _ => Icons.HeavyRain,
        };
        water.Sprite = condition == WaterConditionType.Clear ? Icons.WaterClear : Icons.WaterMurky;
    }

    static Inset Cell(Picture icon, Text text) =>
        new()
        {
            Colour = Palette.PaperCell.WithAlpha(.75f),
            Padding = (8, 8),
            Grow = 1,
            Children =
            {
                new Row(8) { icon, text },
            },
        };
}
