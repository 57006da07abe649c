using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>The save manager as the framework's services know it. The game has one.</summary>
public abstract class AbstractSaveManager
{
    public enum SaveResult
    {
        Success,

        /// <summary>Nothing was stored: whoever relies on it must not go on.</summary>
        Error,

        /// <summary>Everything is stored already.</summary>
        NotRequired,
    }

    public enum SyncResult
    {
        Success,

        /// <summary>The player must choose between two games.</summary>
        Conflict,
        Failed,

        /// <summary>It did not even start.</summary>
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

    /// <summary>Where the game is kept.</summary>
    public abstract SaveBacking Backing { get; }

    /// <summary>The service that the player can sign in with; null when this build has none.</summary>
    public abstract IdentityProvider? IdentityProvider { get; }

    /// <summary>Stores the current game if it changed. With `wait` the call returns only when the sync has ended.</summary>
    public abstract SaveResult SaveData(
        bool synchronize = true,
        bool force = false,
        bool wait = false,
        Action<SyncResult>? syncListener = null
    );

    /// <summary>Puts the record in place of the current game. For support it does so without a question.</summary>
    public abstract Error LoadRecoveryData(string recoveryData, bool forSupport);

    /// <summary>The current game as a record; null when there is nothing worth keeping.</summary>
    public abstract string? SaveCurrentDataToString();
}
