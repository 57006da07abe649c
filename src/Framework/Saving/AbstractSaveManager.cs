using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>The save manager as the framework's services know it. The game has one.</summary>
public abstract class AbstractSaveManager
{
    public enum SaveResult
    {
        Success,

        /// <summary>Nothing was stored, so whoever relies on the save must not go on.</summary>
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

        /// <summary>The sync could not be started.</summary>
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

    /// <summary>The place in which the game is kept.</summary>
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

    /// <summary>Replaces the current game by a record; for support without asking the player.</summary>
    public abstract Error LoadRecoveryData(string recoveryData, bool forSupport);

    /// <summary>The current game as a record; null when there is nothing worth keeping.</summary>
    public abstract string? SaveCurrentDataToString();
}
