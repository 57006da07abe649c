using Vantor.Config;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>
/// Somebody of average skill who fishes for an hour a day, in a real save game and at the real prices. The fights themselves
/// are left out: so many fish are landed, so many get away with the lure.
/// </summary>
sealed class SampleAngler
{
    const int OutingsPerHour = 5;

    /// <summary>What a cast takes in the first hour, from aiming to the fish's card, with the time between outings.</summary>
    const float SecondsPerCast = 42;
    const float Accuracy = .55f;

    /// <summary>The share of casts that reach a hotspot: at first, and what owning all rods and reels adds.</summary>
    const float HotspotShare = .3f,
        HotspotShareOfGear = .2f;

    /// <summary>The share of hooked fish that get away with the lure: of medium ones, and what each size above adds.</summary>
    const float LossShare = .03f,
        LossShareBySize = .07f;

    /// <summary>The appeal of a lure below which a fish turns away.</summary>
    const float LeastAppeal = .5f;

    /// <summary>The share of the purse that a visit to the shop leaves.</summary>
    const float Reserve = .25f;

    static VeveduZoz Catalogue => VeveduZoz.Instance;

    /// <summary>Whether the angler takes the store's free pearls every day, and buys silver for pearls.</summary>
    public bool UsesStore { get; init; }

    public SaveGame Save { get; } = SaveGame.CreateNew();
    public Shopper Shopper { get; }
    public int Hours { get; private set; }

    /// <summary>Outings that had to be skipped because no license could be paid.</summary>
    public int StrandedOutings { get; private set; }

    /// <summary>Hours that ended with a full jar.</summary>
    public int HoursOfFullJar { get; private set; }
    public int Landed { get; private set; }
    public int Legends { get; private set; }

    public int Outings => Hours * OutingsPerHour;
    public int Level => Save.GameData.Player.Level;

    readonly DateTime firstDay;

    public SampleAngler(DateTime firstDay)
    {
        this.firstDay = firstDay;
        Shopper = new(Save, Reserve);
        SetTime(0);
        foreach (
            var item in StaticConfigurationFile
                .StaticConfig.GetChildDictionary("Inventory")
                .GetList("DefaultItems")!
                .Cast<ObjectDictionary>()
        )
            Save.Inventory.ResetToValue(item.Get("id", "")!, item.Get("count", 1));
        Save.BecomeCurrentGame();
        Save.Tutorials.SkipTutorials();
        Save.PlayAwards.CheckAwards();
    }

    void SetTime(int days) => TimeManager.Instance.SetServerTime(firstDay.AddDays(days), "balance");

    public void PlayAnHour()
    {
        SetTime(Hours);
        Save.Schedule.BecomeCurrentGame();
        Save.PlayAwards.CheckAwards();
        TakeGifts();
        foreach (var fish in KeptFish())
            Save.Tidehaul.ClaimFish(fish, withBonus: false);
        for (var outing = 0; outing < OutingsPerHour; outing++)
        {
            if (Shopper.ChooseLocation(outing) is { } location)
                GoFishing(location);
            else
                StrandedOutings++;
            if (UsesStore)
                Shopper.UpgradeForPearls();
            Shopper.Upgrade();
        }
        Hours++;
        HoursOfFullJar += Save.Currency.Basic.MaxedOut ? 1 : 0;
    }

    /// <summary>Takes the day's prize, the gift of the day and what the store gives.</summary>
    void TakeGifts()
    {
        var prizes = new PickOnePrizes(Save);
        var size = PickOnePrizes.SizeOf(GlobalRandom.Range(0, DailySpinData.NumberOfOptions));
        prizes.GetAward(GlobalRandom.Value, size).ApplyAwards(Save, "card");
        var context = prizes.Context;
        Save.Currency.Basic.AwardInGame(
            (Catalogue.GetIntValue("FreeGift.Basic.Min", context, 10) + Catalogue.GetIntValue("FreeGift.Basic.Max", context, 20)) / 2,
            "gift"
        );
        if (UsesStore)
            foreach (var pack in Catalogue.Store.GetItems(CurrencyPacks.PremiumTag).Cast<StoreItemBundle>())
                pack.Contents.ApplyAwards(Save, "store");
    }

    void GoFishing(LakeLocation location)
    {
        var (lure, line) = Shopper.Prepare(location);
        var outing = new SoloGame(Save, location.Lake!, location, GameTime.Now);
        (outing.Player.SelectedLure, outing.Player.FinalLure, outing.Player.SelectedLine) = (lure, lure, line);
        while (outing.TimeElapsed < 3600 / OutingsPerHour)
        {
            outing.TimeElapsed += SecondsPerCast;
            outing.EndFishing(CastOnce(outing, lure));
        }
        outing.EndOuting();
        Save.Lakes.FinishedFishing(outing);
        foreach (var award in Save.GameData.UnclaimedAwards.ToArray())
            Save.UnclaimedAwards.Claim(award);
    }

    GameFishingEndReason CastOnce(SoloGame outing, Lure lure)
    {
        var cast =
            GlobalRandom.Value < HotspotShare + HotspotShareOfGear * Shopper.GearOwned / Shopper.GearSold
                ? new CastResult(default, 1, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.Normal, 0)
                : new CastResult(default, Accuracy, CastDistance.Short, CastDirection.OnLine, HotspotType.None, 0);
        outing.StartFishing(cast);
        if (Bite(new FishPopulator(outing).CreatePopulation(cast), lure) is not { } bite)
            return GameFishingEndReason.ReeledIn;
        if (GlobalRandom.Value < LossShare + LossShareBySize * (int)bite.Fish.Size.FishLevel)
        {
            outing.UpdateInventoryForEscapedFish();
            return GameFishingEndReason.LineSnapped;
        }
        Land(bite, outing);
        return GameFishingEndReason.FishCaught;
    }

    /// <summary>The fish that bites: the better it likes the lure, the likelier. Null when the lure tempts none.</summary>
    static FishSpawnProperties? Bite(List<FishSpawnProperties> around, Lure lure)
    {
        var appeals = around
            .Select(fish => lure.AttractionForFish(fish.Fish.ReferenceFish!) is var appeal and >= LeastAppeal ? appeal : 0)
            .ToArray();
        var draw = GlobalRandom.Value * appeals.Sum();
        return around.ElementAtOrDefault(Array.FindIndex(appeals, appeal => appeal > 0 && (draw -= appeal) <= 0));
    }

    /// <summary>Lands a fish. The best are kept in the live well until tomorrow, all others are let go at once.</summary>
    void Land(FishSpawnProperties bite, SoloGame outing)
    {
        var fish = bite.Fish;
        Landed++;
        Legends += fish.IsLegendary ? 1 : 0;
        outing.CaughtFish(fish);
        outing.UpdateRecord(fish, null);
        outing.UpdateInventoryForLureFound(bite.AwardedLure);
        if (
            Save.Tidehaul.FirstSlotAvailable < 0
            && KeptFish().MinBy(Worth) is { } least
            && Worth(least) < Save.Tidehaul.GetAwardAtPercent(fish, 1, withBonus: false).GetBasicCurrency()?.Amount
        )
            Save.Tidehaul.ClaimFish(least, withBonus: false);
        if (!Save.Tidehaul.SaveFishForLaterRedemptionInAnySlot(fish, outing))
            Save.Tidehaul.ClaimAwardForImmediateThrowback(fish);
    }

    FishCaughtData.FishCaughtEntry[] KeptFish() => [.. Save.GameData.Fish.RecentCatches.OfType<FishCaughtData.FishCaughtEntry>()];

    long Worth(FishCaughtData.FishCaughtEntry kept) => (long)(Save.Tidehaul.GetMaximumAward(kept).GetBasicCurrency()?.Amount ?? 0);
}
