/*
 * Signs the player out after saving to the cloud. StartFlow asks first, then SaveThenSignOut
 * starts the save and Synchronized receives its result: success signs out and resets the game,
 * failure offers to try later or to log out anyway. `waitMessage` is also the sign that the flow
 * is still wanted, so a player who cancels the wait dialog stays signed in even if the save
 * succeeds afterwards.
 */
using Vantor.Config;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Ui;
using Vantor.Util;
using SaveResult = Vantor.Saving.AbstractSaveManager.SaveResult;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>Switching accounts: the game goes to the cloud, and only then leaves this device.</summary>
public sealed class FacebookSignoutFlow(MessageQueue? queue)
{
    public const string Template = "SwitchAccountDialog";

    /// <summary>The wait dialog; null once the player has stopped waiting.</summary>
    IDisposable? waitMessage;

    public MessageQueue Queue { get; } = queue ?? MessageQueueManager.Instance.GameMessages;

    static HalvikSaveManager Manager => HalvikSaveManager.Instance!;

    public static SceneObject BuildDialog()
    {
        var dialog = new Dialog();
        // The dialog can be built without a save manager or a name; the line about the account is
        // then left out.
        var name = HalvikSaveManager.Instance?.CurrentSaveGame.Identity.IdentityName;
        return dialog.OnCard(
            Template,
            "Somebody else's turn?",
            (string.IsNullOrEmpty(name) ? "" : $"You are signed in as {Text.AsWritten(name)}.<br>")
                + "Your game is saved first, and comes back when you sign in again.",
            picture: new Picture(Icons.CloudSave, 130) { Colour = Palette.Blue },
            buttons:
            [
                new Button("Switch Account", Face.Orange, pressed: dialog.Yes),
                new Button("Keep playing", Face.Blue, pressed: dialog.No),
            ]
        );
    }

    public void StartFlow() =>
        Queue.QueueMessage(
            new PrefabDialogMessage(Template),
            answer =>
            {
                if (answer.Result != DialogResult.Yes)
                    return;
                // Without syncing, the game could not reach the cloud before the reset, so the
                // flow stops here.
                if (Manager.Backing.SupportsSyncing)
                    SaveThenSignOut();
                else
                    RefuseWithoutCloud();
            }
        );

    /// <summary>
    /// Has no answer handler, so both buttons merely close the message.
    /// </summary>
    public void RefuseWithoutCloud() =>
        Queue.QueueMessage(
            new DialogMessage(
                "Unknown error initializing game saving system."
                    + StaticConfigurationFile.AskSupport("Please contact {0}.")
                    + " You stay signed in; restart the game to try again.",
                "Error",
                "OK",
                cancel: "Cancel"
            )
        );

    void SaveThenSignOut()
    {
        // Set before the save starts, because Synchronized ignores a result that finds no wait
        // message.
        waitMessage = WaitDialog.During("Saving game...", "Switch Accounts", cancelled: () => waitMessage = null, queue: Queue);
        var result = Manager.SaveData(synchronize: true, force: false, wait: false, Synchronized);
        // Success leaves the outcome to the callback. Any other result is reported from here:
        // NotRequired means there was nothing to save and counts as success, the rest count as
        // errors.
        if (result != SaveResult.Success)
            Synchronized(result == SaveResult.NotRequired ? SyncResult.Success : SyncResult.Error);
    }

    void Synchronized(SyncResult result)
    {
        // Null means that the player cancelled or that a result has been handled already, so a
        // second report cannot sign out twice.
        if (waitMessage is not { } wait)
            return;
        waitMessage = null;
        if (result is SyncResult.Failed or SyncResult.Error)
            TellOfFailure();
        wait.Dispose();
        // A conflict is neither a failure above nor a success here: the wait dialog closes and the
        // player stays signed in.
        if (result == SyncResult.Success)
            Manager.Account.SignOutAndResetGame();
    }

    /// <summary>
    /// A wrong clock gets a plain alert. For other failures the player may log out all the same,
    /// after the further question in ConfirmLogout.
    /// </summary>
    void TellOfFailure()
    {
        if (TimeUtil.IsSystemClockDefinitelySetIncorrectly)
            Queue.QueueAlert(
                "The clock on your device is set incorrectly. Please set the clock correctly before signing out.",
                "Clock not set"
            );
        else
            Queue.QueueMessage(
                "An error occurred while saving and your game was not saved. You can try again later.",
                "Game not saved",
                ConfirmLogout,
                "Logout",
                "Cancel"
            );
    }

    /// <summary>
    /// The save has failed by now, so the reset costs the progress since the last good one. That is
    /// why Yes leads to a second question and not straight to the sign-out.
    /// </summary>
    void ConfirmLogout(MessageQueue.MessageResult answer)
    {
        if (answer.Result == DialogResult.Yes)
            FacebookSigninDialogManager.Confirm(
                Queue,
                "Your unsaved progress will be lost.",
                $"Are you sure you want to continue sign out? {FacebookSigninDialogManager.WayBack}",
                static isSure =>
                {
                    if (isSure)
                        Manager.Account.SignOutAndResetGame();
                }
            );
    }
}
