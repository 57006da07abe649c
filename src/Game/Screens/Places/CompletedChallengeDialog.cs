using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>Tells how a challenge has ended. The award of a completed one waits in the chest, to which it leads.</summary>
public sealed class CompletedChallengeDialog : Dialog
{
    public const string Template = "CompletedChallengeDialog";

    readonly AwardRow awards = new(52);
    readonly Picture picture = new(Icons.Trophy, 150);

    /// <summary>
    /// Fills in the dialog. The award is null for a challenge that has failed, and while the player does not know the chest
    /// yet.
    /// </summary>
    public void Initialize(string title, string challenge, AwardData? award, bool isComplete = true)
    {
        (TitleText, Message) = (title, challenge);
        awards.Show(award);
        awards.Shown = Buttons[0].Shown = award != null;
        Buttons[1].Label = award != null ? "Later" : "OK";
        picture.Colour = isComplete ? Palette.Gold : Palette.InkNote.WithAlpha(.5f);
    }

    public static void Show(SceneController owner, ChallengeData ended)
    {
        var saveGame = owner.SaveGame;
        var isComplete = ended.IsCompletedSuccessfully(saveGame);
        var waiting =
            !isComplete || !saveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog)
                ? null
                : saveGame.GameData.UnclaimedAwards.FindLast(award =>
                    award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Challenge && award.ID == ended.ChallengeID
                );
        var offered = waiting == null ? null : saveGame.UnclaimedAwards.GetAward(waiting);
        var isFirstChallenge = !saveGame.Tutorials.HasSeenTutorial(Tutorial.ClaimDialog);
        var title = isComplete ? "Challenge Complete!" : "Challenge Failed";
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            new PrefabDialogMessage(
                Template,
                made => made.Require<CompletedChallengeDialog>().Initialize(title, ended.Challenge?.Name ?? "", offered, isComplete)
            ),
            answer =>
            {
                // The guide would say the same, so that lesson is finished here.
                saveGame.Tutorials.FinishTutorial(Tutorial.ChallengeCompleted, TutorialName.ChallengeCompleted);
                if (isFirstChallenge)
                    AnalyticsEvents.TutorialCompleted(AnalyticsEvents.Tutorial.Challenge);
                if (answer.Result == DialogResult.Yes && owner.Exists())
                    ClaimDialog.ShowRewards(owner);
            }
        );
    }

    public static SceneObject Build()
    {
        var dialog = new CompletedChallengeDialog();
        return dialog.OnCard(
            Template,
            "Challenge Complete!",
            picture: dialog.picture,
            content: [dialog.awards],
            buttons: [new Button("Rewards", Face.Orange, Icons.Gift, dialog.Yes), new Button("OK", Face.Blue, pressed: dialog.No)]
        );
    }
}
