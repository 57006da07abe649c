/*
 * Registers the builders of both notice dialogs under their template names, and gives the reward
 * notice a sample filler that works on the current save game.
 */
namespace Halvik;

public static class NoticesFeature
{
    static int samples;

    public static void Register()
    {
        ScreenTemplates.Add(RemoteConfigEntryDialog.Template, RemoteConfigEntryDialog.Build);
        ScreenTemplates.Add<RewardNotificationDialog>(RewardNotificationDialog.Template, RewardNotificationDialog.Build, Sample);
    }

    /// <summary>Fills in a sample: each time the next of the three kinds.</summary>
    static void Sample(RewardNotificationDialog dialog)
    {
        var save = HalvikSaveManager.Instance!.CurrentSaveGame;
        // Goes round by remainder: 0 is NextLevel, 1 MissedUnlocks, 2 FreeGift, and 3 is NextLevel
        // again.
        var state = (RewardNotificationDialog.State)(samples++ % 3);
        if (state != RewardNotificationDialog.State.FreeGift)
        {
            dialog.Initialize(4, state == RewardNotificationDialog.State.NextLevel ? 5 : 9, save, state);
            return;
        }
        var present = VeveduZoz.Instance.AutoAwards["fish100"];
        dialog.Initialize([present.GetAward(null)], state);
        dialog.Message = present.Description;
    }
}
