using System.Collections;
using System.Globalization;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>
/// Owns one signed configuration file and the configuration made from it. It takes the cached copy, else the built-in one,
/// and replaces both whenever the backend names a newer revision. Main thread only.
/// </summary>
public sealed class ConfigurationFileLoader<T>(
    string fileName,
    IConfigurationFileReader reader,
    byte[] publicKey,
    Func<ObjectDictionary, T> create
)
    where T : FileAppConfiguration
{
    public const string LoadedNotification = "ConfigFileLoaded";
    const int LargestDownload = GZipUtil.LargestConfiguration;
    const float LongestDownload = 300;

    readonly SHA512ConfigurationFileValidator validator = new(publicKey);
    T? instance;
    bool listens;

    /// <summary>The address of revision {0}. Without one only the addresses that the backend names are used.</summary>
    public string? DefaultURL { get; set; }
    public string? TestURL { get; set; }

    /// <summary>The backend client's dictionary of app settings; null while there is no client.</summary>
    public Func<ObjectDictionary?> BackendAppDictionary { get; set; } = () => null;

    /// <summary>Shows the player a title, a message and one button, and calls back when it was pressed.</summary>
    public Action<string, string, Action>? ShowAlert { get; set; }

    /// <summary>Whether the player has been told that there is no valid file. Dismissing the alert tries again.</summary>
    public bool IsWaiting { get; private set; }

    /// <summary>Called whenever another configuration, or none, has become current, before anybody else is told.</summary>
    public event Action<T?>? InstanceChanged;

    public string CachedConfigPath => DataFolder.File(FullName);

    string FullName => $"{fileName}.{reader.FileExtension}";

    public T? Instance
    {
        get => instance;
        set
        {
            if (!ThreadingUtil.Instance.IsMainThread)
                throw new InvalidOperationException("Don't do this on a background thread. It isn't safe.");
            if (value == instance)
                return;
            instance?.Unload();
            instance = value;
            instance?.Load();
            InstanceChanged?.Invoke(instance);
            if (instance != null)
                NotificationCenter.DefaultCenter.PostNotification(LoadedNotification, instance);
        }
    }

    /// <summary>Loads the first configuration. A valid cached copy is used, whatever revision is built in.</summary>
    public T? InitializeConfigurationFile()
    {
        T? made = null;
        if (System.IO.File.Exists(CachedConfigPath) && (made = LoadConfigurationFile(ReadCachedFile())) == null)
            DeleteCachedFile();
        made ??= LoadConfigurationFile(BuiltInFiles.Read(FullName));
        if (made != null)
        {
            Instance = made;
        }
        else if (instance == null)
        {
            EngineLog.Write(LogLevel.Error, $"No valid {fileName}. This is a very serious error!");
            DisplayErrorMessageUntilConfigurationFileLoads();
        }
        if (!listens)
        {
            listens = true;
            NotificationCenter.DefaultCenter.AddObserver(OrvaneConfigLoaded, "ConfigurationLoadedNotification");
            CheckRevisionAndDownloadNewConfigIfNecessary(downloadEvenIfNotNecessary: false);
        }
        return Instance;
    }

    /// <summary>Reads a file; null when it is damaged, was not signed by us, or is not meant for this program.</summary>
    public T? LoadConfigurationFile(byte[]? file)
    {
        if (reader.GetData(file) is not { } data || !validator.Validate(reader, data) || reader.ReadDictionary(data) is not { } root)
            return null;
        if (Compatibility.FailedRule(root) is { } rule)
        {
            EngineLog.Write(LogLevel.Warning, $"Configuration file compatibility check failed: {rule}");
            return null;
        }
        Compatibility.RemoveIncompatibleDictionaries(root);
        return create(root);
    }

    public void DownloadCurrentRevisionAgain() => CheckRevisionAndDownloadNewConfigIfNecessary(downloadEvenIfNotNecessary: true);

    /// <summary>Downloads a revision and uses it even when it is not newer, for tests.</summary>
    public void DownloadTestData(int revision, bool useTestURL) =>
        StartDownload(revision, Fill(useTestURL ? TestURL : DefaultURL, revision), forceLoad: true);

    public void ReloadBuiltinConfig()
    {
        if (LoadConfigurationFile(BuiltInFiles.Read(FullName)) is not { } builtIn)
            return;
        Instance = builtIn;
        DeleteCachedFile();
    }

    /// <summary>Makes the configuration from data that are taken as they are, for tests; null leaves none.</summary>
    public void LoadCustomData(ObjectDictionary? data) => Instance = data == null ? null : create(data);

    void OrvaneConfigLoaded(Notification note) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(() => CheckRevisionAndDownloadNewConfigIfNecessary(false), waitForCompletion: false);

    void CheckRevisionAndDownloadNewConfigIfNecessary(bool downloadEvenIfNotNecessary)
    {
        if (BackendAppDictionary() is not { } backend)
            return;
        var entry = backend.GetChildDictionary(fileName);
        var revision = entry.Get("revision", 0);
        if (downloadEvenIfNotNecessary || IsNewer(revision))
            StartDownload(revision, entry.Get("url", (string?)null) ?? Fill(DefaultURL, revision), downloadEvenIfNotNecessary);
    }

    bool IsNewer(int revision) => instance == null || instance.Revision < revision;

    static string? Fill(string? template, int revision) => template?.Replace("{0}", revision.ToString(CultureInfo.InvariantCulture));

    void StartDownload(int revision, string? url, bool forceLoad)
    {
        if (url != null)
            ThreadingUtil.Instance.RunLater(DownloadFile(revision, url, forceLoad));
    }

    IEnumerator DownloadFile(int revision, string url, bool forceLoad)
    {
        using var download = new NetworkRequest(url.Replace(' ', '+')) { LargestAnswer = LargestDownload, Timeout = LongestDownload };
        yield return download.Send();
        if (download.Error != "" || (!forceLoad && !IsNewer(revision)) || LoadConfigurationFile(download.Bytes) is not { } made)
            yield break;
        UpdateCachedFile(download.Bytes);
        Instance = made;
    }

    byte[]? ReadCachedFile()
    {
        try
        {
            return System.IO.File.ReadAllBytes(CachedConfigPath);
        }
        catch (FileNotFoundException e)
        {
            EngineLog.Write(LogLevel.Warning, $"Cached configuration file doesn't exist! {e.Message}");
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"Failed to read cached configuration file! {e.Message}\n{e.StackTrace}");
        }
        return null;
    }

    void UpdateCachedFile(byte[] bytes)
    {
        try
        {
            SafeFile.Write(CachedConfigPath, bytes);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"Error caching {fileName} file: {e}");
        }
    }

    void DeleteCachedFile()
    {
        try
        {
            System.IO.File.Delete(CachedConfigPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The cached {fileName} file cannot be deleted: {e.Message}");
        }
    }

    void DisplayErrorMessageUntilConfigurationFileLoads()
    {
        if (IsWaiting)
            return;
        IsWaiting = true;
        ShowAlert?.Invoke(
            "No Game Data",
            "The game's data are damaged. Please install the game again.",
            () =>
            {
                IsWaiting = false;
                if (instance == null)
                    InitializeConfigurationFile();
            }
        );
    }
}
