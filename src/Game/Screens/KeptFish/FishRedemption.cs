using Vantor.Engine.Interface;

/// Turns the fish of a slot into its award, for a price in pearls when it is early. Price and award change hands in the same
/// moment, so no save ever holds one without the other.
public sealed class FishRedemption(SaveGame saveGame, int slot, int price = 0, bool withBonus = false)
{
    public const string Source = "redeemFishEarly";

    readonly FishCaughtData.FishCaughtEntry? fish = saveGame.Tidehaul.GetFishInSlot(slot);

    public int Slot => slot;

    /// Tells the player when the save game cannot take what the fish pays.
    public static bool CheckAward(SaveGame saveGame, FishCaughtData.FishCaughtEntry fish)
    {
        var award = saveGame.Tidehaul.GetCurrentAward(fish, withBonus: false);
        if (award.IsValid(saveGame))
            return true;
        StandardDialog.ExplainWhyAwardCantBeClaimed(saveGame, award);
        return false;
    }

    /// The coins start at the widget; `then` runs when they have landed and a new level is celebrated.
    /// False when nothing has changed: the fish is gone, a purse is full, or the pearls are spent.
    public bool Finish(Widget? from, Action? then = null)
    {
        if (fish == null || !ReferenceEquals(fish, saveGame.Tidehaul.GetFishInSlot(slot)))
            return false;
        var (award, pearls) = (saveGame.Tidehaul.GetCurrentAward(fish, withBonus), saveGame.Currency.Premium);
        if (!award.IsValid(saveGame) || (price > 0 && !pearls.Spend(price, Source)))
            return false;
        if (CurrencyFlights.Pay(saveGame, award, from, () => saveGame.Tidehaul.ClaimFish(fish, withBonus), then))
            return true;
        pearls.AwardInGame(price, Source);
        return false;
    }
}
