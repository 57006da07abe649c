/*
 * Plays long stretches of stepped time against the ad configuration and checks how often
 * AppAdManager puts a film after a catch or on leaving the water. PlayAnEvening loads both
 * placements, lets the clock run to the next even minute, shows them and closes the film if one
 * came.
 */
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Ads;

public class AdPlacementTests : AdsTest
{
    static ObjectDictionary Shipped => ServerSettings.ReadFile(ContentFolder.File("server", "app-configuration.json"));

    void Launch(ObjectDictionary configuration, int level)
    {
        Launch();
        AdManager.Initialize(() => configuration);
        while (Game.GameData.Player.Level < level)
            Game.GameData.Player.Prestor += 5;
    }

    /// <summary>
    /// Plays two hours with sixty catches and a trip to the map after every second one, and returns the minutes in which a film was shown.
    /// </summary>
    List<int> PlayAnEvening()
    {
        var minutes = new List<int>();
        // Counts the callbacks of ShowAfterCatch. One must come for each catch, film or no film,
        // or the game would hang there: 1 at minute 2, 60 at minute 120.
        var continued = 0;
        for (var minute = 2; minute <= 120; minute += 2)
        {
            AppAdManager.LoadExitFishing(Game);
            AppAdManager.LoadAfterCatch(Game, Now);
            while (Clock.UnscaledTime < minute * 60)
                World.Step(.25f);
            AppAdManager.ShowAfterCatch(Game, Now, () => continued++);
            if (minute % 4 == 0)
                AppAdManager.ShowExitFishing(Game);
            if (Film != null)
            {
                minutes.Add(minute);
                // Escape after 2.5 seconds must not close the film, and Close is there only a
                // second later.
                Do("wait 2.5 · key Escape · expect-not Close · wait 1 · press Close");
            }
            World.Step(4);
            Assert.Equal(minute / 2, continued);
        }
        return minutes;
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_evening_has_a_few_plain_ads_and_none_at_its_beginning(bool isFirstEvening)
    {
        Launch(Shipped, level: 4);
        Preferences.SetInt("hasReceivedAdBefore", isFirstEvening ? 0 : 1);
        var minutes = PlayAnEvening();
        Assert.InRange(minutes.Count, 1, 4);
        // Minutes are even, so the first film comes at minute 12 or later.
        Assert.True(minutes[0] > 10);
    }

    [Theory]
    [InlineData(3, true)]
    [InlineData(9, false)]
    public void There_are_none_for_beginners_and_none_without_a_configuration(int level, bool isConfigured)
    {
        Launch(isConfigured ? Shipped : [], level);
        Assert.Empty(PlayAnEvening());
    }

    [Fact]
    public void Catches_count_while_ads_are_forbidden_and_a_request_that_comes_too_soon_starts_the_count_anew()
    {
        Launch(Json.ParseObject("""{"adPoints": {"afterCatch": {"app": {"catchInterval": 3}}}}""")!, level: 1);
        Assert.Equal("----", Catch(4));
        Game.GameData.Player.Prestor = 100_000;
        // The four forbidden catches already fill the interval of 3, so the first allowed one
        // returns true. After that two are refused and the third is taken.
        Assert.Equal("!--!--!", Catch(7));

        string Catch(int count) =>
            string.Concat(Enumerable.Range(0, count).Select(_ => AppAdManager.ShowAfterCatch(Game, Now, static () => { }) ? '!' : '-'));
    }
}
