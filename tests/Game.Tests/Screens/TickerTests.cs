/*
 * Checks what the ticker says and how its strip moves. Message sources are asked directly through
 * Ask, while the last test puts a real ticker on a canvas and follows its labels frame by frame.
 */
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Tests;

public sealed class TickerTests : DeviceTest
{
    public TickerTests() => Start();

    /// <summary>
    /// Asks one source repeatedly, so its memory of earlier messages carries over. A turn without a
    /// message becomes "-".
    /// </summary>
    string[] Ask(ITickerMessageSource source, int times) =>
        [.. Enumerable.Range(0, times).Select(_ => source.NextMessage(Game)?.Text ?? "-")];

    [Fact]
    public void Hints_fit_level_and_lake()
    {
        UseCatalogue(
            """{"ticker": [{"text": "late", "minLevel": 3}, {"text": "early", "maxLevel": 2}, {"text": "canyon", "lake": "lakePowell"}]}"""
        );
        Game.Prestor.SetLevel(2);
        // Except also drops duplicates, so one entry means that no other hint came up.
        Assert.Equal(["early"], Ask(new HintTickerMessageSource(), 6).Except(["-"]));
        Game.Prestor.SetLevel(3);
        Assert.Equal(["late"], Ask(new HintTickerMessageSource(), 6).Except(["-"]));
        Assert.Equal(["canyon"], Ask(new HintTickerMessageSource(VeveduZoz.Instance.Lakes.Get("lakePowell")), 6).Distinct());
    }

    [Fact]
    public void A_new_level_is_announced_once()
    {
        var source = new MainTickerMessageSource(null);
        Assert.Equal(["Check here for regular updates"], Ask(source, 1));
        Game.Prestor.SetLevel(5);
        Assert.Equal([true, false], Ask(source, 2).Select(text => text.StartsWith("Welcome to Level 5! You are now a")));
    }

    [Fact]
    public void A_silent_source_leaves_its_turn_to_the_others()
    {
        // Despite its weight of 99 the first source has nothing to say, so the rare message must
        // come through.
        var source = new WeightedRandomTickerMessageSource(
            (99, new StaticTickerMessageSource()),
            (1, new StaticTickerMessageSource(new SimpleTickerMessage("rare")))
        );
        Assert.Equal(["rare", "-", "rare"], Ask(source, 3));
    }

    [Fact]
    public void Labels_run_evenly_and_are_used_again()
    {
        var ticker = new Ticker { Size = new(4000, 60), Messages = new(null) };
        Scenes.Persistent.Add(new Canvas("Strip") { Children = { ticker } });
        World.Step(2);
        for (var frame = 0; frame < 1500; frame++)
        {
            var (last, left) = (ticker.ActiveLabels[^1], ticker.ActiveLabels[^1].Left);
            World.Step();
            Assert.Equal(left - 5, last.Left, .01f);
            // Neighbouring labels keep a gap of more than 49.
            Assert.All(ticker.ActiveLabels.Zip(ticker.ActiveLabels.Skip(1)), pair => Assert.True(pair.First.Right + 49 < pair.Second.Left));
        }
        // The strip has moved 7500 units by now, so a count this small means that labels are
        // reused.
        Assert.InRange(ticker.Object.Children.Count, 10, 11);
    }
}
