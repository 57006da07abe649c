using Vantor.Saving;
using Vantor.Util;

/// <summary>What the catalogue has to tell the player at the start of a scene.</summary>
public abstract partial class SceneController
{
    const string TipSheetID = "tipSheet";

    /// <summary>What a message for the guide character calls this scene.</summary>
    protected virtual string? SceneOfGuideMessages => null;

    /// <summary>Shows one message at most. True also while one waits for its own scene: then the scene keeps its other news back.</summary>
    public bool CheckRemoteConfigMessages()
    {
        if (!CanShowRemoteConfigMessages)
            return false;
        // The level first: asking counts as having given it.
        if (SaveGame.GameData.Player.Level > 1 && RemoteConfigQueries.ShouldShowFreeTipSheetMessage(SaveGame))
        {
            GiveTipSheet();
            return true;
        }
        if (RemoteConfigQueries.CurrentEntryMessage(SaveGame) is { } entry)
        {
            Remember(RemoteConfigQueries.EntryMessageKey, entry);
            RemoteConfigEntryDialog.Show(entry);
            return true;
        }
        if (RemoteConfigQueries.CurrentTutorialGuyMessage(SaveGame) is not { } guide)
            return false;
        if (Text(guide, "Scene") == SceneOfGuideMessages)
        {
            Remember(RemoteConfigQueries.GuideMessageKey, guide);
            ZAZDialog.MakeZAZSay(new ZAZMessage(Text(guide, "MessageText"), Dismiss: true, ZAZDialog.PoseFromString(Text(guide, "Pose"))));
        }
        return true;
    }

    void GiveTipSheet()
    {
        SaveGame.GameData.Schedule.FreeTipSheetEarned = true;
        if (VeveduZoz.Instance.Expirables.Get(TipSheetID) is { } tipSheet)
            SaveGame.Expirables.PurchaseInGame(tipSheet);
        SaveGame.SaveLocally();
        ZAZDialog.MakeZAZSay(TutorialScript.Instance[ZAZMessageKey.FREE_TIP_SHEET]);
    }

    void Remember(string key, ObjectDictionary message) => SaveGame.GameData.RemoteConfigEntries[key] = Text(message, "Name");

    static string Text(ObjectDictionary message, string field) => message.GetStringValue(field, "") ?? "";
}
