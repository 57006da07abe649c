/*
 * Ends a cast or a whole outing and picks where the player goes next. A cast ends in
 * ResetToFirstPhase, which closes it in Game and then opens the loadout or goes straight back to
 * casting, depending on ValidateEquipment. An outing that is left for the map goes through
 * ComeAshore, which settles the catch before it saves. A lesson goes through EndTutorial instead,
 * and a tournament whose time has run out is handed to its progress phase.
 */
using Vantor.Config;
using Vantor.Saving;
using Vantor.Ui;

/// How casts and outings end.
public sealed partial class LakeController
{
    /// The lake comes back into view before a message covers it.
    const float TimeBeforeMessage = .5f;

    static MessageQueue GameMessages => MessageQueueManager.Instance.GameMessages;

    /// Ends the cast, tells the player why when there is something to tell, and lets them cast again, with new gear if need be.
    public void ResetToFirstPhase(GameFishingEndReason reason, string? message = null)
    {
        SaveGame.Prefs.SetLastLocation(this);
        Game.EndFishing(reason);
        if (!string.IsNullOrEmpty(message))
        {
            // The alert waits in the queue behind this empty message, which gives the lake its
            // half second.
            GameMessages.QueueMessage(new InvisibleActionMessage(TimeBeforeMessage));
            GameMessages.QueueAlert(message, "Bad luck");
        }
        // Where the lesson does not let the gear be opened yet, casting goes on even if something
        // is missing.
        if (Tutorials.CanOpenGear && (Game.ShouldShowLoadout || !ValidateEquipment(showMessage: false)))
        {
            Input.SwitchToPhase<ChooseEquipmentPhase>();
        }
        else
        {
            Input.Get<CastLinePhase>()!.SelectedEquipment();
            Input.SwitchToPhase<CastLinePhase>();
        }
        ShowSecretHotspotMarker();
    }

    /// Whether one can fish with the selected gear; tells the player of the first piece that is missing.
    public bool ValidateEquipment(bool showMessage) => ValidateEquipment(showMessage, out _, out _, out _, out _);

    /// <summary>
    /// The four flags are worked out whether or not messages are wanted. Each alert is held back by
    /// the flags before it, so at most one is queued: with rod and reel both missing, noRod and
    /// noReel are true but the player only reads about the rod.
    /// </summary>
    public bool ValidateEquipment(bool showMessage, out bool noLure, out bool noRod, out bool noReel, out bool noLine)
    {
        var player = Game.Player;
        noLure = !ValidateInventory(player.SelectedLure, "lure", showMessage);
        noRod = !ValidateInventory(player.SelectedRod, "rod", showMessage && !noLure);
        noReel = !ValidateInventory(player.SelectedReel, "reel", showMessage && !noLure && !noRod);
        // The line in use has been paid for, even if it was the last one.
        var isPaid = player.SelectedLine is { } line && Game.ActiveLines.Contains(line.ID);
        noLine = !isPaid && !ValidateInventory(player.SelectedLine, "line", showMessage && !noLure && !noRod && !noReel);
        return !(noLure || noRod || noReel || noLine);
    }

    /// <summary>
    /// An item that is selected but no longer owned counts as missing, just like none at all.
    /// </summary>
    bool ValidateInventory(IInventoryItem? item, string type, bool showMessage)
    {
        if (item != null && SaveGame.Inventory.OwnAny(item.ID))
            return true;
        if (showMessage)
            GameMessages.QueueAlert($"You must select a {type}", "Not so fast");
        return false;
    }

    public void FishEscaped()
    {
        // The stock has to be updated before it is read: "some" or "the last" is decided by what
        // is left after the loss.
        Game.UpdateInventoryForEscapedFish();
        var player = Game.Player;
        var left = SaveGame.Inventory.OwnAny(player.SelectedLine!.ID) ? "some" : "the last";
        ResetToFirstPhase(
            GameFishingEndReason.LineSnapped,
            $"The fish escaped with your {player.SelectedLure!.Name} and {left} of your {player.SelectedLine.Name}."
        );
    }

    public void FishSpatLine() =>
        ResetToFirstPhase(GameFishingEndReason.LineSpit, "Looks like that fish got bored out there. You can't let it idle so long!");

    public void CutLine()
    {
        // Here too the stock changes first. DescribeLastGear then runs as an argument, so it still
        // sees the cast before ResetToFirstPhase ends it in Game.
        Game.UpdateInventoryForCutLine();
        ResetToFirstPhase(GameFishingEndReason.LineCut, DescribeLastGear());
    }

    /// Null while lure and line are left, and where a lesson is still to explain that they run out.
    string? DescribeLastGear()
    {
        ValidateEquipment(showMessage: false, out var noLure, out _, out _, out var noLine);
        var (lure, line) = (Game.Player.SelectedLure?.Name, Game.Player.SelectedLine?.Name);
        var (knowsLure, knowsLine) = (
            SaveGame.Tutorials.HasSeenTutorial(Tutorial.NeedLure),
            SaveGame.Tutorials.HasSeenTutorial(Tutorial.NeedLine)
        );
        // With both gone, both lessons must be known. If the player knows about lures but not
        // about lines, (true, true) fits none of the other arms and the result is null, not the
        // message about the lure.
        return (noLure, noLine) switch
        {
            (true, true) when knowsLure && knowsLine => $"That was your last {lure} and all the {line} you had left went with it.",
            (false, true) when knowsLine => $"That was the last of your {line}.",
            (true, false) when knowsLure => $"That was your last {lure}.",
            _ => null,
        };
    }

    /// <summary>
    /// Also false for a game of another kind on the tutorial lake; such a game is ended like a
    /// lesson.
    /// </summary>
    public bool CanLeaveToMap => Game is not TutorialGame && Game.Lake.ID != LakeDatabase.TutorialLakeID;

    /// Asks first, unless it is a lesson that ends.
    public void Leave()
    {
        if (!CanLeaveToMap)
        {
            FinishFishing(timeRanOut: false);
            return;
        }
        Confirm("Return to the Map?", () => FinishFishing(timeRanOut: false));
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

    /// <summary>
    /// `leave` runs only after a yes, or at once in a lesson, where nothing is settled or saved
    /// here. An outing is ended for good, while a tournament entry comes ashore without EndGame.
    /// </summary>
    public override void AskToLeave(Action leave)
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

    /// <summary>
    /// Running out of time makes a difference in a tournament alone. The tournament cases must stay
    /// ahead of CanLeaveToMap, or an entry would be ended like an ordinary outing.
    /// </summary>
    public void FinishFishing(bool timeRanOut)
    {
        if (Game is TournamentGame && timeRanOut)
            Input.SwitchToPhase<TournamentProgressPhase>()!.TimeRanOut();
        else if (Game is TournamentGame)
            ReturnToMap(endGame: false);
        else if (CanLeaveToMap)
            ReturnToMap(endGame: true);
        else
            EndTutorial();
    }

    /// A landed fish is the player's, also when they close the window. One from a lesson belongs to the lesson.
    void DecideCatch()
    {
        if (Game is TutorialGame)
            return;
        if (Input.CurrentPhase is NetPhase { Enabled: true } net)
            net.ShowCatch();
        FishCaught.Decide();
    }

    /// <summary>
    /// The order matters: the catch is decided and the game ended before the save is written, so
    /// that the save holds both.
    /// </summary>
    void ComeAshore(bool endGame)
    {
        DecideCatch();
        (Game as TournamentGame)?.ComeAshore();
        if (endGame)
            EndGame();
        SaveGame.Lakes.FinishedFishing(Game);
        SaveLocally();
        ZAZDialog.Silence();
    }

    public void ReturnToMap(bool endGame)
    {
        ComeAshore(endGame);
        var entry = Game as TournamentGame;
        // A tournament goes back to its lake map while the entry runs on, and to the globe once it
        // is ended. Any other game needs a licence for the lake to stay there, whatever `endGame`
        // says.
        if (entry != null ? !endGame : SaveGame.Lakes.HasLicenseForLake(Game.Lake))
            GotoScene(LakeMapController.Request(Game.Lake, Game.ReferenceTime, Game.Location, entry?.Tournament, entry));
        else
            GotoScene(GlobeMapController.Request(Game.Lake, entry?.Tournament));
        // Asked for after the scene change, and only when an ordinary outing is over.
        if (endGame && entry == null)
            AppAdManager.ShowExitFishing(SaveGame);
    }

    /// <summary>
    /// Does not go through ComeAshore, so no catch is decided and the lake is not told that fishing
    /// finished.
    /// </summary>
    public void EndTutorial()
    {
        EndGame();
        SaveLocally();
        if (SaveGame.Tutorials.HasSeenTutorial(Tutorial.FishingPartTwo))
            GotoScene(MainMenuController.Request());
        else
            SaveGame.Prefs.GotoSecondTutorial();
    }

    /// For players who know how to fish, or don't want to be told.
    public void SkipTutorial()
    {
        // What the lesson still has to say.
        for (var i = GameMessages.NumberOfMessages() - 1; i >= 0; i--)
            if (GameMessages.GetMessageAt(i) is { } waiting)
                GameMessages.Remove(waiting.Message, DialogResult.Destroyed);
        ZAZDialog.Silence();
        // Has to come before EndTutorial, which reads the state of the tutorials to pick the next
        // scene.
        SaveGame.Tutorials.SkipTutorials();
        EndTutorial();
        // Queued after the loop above has emptied the queue, or it would be removed with the rest.
        GameMessages.QueueAlert("You can re-play the tutorial at any time from the settings menu.", "Reminder");
    }

    /// <summary>
    /// Does not save; both callers do so afterwards.
    /// </summary>
    void EndGame()
    {
        Game.EndOuting();
        SaveGame.Tutorials.EndGame(Game);
        AnalyticsEvents.EndGame(Game);
    }

    static void SaveLocally() => HalvikSaveManager.Instance?.SaveData(synchronize: false);
}
