using Vantor.Util;

namespace Halvik.Tests.Fishing;

public class MeasurementTests : CleanTest
{
    /// <summary>Medium fish weigh 1 to 2 pounds, large ones up to 4, monsters up to 8 and legends up to 11.</summary>
    static readonly Fish Species = new(
        new ObjectDictionary
        {
            ["id"] = "fish",
            ["gameResources"] = "x",
            ["weight"] = "@switch(FishSize, 1, 2, 4, 8) + FishScale * @switch(FishSize, 1, 2, 4, 3)",
        },
        0
    );

    static FishEntry Entry(FishSize.Level level, float scale) => new(Species, new(level, scale));

    [Theory]
    [InlineData(FishSize.Level.Medium, 0, 0)]
    [InlineData(FishSize.Level.Large, .5f, .2f)]
    [InlineData(FishSize.Level.Monster, 1, .7f)]
    [InlineData(FishSize.Level.Legendary, 1, 1)]
    public void A_fish_stands_on_the_ruler_where_its_weight_is(FishSize.Level level, float scale, float place)
    {
        var bar = new MeasurementBar();
        bar.Initialize(Entry(level, scale), null);
        Assert.Equal(place, bar.WeightPercent, .001f);
        Assert.False(bar.ShowsRecord);
    }

    [Theory]
    [InlineData(.5f, true)]
    [InlineData(.4f, true)]
    [InlineData(.6f, false)]
    public void The_record_is_shown_until_it_is_beaten(float scale, bool shown)
    {
        var bar = new MeasurementBar();
        bar.Initialize(Entry(FishSize.Level.Large, scale), Entry(FishSize.Level.Large, .5f));
        Assert.Equal((shown, .2f), (bar.ShowsRecord, MathF.Round(bar.RecordPercent, 3)));
    }
}
