/*
 * Checks that switching accounts, signing out and signing back in never cost a player progress
 * without consent. The flows put dialogs and waiting messages into the game's message queue. The
 * tests answer whatever stands at its front through Answer and step the world until the next one
 * arrives. Ana's reputation tells the states apart: 500 was synchronized, 900 is newer, and 0 is a
 * fresh game after signing out.
 */
using Halvik.Desktop;
using Vantor.Saving;
using Vantor.Ui;
using static Vantor.Ui.DialogResult;

namespace Halvik.Tests.Saving;

public sealed class AccountFlowTests : DeviceTest
{
    static MessageQueue Messages => MessageQueueManager.Instance.GameMessages;
    static IQueueableMessage? Front => Messages.GetMessageAt(0)?.Message;
    /// <summary>
    /// Uses a dialog's title first, then the message's id, and an empty string when the queue is
    /// empty, so that it can be compared without a null check.
    /// </summary>
    static string FrontName => (Front as DialogMessage)?.Title ?? Front?.ID ?? "";

    void PlayAsAna(string device = "phone")
    {
        Start(device, "Ana");
        Play("Ana", reputation: 500);
        Assert.Equal(AbstractSaveManager.SyncResult.Success, SaveAndSync());
        // This progress is not synchronized yet, so a switch has something to lose.
        Play("Ana", reputation: 900);
    }

    void PressAccount() => FacebookSigninDialogManager.DisplayFacebookDialog(Game, FacebookSigninFlowType.Abbreviated, null);

    static void Answer(string dialog, DialogResult result)
    {
        // The dialog may appear some steps later. Only the start of its name is compared, and
        // removing the message with a result stands for pressing a button.
        Until(() => FrontName.StartsWith(dialog, StringComparison.Ordinal));
        Messages.Remove(Front!, result);
    }

    void AskToSwitch()
    {
        PressAccount();
        Answer("SwitchAccountDialog", Yes);
    }

    void AssertAnaPlaysOn() => Assert.Equal((900, true), (Reputation, Manager.IdentityProvider!.Authenticated));

    [Fact]
    public void ASuccessAfterTheWaitWasCancelledDoesNotSignOut()
    {
        PlayAsAna();
        AskToSwitch();
        // Takes away the message that waits for the synchronization. The success that follows must
        // then find nothing left that would sign Ana out.
        Messages.Remove(Front!, Cancel);
        Assert.Equal(AbstractSaveManager.SyncResult.Success, SaveAndSync());
        AssertAnaPlaysOn();
    }

    [Theory, InlineData(No), InlineData(Yes)]
    public void WithoutTheCloudOnlyAConfirmedLossSignsOut(DialogResult confirmation)
    {
        PlayAsAna();
        ((FolderCloud)SaveDoors.Cloud!).Refuses = true;
        AskToSwitch();
        Answer("Game not saved", Yes);
        // Agreeing to the first dialog is not enough: Ana must still be signed in until the second
        // one is confirmed.
        AssertAnaPlaysOn();
        Answer("ConfirmDialog", confirmation);
        // Only Yes gives up the 900 and leaves a fresh game with 0.
        Assert.Equal(confirmation == Yes ? 0 : 900, Reputation);
    }

    [Fact]
    public void AConflictKeepsThePlayerSignedInAndASaveThatIsRefusedEndsTheWait()
    {
        // Builds the conflict: the tablet puts Ben's game into the cloud under Ana's account,
        // while the phone plays on without an account. Signing in on the phone then sets the two
        // games against each other.
        Start("tablet", "Ana");
        Play("Ben", reputation: 100);
        SaveAndSync();
        Start("phone");
        Play("Ana", reputation: 900);
        // Start kills the program, so the game has to be stored on the phone before it.
        Manager.SaveData(synchronize: false);
        Start("phone", "Ana");
        Until(() => Conflicts.Count > 0);
        AskToSwitch();
        Answer("Game not saved", No);
        // Refusing to leave unsaved must also remove the waiting message, or the player would be
        // stuck behind it.
        Assert.Null(Front);
        AssertAnaPlaysOn();
    }

    [Fact]
    public void SigningBackInEndsItsWaitAndSyncs()
    {
        PlayAsAna();
        Manager.IdentityProvider!.LogOutDueToError();
        // The sign-in flow is tried only after the cloud has been detached, as it would otherwise
        // still find Ana connected.
        Until(() => Manager.Backing.ProviderCount == 0);
        PressAccount();
        Answer("SignBackInDialog", Yes);
        // A message holds the front while signing in is under way, and must go away by itself once
        // everything is synchronized.
        Assert.NotNull(Front);
        Until(() => Front == null && !Manager.Backing.HasUnsynchronizedData);
        AssertAnaPlaysOn();
    }

    [Fact]
    public void WhoIsNewAndSignsInChoosesNameAndLooksAtTheFirstMenu()
    {
        Start("phone", "Ben");
        PrepareScreens();
        FacebookSigninDialogManager.DisplayFacebookDialog(Game, FacebookSigninFlowType.BeforeTutorial, null);
        Answer("TutorialOrLogin", No);
        Until(static () => Front is InvisibleActionMessage);
        // The menu asks whoever has no name.
        Assert.Equal("", Game.GameData.Player.PlayerName);
        // The name is taken from the account only at this second call, as the check before it
        // shows an empty name after signing in.
        FacebookSigninDialogManager.DisplayFacebookDialog(Game, FacebookSigninFlowType.OnStart, null);
        Assert.Equal("Ben", Game.GameData.Player.PlayerName);
    }

    [Fact]
    public void TheGameIsWholeWhenTheProgramEndsRightAfterASwitch()
    {
        PlayAsAna();
        AskToSwitch();
        // The fresh game marks the moment of the switch. The program is restarted right there, and
        // Ana's 900 must come back.
        Until(() => Reputation == 0);
        Start("phone", "Ana");
        SaveAndSync();
        AssertAnaPlaysOn();
    }
}
