/*
 * Plays the daily card table on the screen: five picks a day, paid for after the first by a video,
 * a pearl or a retry left over. Open leads to the table, and Pick takes one card whose prize it
 * has set to ten silver, so that sums can be foretold. Day shows the saved side of the same state,
 * which has to agree with the cards and to outlast a new Arrive.
 */
using Halvik.Desktop;
using Vantor.Saving;

namespace Halvik.Tests.Prizes;

public sealed class PickOneDialogTests : PrizesTest
{
    const string Open = "press Flotsam · wait 1.5";

    static PickOneDialog Table => OnScreen<PickOneDialog>()!;
    /// <summary>
    /// Sorted, so that two deals compare equal whatever places the cards lie in.
    /// </summary>
    static string[] Prizes => [.. Table.AllOptions().Select(static card => $"{card.Payout}").Order()];
    DailySpinData Day => Game.GameData.DailySpin!;

    /// <summary>Picks the first card, with ten silver on it.</summary>
    static void Pick(string told = "You won: 10 Silver")
    {
        var card = Table.AllOptions()[0];
        // Replaces the drawn prize before the press, which makes five picks worth exactly 50
        // silver.
        card.Payout = new AwardData().AddBasicCurrency(10);
        Do($"press '{card.Button.Name}' · wait .5 · key Escape · wait-for '{told}' 3 · wait .4 · press OK");
    }

    [Fact]
    public void Five_picks_a_day_and_then_a_countdown_to_the_next()
    {
        Arrive();
        var before = Silver;
        Do(Open);
        for (var picks = 1; picks < 5; picks++)
        {
            Pick();
            Do($"wait-for '{picks} out of 4' 4 · press 'Watch and pick again' · wait-for 'Pick a card' 4");
            // Nine cards less those picked leave 8, 7, 6 and 5 places. Two cards on one spot after
            // the shuffle would make the count too small.
            Assert.Equal(9 - picks, Table.AllOptions().Select(static card => card.Box.Position).Distinct().Count());
        }
        Pick();
        Do(
            "wait .5 · press Done · wait-for 'The next All New daily prize available in' 1 · expect-not 'more daily prize' · wait .4 · press OK · wait 1"
        );
        Assert.Equal((before + 50, 5), (Silver, Day.TryCount));

        // A new day comes sixteen hours after the picks. The .01 of an hour that is missing is 36
        // seconds, so the countdown reads thirty-odd seconds and runs out within the wait of 45.
        Arrive(hoursLater: 15.99);
        Do("wait-for '0:00:3' 5 · expect-not 'Daily prize' · wait-for 'Daily prize' 45");
        Assert.Equal((before + 50, 0), (Silver, Day.TryCount));
    }

    [Fact]
    public void The_app_action_leads_to_the_cards_and_never_deals_them_twice()
    {
        Arrive();
        for (var times = 0; times < 2; times++)
        {
            Overlay.ActiveOverlay!.HandleAppAction("OpenLuckyStrike", "", null);
            Do("wait 2 · expect 'Pick a card'");
        }
        // One Escape must be enough to leave, which a second table on top of the first would
        // prevent.
        Do("key Escape · wait 1 · expect-not 'Pick a card' · expect 'Daily prize'");
    }

    [Fact]
    public void The_days_prizes_stay_the_same_also_over_a_kill()
    {
        Arrive();
        Do(Open);
        var prizes = Prizes;
        Assert.Single(Table.AllOptions(), static card => card.IsBig);
        Do("key Escape · wait 1 · " + Open);
        Assert.Equal(prizes, Prizes);
        Arrive(hoursLater: 1);
        Do(Open);
        Assert.Equal(prizes, Prizes);

        var left = prizes.ToList();
        // Removes a single entry, so a second card with the same prize stays in the expected list.
        left.Remove($"{Table.AllOptions()[0].Payout}");
        Pick();
        // Hour 17 is sixteen hours after the pick at hour 1. The .02 is 72 seconds, so the table
        // opens on the old day and the wait of 80 below carries it into the new one, which closes
        // it.
        Arrive(hoursLater: 17 - .02);
        Do(Open);
        Assert.Equal(left, Prizes);
        // The eight cards left cannot be pressed, since the next pick is not paid for yet.
        Assert.Equal(8, Table.AllOptions().Count(static card => !card.Button.Interactable));
        Do("wait-for '1 out of 4' 4 · wait 80");
        Assert.Null(Table);
    }

    [Fact]
    public void Without_a_video_a_pearl_buys_the_next_pick()
    {
        const string AskForVideo =
            "wait-for 'Watch and pick again' 4 · press 'Watch and pick again' · wait-for 'Content Unavailable' 2 · wait .4 · press OK · wait .5";
        Arrive(AdMode.NoFill);
        // Leaves exactly one pearl, enough for one more pick.
        Game.Currency.Premium.Spend(Pearls - 1, "test");
        Do(Open);
        Pick();
        Do(AskForVideo + " · press Pay · wait-for 'Pick a card' 4");
        Assert.Equal(0, Pearls);

        FillTheJar();
        Pick("reached your current Silver limit");
        Do(AskForVideo + " · press Pay · wait-for 'You have 3 more daily prize catches!' 1 · wait .5");
        // No pearl is left, so Pay brings no retry and the table closes. Two picks are used, and 5
        // - 2 gives the three in the message.
        Assert.Equal((null, 2, false), (Table, Day.TryCount, Day.HasRetry));
    }

    [Fact]
    public void A_full_jar_is_told_before_a_pick_and_before_a_film_and_the_shop_leads_back_to_the_cards()
    {
        const string Told = "Your jar is full";
        Arrive();
        Game.Tutorials.SetHasSeenTutorial(Tutorial.NewUserBundle, true);
        FillTheJar();
        Do(Open + $" · expect '{Told}' · press 'Spend silver' · wait-for ShopSceneLoaded 2 · wait .5");
        Assert.Null(Table);
        // Makes room for silver, so the warning must not come back with the cards.
        Game.Currency.Basic.Spend(50, "test");
        Do($"key Escape · wait-for 'Pick a card' 3 · wait 1 · expect-not '{Told}'");
        Pick();
        // The jar is full again only after the pick, so this warning belongs to the film.
        FillTheJar();
        Do($"wait-for 'Watch and pick again' 4 · expect '{Told}'");
    }

    [Fact]
    public void A_retry_left_from_yesterday_shuffles_at_once()
    {
        Arrive();
        // The retry is there before the first pick, so the cards return with no press on video or
        // Pay.
        Day.PurchasedRetry();
        Do(Open);
        Pick();
        Do("wait 1 · wait-for 'Pick a card' 6");
    }
}
