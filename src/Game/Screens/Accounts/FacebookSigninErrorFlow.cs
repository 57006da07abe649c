/*
 * Asks what to do when a game's account is not the one signed in. StartFlow shows the dialog; Yes
 * hands over to FacebookSigninFlow, which calls StartFlow again if signing in does not succeed.
 * Any other answer leads to a second question in Confirm, whose wording and outcome depend on
 * `switchAccount`.
 */
using Vantor.Engine.Interface;
using Vantor.Ui;

namespace Halvik;

/// <summary>
/// The game belongs to an account that is not the signed-in one. The player signs back in, or else, with `switchAccount`,
/// gives the game up; without it they play on, and the cloud keeps nothing.
/// </summary>
public sealed class FacebookSigninErrorFlow(SaveGame saveGame, FacebookSigninFlowType flowType, bool switchAccount, MessageQueue? queue)
{
    public MessageQueue Queue { get; } = queue ?? MessageQueueManager.Instance.GameMessages;

    public void StartFlow() =>
        Queue.QueueMessage(
            new PrefabDialogMessage("SignBackInDialog", made => Describe(made.Require<SignInErrorDialog>())),
            answer =>
            {
                // The flow type is not used here, just passed on to the sign-in. The same queue
                // goes along, so the dialogs stay in one line.
                if (answer.Result == DialogResult.Yes)
                    new FacebookSigninFlow(saveGame, flowType, Queue).LogIn(showPreviousDialog: StartFlow);
                else if (switchAccount)
                    Confirm(
                        "Your unsaved progress will be lost.",
                        "Are you sure you want to switch accounts?",
                        FacebookSigninDialogManager.WayBack
                    );
                else
                    Confirm(
                        "Your data won't be backed up.",
                        "Are you sure you want to continue without saving?",
                        "This game stays on this computer."
                    );
            }
        );

    void Describe(SignInErrorDialog dialog)
    {
        dialog.ProfileName = saveGame.Identity.IdentityName is { Length: > 0 } name ? Text.AsWritten(name) : "Unknown Profile";
        dialog.LastSynced = CloudSync.LastSync;
        dialog.DontLoginOptionTitle = switchAccount ? "Switch Account" : "Continue without saving";
    }

    /// <summary>
    /// Two of the four outcomes act. Being sure with `switchAccount` signs out and resets the game;
    /// being unsure without it asks the first question again. In the other two the dialog just
    /// closes and the game goes on.
    /// </summary>
    void Confirm(string loss, string question, string comfort) =>
        FacebookSigninDialogManager.Confirm(
            Queue,
            loss,
            $"<size=70>{question}</size><br>{comfort}",
            isSure =>
            {
                if (isSure && switchAccount)
                    HalvikSaveManager.Instance!.Account.SignOutAndResetGame();
                else if (!isSure && !switchAccount)
                    StartFlow();
            }
        );
}
