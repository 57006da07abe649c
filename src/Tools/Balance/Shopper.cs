using Vantor.Config;
using Vantor.Config.File;
using Vantor.Saving;

namespace Halvik.Tools;

/// <summary>Spends the sample angler's silver and pearls like somebody who likes new things but also wants to fish tomorrow.</summary>
sealed class Shopper(SaveGame save, float reserve)
{
    /// <summary>The shares of the purse that a license, a lure and a spool may cost.</summary>
    const float LicenseShare = .5f,
        TackleShare = .15f;
    const int LuresAtHand = 3,
        SpoolLeft = 4,
        PearlsKept = 2;

    static VeveduZoz Catalogue => VeveduZoz.Instance;

    readonly StoreItemBundle[][] ladders =
    [
        .. Catalogue
            .Store.GetItems("rod")
            .Concat(Catalogue.Store.GetItems("reel"))
            .Cast<StoreItemBundle>()
            .GroupBy(item => (item.Tags[0], item.Tags[1]))
            .Select(ladder => ladder.ToArray()),
    ];

    /// <summary>The silver that was spent, by what it was spent on.</summary>
    public SortedDictionary<string, int> Spent { get; } = [];

    /// <summary>How many rods and reels were bought.</summary>
    public int Upgrades { get; private set; }

    public int GearSold => ladders.Sum(ladder => ladder.Length);
    public int GearOwned => ladders.Sum(ladder => ladder.Count(Owns));

    bool Owns(StoreItemBundle item) => save.Inventory.OwnAny(item.PrimaryInventoryItem!);

    int Silver => save.Currency.Basic.Balance;

    bool Buy(IStoreItem? item, string what)
    {
        var (silver, bought) = (Silver, false);
        item?.Purchase(save, what).HandlePurchaseResult(save, () => bought = true, null, null);
        Spent[what] = Spent.GetValueOrDefault(what) + Math.Max(0, silver - Silver);
        return bought;
    }

    /// <summary>Chooses where to fish: the newest place first, then the one before, then any; null when no license can be paid.</summary>
    public LakeLocation? ChooseLocation(int outing)
    {
        var open = Catalogue
            .LakeLocations.Where(location =>
                location.Lake is { Inaccessible: false } && save.Lakes.GetLocationStatus(location) != LakeData.LocationStatus.Locked
            )
            .OrderByDescending(location => location.UnlockLevel)
            .ToArray();
        var wishes = outing < 2 ? open.Skip(outing) : open.Skip(Vantor.Engine.GlobalRandom.Range(0, open.Length));
        return wishes.Concat(open).FirstOrDefault(location => HasLicense(location.Lake!));
    }

    bool HasLicense(Lake lake) =>
        save.Lakes.HasLicenseForLake(lake)
        || (
            lake.License!.GetStoreItem() is StoreItemBundle license
            && license.UnitPrice <= Silver * LicenseShare
            && Buy(license, "licenses")
        );

    /// <summary>Chooses and buys the lure that tempts most of the fish there, and a line that the place allows.</summary>
    public (Lure, FishingLine?) Prepare(LakeLocation location)
    {
        if (location.Lake!.IsSaltwater && !save.GameData.HasReceivedFreeSaltwaterGear)
            TakeSaltwaterGear();
        var lure =
            Catalogue
                .Inventory.GetItems<Lure>()
                .Where(lure => save.Inventory.OwnAny(lure.ID) || IsCheap(lure))
                .MaxBy(lure => Temptation(lure, location))
            ?? Catalogue.Inventory.GetDefaultLure();
        while (save.Inventory[lure.ID] < LuresAtHand && IsCheap(lure) && Buy(lure.GetStoreItem(save), "lures")) { }
        var line = Catalogue
            .Inventory.GetItems<FishingLine>()
            .LastOrDefault(line => Fits(line, location.Lake) && (save.Inventory.OwnAny(line.ID) || IsCheap(line)));
        if (line != null && save.Inventory[line.ID] < SpoolLeft)
            Buy(line.GetStoreItem(save), "lines");
        return (lure, line);
    }

    void TakeSaltwaterGear()
    {
        save.GameData.HasReceivedFreeSaltwaterGear = true;
        foreach (
            var (id, count) in ((string, int)[])
                [
                    (HalvikInventoryItems.DefaultSaltwaterRodID, 1),
                    (HalvikInventoryItems.DefaultSaltwaterReelID, 1),
                    (HalvikInventoryItems.DefaultSaltwaterLineID, 10),
                ]
        )
            save.Inventory.AwardInGame(id, count);
    }

    bool IsCheap(IInventoryItem item) =>
        item.GetStoreItem(save) is StoreItemBundle { VirtualCurrency: CurrencyType.Basic } seller
        && seller.UnitPrice <= Silver * TackleShare;

    static bool Fits(FishingLine line, Lake lake) =>
        line.GetStoreItemAtIndex(0)?.Tags.ElementAtOrDefault(1) == "saltwater" == lake.IsSaltwater;

    public static float Temptation(Lure lure, LakeLocation location) =>
        location
            .GetPopulation()
            .Sum(population => population.Weight * Math.Min(1.5f, lure.AttractionForFish(Catalogue.Fish.Get(population.FishID)!)));

    /// <summary>The lure for a place among those that silver buys at a level.</summary>
    public static Lure BestLure(LakeLocation location, int level) =>
        Catalogue
            .Inventory.GetItems<Lure>()
            .Where(lure => ShopRules.IsSoldAt(Catalogue, lure, level))
            .MaxBy(lure => Temptation(lure, location))!;

    static bool ComesWithItsRod(StoreItemBundle item) =>
        item.HasTag("reel")
        && Catalogue
            .Store.GetItems("rod")
            .Cast<StoreItemBundle>()
            .Any(rod => rod.Contents.GetInventory(item.PrimaryInventoryItem!) != null);

    int PearlsToSpend => save.Currency.Premium.Balance - PearlsKept;

    /// <summary>The next rod or reel of every kind that is on sale, the dearest first.</summary>
    IEnumerable<StoreItemBundle> NextGear() =>
        ladders
            .Select(ladder => Array.Find(ladder, item => !Owns(item)))
            .OfType<StoreItemBundle>()
            .Where(item => !ComesWithItsRod(item) && item.IsAvailable(save))
            .OrderByDescending(item => item.UnitPrice);

    bool BuyGear(StoreItemBundle item)
    {
        var bought = Buy(item, "rods and reels");
        Upgrades += bought ? 1 : 0;
        return bought;
    }

    /// <summary>Buys the dearest rod or reel that leaves something in the purse. Pearls go into slots and new places.</summary>
    public void Upgrade()
    {
        if (NextGear().FirstOrDefault(item => item.UnitPrice <= Silver * (1 - reserve)) is { } step)
            BuyGear(step);
        foreach (var item in Catalogue.Store.GetItems("slot").Concat(Catalogue.Store.GetItems("unlock")).Cast<StoreItemBundle>())
            if (item.GetUnlocked(save) && !(item.Tags[0] == "slot" && Owns(item)) && item.UnitPrice <= PearlsToSpend)
            {
                Buy(item, "pearls");
                break;
            }
    }

    /// <summary>Buys one rod or reel after the other, the cheapest first, as long as pearls pay for the silver that is missing.</summary>
    public void UpgradeForPearls()
    {
        while (NextGear().LastOrDefault() is { } item && (item.UnitPrice <= Silver ? BuyGear(item) : BuySilver(item.UnitPrice - Silver)))
        { }
    }

    /// <summary>Buys the pack that the shop suggests.</summary>
    bool BuySilver(int missing) =>
        CurrencyPacks.Choose(save, CurrencyType.Basic, missing) is { } pack && pack.UnitPrice <= PearlsToSpend && Buy(pack, "silver");
}
