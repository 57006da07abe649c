using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// Every rewarded video of the game: `new AppIncentivizedVideoLoader("freeGift", GiveGift, saveGame).LoadVideo()`.
/// With a save game, the two simpler forms let the player pay with pearls when there is no video.
/// </summary>
public sealed class AppIncentivizedVideoLoader : IncentivizedVideoLoader
{
    public const int PremiumCost = 5;

    /// <summary>The name that analytics has for every such payment, wherever it is made.</summary>
    const string PaymentSource = "monsterMulligan";

    /// <summary>Seconds before the wait dialog appears when a video is ready, so that it does not flash.</summary>
    const float DelayWhenReady = .5f;

    readonly SaveGame? saveGame;

    public AppIncentivizedVideoLoader(string adPointName, Action<IncentivizedAdResult> callback, SaveGame? saveGame = null)
        : base(adPointName, result => Deliver(callback, result, isEarned: result == IncentivizedAdResult.Completed)) =>
        this.saveGame = saveGame;

    public AppIncentivizedVideoLoader(string adPointName, Action<bool> resultCallback, SaveGame? saveGame = null)
        : base(adPointName, (bool isEarned) => Deliver(resultCallback, isEarned, isEarned)) => this.saveGame = saveGame;

    public AppIncentivizedVideoLoader(string adPointName, Action successCallback, SaveGame? saveGame = null)
        : this(
            adPointName,
            (bool isEarned) =>
            {
                if (isEarned)
                    successCallback();
            },
            saveGame
        ) { }

    /// <summary>Calls back with the result. What was watched or paid for is saved at once.</summary>
    static void Deliver<T>(Action<T> callback, T result, bool isEarned)
    {
        callback(result);
        if (isEarned)
            HalvikSaveManager.Instance?.CurrentSaveGame.SaveNow();
    }

    protected override IQueueableMessage GetWaitMessage()
    {
        var delay = AdMobVideoLoader.Instance is { Ready: true } ? DelayWhenReady : 0;
        return new WaitDialog.WaitMessage(made =>
        {
            var dialog = made.Require<WaitDialog>();
            (dialog.TitleText, dialog.Message) = ("Loading Video", "Please wait...");
            (dialog.CancelButtonVisible, dialog.DisplayDelay) = (true, delay);
        });
    }

    protected override void DefaultCallbackHandler(IncentivizedAdResult result)
    {
        if (result == IncentivizedAdResult.ContentUnavailable && saveGame != null)
            MessageQueueManager.Instance.SystemMessages.QueueMessage(
                new PrefabDialogMessage(AdFillFailedDialog.Template),
                FillFailedAnswered
            );
        else
            base.DefaultCallbackHandler(result);
    }

    void FillFailedAnswered(MessageQueue.MessageResult answer)
    {
        if (answer.Result == DialogResult.Cancel)
            AttemptGoldPayment(saveGame!);
        else
            RetryOrGiveUp(answer);
    }

    void AttemptGoldPayment(SaveGame payer)
    {
        var paid = payer.Currency.Premium.Spend(PremiumCost, PaymentSource);
        if (!paid)
            MessageQueueManager.Instance.GameMessages.QueueAlert("Sorry! Insufficient funds.", "Alert");
        ResultCallback?.Invoke(paid);
    }
}
