using Vantor.Engine;
using Vantor.Util;

/// Switches and messages that can be put into the catalogue while players play. A message is shown once in a save game, which remembers its name.
public static class RemoteConfigQueries
{
    public const string FreeTipSheetKey = "FreeTipSheet",
        EntryMessageKey = "EntryDialog",
        GuideMessageKey = "TutorialGuyMessage";

    static readonly string[] EntryFields = ["Name", "DialogPrefab", "MessageTitle", "MessageText", "ButtonText", "AppAction", "AppInfo"];
    static readonly string[] GuideFields = ["Name", "Scene", "Pose", "MessageText", "ButtonText"];

    /// A true answer is remembered: whoever gets it gives the tip sheet.
    public static bool ShouldShowFreeTipSheetMessage(SaveGame saveGame)
    {
        var shown = saveGame.GameData.RemoteConfigEntries;
        if (Find(FreeTipSheetKey) is not { } value)
        {
            shown.Remove(FreeTipSheetKey);
            return false;
        }
        return !saveGame.Expirables.HasTipSheet(GameTime.Now) && value.ToString() == "1" && shown.TryAdd(FreeTipSheetKey, FreeTipSheetKey);
    }

    public static ObjectDictionary? CurrentEntryMessage(SaveGame saveGame) => CurrentMessage(saveGame, EntryMessageKey, EntryFields);

    public static ObjectDictionary? CurrentTutorialGuyMessage(SaveGame saveGame) => CurrentMessage(saveGame, GuideMessageKey, GuideFields);

    static ObjectDictionary? CurrentMessage(SaveGame saveGame, string key, string[] fields)
    {
        if (saveGame.GameData.Player.Level <= 1)
            return null;
        var shown = saveGame.GameData.RemoteConfigEntries;
        if (Find(key) is not { } value)
        {
            shown.Remove(key);
            return null;
        }
        var message = value as ObjectDictionary ?? Json.ParseObject(value.ToString());
        if (!message.VerifyExistsNotNull(fields))
        {
            EngineLog.Write(LogLevel.Info, $"{key} doesn't contain all needed strings!");
            return null;
        }
        return shown.GetValueOrDefault(key) == message.GetStringValue("Name", "") ? null : message;
    }

    /// For players who don't want to be taught.
    public static bool AllowTutorialSkip => Flag("AllowTutorialSkip");

    public static bool FriendlierFacebookSignin => Flag("FriendlierFacebookSignin");
    public static int RatingsPromptMinPlayerLevel => Number("RatingsPromptMinPlayerLevel", 5);
    public static string RatingsPromptMinShowType => Find("RatingsPromptMinShowType")?.ToString() ?? "level";

    /// 0 when there is none.
    public static int RealPrizeTournamentID => Number("RealPrizeTournamentID", 0);

    /// Once a day at most.
    public static bool AutoPromptLuckyStrikeOnMap(SaveGame saveGame) =>
        saveGame.GameData.Player.Level > 1
        && GameTime.Now.ToLocalTime().Date > saveGame.GameData.Schedule.LastAutoLuckyStrikePrompt
        && Flag("AutoPromptLuckyStrike");

    /// Only the words count: "1" is not true.
    static bool Flag(string key) => bool.TryParse(Find(key)?.ToString(), out var isSet) && isSet;

    static int Number(string key, int usual) => int.TryParse(Find(key)?.ToString(), out var number) ? number : usual;

    static object? Find(string key) => VeveduZoz.Current?.Root.GetValueOrDefault(key);
}
