/*
 * Runs the first choices of a player and the sign-in itself. StartFlow picks the first step from
 * the flow type. LogIn opens the wait dialog and calls the provider, whose answer goes through
 * Answered to Link and ends in Linked, which closes the dialog, reports trouble and moves on to
 * the next screen. The save game given at the start may be replaced by one from the cloud
 * meanwhile, so later steps compare it with the manager's current game.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Ui;
using Vantor.Util;
using SyncResult = Vantor.Saving.AbstractSaveManager.SyncResult;

namespace Halvik;

/// <summary>The first choices of a new player, and signing in.</summary>
public sealed class FacebookSigninFlow(SaveGame saveGame, FacebookSigninFlowType flowType, MessageQueue? queue)
{
    /// <summary>
    /// Length of the invisible message that Linked queues before the first scene.
    /// </summary>
    const float SecondsBeforeFirstScene = .5f;

    /// <summary>
    /// Set by LogIn. It stays open after a successful login, until Linked has the result of the
    /// synchronization.
    /// </summary>
    IDisposable? waitMessage;

    public MessageQueue Queue { get; } = queue ?? MessageQueueManager.Instance.GameMessages;

    static HalvikSaveManager Manager => HalvikSaveManager.Instance!;
    static IdentityProviderFacebook Provider => IdentityProviderFacebook.Instance;
    static MessageQueue SystemMessages => MessageQueueManager.Instance.SystemMessages;
    PlayerData Player => saveGame.GameData.Player;
    /// <summary>
    /// A game without an ID belongs to nobody and may be linked to whichever account signs in.
    /// </summary>
    bool IsAnotherPlayersGame =>
        !string.IsNullOrEmpty(saveGame.Identity.ID) && FacebookSigninDialogManager.SignedIntoWrongAccount(saveGame);

    public void StartFlow()
    {
        switch (flowType)
        {
            case FacebookSigninFlowType.BeforeTutorial:
                AnalyticsEvents.TutorialStarted(AnalyticsEvents.Tutorial.Intro);
                AskTutorialOrLogin();
                break;
            case FacebookSigninFlowType.Abbreviated:
                LogIn(showPreviousDialog: null);
                break;
            // OnStart, NoCancelConfirmation and Full begin with name and looks, not with the
            // login.
            default:
                DisplayCharacterAppearanceEditor();
                break;
        }
    }

    public bool ShouldRestartFlow() => flowType != FacebookSigninFlowType.Abbreviated;

    public void DisplayCharacterAppearanceEditor()
    {
        // Must come before the dialog is shown, so that the name and character from the account
        // are already in the player data.
        if (Provider.Authenticated)
            FillInPlayer();
        CharacterAppearanceDialog.Show(saveGame, redisplayPlayerCard: false, initial: true);
        Player.UserFunnelFinished = true;
    }

    void AskTutorialOrLogin() =>
        Queue.QueueMessage(
            new PrefabDialogMessage("TutorialOrLogin"),
            answer =>
            {
                // A dismissal is neither Yes nor No, and starts nothing.
                if (answer.Result == DialogResult.Yes)
                    GotoFirstScene();
                else if (answer.Result == DialogResult.No)
                    LogIn(AskTutorialOrLogin);
            }
        );

    void GotoFirstScene()
    {
        // Otherwise a game from the cloud has replaced this one, and goes on by itself.
        if (Manager.CurrentSaveGame == saveGame)
            saveGame.Prefs.GotoFirstScene();
    }

    /// <summary>Signs in. `showPreviousDialog` is called when that does not succeed.</summary>
    public void LogIn(Action? showPreviousDialog)
    {
        // Checked before anything is saved or shown, so the way back is the same as after a failed
        // login.
        if (TimeUtil.IsSystemClockDefinitelySetIncorrectly)
        {
            SystemMessages.QueueAlert(
                "The date/time is set incorrectly. You must fix this in the system settings in order to sign in.",
                "Alert",
                _ => showPreviousDialog?.Invoke()
            );
            return;
        }
        // Before the tutorial, signing in does not save the game first.
        if (flowType != FacebookSigninFlowType.BeforeTutorial)
            Manager.CurrentSaveGame.SaveNow();
        // Has to be set before the provider is called, since Answered disposes of it on an error.
        waitMessage = WaitDialog.During("Signing in...", queue: Queue);
        // Signs out of the wrong account first.
        if (Provider.Authenticated)
            Provider.Logout((_, _) => Provider.Login(Answered));
        else
            Provider.Login(Answered);

        void Answered(IdentityProvider _, IdentityProviderError? error)
        {
            if (error == null)
            {
                Link();
                return;
            }
            waitMessage.Dispose();
            // A player who cancelled knows why, and goes back without an alert.
            if (error == IdentityProviderError.UserCanceled)
                showPreviousDialog?.Invoke();
            else
                Queue.QueueAlert(error.Value.GetErrorMessage(), "Error", _ => showPreviousDialog?.Invoke());
        }
    }

    void Link()
    {
        // Such a game must not be linked to this account. Linked gets Error so that the wait
        // dialog still closes, and it leaves out its alert for this case.
        if (IsAnotherPlayersGame)
        {
            Linked(SyncResult.Error);
            return;
        }
        // The first menu asks a new player for name and looks, as long as there is no name.
        if (flowType != FacebookSigninFlowType.BeforeTutorial)
            FillInPlayer();
        // The save manager may have noticed the login first. Linking again would then never call back.
        if (Manager.Backing.ProviderCount > 0)
            Manager.Cloud.Synchronize(syncAgainEvenIfAlreadySyncing: true, resultListener: Linked);
        else
            Manager.Account.LinkAccount(Provider, Linked);
    }

    void FillInPlayer()
    {
        const int Longest = CharacterAppearanceDialog.NameLengthLimit;
        var full = Provider.HumanReadableIdentity ?? "";
        // A full name over the limit gives way to the short one, if there is one; otherwise it is
        // cut to the limit below. A provider without a name gives an empty text, which leaves the
        // player's name empty.
        var name = full.Length > Longest && Provider.ShortHumanReadableIdentity is { Length: > 0 } first ? first : full;
        // Fills in an empty name, but does not overwrite one the player already has. The same goes
        // for the character below.
        if (Player.PlayerName == "" && SwearFilter.CheckIfAllowed(name))
            Player.PlayerName = name[..Math.Min(name.Length, Longest)];
        Overlay.ActiveOverlay.OrNull()?.HUD.UpdateDisplayedName();
        if (Player.Character == PlayerData.PlayerCharacterType.Undefined)
            Player.Character = PlayerData.PlayerCharacterType.HumanMale;
    }

    void Linked(SyncResult result)
    {
        waitMessage?.Dispose();
        // Must run before the appearance editor is opened below, which sets UserFunnelFinished. In
        // the other order, an OnStart player who signs in for the first time would be counted here
        // at once.
        if (Player.UserFunnelFinished && flowType is FacebookSigninFlowType.BeforeTutorial or FacebookSigninFlowType.OnStart)
            AnalyticsEvents.UserFunnelExited();
        // If the cloud has replaced the game, the editor would change a game that is no longer
        // played.
        if (flowType == FacebookSigninFlowType.OnStart && Manager.CurrentSaveGame == saveGame)
            DisplayCharacterAppearanceEditor();
        Log.D("Link Account Result: {0}", result);
        // When the game belongs to another player, the save manager has told that already.
        if (result is SyncResult.Failed or SyncResult.Error && !IsAnotherPlayersGame)
            SystemMessages.QueueAlert(
                "Sign in was successful, but there was an error communicating with the cloud. Try synchronizing again by restarting the application.",
                "Error"
            );
        // A conflict is shown on a screen of its own.
        if (flowType == FacebookSigninFlowType.BeforeTutorial && result != SyncResult.Conflict)
            Queue.QueueMessage(new InvisibleActionMessage(SecondsBeforeFirstScene), _ => GotoFirstScene());
    }
}
