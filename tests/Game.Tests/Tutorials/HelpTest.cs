using Halvik.Tests.Fishing;
using Vantor.Engine;

namespace Halvik.Tests.Tutorials;

/// <summary>A player who does what the guide asks.</summary>
public abstract class HelpTest : LakeTest
{
    protected const string FirstLure = HalvikInventoryItems.DefaultLureID;

    int players;

    protected HelpTest() => StartGame(seed: 1, device: Device);

    string Device => $"player{players}";

    protected TutorialManager Help => Game.Tutorials;
    protected TutorialGuide Guide => (TutorialGuide)Help.Guide!;

    /// <summary>A sequence would go on when the restart destroys its dialog; in a program that has ended it does not.</summary>
    protected void StartAgain()
    {
        Help.ResignCurrentGame();
        StartGame(seed: 1, device: Device);
    }

    protected void RestartAsNewPlayer()
    {
        players++;
        StartAgain();
    }

    protected void KnowAllBut(int level, params Tutorial[] tutorials)
    {
        Help.SkipToLevel(level);
        foreach (var tutorial in tutorials)
            Help.SetHasSeenTutorial(tutorial, false);
    }

    /// <summary>Makes a player who comes from the lessons: level 0, and the prize of the second lesson waits.</summary>
    protected void ComeFromLessons()
    {
        foreach (
            var lesson in (Tutorial[])[Tutorial.Fishing, Tutorial.FishingPartTwo, Tutorial.ChallengeCompleted, Tutorial.ReturningUser1_4]
        )
            Help.SetHasSeenTutorial(lesson, true);
        Game.GameData.UnclaimedAwards.Add(new(Challenge.Find(ChallengeDatabase.TutorialChallengeID)!, Noon));
    }

    protected void UseUp(string item) => Game.Inventory.Subtract(item, Game.Inventory[item]);

    protected void GoTo(SceneRequest request)
    {
        SceneLoadHelper.LoadWithBusyIndicator(request, Game);
        Play("wait 1");
    }

    protected static bool IsOnScreen(string text) => Script.Finders.Exists(find => find(text) != null);

    /// <summary>
    /// Presses what the hand points at, or else the first of the answers that is offered. False when nothing asks for a press.
    /// </summary>
    protected static bool Follow(params string[] answers)
    {
        // A level-up screen shows every new lure before it lets go.
        for (var patience = 0; patience < 75; patience++)
        {
            Play("wait .8");
            if (
                Scenes.FindAll<TapMarker>().FirstOrDefault(static marker => marker is { IsRunning: true, HasHand: true })?.Target is
                { } target
            )
                Play(FormattableString.Invariant($"down {target.Box.CenterInWindow.X} {target.Box.CenterInWindow.Y}"), "up");
            else if (answers.Prepend(ZAZDialog.DismissLabel).FirstOrDefault(IsOnScreen) is { } answer)
                Play($"press \"{answer}\"");
            else
                continue;
            return true;
        }
        return false;
    }
}
