/*
 * Runs a dialog with two pages: the input for a code, and the reason when one is refused. Yes
 * serves both, sending the code from the first and returning to the input from the second. The
 * result arrives in Answered, and isWaiting blocks further presses until then.
 */
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Takes a promo code. It closes when the code is good; otherwise it says why not and comes back to the input.</summary>
public sealed class RedeemCodeDialog : Dialog
{
    public const string Template = "RedeemCodeDialog";
    const string InputTitle = "Redeem Code";
    const int LongestCode = 32;

    readonly Note hint = new("Codes turn up in the news, and at the lakes, for those who read closely.", 30);
    bool isWaiting;

    public TextField Code { get; } =
        new("Your code", LongestCode)
        {
            Name = "Code",
            FontSize = 54,
            Size = new(DialogCard.Width - 96, 100),
        };
    public bool ShowingErrorMessage { get; private set; }

    /// <summary>The controller whose save game redeems the code.</summary>
    public SceneController? Owner { get; set; }

    public void Initialize(SceneController? owner) => Owner = owner;

    public static SceneObject Build()
    {
        var dialog = new RedeemCodeDialog();
        dialog.Code.Ended = dialog.TypingEnded;
        return dialog.OnCard(
            Template,
            InputTitle,
            closed: dialog.Cancel,
            content: [dialog.Code, dialog.hint],
            buttons: [new Button("OK", Face.Orange, pressed: dialog.Yes)]
        );
    }

    protected override void OnStart()
    {
        base.OnStart();
        Code.Focus();
    }

    void TypingEnded(string text)
    {
        // The end of typing does not send the code by itself; Enter must have gone down as well.
        if (Keys.WentDown(Key.Enter))
            Yes();
    }

    public override void Yes()
    {
        if (isWaiting || Dismissed)
            return;
        if (ShowingErrorMessage)
        {
            ShowPage(null);
            Code.Focus();
            return;
        }
        // Set before the call, so that an answer given at once can clear it again in Answered.
        // Without an owner, the current save game takes the code.
        isWaiting = true;
        (Owner.OrNull()?.SaveGame ?? HalvikSaveManager.Instance!.CurrentSaveGame).PromoCodes.HandleCode(Code.Value, Answered);
    }

    void Answered(PromoCodeResult result)
    {
        // The player may have closed the dialog while the code was being checked; a late answer
        // then changes nothing here.
        if (Dismissed)
            return;
        if (result == PromoCodeResult.Success)
        {
            NotificationCenter.DefaultCenter.PostNotification(ClaimDialog.UnclaimedTransactionAddedNotification, this);
            // Calls the base method because the override would return at once: isWaiting is still
            // true.
            base.Yes();
            return;
        }
        ShowPage(result);
        isWaiting = false;
    }

    /// <summary>Shows the input, or why the code was refused.</summary>
    void ShowPage(PromoCodeResult? refusal)
    {
        // A null refusal means the input page: field and hint appear, the title is InputTitle and
        // the message is empty.
        ShowingErrorMessage = refusal != null;
        Code.Shown = hint.Shown = refusal == null;
        (TitleText, Message) = (refusal?.GetErrorTitle() ?? InputTitle, refusal?.GetErrorMessage() ?? "");
    }
}
