/*
 * Follows presents from the deed that earns them to the notice on the screen: the free gift
 * banner, awards for levels and fish, and notices about unlocks. The tests change the running game
 * directly, ask RewardNotificationDialog or LevelUpController to show what is due, and read the
 * result from the screen or the message queues. Another Arrive plays the part of a killed and
 * restarted game, so only what was saved by then counts.
 */
using Vantor.Ui;

namespace Halvik.Tests.Prizes;

public sealed class PresentsTests : PrizesTest
{
    static FreeGift Gift => Overlay.ActiveOverlay!.HUD.FreeGiftBanner;
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;

    [Fact]
    public void The_gift_comes_after_three_seconds_and_makes_way_for_whatever_covers_the_screen()
    {
        Arrive();
        Game.Currency.Basic.AwardInGame(1, "test");
        Do("wait 2");
        Assert.False(Gift.IsVisible);
        Do("wait 1");
        // A message that shows nothing must not drive the gift away, unlike the covers below.
        Messages.QueueMessage(new InvisibleActionMessage(1));
        Assert.True(Gift.IsVisible);
        Do("wait 1.5");

        // An alert, a dialog and the shop each hide the gift while they are open, and one Escape
        // brings it back.
        Action[] covers =
        [
            () => Messages.QueueAlert("Hello", null),
            () => PickOneDialog.Show(Game, null),
            Overlay.ActiveOverlay!.PressedShop,
        ];
        foreach (var cover in covers)
        {
            cover();
            Do("wait 1");
            Assert.False(Gift.IsVisible);
            Do("key Escape · wait 1");
            Assert.True(Gift.IsVisible);
        }
        // A full jar hides the gift too, at once and with nothing covering the screen.
        FillTheJar();
        Assert.False(Gift.IsVisible);

        // Who has sent it away is not asked on the next screen.
        Game.Currency.Basic.Spend(100, "test");
        Do("wait 1 · press 'No gift' · wait 1 · press Shop · wait 1 · key Escape · wait 1");
        Assert.False(Gift.IsVisible);
    }

    [Fact]
    public void A_gift_that_was_taken_stays_away_for_six_hours_also_over_a_kill()
    {
        Arrive();
        // Adds silver and pearls together, so the sum holds whichever of the two the gift pays in.
        // It is taken before the gift is watched.
        var expected = Silver + Pearls + Gift.Amount;
        Do("wait 6 · press Watch · wait-for 'You have received' 2");
        // One time on each side of the six hours. The sum must be the same at both, so the gift is
        // neither lost nor paid again by a restart.
        foreach (var (hours, isBack) in ((double, bool)[])[(5.9, false), (6.1, true)])
        {
            Arrive(hoursLater: hours);
            Do("wait 4");
            Assert.Equal((expected, isBack), (Silver + Pearls, Gift.IsVisible));
        }
    }

    [Fact]
    public void Each_present_is_announced_once_whenever_the_game_is_killed()
    {
        Arrive();
        Game.Prestor.SetLevel(10);
        // Saves the new level before the restart below; the awards have to be found again from it.
        Manager.SaveData(synchronize: false);
        Assert.True(RewardNotificationDialog.DisplayIfNecessary(Game));
        RewardNotificationDialog.DisplayIfNecessary(Game);
        // Levels five and ten make two notices, and the second call must not queue them again.
        Assert.Equal(2, MessageQueueManager.Instance.LowPriorityGameMessages.NumberOfMessages());
        Do("wait-for 'Five levels in' 1 · wait .1");

        // The game ends while the first notice is open and not confirmed. Having been shown is
        // enough, so the next start goes on with level ten.
        Arrive();
        RewardNotificationDialog.DisplayIfNecessary(Game);
        Do("wait-for 'Level ten.' 1 · wait .4 · press OK · wait 1 · expect-not 'A present for you'");
        Arrive();
        Assert.False(RewardNotificationDialog.DisplayIfNecessary(Game));
    }

    [Fact]
    public void A_present_that_a_new_level_brought_is_announced_after_its_celebration()
    {
        Arrive();
        Game.Prestor.SetLevel(5);
        LevelUpController.DisplayIfNecessary(Game);
        // The celebration stays until Escape, and the notice has to wait behind it even for 40
        // seconds.
        Do("wait 40 · expect-not 'Five levels in' · key Escape · wait-for 'Five levels in' 2");
    }

    [Fact]
    public void The_tenth_fish_and_the_first_far_from_home_bring_a_present()
    {
        Arrive();
        Catch("lakeMinnetonka", 9);
        Assert.Empty(Game.PlayAwards.AwardsNeedingNotification);
        // This one fish is the tenth in all and the first at the other lake, so it earns both
        // awards at once.
        Catch("lakePowell", 1);
        Assert.Equal(["fish10", "farFromHome"], Game.PlayAwards.AwardsNeedingNotification);
        // A hand that clicks one away after the other is not held up.
        RewardNotificationDialog.DisplayIfNecessary(Game);
        Do("wait 1 · press OK · wait .7 · press-again · wait 1 · expect-not 'A present for you'");
    }

    [Theory, InlineData(0), InlineData(1)]
    public void Who_caught_a_hundred_fish_before_that_brought_a_sponsor_has_it_once(int owned)
    {
        Arrive();
        // Starts once without the bobber and once with it. The award must fill the gap in the
        // first case and add no second one in the other.
        Game.Inventory.ResetToValue("sponsor_bobber", owned);
        Catch("lakeMinnetonka", 200);
        Assert.Equal(1, Game.Inventory["sponsor_bobber"]);
    }

    /// <summary>
    /// Records the fish without playing, all of one species and middling size from the first place
    /// of the lake. The awards are checked once at the end, so 200 fish pass the mark of a hundred
    /// in a single check.
    /// </summary>
    void Catch(string lakeID, int count)
    {
        var place = VeveduZoz.Instance.Lakes.Get(lakeID)!.GetLocations()[0];
        var species = VeveduZoz.Instance.Fish.Get(place.GetFishInLocation().First())!;
        for (var i = 0; i < count; i++)
            new SoloGame(Game, place.Lake!, place, Now).UpdateRecord(new FishEntry(species, new(FishSize.Level.Medium, .5f)), null);
        Game.PlayAwards.CheckAwards();
    }

    [Fact]
    public void Missed_unlocks_begin_at_the_level_of_the_first_locked_lake()
    {
        Arrive();
        Assert.False(RewardNotificationDialog.DisplayMissingUnlocks(Game));
        // Sets the total for level six in the saved player, which leaves unlocks that were never
        // announced. A new player, asked just before, has none.
        Game.GameData.Player.Prestor = PrestorCalculator.TotalPrestorForLevel(6);
        Assert.True(RewardNotificationDialog.DisplayMissingUnlocks(Game));
        Do("wait-for 'Still waiting for you' 1 · wait .4 · expect 'Big Island' · expect-not 'Smiths Bay'");
        // These unlocks are only told, so the dialog has no payout to show.
        Assert.False(OnScreen<RewardNotificationDialog>()!.PayoutContainer.Shown);
    }

    [Fact]
    public void The_notice_of_every_next_level_fits_on_the_screen()
    {
        Arrive();
        // Stops one short of the highest level, because the notice speaks of level + 1.
        for (var level = 1; level < PrestorCalculator.MaxLevel; level++)
        {
            Game.GameData.Player.Prestor = PrestorCalculator.TotalPrestorForLevel(level);
            RewardNotificationDialog.DisplayNextLevelInfo(Game);
            Do($"wait .4 · expect 'Level {level + 1}' · expect-fit · press OK · wait .3");
        }
    }
}
