/*
 * Checks the slots in which caught fish wait and gain worth: how long they wait, what they pay,
 * what happens with a full purse and which slots can be used. The catalogue in the constructor
 * gives formulas in which pct is the share of the waiting time that has passed. Keep puts a fish
 * into the first free slot at the current time, and the tests then move Now and claim, finish or
 * toss it.
 */
namespace Halvik.Tests;

public sealed class TidehaulTests : SavedGameTest
{
    const string Catalogue = """
        {"values": {"Currency": {"Basic": {"Max": 1000}}, "Tidehaul": {"RedeemEarlyCost": "1 + 10 * Fish.Size + 4 * (1 - pct)"}, "Awards": {"Tidehaul": {
           "Medium": {"Basic": "10 + 100 * pct * (1 + bonus)", "Reputation": 4}, "Large": {"Basic": 4000, "Premium": 1, "Minutes": 30}}}},
         "fish": [{"id": "pike", "gameResources": ""},
                  {"id": "minnow", "gameResources": "", "rewardMultiplierBasic": ".05", "rewardMultiplierPremium": ".5", "rewardMultiplierTime": ".5"},
                  {"id": "king", "gameResources": "", "rewardMultiplierBasic": "2"}]}
        """;

    public TidehaulTests() => UseCatalogue(Catalogue);

    static FishEntry Fish(string id, FishSize.Level size = FishSize.Level.Medium) => new(VeveduZoz.Instance.Fish.Get(id), new(size, .5f));

    FishCaughtData.FishCaughtEntry Keep(string id, FishSize.Level size = FishSize.Level.Medium)
    {
        // Has to be read before saving, because the save fills that slot and does not tell which
        // one it took.
        var slot = Save.Tidehaul.FirstSlotAvailable;
        Assert.True(Save.Tidehaul.SaveFishForLaterRedemptionInAnySlot(Fish(id, size), null));
        return Save.Tidehaul.GetFishInSlot(slot)!;
    }

    [Fact]
    public void AFishIsWorthMoreTheLongerItWaits()
    {
        var pike = Keep("pike");
        var worth = new List<string>();
        foreach (var hours in (int[])[0, 2, 4, 9])
        {
            Now = Noon.AddHours(hours);
            worth.Add(Save.Tidehaul.GetCurrentAward(pike, withBonus: hours == 9).ToString());
        }
        // A Medium fish waits four hours, so pct is 0, 0.5, 1 and 1, giving 10, 60 and 110. At
        // hour 9 the bonus doubles the growing part: 10 + 100 * 1 * 2 = 210. The claim below goes
        // without it, so 110 are added to the 100 at the start.
        Assert.Equal(["""{"bas":10,"prs":4}""", """{"bas":60,"prs":4}""", """{"bas":110,"prs":4}""", """{"bas":210,"prs":4}"""], worth);
        Assert.True(Save.Tidehaul.ClaimFish(pike, withBonus: false));
        Assert.False(Save.Tidehaul.ClaimFish(pike, withBonus: false));
        Assert.Equal((210, 4, 0), (Save.Currency.Basic.Balance, (int)Save.GameData.Player.Prestor, Save.Tidehaul.FirstSlotAvailable));
    }

    [Theory]
    [InlineData("pike", FishSize.Level.Medium, 240)]
    [InlineData("minnow", FishSize.Level.Medium, 120)]
    [InlineData("pike", FishSize.Level.Large, 30)]
    [InlineData("pike", FishSize.Level.Legendary, 1440)]
    public void SizeAndSpeciesSayHowLong(string id, FishSize.Level size, int minutes)
    {
        var fish = Keep(id, size);
        Assert.Equal(Noon.AddMinutes(minutes), TidehaulManager.GetRedemptionTime(fish));
        Assert.Equal(1 + 10 * (int)size + 4, TidehaulManager.GetRedeemEarlyCost(fish));
        TidehaulManager.FinishWaitingForFish(fish);
        Assert.Equal((1, Noon), (TidehaulManager.GetCurrentRedemptionPercent(fish), TidehaulManager.GetRedemptionTime(fish)));
    }

    [Fact]
    public void TheWorthOfASpeciesHasItsLimits() =>
        Assert.Equal(
            ["""{"bas":1,"prs":4}""", """{"bas":200}""", """{"bas":5000,"prem":1}"""],
            new[] { Fish("minnow"), Fish("minnow", FishSize.Level.Large), Fish("king", FishSize.Level.Large) }.Select(fish =>
                Save.Tidehaul.GetAwardAtPercent(fish, 0, withBonus: false).ToString()
            )
        );

    [Fact]
    public void AFullPurseOnlyCostsTheSilver()
    {
        var pike = Keep("pike");
        Save.Currency.Basic.AwardInGame(900, "fish");
        // The tuple is evaluated from left to right, so the fish is thrown back before the
        // balances are read. That pays the reputation and drops the silver, whereas claiming a
        // kept fish is refused and leaves it in its slot.
        Assert.Equal(
            (true, 1000, 4),
            (Save.Tidehaul.ClaimAwardForImmediateThrowback(Fish("pike")), Save.Currency.Basic.Balance, (int)Save.GameData.Player.Prestor)
        );
        Assert.False(Save.Tidehaul.ClaimFish(pike, withBonus: false));
        Assert.Same(pike, Save.Tidehaul.GetFishInSlot(0));
    }

    [Fact]
    public void SlotsAreBought()
    {
        UseCatalogue(
            """{"fish": [{"id": "pike", "gameResources": ""}], "inventory": [{"id": "tidehaul_slot1", "type": "generic"}, {"id": "tidehaul_slot5", "type": "generic"}]}"""
        );
        Save.Inventory.AwardInGame("tidehaul_slot5", 1);
        // One letter for each slot from -1 to 6: Locked ones give L, free ones A and filled ones
        // F. The ends show that slots outside 0 to 5 are locked. Slot 1 is in the inventory
        // catalogue but not owned, slot 5 is owned, and the others need no purchase.
        string Statuses() => string.Concat(Enumerable.Range(-1, 8).Select(slot => Save.Tidehaul.GetSlotStatus(slot).ToString()[0]));
        Assert.Equal("LALAAAAL", Statuses());
        for (var i = 0; i < 5; i++)
            Keep("pike");
        Assert.Equal(
            ("LFLFFFFL", -1, false),
            (Statuses(), Save.Tidehaul.FirstSlotAvailable, Save.Tidehaul.SaveFishForLaterRedemptionInAnySlot(Fish("pike"), null))
        );
        Assert.True(Save.Tidehaul.TossFish(Save.Tidehaul.GetFishInSlot(3)));
        Restart();
        Assert.Equal("LFLFAFFL", Statuses());
    }

    [Fact]
    public void AFishOfALostSpeciesCanBeLetGo()
    {
        // The fish is kept while its species still exists. With the species gone it counts as
        // ready and pays nothing, yet the claim succeeds and so frees the slot.
        var fish = Keep("pike");
        UseCatalogue("{}");
        Assert.Equal((1, 0), (TidehaulManager.GetCurrentRedemptionPercent(fish), Save.Tidehaul.GetMaximumAward(fish).Count));
        Assert.True(Save.Tidehaul.ClaimFish(fish, withBonus: false));
    }
}
