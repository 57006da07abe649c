using Vantor.Saving;
using Vantor.Ui;

namespace Halvik;

/// <summary>The ways off the water: to a map, to a tournament, or on from a lesson. No landed fish is lost on them.</summary>
public sealed class LakeExit(LakeController lake)
{
    static MessageQueue GameMessages => MessageQueueManager.Instance.GameMessages;

    Game Game => lake.Game;
    SaveGame SaveGame => lake.SaveGame;

    public bool CanLeaveToMap => Game.CanLeave && Game.Lake.ID != LakeDatabase.TutorialLakeID;

    /// <summary>Asks before it returns to the map. A lesson ends without a question.</summary>
    public void Leave()
    {
        if (CanLeaveToMap)
            Confirm("Return to the Map?", () => FinishFishing(timeRanOut: false));
        else
            FinishFishing(timeRanOut: false);
    }

    static void Confirm(string question, Action goOn) =>
        GameMessages.QueueMessage(
            question,
            "Confirm",
            answer =>
            {
                if (answer.Result == DialogResult.Yes)
                    goOn();
            },
            "Yes",
            "No"
        );

    /// <summary>Saves or ends the outing before something beside it, such as the news, leads the player away.</summary>
    public void AskToLeave(Action leave)
    {
        if (Game is TournamentGame entry)
            TournamentReturn.AskToLeave(entry, () => PutAshore(endGame: false));
        else if (CanLeaveToMap)
            Confirm("Do you want to end this outing?", () => PutAshore(endGame: true));
        else
            leave();

        void PutAshore(bool endGame)
        {
            ComeAshore(endGame);
            leave();
        }
    }

    public void FinishFishing(bool timeRanOut)
    {
        if (timeRanOut)
            lake.Input.SwitchToPhase<TournamentProgressPhase>(static progress => progress.TimeRanOut());
        else if (CanLeaveToMap)
            ReturnToMap(endGame: !Game.GoesOnAshore);
        else
            EndTutorial();
    }

    /// <summary>
    /// Keeps a landed fish when the player leaves without a choice, also by closing the window. One from a lesson is not kept, as the
    /// player has to begin that anew.
    /// </summary>
    public void DecideCatch()
    {
        if (!Game.CanLeave)
            return;
        if (lake.Input.CurrentPhase is NetPhase { Enabled: true } net)
            net.ShowCatch();
        lake.Input.Get<FishCaughtPhase>()!.Book();
        lake.FishCaught.Decide();
    }

    void ComeAshore(bool endGame)
    {
        DecideCatch();
        Game.ComeAshore();
        if (endGame)
            EndGame();
        SaveGame.Lakes.FinishedFishing(Game);
        SaveGame.SaveNow();
        ZAZDialog.Silence();
    }

    public void ReturnToMap(bool endGame)
    {
        ComeAshore(endGame);
        var entry = Game as TournamentGame;
        if (entry != null ? !endGame : SaveGame.Lakes.HasLicenseForLake(Game.Lake))
            Goto(LakeMapController.Request(Game, Game.Location));
        else
            Goto(GlobeMapController.Request(Game.Lake, entry?.Tournament));
        if (endGame && entry == null)
            AppAdManager.ShowExitFishing(SaveGame);
    }

    void Goto(SceneRequest request) => SceneLoadHelper.LoadWithBusyIndicator(request, SaveGame);

    public void EndTutorial()
    {
        EndGame();
        SaveGame.SaveNow();
        if (SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo))
            Goto(MainMenuController.Request());
        else
            SaveGame.Prefs.GotoSecondTutorial();
    }

    /// <summary>Ends the lessons for players who know how to fish, or don't want to be told.</summary>
    public void SkipTutorial()
    {
        // Messages of the lesson that still wait are removed.
        for (var i = GameMessages.NumberOfMessages() - 1; i >= 0; i--)
            if (GameMessages.GetMessageAt(i) is { } waiting)
                GameMessages.Remove(waiting.Message, DialogResult.Destroyed);
        ZAZDialog.Silence();
        SaveGame.Tutorials.SkipTutorials();
        EndTutorial();
        GameMessages.QueueAlert("You can re-play the tutorial at any time from the settings menu.", "Reminder");
    }

    void EndGame()
    {
        Game.EndOuting();
        SaveGame.Tutorials.EndGame(Game);
        AnalyticsEvents.EndGame(Game);
    }
}
