namespace Vantor.Util;

/// When a missing level may be fetched.
public enum LevelDownloadAllowance
{
    Never,
    WifiOnly,
    Always,
}

public enum LevelDownloadStatus
{
    NotStarted,
    Downloading,
    Canceled,
    Success,
    Failed,
    NotDownloading,
}

/// A level on its way to this device.
public class LevelDownloadDelegate
{
    /// 0..1.
    public float PercentComplete { get; set; }
    public int TotalSizeInBytes { get; set; }

    /// What ended it.
    public string? Error { get; set; }

    /// The caller has cancelled it.
    public bool Canceled { get; set; }

    /// The allowance forbids it at the moment.
    public bool Disallowed { get; set; }
    public bool Succeeded { get; set; }

    public LevelDownloadStatus Status =>
        Disallowed ? LevelDownloadStatus.NotDownloading
        : Succeeded ? LevelDownloadStatus.Success
        : !string.IsNullOrEmpty(Error) ? LevelDownloadStatus.Failed
        : Canceled ? LevelDownloadStatus.Canceled
        : PercentComplete > 0 ? LevelDownloadStatus.Downloading
        : LevelDownloadStatus.NotStarted;
}
