using Halvik.Desktop;
using Vantor.Engine.Audio;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Ads;

public class OfferWallTests : AdsTest
{
    const string WatchPike = "press 'Watch pike' · wait 8.1 · press Close · wait .2";
    const string Leave = "key Escape · wait-for OfferWallContentDismissed 1 · wait-for OfferWallAdCredited 1";

    void OpenWall(OfferMode mode = OfferMode.On)
    {
        Launch();
        AdDoors.OfferWall = new LocalOfferWall(mode);
        IronSourceManager.InitializeIronSource("key", "key");
        Do("wait .2");
        IronSourceManager.ShowOfferWall();
    }

    [Fact]
    public void Each_film_pays_once_a_day_and_only_when_it_was_watched_to_its_end()
    {
        OpenWall();
        var before = Pearls;
        // Rain is left after 7 seconds and earns nothing, pike is watched past its end. The second
        // press on pike opens no film, as it has paid that day.
        Do($"press 'Watch rain' · wait 7 · key Escape · wait .2 · {WatchPike} · press 'Watch pike' · wait .2");
        Assert.Null(Film);
        // The credit is not in the balance until the wall is left, and the sound stays paused
        // until then.
        Assert.Equal((before, true), (Pearls, AudioOutput.IsPaused));
        Do(Leave);
        Assert.Equal((before + 1, false), (Pearls, AudioOutput.IsPaused));
        Now = Noon.AddDays(1);
        IronSourceManager.ShowOfferWall();
        Do($"{WatchPike} · {Leave}");
        Assert.Equal(before + 2, Pearls);
    }

    [Theory]
    [InlineData(7, 0)]
    [InlineData(9, 1)]
    public void A_kill_loses_no_credit_and_doubles_none(int secondsWatched, int credit)
    {
        OpenWall();
        var before = Pearls;
        Do($"press 'Watch pike' · wait {secondsWatched}");
        // The first restart must bring the credit that was still owed, and the next two must not
        // bring it again.
        for (var starts = 0; starts < 3; starts++)
        {
            OpenWall();
            Assert.Equal(before + credit, Pearls);
        }
    }

    [Fact]
    public void A_wall_that_is_off_says_so()
    {
        OpenWall(OfferMode.Off);
        Do("wait-for OfferWallShowFailed 1 · expect-not Offers");
    }
}
