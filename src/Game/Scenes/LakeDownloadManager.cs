using Vantor.Engine;
using Vantor.Util;

/// Knows which lakes can be fished on this device, and fetches the others. All of them come with the game.
public class LakeDownloadManager
{
    static LakeDownloadManager() => FreshStart.Add(static () => Instance = new());

    public static LakeDownloadManager Instance { get; set; } = new();

    public virtual bool IsLevelReady(Lake lake) => true;

    /// Null when the lake is ready. One download a lake: asking again gives the one that is running.
    public virtual LevelDownloadDelegate? EnsureLevelReady(Lake lake, LevelDownloadAllowance allowance) => null;
}
