using Vantor.Ui;

namespace Halvik;

/// <summary>A catch that the player left the water with, while there was no room for it on ice.</summary>
public static class LeftCatch
{
    /// <summary>Asks what becomes of it, as an outing must begin with empty hands. A player who wants to keep it is led to the slots.</summary>
    public static void Decide(SaveGame saveGame, Action goOn)
    {
        if (saveGame.Tidehaul.PutCatchOnIce())
        {
            goOn();
            return;
        }
        var fish = saveGame.GameData.Fish.InHand!.Fish.ToFishEntry();
        var pay = saveGame.Tidehaul.GetAwardForImmediateThrowback(fish) ?? [];
        MessageQueueManager.Instance.GameMessages.QueueMessage(
            $"Your {fish.Size.FishLevel} {fish.ReferenceFish?.Name} still waits for a place. "
                + $"Released now, it brings you {pay.GetDisplayString(includeNothing: true)}.",
            "No room on ice",
            answer =>
            {
                // Meanwhile the cloud may have brought another game, which leads on by itself.
                if (HalvikSaveManager.Instance?.CurrentSaveGame != saveGame)
                    return;
                if (answer.Result == DialogResult.No)
                {
                    saveGame.Tidehaul.ReleaseCatchInHand();
                    goOn();
                }
                else
                {
                    LaunchNotification.GotoKeptFish();
                }
            },
            "Make room",
            "Release"
        );
    }
}
