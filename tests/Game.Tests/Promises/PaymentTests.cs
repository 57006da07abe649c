/*
 * Checks that what a player pays for survives a restart and reaches a second device. Each table
 * row gives hand steps and the expected changes, and the one theory plays the steps on a phone
 * that has already synced with a tablet. Belongings takes a flat snapshot of purse, name, items
 * and places, and the snapshots before and after the steps are compared to get the changes. The
 * later snapshots, from the restarted phone and then the tablet, must equal the first one after
 * the payment in full. SwitchOn comes before each use of the game, since it starts the device
 * anew.
 */
using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Tests.Promises;

/// <summary>What the player has for a payment, whether in silver, in pearls, by a film or in the store.</summary>
public sealed class PaymentTests : DeviceTest
{
    /// <summary>What is pressed on the globe | what the player then has less (-), and what is new or more (+).</summary>
    const string Payments = """
        press 'Halvik Report' · wait 1 · press BuyButton | +tipSheet
        had-free-report · press 'Halvik Report' · wait 1 · press BuyButton · wait-for 'Pro Tip:' 3 | -pearls +tipSheet
        press Shop · wait 1 · press Lures · wait 1 · press Pinwheel · wait .5 · press Buy | -silver +lure_pinwheel
        press Shop · wait 1 · press 'Silver & Pearls' · wait 1 · press 'For tackle and licenses' · wait 1 · press 'Buy silver10' | +silver -pearls
        press Shop · wait 1 · press 'Silver & Pearls' · wait 1 · press 'For rare lures and new waters' · wait 1 · press 'Buy pearls20' | +pearls
        press Shop · wait 1 · press 'Watch & earn' | +pearls
        press 'Lake Minnetonka' · wait 2 · press 'Go Fish' · wait 3 · press 'Big Island' · wait 1 · press Unlock | -pearls +lakeMinnetonkaSpot2
        press 'Lake Powell' · wait 2 · press Unlock · wait 1 · press License | -silver -pearls +powellLicense +lakePowellSpot0
        press 'Lake Powell' · wait 2 · press Unlock · wait 1 · press Watch | -pearls +powellLicenseShort +lakePowellSpot0
        press 'Lake Minnetonka' · wait 2 · press 'Go Fish' · wait 3 · press SkipChallenge | +challenge
        key Escape · wait 3 · press Rewards · wait 1 · press 'Rewards Toggle' · wait 1 · press 'Double it' | +payouts
        unseen NewUserBundle · press Shop · wait 1 · press Lures · wait 1 · press 'Free, once a day' | +silver +pearls +lure_SlateFin +lure_tinydancer +lure_borrowedteaspoon
        app-action Purchase:halvik.sethome | +lure_SlateFin +lure_pinwheel +lure_plainjane
        press LevelRing · wait 1 · press Edit · wait 1 · press Rename · wait 1 · press Yes · wait .5 · type Runa · press That | -pearls +Runa
        """;

    public static IEnumerable<object[]> Rows => Table.Read(Payments);

    /// <summary>Every film is over at once, and the store sells.</summary>
    protected override Options Surroundings => new Options().With(LocalAds.Mode, AdMode.Ok).With(LocalStore.Answer, StoreAnswer.Ok);

    /// <summary>
    /// The rows name catalogue IDs such as lure_pinwheel, and Belongings walks the same catalogue,
    /// so a small test catalogue would not do.
    /// </summary>
    protected override void LoadCatalogue() => UseRealCatalogue();

    /// <summary>Starts the game, as after a crash: what was not stored is lost.</summary>
    void SwitchOn(string device)
    {
        Start(device, "ann");
        Clock.IsStepped = true;
        PrepareScreens();
        AppAdManager.Initialize();
        LessonRooms.Register();
        DeviceSteps.Register();
        // Lets a row begin with the free report already earned; that is why the second row expects
        // pearls to go for the same BuyButton that costs nothing in the first.
        Script.AddInstantStep("had-free-report", (_, _) => Game.GameData.Schedule.FreeTipSheetEarned = true);
    }

    /// <summary>Makes an angler of level 3 with 100 Silver and 50 Pearls, on the seventh day in a row.</summary>
    void BecomeAngler()
    {
        Play("Ann");
        Game.Tutorials.SkipTutorials();
        Game.Prestor.SetLevel(3);
        Game.Lakes.UnlockLocations(3);
        Game.GameData.Player.LastLevelUpDisplayed = 3;
        Game.GameData.Schedule.ConsecutiveDays = 7;
        // Spends only the surplus, so a balance of 500 loses 400 and 100 remain.
        Game.Currency.Basic.Spend(Game.Currency.Basic.Balance - 100, "test");
        // Adds the difference to 50, so 20 pearls held would mean 30 more.
        new AwardData().AddPremiumCurrency(50 - Game.Currency.Premium.Balance).ApplyAwards(Game, "test");
    }

    /// <summary>
    /// Maps each belonging to a number where 0 means not owned, so a missing key and a 0 count as
    /// the same when snapshots are compared.
    /// </summary>
    Dictionary<string, int> Belongings()
    {
        var (catalogue, player) = (VeveduZoz.Instance, Game.GameData.Player);
        // The challenge of the first lake location is what SkipChallenge replaces. The entry below
        // is 0 while the first challenge is active and 1 otherwise, also when no challenge is
        // active.
        var challenge = Game.Challenges.GetActiveChallenge(catalogue.LakeLocations.First())?.Challenge;
        var belongings = new Dictionary<string, int>
        {
            ["silver"] = Game.Currency.Basic.Balance,
            ["pearls"] = Game.Currency.Premium.Balance,
            [player.PlayerName] = 1,
            ["challenge"] = challenge?.ID == ChallengeDatabase.FirstChallengeID ? 0 : 1,
            ["payouts"] = Game.Schedule.PayoutsDoubledToday() ? 1 : 0,
        };
        foreach (var item in catalogue.Inventory)
            belongings[item.ID] = Game.Inventory[item.ID];
        // Counts whole days left from the fixed Noon, not from the running clock, so the number
        // stays equal between snapshots. An expired or unbought item is cut to 0, and less than a
        // day left also reads as 0.
        foreach (var item in catalogue.Expirables)
            belongings[item.ID] = Math.Max(0, (Game.Expirables.GetExpirationDate(item) - Noon).Days);
        foreach (var spot in catalogue.LakeLocations)
            belongings[spot.ID] = Game.Lakes.GetLocationStatus(spot) == LakeData.LocationStatus.Locked ? 0 : 1;
        return belongings;
    }

    [Theory]
    [MemberData(nameof(Rows))]
    public void What_was_paid_for_is_there_now_after_a_start_and_on_the_other_device(string steps, string changes)
    {
        SwitchOn("phone");
        BecomeAngler();
        // Phone and tablet share the same state before the payment, so the tablet later has an
        // older save of its own to bring up to date.
        SaveAndSync();
        var before = Belongings();
        SwitchOn("tablet");
        SaveAndSync();
        SwitchOn("phone");
        LoadScene(GlobeMapController.Request());
        // Rows write single quotes for readability and the hand gets double ones, so no label in a
        // row may contain an apostrophe.
        Hand.Play(("wait 1 · " + steps + " · wait 1").Replace('\'', '"').Split(" · "));
        var after = Belongings();
        // Entries come in the order Belongings adds them: silver, pearls, name, challenge,
        // payouts, items, expirables, spots. The changes in a row must be written in that order,
        // and show only the direction, not the amount.
        var changed = after.Where(one => one.Value != before.GetValueOrDefault(one.Key));
        Assert.Equal(
            changes,
            string.Join(' ', changed.Select(one => (one.Value > before.GetValueOrDefault(one.Key) ? "+" : "-") + one.Key))
        );
        // No save is asked for between the payment and this start, so the game must have stored
        // the payment by itself.
        SwitchOn("phone");
        Assert.Equal(after, Belongings());
        SaveAndSync();
        SwitchOn("tablet");
        SaveAndSync();
        Assert.Equal(after, Belongings());
    }
}
