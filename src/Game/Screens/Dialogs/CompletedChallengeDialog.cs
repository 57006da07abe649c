using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

/// How a challenge has ended. The award of a completed one can be claimed here, or waits.
public sealed class CompletedChallengeDialog : Dialog
{
    public const string Template = "CompletedChallengeDialog";

    readonly AwardRow awards = new(52);
    readonly Picture picture = new(Icons.Trophy, 150);

    /// The award is null for a challenge that has failed, and while the player has not been told of awards that wait.
    public void Initialize(string title, string challenge, AwardData? award)
    {
        (TitleText, Message) = (title, challenge);
        awards.Show(award);
        awards.Shown = Buttons[0].Shown = award != null;
        Buttons[1].Label = award != null ? "Later" : "OK";
        // Nobody puts off what they could not come back to.
        Buttons[1].Shown = award == null || PersistentStatusController.ShowClaimDialog != null;
        picture.Colour = award != null ? Palette.Gold : Palette.InkNote.WithAlpha(.5f);
    }

    /// `closed` runs when the player has seen all that came of it, such as a new level.
    public static void Show(SaveGame saveGame, ChallengeData ended, Action closed)
    {
        var isComplete = ended.IsCompletedSuccessfully(saveGame);
        var waiting =
            !isComplete || !saveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog)
                ? null
                : saveGame.GameData.UnclaimedAwards.FindLast(award =>
                    award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge && award.ID == ended.ChallengeID
                );
        var offered = waiting == null ? null : saveGame.UnclaimedAwards.GetAward(waiting);
        var isFirstChallenge = !saveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog);
        Widget? card = null;
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(
                Template,
                made =>
                {
                    var dialog = made.Require<CompletedChallengeDialog>();
                    dialog.Initialize(isComplete ? "Challenge Complete!" : "Challenge Failed", ended.Challenge?.Name ?? "", offered);
                    card = dialog.awards;
                }
            ),
            answer =>
            {
                if (isFirstChallenge)
                    AnalyticsEvents.TutorialCompleted(AnalyticsEvents.Tutorial.Challenge);
                if (answer.Result == DialogResult.Yes && waiting != null)
                    Claim(saveGame, waiting, offered!, card, closed);
                else
                    closed();
            }
        );
    }

    static void Claim(SaveGame saveGame, UnclaimedAwardData waiting, AwardData award, Widget? from, Action closed)
    {
        if (!CurrencyFlights.Pay(saveGame, award, from, () => saveGame.UnclaimedAwards.Claim(waiting) != null, then: closed))
        {
            StandardDialog.ExplainWhyAwardCantBeClaimed(saveGame, award);
            closed();
            return;
        }
        AwardSoundManager.PlaySoundForClaimingAward(award);
    }

    public static SceneObject Build()
    {
        var dialog = new CompletedChallengeDialog();
        return dialog.OnCard(
            Template,
            "Challenge Complete!",
            picture: dialog.picture,
            content: [dialog.awards],
            buttons: [new Button("Claim", Face.Orange, Icons.Gift, dialog.Yes), new Button("OK", Face.Blue, pressed: dialog.No)]
        );
    }
}
