using Halvik.Desktop;
using Halvik.Tests.Saving;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;

namespace Halvik.Tests.Promises;

/// <summary>What the player has for a payment, whether in silver, in pearls, by a film or in the store.</summary>
public sealed class PaymentTests : DeviceTest
{
    /// <summary>What is pressed on the globe | what the player then has more, less or else.</summary>
    const string Payments = """
        press 'Halvik Report' · wait 1 · press BuyButton | tipSheet until 31 Dec
        press Shop · wait 1 · press Lures · wait 1 · press Pinwheel · wait .5 · press Buy | silver 88, lure_pinwheel 1
        press Shop · wait 1 · press 'Silver & Pearls' · wait 1 · press 'For tackle and licenses' · wait 1 · press 'Buy silver10' | silver 180, pearls 49
        press Shop · wait 1 · press 'Silver & Pearls' · wait 1 · press 'For rare lures and new waters' · wait 1 · press 'Buy pearls20' | pearls 70
        press Shop · wait 1 · press 'Watch & earn' | pearls 51
        press 'Lake Minnetonka' · wait 2 · press 'Go Fish' · wait 3 · press 'Big Island' · wait 1 · press Unlock | pearls 46, lakeMinnetonkaSpot2 New
        press 'Lake Powell' · wait 2 · press Unlock · wait 1 · press License | silver 40, pearls 44, powellLicense until 31 Dec, lakePowellSpot0 New
        press 'Lake Powell' · wait 2 · press Unlock · wait 1 · press Watch | pearls 44, powellLicenseShort until 25 Dec, lakePowellSpot0 New
        press 'Lake Minnetonka' · wait 2 · press 'Go Fish' · wait 3 · press SkipChallenge | first challenge False
        key Escape · wait 3 · press Rewards · wait 1 · press 'Rewards Toggle' · wait 1 · press 'Double it' | payouts doubled True
        """;

    public static IEnumerable<object[]> Rows => Table.Read(Payments);

    /// <summary>Every film is over at once, and the store sells.</summary>
    protected override Options Surroundings => new Options().With(LocalAds.Mode, AdMode.Ok).With(LocalStore.Answer, StoreAnswer.Ok);

    protected override void LoadCatalogue() => UseRealCatalogue();

    /// <summary>Starts the game, as after a crash: what was not stored is lost.</summary>
    void SwitchOn(string device)
    {
        Start(device, "ann");
        Clock.IsStepped = true;
        PrepareScreens();
        AppAdManager.Initialize();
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
        Game.Currency.Basic.Spend(Game.Currency.Basic.Balance - 100, "test");
        new AwardData().AddPremiumCurrency(50 - Game.Currency.Premium.Balance).ApplyAwards(Game, "test");
    }

    List<string> Belongings()
    {
        var catalogue = VeveduZoz.Instance;
        return
        [
            $"silver {Game.Currency.Basic.Balance}",
            $"pearls {Game.Currency.Premium.Balance}",
            .. catalogue.Inventory.Select(item => $"{item.ID} {Game.Inventory[item.ID]}"),
            .. catalogue.Expirables.Select(item => $"{item.ID} until {Game.Expirables.GetExpirationDate(item):d MMM}"),
            .. catalogue.LakeLocations.Select(spot => $"{spot.ID} {Game.Lakes.GetLocationStatus(spot)}"),
            $"first challenge {Game.Challenges.GetActiveChallenge(catalogue.LakeLocations.First())?.Challenge?.ID == ChallengeDatabase.FirstChallengeID}",
            $"payouts doubled {Game.Schedule.PayoutsDoubledToday()}",
        ];
    }

    [Theory]
    [MemberData(nameof(Rows))]
    public void What_was_paid_for_is_there_now_after_a_start_and_on_the_other_device(string steps, string gains)
    {
        SwitchOn("phone");
        BecomeAngler();
        SaveAndSync();
        var before = Belongings();
        SwitchOn("tablet");
        SaveAndSync();
        SwitchOn("phone");
        LoadScene(GlobeMapController.Request());
        Hand.Play(("wait 1 · " + steps + " · wait 1").Replace('\'', '"').Split(" · "));
        Assert.Equal(gains, Gains());
        SwitchOn("phone");
        Assert.Equal(gains, Gains());
        SaveAndSync();
        SwitchOn("tablet");
        SaveAndSync();
        Assert.Equal(gains, Gains());

        string Gains() => string.Join(", ", Belongings().Except(before));
    }
}
