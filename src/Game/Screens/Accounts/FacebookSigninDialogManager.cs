/*
 * Decides which account flow a player sees. DisplayFacebookDialog sends the two early flow types
 * straight to FacebookSigninFlow and leaves the others to DisplayForState, which compares the
 * provider's state with the identity stored in the save. From there the sign-in, error or sign-out
 * flow takes over, or an alert says that the provider is busy. The error and sign-out flows come
 * back here for Confirm, their shared yes-or-no question.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using State = Vantor.Saving.IdentityProvider.State;

namespace Halvik;

public enum FacebookSigninFlowType
{
    BeforeTutorial,
    OnStart,
    Abbreviated,
    NoCancelConfirmation,
    Full,
}

/// <summary>Chooses the dialogs that fit the state of the player's account.</summary>
public static class FacebookSigninDialogManager
{
    /// <summary>Where a game is found that another account took the place of.</summary>
    public const string WayBack = "This game goes to your old games, in the settings.";

    /// <summary>
    /// Whether to ask if the player is new or has a game in the cloud: while nobody plays here yet, as after a sign-out and on a player's
    /// second computer.
    /// </summary>
    public static bool MustAskWhoIsNext(SaveGame saveGame) =>
        SaveDoors.Cloud is { HasPlayers: true }
        && !saveGame.Tutorials.HasSeenTutorial(Tutorial.Fishing)
        && !IdentityProviderFacebook.Instance.Authenticated;

    public static void DisplayFacebookDialog(SaveGame saveGame, FacebookSigninFlowType type, MessageQueue? queue)
    {
        // These two types skip the state check, so their flow starts even when the provider is
        // already signed in.
        if (type is FacebookSigninFlowType.BeforeTutorial or FacebookSigninFlowType.OnStart)
            new FacebookSigninFlow(saveGame, type, queue).StartFlow();
        else
            DisplayForState(IdentityProviderFacebook.Instance.AuthenticationState, saveGame, type, queue);
    }

    public static void DisplayForState(State state, SaveGame saveGame, FacebookSigninFlowType type, MessageQueue? queue)
    {
        // The flows choose this same default for a null queue, but the alerts below use the queue
        // directly.
        queue ??= MessageQueueManager.Instance.GameMessages;
        switch (state)
        {
            // Order matters in this switch: the guarded cases must stand before the plain case of
            // the same state. A game without an ID belongs to no account yet, so it gets the
            // normal sign-in and not the error flow.
            case State.NotAuthenticated when string.IsNullOrEmpty(saveGame.Identity.ID):
                new FacebookSigninFlow(saveGame, type, queue).StartFlow();
                break;
            case State.NotAuthenticated:
                Log.D("Not signed in, but game data is linked to Facebook");
                new FacebookSigninErrorFlow(saveGame, type, switchAccount: true, queue).StartFlow();
                break;
            case State.Authenticated when SignedIntoWrongAccount(saveGame):
                Log.D("Signed into the wrong account.");
                new FacebookSigninErrorFlow(saveGame, type, switchAccount: true, queue).StartFlow();
                break;
            case State.Authenticated:
                new FacebookSignoutFlow(queue).StartFlow();
                break;
            case State.PreviouslyAuthenticated:
                queue.QueueAlert("Unexpected error. Try again later.", "Error");
                break;
            case State.RestoringSession:
                queue.QueueAlert("Still trying to restore your last session. Try again later.", "Restoring session");
                break;
            case State.SigningIn:
                queue.QueueAlert("Still signing in. Try again later", "Signing in");
                break;
            case State.SigningOut:
                queue.QueueAlert("Still signing out. Try again later", "Signing out");
                break;
        }
    }

    /// <summary>
    /// Compares the IDs and nothing more. A game without an ID therefore also counts as wrong while
    /// somebody is signed in; FacebookSigninFlow rules that case out first, in
    /// IsAnotherPlayersGame.
    /// </summary>
    public static bool SignedIntoWrongAccount(SaveGame saveGame) => saveGame.Identity.ID != IdentityProviderFacebook.Instance.Identity;

    /// <summary>
    /// Any answer but Yes, a dismissal included, reaches the callback as false.
    /// </summary>
    internal static void Confirm(MessageQueue queue, string criticalMessage, string message, Action<bool> answered) =>
        queue.QueueMessage(
            new PrefabDialogMessage(
                "ConfirmDialog",
                made =>
                {
                    var dialog = made.Require<ConfirmDialog>();
                    (dialog.CriticalMessage, dialog.Message) = (criticalMessage, message);
                }
            ),
            answer => answered(answer.Result == DialogResult.Yes)
        );
}
