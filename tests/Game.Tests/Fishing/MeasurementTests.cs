/*
 * Checks where the bar on a catch card places a fish and its record, and when the record is shown.
 * A made-up species gives weights that are easy to work out by hand, and Entry turns a size level
 * and scale into a fish of it.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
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

    /// <summary>
    /// The ruler runs from 1 to 11 pounds. A large fish at .5 weighs 2 + .5 * 2 = 3, which is (3 -
    /// 1) / 10 = .2 of the way.
    /// </summary>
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

    [Fact]
    public void The_card_counts_up_to_the_weight()
    {
        var bar = new MeasurementBar();
        Scenes.Persistent.Add(new Canvas("Catch") { Children = { bar } });
        bar.Initialize(Entry(FishSize.Level.Large, .5f), null);
        bar.AddAction(bar.CreateBarAnimation([0, 1, 1, 1]));
        World.Step(90);
        Assert.Contains(bar.Object.GetAllBelow<Text>(), static text => text.Value == Units.GetWeightString(3, 2, 2, true));
    }

    /// <summary>
    /// An equal catch does not beat the record, so .5 against .5 still shows it. The record's place
    /// stays .2 in each case.
    /// </summary>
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
