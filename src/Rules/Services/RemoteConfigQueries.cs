using Vantor.Engine;
using Vantor.GameData;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// Switches and messages that can be put into the catalogue while players play. A message is shown once in a save game, which
/// remembers its name.
/// </summary>
public static class RemoteConfigQueries
{
    public const string FreeTipSheetKey = "FreeTipSheet",
        EntryMessageKey = "EntryDialog",
        GuideMessageKey = "TutorialGuyMessage";

    static readonly string[] EntryFields = ["Name", "DialogPrefab", "MessageTitle", "MessageText", "ButtonText", "AppAction", "AppInfo"];
    static readonly string[] GuideFields = ["Name", "Scene", "Pose", "MessageText", "ButtonText"];

    /// <summary>Whether the player gets a free tip sheet. A true answer is remembered, so the caller must hand it over.</summary>
    public static bool ShouldShowFreeTipSheetMessage(SaveGame saveGame) =>
        FindOrForget(saveGame, FreeTipSheetKey)?.ToString() == "1"
        && !saveGame.Expirables.HasTipSheet(GameTime.Now)
        && saveGame.GameData.RemoteConfigEntries.TryAdd(FreeTipSheetKey, FreeTipSheetKey);

    public static ObjectDictionary? CurrentEntryMessage(SaveGame saveGame) =>
        CurrentMessage(saveGame, EntryMessageKey, "Entry Dialog", EntryFields);

    public static ObjectDictionary? CurrentTutorialGuyMessage(SaveGame saveGame) =>
        CurrentMessage(saveGame, GuideMessageKey, "Tutorial Guy Message", GuideFields);

    static ObjectDictionary? CurrentMessage(SaveGame saveGame, string key, string nameInLog, string[] fields)
    {
        if (saveGame.GameData.Player.Level <= 1 || FindOrForget(saveGame, key) is not { } value)
            return null;
        if (value is "")
            return None(guideOnly: true, $"No {key} provided");
        var message = value as ObjectDictionary ?? Json.ParseObject(value.ToString());
        if (!message.VerifyExistsNotNull(fields))
            return None(guideOnly: false, $"{nameInLog} doesn't contain all needed strings!");
        var name = message.GetStringValue("Name", "");
        return saveGame.GameData.RemoteConfigEntries.GetValueOrDefault(key) == name
            ? None(guideOnly: true, $"Skipping Tutorial Guy message because message already seen with name {name}")
            : message;

        ObjectDictionary? None(bool guideOnly, string reason)
        {
            if (!guideOnly || key == GuideMessageKey)
                EngineLog.Write(LogLevel.Info, reason);
            return null;
        }
    }

    /// <summary>
    /// Finds a value. When it was removed, its message may come again later; when it has only not arrived yet, it must not.
    /// </summary>
    static object? FindOrForget(SaveGame saveGame, string key)
    {
        var value = Find(key);
        if (value == null && RemoteConfigFetcher.Instance.HasSucceeded)
            saveGame.GameData.RemoteConfigEntries.Remove(key);
        return value;
    }

    /// <summary>Whether players may skip the lessons.</summary>
    public static bool AllowTutorialSkip => Flag("AllowTutorialSkip");

    public static bool FriendlierFacebookSignin => Flag("FriendlierFacebookSignin");
    public static int RatingsPromptMinPlayerLevel => Number("RatingsPromptMinPlayerLevel", 5);
    public static string RatingsPromptMinShowType => Find("RatingsPromptMinShowType")?.ToString() ?? "level";

    /// <summary>The id of the tournament with real prizes; 0 when there is none.</summary>
    public static long RealPrizeTournamentID => long.TryParse(Find("RealPrizeTournamentID")?.ToString(), out var id) ? id : 0;

    /// <summary>
    /// Whether the day's prizes open by themselves on the map, which they do once a day at most, by the player's own calendar.
    /// </summary>
    public static bool AutoPromptLuckyStrikeOnMap(SaveGame saveGame) =>
        saveGame.GameData.Player.Level > 1
        && GameTime.Now.ToLocalTime().Date > saveGame.GameData.Schedule.LastAutoLuckyStrikePrompt.ToLocalTime()
        && Flag("AutoPromptLuckyStrike");

    /// <summary>Whether a switch is on. Only the words "true" and "false" count: "1" is not true.</summary>
    static bool Flag(string key) => bool.TryParse(Find(key)?.ToString(), out var isSet) && isSet;

    static int Number(string key, int usual) => int.TryParse(Find(key)?.ToString(), out var number) ? number : usual;

    static object? Find(string key) => VeveduZoz.Current?.Root.GetValueOrDefault(key);
}
