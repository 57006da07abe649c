using Vantor.Engine;

namespace Vantor.Saving;

/// The save manager as the framework's services know it. The game has one.
public abstract class AbstractSaveManager
{
    public enum SaveResult
    {
        Success,

        /// Nothing was stored: whoever relies on it must not go on.
        Error,

        /// Everything is stored already.
        NotRequired,
    }

    public enum SyncResult
    {
        Success,

        /// The player must choose between two games.
        Conflict,
        Failed,

        /// It did not even start.
        Error,
    }

    public const string DataWillReloadNotification = "SaveManagerDataWillReload";
    public const string DataDidReloadNotification = "SaveManagerDataDidReload";
    public const string ConflictSceneWillDisplayNotification = "SaveManagerConflictSceneWillDisplay";
    public const string DataReloadReasonKey = "DataReloadReason";
    public const int DataReloadReasonLogout = 1;
    public const int DataReloadReasonSync = 2;

    static AbstractSaveManager() => FreshStart.Add(() => AbstractInstance = null);

    public static AbstractSaveManager? AbstractInstance { get; protected set; }

    /// Where the game is kept.
    public abstract SaveBacking Backing { get; }

    /// Stores the current game if it changed. With `wait` the call returns only when the sync has ended.
    public abstract SaveResult SaveData(
        bool synchronize = true,
        bool force = false,
        bool wait = false,
        Action<SyncResult>? syncListener = null
    );

    /// Puts the record in place of the current game. For support it does so without a question.
    public abstract Error LoadRecoveryData(string recoveryData, bool forSupport);

    /// The current game as a record; null when there is nothing worth keeping.
    public abstract string? SaveCurrentDataToString();
}
