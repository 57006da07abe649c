using Vantor.Ui;

namespace Halvik;

public sealed partial class ClaimDialog
{
    /// <summary>
    /// Opens the dialog for promo codes. A player who does not follow the game yet is asked to do so first, if there is a page
    /// to follow.
    /// </summary>
    public void RedeemCode()
    {
        if (!SocialPage.IsSet || SaveGame.Tutorials.HasSeenTutorial(Tutorial.RedeemCode))
            DisplayRedeemCodeDialog();
        else
            MessageQueueManager.Instance.GameMessages.QueueMessage(
                "Follow us to get codes as they become available!",
                "",
                FollowAnswered,
                "OK",
                "Later"
            );
    }

    void FollowAnswered(MessageQueue.MessageResult answer)
    {
        if (answer.Result == DialogResult.Yes)
        {
            DialogFinished = true;
            Dismiss();
            HalvikInbox.ShowSocial();
        }
        else if (answer.Result != DialogResult.Escape)
            DisplayRedeemCodeDialog();
    }

    /// <summary>Shows the dialog for promo codes; the chest stays open behind it.</summary>
    public void DisplayRedeemCodeDialog() =>
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(RedeemCodeDialog.Template, made => made.Require<RedeemCodeDialog>().Initialize(Owner))
        );
}
