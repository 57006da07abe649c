using System.Globalization;
using Vantor.Config;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Fish that are kept on ice: the longer one waits in its slot, the more it is worth, up to the full award of its size.
/// Keeping, releasing, claiming and tossing a fish each save the game.
/// </summary>
public sealed class TidehaulManager(SaveGame saveGame)
{
    public enum SlotStatus
    {
        Full,
        Available,
        Locked,
    }

    public const string SlotFilledNotification = "TidehaulSlotFilled";
    public const string SlotKey = "slot";

    /// <summary>The id of the item that opens a slot. A slot without such an item is open to all.</summary>
    public const string SlotInventoryItemIDFormat = "tidehaul_slot{0}";

    const string Source = "RedeemFish";
    const int Most = 5000,
        MostPremium = 100;

    /// <summary>The minutes that a fish must wait, by its size.</summary>
    static readonly int[] DefaultRedemptionTimes = [240, 480, 720, 1440];

    public SaveGame SaveGame { get; } = saveGame;

    FishCaughtData.FishCaughtEntry?[] Slots => SaveGame.GameData.Fish.RecentCatches;

    public FishCaughtData.FishCaughtEntry? GetFishInSlot(int slot) => Slots.ElementAtOrDefault(slot);

    public static IInventoryItem? GetInventoryItemForSlot(int slot) =>
        VeveduZoz.Instance.Inventory.Get(string.Format(CultureInfo.InvariantCulture, SlotInventoryItemIDFormat, slot));

    public SlotStatus GetSlotStatus(int slot)
    {
        if (slot < 0 || slot >= Slots.Length)
            return SlotStatus.Locked;
        if (Slots[slot] != null)
            return SlotStatus.Full;
        return GetInventoryItemForSlot(slot) is { } item && !SaveGame.Inventory.OwnAny(item.ID) ? SlotStatus.Locked : SlotStatus.Available;
    }

    /// <summary>The first free slot; -1 when there is none.</summary>
    public int FirstSlotAvailable =>
        Array.FindIndex([.. Enumerable.Range(0, Slots.Length)], slot => GetSlotStatus(slot) == SlotStatus.Available);

    /// <summary>Puts a fish into a slot. False when that is taken or not open.</summary>
    public bool SaveFishForLaterRedemption(FishEntry fish, Game? game, int slot)
    {
        if (GetSlotStatus(slot) != SlotStatus.Available)
            return false;
        PutOnIce(new(fish, game, GameTime.Now), slot);
        SaveGame.SaveNow();
        NotificationCenter.DefaultCenter.PostNotification(SlotFilledNotification, this, new() { [SlotKey] = slot });
        return true;
    }

    public bool SaveFishForLaterRedemptionInAnySlot(FishEntry fish, Game? game) =>
        SaveFishForLaterRedemption(fish, game, FirstSlotAvailable);

    /// <summary>
    /// Puts the catch in hand on ice for a player who left without a choice. False when there is no room: it stays in hand until the
    /// player decides.
    /// </summary>
    public bool PutCatchOnIce()
    {
        if (SaveGame.GameData.Fish.InHand is not { } held)
            return true;
        if (FirstSlotAvailable is not (>= 0 and var slot))
            return false;
        PutOnIce(held, slot);
        return true;
    }

    void PutOnIce(FishCaughtData.FishCaughtEntry entry, int slot)
    {
        (Slots[slot], SaveGame.GameData.Fish.InHand) = (entry, null);
        HalvikLocalNotifications.ScheduleTidehaulNotification(entry);
    }

    /// <summary>Releases the catch in hand for its pay.</summary>
    public void ReleaseCatchInHand()
    {
        var fish = SaveGame.GameData.Fish;
        if (fish.InHand is not { } held)
            return;
        fish.InHand = null;
        GetAwardForImmediateThrowback(held.Fish.ToFishEntry())?.ApplyAwards(SaveGame, Source);
        SaveGame.SaveNow();
    }

    /// <summary>How long a fish must wait. One whose species the catalogue no longer has need not.</summary>
    public static TimeSpan TotalWaitTimeForFish(FishCaughtData.FishCaughtEntry entry)
    {
        if (entry.Fish.ToFishEntry().ReferenceFish == null)
            return TimeSpan.Zero;
        var size = entry.Fish.Level;
        var usual = DefaultRedemptionTimes[(int)size];
        var minutes = VeveduZoz.Instance.Root.GetChildDictionary("values", "Awards", "Tidehaul", size.ToString()).Get("Minutes", usual);
        return TimeSpan.FromSeconds(Math.Max(0, (minutes == 0 ? usual : minutes) * 60f * entry.Fish.RewardMultiplierTime));
    }

    /// <summary>When the wait ends. It is over for a fish that was caught in the future, by a clock that was wrong then or is now.</summary>
    public static DateTime GetRedemptionTime(FishCaughtData.FishCaughtEntry entry) =>
        TimeUtil.HasServerTime && entry.DateCaught.IsAheadOf(GameTime.Now) ? GameTime.Now : entry.DateCaught + TotalWaitTimeForFish(entry);

    /// <summary>How much of the wait is over, up to 1. Below 0 when the clock was set back.</summary>
    public static float GetCurrentRedemptionPercent(FishCaughtData.FishCaughtEntry entry) =>
        TotalWaitTimeForFish(entry) is { Ticks: > 0 } wait ? (float)Math.Min(1, 1 - (GetRedemptionTime(entry) - GameTime.Now) / wait) : 1;

    public AwardData GetCurrentAward(FishCaughtData.FishCaughtEntry entry, bool withBonus) =>
        GetAwardAtPercent(entry.Fish.ToFishEntry(), GetCurrentRedemptionPercent(entry), withBonus);

    public AwardData GetMaximumAward(FishCaughtData.FishCaughtEntry entry) =>
        GetAwardAtPercent(entry.Fish.ToFishEntry(), 1, withBonus: false);

    /// <summary>What a fish is worth after a share of its wait. The award depends on its size and its species.</summary>
    public AwardData GetAwardAtPercent(FishEntry fish, float percent, bool withBonus)
    {
        var award = new AwardData();
        // The species is looked up anew, since the catalogue may have been replaced since the fish was caught.
        if (VeveduZoz.Instance.Fish.Get(fish.ReferenceFish?.ID) is not { } species)
            return award;
        var context = new EvaluatorVariables { ["pct"] = percent, ["bonus"] = withBonus ? 1 : 0 };
        SaveGame.AddToContext(context);
        AwardData? stated = null;
        (AwardID.TidehaulMedium + (int)fish.Size.FishLevel).GetAwardData(context, ref stated);
        if (stated!.GetBasicCurrency() is { } silver)
            award.AddBasicCurrency(Worth(species.RewardMultiplierBasic, silver, 1, Most));
        if (stated!.GetPremiumCurrency() is { } pearls)
            award.AddPremiumCurrency(Worth(species.RewardMultiplierPremium, pearls, 0, MostPremium));
        if (stated!.GetPrestor() is { } reputation)
            award.AddPrestor(Worth(species.RewardMultiplierReputation, reputation, 1, Most));
        return award;

        int Worth(FishExpression multiplier, AwardEntry entry, int least, int most) =>
            (int)Math.Clamp(multiplier[fish] * entry.Amount, least, most);
    }

    /// <summary>
    /// The award for a fish that is released at once; null when there is nothing to pay. When the purse is full, only the
    /// silver is lost.
    /// </summary>
    public AwardData? GetAwardForImmediateThrowback(FishEntry fish)
    {
        var award = GetAwardAtPercent(fish, 0, withBonus: false);
        if (!award.IsValid(SaveGame))
            award.Remove(award.GetBasicCurrency());
        return award.IsValid(SaveGame) ? award : null;
    }

    public bool ClaimAwardForImmediateThrowback(FishEntry fish)
    {
        if (GetAwardForImmediateThrowback(fish)?.ApplyAwards(SaveGame, Source) != true)
            return false;
        SaveGame.SaveNow();
        return true;
    }

    /// <summary>
    /// Pays what the fish is worth now and empties its slot. False when the save game cannot take the award; then the fish
    /// stays.
    /// </summary>
    public bool ClaimFish(FishCaughtData.FishCaughtEntry? entry, bool withBonus) =>
        SlotOf(entry) >= 0 && GetCurrentAward(entry!, withBonus).ApplyAwards(SaveGame, Source) && TossFish(entry);

    /// <summary>Removes a fish from its slot without paying anything.</summary>
    public bool TossFish(FishCaughtData.FishCaughtEntry? entry)
    {
        if (SlotOf(entry) is not (>= 0 and var slot))
            return false;
        Slots[slot] = null;
        HalvikLocalNotifications.CancelTidehaulNotification(entry);
        SaveGame.SaveNow();
        return true;
    }

    /// <summary>The slot of a fish, found by its reference, since equal fish may lie in two slots.</summary>
    int SlotOf(FishCaughtData.FishCaughtEntry? entry) => entry == null ? -1 : Array.FindIndex(Slots, kept => ReferenceEquals(kept, entry));

    /// <summary>Ends the wait of a fish at once.</summary>
    public static void FinishWaitingForFish(FishCaughtData.FishCaughtEntry entry)
    {
        // While the time is not known, the date is one that every clock has passed.
        var longAgo = (KnownTime.Current?.Now ?? TimeManager.EarliestDate) - TotalWaitTimeForFish(entry);
        if (longAgo < entry.DateCaught)
            (entry.DateCaught, entry.GuessedAt) = (longAgo, null);
    }

    /// <summary>The price in pearls for ending the wait of a fish.</summary>
    public static int GetRedeemEarlyCost(FishCaughtData.FishCaughtEntry entry) =>
        VeveduZoz.Instance.GetIntValue(
            "Tidehaul.RedeemEarlyCost",
            new EvaluatorVariables { ["pct"] = GetCurrentRedemptionPercent(entry), ["Fish.Size"] = (int)entry.Fish.Level },
            1
        );
}
