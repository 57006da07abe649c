using Vantor.Ui;

/// How casts and outings end.
public sealed partial class LakeController
{
    /// Ends the cast, tells the player why when there is something to tell, and lets them cast again.
    public void ResetToFirstPhase(GameFishingEndReason reason, string? message = null)
    {
        SaveGame.Prefs.SetLastLocation(this);
        Game.EndFishing(reason);
        if (!string.IsNullOrEmpty(message))
            MessageQueueManager.Instance.GameMessages.QueueAlert(message, "Alert");
        if (Tutorials.CanOpenGear && Game.ShouldShowLoadout)
        {
            Input.SwitchToPhase<ChooseEquipmentPhase>();
            return;
        }
        Input.Get<CastLinePhase>()!.SelectedEquipment();
        Input.SwitchToPhase<CastLinePhase>();
    }

    public void FishEscaped()
    {
        Game.UpdateInventoryForEscapedFish();
        var player = Game.Player;
        var left = SaveGame.Inventory.OwnAny(player.SelectedLine!.ID) ? "some" : "the last";
        ResetToFirstPhase(GameFishingEndReason.LineSnapped, $"The fish escaped with your {player.SelectedLure!.Name} and {left} of your {player.SelectedLine.Name}.");
    }

    public void FishSpatLine() =>
        ResetToFirstPhase(GameFishingEndReason.LineSpit, "Looks like that fish got bored out there. You can't let it idle so long!");

    public void CutLine()
    {
        Game.UpdateInventoryForCutLine();
        ResetToFirstPhase(GameFishingEndReason.LineCut);
    }

    public void Leave() => FinishFishing(timeRanOut: false);

    public void FinishFishing(bool timeRanOut) => ReturnToMap(endGame: true);

    public void ReturnToMap(bool endGame)
    {
        if (endGame)
        {
            Game.EndOuting();
            SaveGame.Tutorials.EndGame(Game);
        }
        SaveGame.Lakes.FinishedFishing(Game);
        if (SaveGame.Lakes.HasLicenseForLake(Game.Lake))
            GotoScene(Game.Lake.MapScene, LakeMapController.LoadedNotification, LakeMapController.Settings(Game.Lake, Game.ReferenceTime, Game.Location));
        else
            GotoScene(GlobeMapController.SceneName, GlobeMapController.LoadedNotification, GlobeMapController.Settings(Game.Lake));
    }
}
