/*
 * Keeps the wordings of the alerts about loading, saving and linking a game, and turns one of them
 * into a SaveAlert. A caller picks a static message and passes the values for its placeholders:
 * Show displays the alert through SaveDoors, while With returns it, so that SaveStore can attach
 * an action or another button text first. Values and placeholders are matched by position alone,
 * so a changed wording must stay in step with its callers.
 */
using Vantor.Saving;

namespace Halvik;

/// <summary>What the save manager has to tell the player. {0} and {1} are filled in when it is shown.</summary>
public sealed record SaveMessage(string Title, string Text)
{
    public static readonly SaveMessage LinkedToAnotherAccountKnown = new(
        "Wrong Account",
        "Your game is linked to a different account (\"{0}.\") You may only link one account to your game."
    );
    public static readonly SaveMessage LinkedToAnotherAccountUnknown = new(
        "Wrong Account",
        "Your game is linked to a different account. You may only link one account to your game."
    );
    public static readonly SaveMessage ErrorLoadingData = new("Error Loading Game", "Game progress will be lost. ({0})");
    public static readonly SaveMessage UnknownErrorLoadingData = new("Unknown Error", "Game progress will be lost. ({0})");
    /// <summary>
    /// SaveStore shows this after stepping back to an earlier record that could be read; {0} is the
    /// damage of the newer one.
    /// </summary>
    public static readonly SaveMessage LoadedGameBefore = new(
        "Error Loading Game",
        "The last save cannot be read. ({0}) Your game goes on from the one before it."
    );
    public static readonly SaveMessage RecoveryNotStored = new(
        "Data Recovery",
        "The game could not be stored on this computer. Make some room on the disk and open the recovery link again."
    );
    public static readonly SaveMessage NotSaved = new(
        "Game Not Saved",
        "Your game cannot be saved in the folder {0}. Make room on the disk or allow writing there; the game keeps trying."
    );
    /// <summary>
    /// SaveStore gives this alert an action that tries to load again, and renames its button to
    /// match.
    /// </summary>
    public static readonly SaveMessage NotReadable = new(
        "Error Loading Game",
        "Your saved game in the folder {0} cannot be opened. It is left as it is. Close the program that uses it, or allow access to it."
    );
    public static readonly SaveMessage NotSignedOut = new(
        "Not Signed Out",
        "No copy of your game can be kept in the folder {0}. Make room on the disk or allow writing there, and try again."
    );
    /// <summary>
    /// The whole text comes from the caller. Braces inside that text are harmless, as only the
    /// pattern "{0}" is parsed.
    /// </summary>
    public static readonly SaveMessage RestoreLoginError = new("Your Account", "{0}");
    public static readonly SaveMessage ErrorLoadingConflictLocalData = new(
        "Error Loading Game",
        "Error in local data detected during sync conflict. ({0}) Local game will be lost, but remote game is usable."
    );
    public static readonly SaveMessage ErrorLoadingConflictRemoteData = new(
        "Error Loading Game",
        "Error in remote data detected during sync conflict. ({0}) Remote game will be lost, but local game is usable."
    );
    /// <summary>
    /// {0} is the version text that SaveRecords.Read puts into the error under AppVersionKey;
    /// without that text SaveStore falls back to the next message.
    /// </summary>
    public static readonly SaveMessage IncompatibleVersionError = new(
        "Upgrade Required",
        "You must be running at least version {0} to load this game."
    );
    public static readonly SaveMessage IncompatibleRecordVersionError = new(
        "Upgrade Required",
        "You must be running the most recent version. (Data version code {0})"
    );

    public void Show(params object?[] arguments) => SaveDoors.ShowAlert(With(arguments));

    /// <summary>
    /// Title and text are formatted with the same arguments. Surplus arguments are ignored, but a
    /// placeholder without one makes string.Format throw a FormatException.
    /// </summary>
    public SaveAlert With(object?[] arguments, Action? pressed = null) =>
        new(string.Format(Text, arguments), string.Format(Title, arguments), Pressed: pressed);
}
