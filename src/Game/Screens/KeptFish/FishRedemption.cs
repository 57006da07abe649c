using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// Turns the fish of a slot into its award, for a price in pearls when it is early. Price and award change hands in the same
/// moment, so no save ever holds one without the other.
/// </summary>
public sealed class FishRedemption(SaveGame saveGame, int slot, int price = 0, bool withBonus = false)
{
    public const string Source = "redeemFishEarly";

    readonly FishCaughtData.FishCaughtEntry? fish = saveGame.Tidehaul.GetFishInSlot(slot);

    public int Slot => slot;

    /// <summary>Tells the player when the save game cannot take what the fish pays.</summary>
    public static bool CheckAward(SaveGame saveGame, FishCaughtData.FishCaughtEntry fish)
    {
        var award = saveGame.Tidehaul.GetCurrentAward(fish, withBonus: false);
        if (award.IsValid(saveGame))
            return true;
        StandardDialog.ExplainWhyAwardCantBeClaimed(saveGame, award);
        return false;
    }

    /// <summary>
    /// Asks before a fish that is still growing in value is redeemed. That costs pearls; the fish may also be released for
    /// nothing. A player with too few pearls is shown how to get more, and asked again. The decision is `Yes` with the price,
    /// or why there is none.
    /// </summary>
    public static PrefabDialogMessage AskForPrice(
        SaveGame saveGame,
        FishCaughtData.FishCaughtEntry fish,
        Action<DialogResult, int> decided,
        Action askAgain
    )
    {
        var price = TidehaulManager.GetRedeemEarlyCost(fish);
        var question = new PrefabDialogMessage(
            ConfirmFishRedeemDialog.Template,
            made => made.Require<ConfirmFishRedeemDialog>().Initialize(saveGame, price, fish)
        );
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            question,
            answer =>
            {
                // The fish may have become ready while the question was open.
                if (TidehaulManager.GetCurrentRedemptionPercent(fish) >= 1)
                    price = 0;
                var shortage = price - saveGame.Currency.Premium.DisplayBalance;
                var isShort = answer.Result == DialogResult.Yes && shortage > 0;
                decided(isShort ? DialogResult.Dismissed : answer.Result, price);
                if (isShort)
                    new HalvikPurchaseResultInsufficientCurrency(CurrencyType.Premium, shortage, Source).HandlePurchaseResult(
                        saveGame,
                        null,
                        askAgain,
                        askAgain
                    );
            }
        );
        return question;
    }

    /// <summary>
    /// Redeems the fish. The coins start at the widget; `then` runs when they have landed and a new level is celebrated.
    /// False when nothing has changed: the fish is gone, a purse is full, or the pearls are spent.
    /// </summary>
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
