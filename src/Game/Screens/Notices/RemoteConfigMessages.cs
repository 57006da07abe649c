using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>What the remote values have to tell the player at the start of a scene.</summary>
public static class RemoteConfigMessages
{
    /// <summary>Shows one message at most. True also while one waits for its own scene: then the scene keeps its other news back.</summary>
    public static bool CheckRemoteConfigMessages(this SceneController scene)
    {
        var saveGame = scene.SaveGame;
        if (!scene.CanShowRemoteConfigMessages)
            return false;
        // The level is checked first, because `ShouldShowFreeTipSheetMessage` is true only once.
        if (saveGame.GameData.Player.Level > 1 && RemoteConfigQueries.ShouldShowFreeTipSheetMessage(saveGame))
        {
            GiveTipSheet(saveGame);
            return true;
        }
        if (RemoteConfigQueries.CurrentEntryMessage(saveGame) is { } entry)
        {
            Remember(saveGame, RemoteConfigQueries.EntryMessageKey, entry);
            RemoteConfigEntryDialog.Show(entry);
            return true;
        }
        if (RemoteConfigQueries.CurrentTutorialGuyMessage(saveGame) is not { } guide)
            return false;
        if (Text(guide, "Scene") == scene.SceneOfGuideMessages)
        {
            Remember(saveGame, RemoteConfigQueries.GuideMessageKey, guide);
            ZAZDialog.MakeZAZSay(new ZAZMessage(Text(guide, "MessageText"), Dismiss: true, ZAZDialog.PoseFromString(Text(guide, "Pose"))));
        }
        return true;
    }

    static void GiveTipSheet(SaveGame saveGame)
    {
        saveGame.GameData.Schedule.FreeTipSheetEarned = true;
        if (VeveduZoz.Instance.Expirables.Get(HalvikExpirableItems.OneWeekTipSheetID) is { } tipSheet)
            saveGame.Expirables.PurchaseInGame(tipSheet);
        saveGame.SaveNow();
        ZAZDialog.MakeZAZSay(TutorialScript.Instance[ZAZMessageKey.FREE_TIP_SHEET]);
    }

    static void Remember(SaveGame saveGame, string key, ObjectDictionary message) =>
        saveGame.GameData.RemoteConfigEntries[key] = Text(message, "Name");

    static string Text(ObjectDictionary message, string field) => message.GetStringValue(field, "") ?? "";
}
