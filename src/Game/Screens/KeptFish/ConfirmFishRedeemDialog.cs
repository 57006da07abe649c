using System.Globalization;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

/// Names price and award before a fish is redeemed early. Yes pays, No releases the fish for nothing.
public sealed class ConfirmFishRedeemDialog : Dialog
{
    public const string Template = "ConfirmFishRedeemDialog";
    const string MessageFormat = "This fish is still growing in value.\nPay {0} to collect {1} now,\nor release it for nothing.";

    readonly Picture picture = new() { Size = new(420, 170) };

    public void Initialize(SaveGame saveGame, int price, FishCaughtData.FishCaughtEntry entry)
    {
        var priceText = CurrencyType.Premium.ToString(price, shortStr: false);
        var award = saveGame.Tidehaul.GetCurrentAward(entry, withBonus: false).GetDisplayString(includeNothing: true);
        Message = string.Format(CultureInfo.CurrentCulture, MessageFormat, priceText, award);
        Buttons[0].Label = priceText;
        entry.Fish.ToFishEntry().ReferenceFish?.LoadIcon(picture.Await());
    }

    public static SceneObject Build()
    {
        var dialog = new ConfirmFishRedeemDialog();
        return dialog.OnCard(
            Template,
            "Redeem early?",
            width: 1180,
            picture: new Row { dialog.picture },
            buttons:
            [
                new Button("Pay", Face.Orange, pressed: dialog.Yes) { Name = "Pay" },
                new Button("Release", Face.Red, pressed: dialog.No) { Name = "Release for nothing" },
                new Button("Cancel", Face.Blue, pressed: dialog.Cancel),
            ]
        );
    }
}

/// Asks that question for a screen, and takes it back when the screen goes.
public sealed class EarlyRedemptionQuestion : Component
{
    PrefabDialogMessage? question;

    /// `answered` hears Yes with a price that the player can pay, and No when the fish is gone. Who is short of pearls is
    /// offered more, and then `again` runs.
    public void Ask(SaveGame saveGame, FishCaughtData.FishCaughtEntry fish, Action again, Action<DialogResult, int> answered)
    {
        if (question != null)
            return;
        var price = TidehaulManager.GetRedeemEarlyCost(fish);
        question = new(ConfirmFishRedeemDialog.Template, made => made.Require<ConfirmFishRedeemDialog>().Initialize(saveGame, price, fish));
        MessageQueueManager.Instance.GameMessages.QueueMessage(question, Decide);

        void Decide(MessageQueue.MessageResult answer)
        {
            question = null;
            if (!IsRunning)
                return;
            var shortage = price - saveGame.Currency.Premium.DisplayBalance;
            if (answer.Result == DialogResult.Yes && shortage > 0)
            {
                new HalvikPurchaseResultInsufficientCurrency(CurrencyType.Premium, shortage, FishRedemption.Source).HandlePurchaseResult(
                    saveGame,
                    null,
                    AskAgain,
                    AskAgain
                );
                return;
            }
            if (answer.Result == DialogResult.No)
                saveGame.Tidehaul.TossFish(fish);
            answered(answer.Result, price);
        }

        void AskAgain()
        {
            if (IsRunning)
                again();
        }
    }

    protected override void OnDisable()
    {
        if (question != null)
            MessageQueueManager.Instance.GameMessages.Remove(question, DialogResult.Dismissed);
    }
}
