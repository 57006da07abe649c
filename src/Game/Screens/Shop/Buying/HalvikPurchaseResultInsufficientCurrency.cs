/*
 * Handles a purchase or fee that the player can't pay for. HandlePurchaseResult first checks that
 * the purse has room for the missing amount, then queues a dialog whose answer reaches its local
 * Decide. From there the player goes to the shop's packs, or for pearls to a video, whose end
 * AfterVideo turns into a reward and an offerwall question. The caller's actions travel along this
 * chain, so each path has to end in at most one of them.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The result when the player has too little currency. It offers the shop's packs and, for pearls, a video and the offerwall.
/// Also for fees that are no store item. With both a failure and a cancel action one of them runs when the player has decided
/// (failure also after they were sent to the shop); otherwise the failure action runs at once.
/// </summary>
public sealed class HalvikPurchaseResultInsufficientCurrency(CurrencyType type, int shortage, string source) : IPurchaseResult
{
    const string VideoAdPointName = "insufficientFundsDialog";
    const string AwardSource = "InsufficientCurrency";

    public CurrencyType Type => type;
    public int Shortage => shortage;
    public string Source => source;

    public void HandlePurchaseResult(
        ISaveGameBase saveGame,
        Action? onSuccess,
        Action? onFailure,
        Action? onCancel,
        Func<bool>? returnToPointOfPurchase = null
    )
    {
        var messages = MessageQueueManager.Instance.GameMessages;
        // Buying currency can't help when the gap is larger than the room left: with room for 50
        // and 80 missing, the player gets only this alert. The failure action runs at once here,
        // even if a cancel action was given.
        if (saveGame.Currency.GetCurrency(type).BalanceDistanceToMax < shortage)
        {
            var name = type.GetConfiguration().DisplayName;
            messages.QueueAlert($"Need more {name}. Level up your Reputation to increase your {name} limits.", "Insufficient Capacity");
            onFailure?.Invoke();
            return;
        }
        var isDelayed = onFailure != null && onCancel != null;
        var failLater = isDelayed ? onFailure : null;
        messages.QueueMessage(
            new PrefabDialogMessage(type == CurrencyType.Premium ? "NotEnoughPremiumDialog" : "NotEnoughBasicDialog"),
            Decide
        );
        // Without both actions failure is reported here, and failLater is null so that Decide
        // can't report it a second time.
        if (!isDelayed)
            onFailure?.Invoke();

        void Decide(MessageQueue.MessageResult answer)
        {
            // "No" stands for the video in the pearl dialog only; for silver it falls through to
            // the cancel branch.
            if (answer.Result == DialogResult.No && type == CurrencyType.Premium)
            {
                new AppIncentivizedVideoLoader(
                    VideoAdPointName,
                    (IncentivizedAdResult result) => AfterVideo(saveGame, result, failLater, onCancel)
                ).LoadVideo();
            }
            else if (answer.Result == DialogResult.Yes)
            {
                Overlay.ActiveOverlay.OrNull()?.HUD.PromptAddCurrency(source, type, shortage);
                if (returnToPointOfPurchase != null)
                    EngineLog.Write(LogLevel.Warning, "Using returnToPointOfPurchase is not currently supported");
                failLater?.Invoke();
            }
            else
            {
                onCancel?.Invoke();
            }
        }
    }

    void AfterVideo(ISaveGameBase saveGame, IncentivizedAdResult result, Action? onComplete, Action? onCancel)
    {
        // The null check applies to both results. Without a cancel action, a video that was broken
        // off still leads to the offerwall question.
        if (result is IncentivizedAdResult.Canceled or IncentivizedAdResult.NotCompleted && onCancel != null)
        {
            onCancel();
            return;
        }
        if (result == IncentivizedAdResult.Completed)
            VideoPearls.Give(saveGame, AwardSource);
        AdManager.Instance.EnsureIncentivizedInterstitialLoading(ShopController.OfferwallAdPointName);
        var (apology, title) =
            result == IncentivizedAdResult.ContentUnavailable
                ? ($"A video couldn't be loaded at this time. {IncentivizedVideoLoader.PauseText}".TrimEnd() + " ", "Unavailable")
                : ("", null);
        var question = $"{apology}Would you like to see other offers for more {CurrencyType.Premium.GetConfiguration().DisplayName}?";
        MessageQueueManager.Instance.SystemMessages.QueueMessage(question, title, Decide, "Yes", "No");

        void Decide(MessageQueue.MessageResult answer)
        {
            if (answer.Result == DialogResult.Yes)
                Overlay.ActiveOverlay.OrNull()?.DisplayOfferwall(source);
            // Declining the offers counts as giving up only if no video was completed. After a
            // completed video, "No" runs onComplete; after an unavailable one it runs onCancel, or
            // onComplete if there is none.
            var gaveUp = answer.Result != DialogResult.Yes && result != IncentivizedAdResult.Completed;
            (gaveUp ? onCancel ?? onComplete : onComplete)?.Invoke();
        }
    }
}
