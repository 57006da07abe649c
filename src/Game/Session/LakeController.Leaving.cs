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

    public void ResolveSecretHotspot(Action onFinish) => onFinish();

    public void FinishFishing(bool timeRanOut) => ReturnToMap(endGame: true);

    public void ReturnToMap(bool endGame)
    {
        if (endGame)
        {
            Game.EndOuting();
            SaveGame.Tutorials.EndGame(Game);
        }
        SaveGame.Lakes.FinishedFishing(Game.Location);
        GotoScene("GlobeMap", "GlobeMapSceneLoaded", null);
    }
}
