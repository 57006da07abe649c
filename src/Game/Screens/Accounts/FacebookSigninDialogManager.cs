using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using State = Vantor.Saving.IdentityProvider.State;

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

    const string HandedOverKey = "AccountHandedOver";

    /// <summary>
    /// Whether somebody has signed out and the next player has not said yet if they are new. This is stored, so that it
    /// outlasts the program.
    /// </summary>
    public static bool IsHandedOver
    {
        get => Preferences.GetInt(HandedOverKey) != 0;
        set
        {
            Preferences.SetInt(HandedOverKey, value ? 1 : 0);
            Preferences.Save();
        }
    }

    /// <summary>Whether to ask who plays now, as after a sign-out while nobody has signed in or begun to play.</summary>
    public static bool MustAskWhoIsNext(SaveGame saveGame) =>
        IsHandedOver && !saveGame.HasNontrivialData() && !IdentityProviderFacebook.Instance.Authenticated;

    public static void DisplayFacebookDialog(SaveGame saveGame, FacebookSigninFlowType type, MessageQueue? queue)
    {
        if (type is FacebookSigninFlowType.BeforeTutorial or FacebookSigninFlowType.OnStart)
            new FacebookSigninFlow(saveGame, type, queue).StartFlow();
        else
            DisplayForState(IdentityProviderFacebook.Instance.AuthenticationState, saveGame, type, queue);
    }

    public static void DisplayForState(State state, SaveGame saveGame, FacebookSigninFlowType type, MessageQueue? queue)
    {
        queue ??= MessageQueueManager.Instance.GameMessages;
        switch (state)
        {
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

    public static bool SignedIntoWrongAccount(SaveGame saveGame) => saveGame.Identity.ID != IdentityProviderFacebook.Instance.Identity;

    /// <summary>
    /// Signs out and begins a new game. To be called only after a sync that succeeded, or after the player has confirmed the
    /// loss.
    /// </summary>
    internal static void SignOutAndResetGame()
    {
        var manager = HalvikSaveManager.Instance!;
        var before = manager.CurrentSaveGame;
        // Set beforehand, so that a player who finds an empty game after a crash is offered to sign in.
        IsHandedOver = true;
        manager.Account.SignOutAndResetGame();
        IsHandedOver = manager.CurrentSaveGame != before;
    }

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
