using System.Globalization;
using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Desktop;

/// <summary>
/// One dataset as this device has it. Beside each record lies what the cloud last had of it, so that nothing needs to be
/// marked as changed and a sync that was cut off can simply be done again.
/// </summary>
sealed class FolderDataset(FolderCloud cloud, string name) : ICloudDataset
{
    const string MainKey = "Main";

    readonly Lock syncing = new();
    readonly RecordFile file = new(LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey));
    readonly string synced = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey + ".synced");
    readonly string common = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey + ".common");

    /// <summary>The file with the digest of the record before the one that was synced.</summary>
    readonly string beforeSynced = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey + ".before-synced");

    /// <summary>
    /// The file with what was last sent to the cloud. When the sync was cut off after that, it tells that the cloud's record is from here.
    /// </summary>
    readonly string sent = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey + ".sent");

    /// <summary>
    /// A file that is there since this device has lost a record, until it has agreed anew with the cloud that may still have that one. It
    /// holds the account's identity there.
    /// </summary>
    readonly string lost = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey + ".lost");
    bool isDeleted;

    /// <summary>What device and cloud last agreed on.</summary>
    readonly record struct Agreement(string Identity, long SyncCount, string Hash);

    /// <summary>The account's identity at the last sync; null when there was none.</summary>
    internal string? AgreedIdentity => ReadAgreement().Identity;

    public event Action? SyncSucceeded;
    public event Action<Exception>? SyncFailed;
    public Func<CloudConflict, string?>? ConflictHandler { get; set; }
    public Func<IReadOnlyList<string>, bool>? MergeHandler { get; set; }

    public string? Get(string key) => key == MainKey ? file.Read() : null;

    public bool Put(string key, string value, string? expected) => key == MainKey && file.Replace(expected, value);

    public bool IsModified(string key) => Get(key) is { } text && FolderCloud.Hash(text) != ReadAgreement().Hash;

    /// <summary>
    /// Goes back to the record before. Where the cloud has the lost one, the restored one is what both have in common, and the next sync
    /// brings the other back.
    /// </summary>
    public bool GoBack(string key)
    {
        if (key != MainKey)
            return false;
        var (agreed, before) = (ReadAgreement(), File.Exists(beforeSynced) ? File.ReadAllText(beforeSynced) : null);
        if (!ForgetAgreement())
            return false;
        var (hasLost, hasRestored) = (file.Read() != null, file.GoBack());
        if (agreed != default && before != null && file.Read() is { } restored)
        {
            if (FolderCloud.Hash(restored) == before)
                Agree(agreed.Identity, agreed.SyncCount - 1, restored);
            else
                Write(synced, agreed);
        }
        if (hasLost || hasRestored)
            SafeFile.Write(lost, $"{(File.Exists(lost) ? File.ReadAllText(lost) : "")} {agreed.Identity}");
        return hasRestored;
    }

    public void Delete()
    {
        Wipe();
        isDeleted = true;
    }

    internal void Wipe()
    {
        ForgetAgreement();
        file.Delete();
        Delete(common);
        Delete(lost);
    }

    static void Delete(string file)
    {
        if (File.Exists(file))
            File.Delete(file);
    }

    bool ForgetAgreement()
    {
        try
        {
            Delete(sent);
            Delete(synced);
            return true;
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"The agreement with the cloud cannot be deleted: {e.Message}");
            return false;
        }
    }

    public void Synchronize() =>
        FolderCloud.RunInBackground(() =>
        {
            try
            {
                lock (syncing)
                    using (cloud.Enter())
                        Sync();
            }
            catch (Exception e)
            {
                SyncFailed?.Invoke(e);
                return;
            }
            SyncSucceeded?.Invoke();
        });

    void Sync()
    {
        var (identity, merged) = cloud.FindIdentity();
        var path = cloud.RecordPath(identity, name, MainKey);
        if (isDeleted)
        {
            if (Directory.Exists(Path.GetDirectoryName(path)))
                Directory.Delete(Path.GetDirectoryName(path)!, recursive: true);
            isDeleted = false;
            return;
        }
        Exchange(identity, path);
        if (merged.Count == 0 || MergeHandler == null)
            return;
        foreach (var other in merged)
            ((FolderDataset)cloud.OpenOrCreateDataset(other)).Exchange(identity, cloud.RecordPath(identity, other, MainKey));
        if (!MergeHandler(merged))
            throw new IOException("The merged datasets wait for a decision.");
        Exchange(identity, path);
    }

    /// <summary>Exchanges records with the cloud. The game may save at any moment; what it wrote meanwhile is compared anew.</summary>
    void Exchange(string identity, string path)
    {
        while (!TryExchange(identity, path))
            Thread.Yield();
    }

    bool TryExchange(string identity, string path)
    {
        var remote = ReadRemote(path);
        if (
            Read(sent) is var own
            && own != ReadAgreement()
            && remote.Value != null
            && own == new Agreement(identity, remote.SyncCount, FolderCloud.Hash(remote.Value))
        )
            Agree(identity, remote.SyncCount, remote.Value, before: file.Read() == remote.Value ? null : "");
        var agreed = ReadAgreement() is var last && last.Identity == identity ? last : default;
        var local = file.Read();
        var chosen = local;
        if (remote.Value != null && remote.Value != local && remote.SyncCount != agreed.SyncCount)
            chosen =
                local == null || FolderCloud.Hash(local) == agreed.Hash
                    ? GiveWay(local, remote.Value)
                    : Decide(identity, local, remote, agreed);
        if (chosen == null)
            return true;
        if (chosen != local && !file.Replace(local, chosen))
            return file.Read() == local ? throw new IOException("The save could not be written.") : false;
        if (chosen != remote.Value)
        {
            remote = new(chosen, remote.SyncCount + 1);
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            Write(sent, new(identity, remote.SyncCount, FolderCloud.Hash(chosen)));
            SafeFile.Write(path, $"{remote.SyncCount}\n{chosen}");
        }
        Agree(identity, remote.SyncCount, chosen);
        return true;
    }

    /// <summary>
    /// Notes what device and cloud agree on, and the digest of the record before it: that which is there now, unless the game went on since.
    /// </summary>
    void Agree(string identity, long syncCount, string text, string? before = null)
    {
        var hash = FolderCloud.Hash(text);
        if (hash != ReadAgreement().Hash)
            SafeFile.Write(common, text);
        SafeFile.Write(beforeSynced, before ?? FolderCloud.Hash(file.ReadPrevious() ?? ""));
        Write(synced, new(identity, syncCount, hash));
        if (!File.Exists(lost))
            return;
        if (File.ReadAllText(lost).Replace(identity, "").Trim() is { Length: > 0 } others)
            SafeFile.Write(lost, others);
        else
            Delete(lost);
    }

    static void Write(string file, Agreement agreed) => SafeFile.Write(file, $"{agreed.Identity}\n{agreed.SyncCount}\n{agreed.Hash}");

    static string GiveWay(string? local, string remote) =>
        local == null || SaveCopies.Keep(local, "synced") ? remote : throw new IOException("The save could not be copied.");

    string Decide(string identity, string local, CloudRecord remote, Agreement agreed)
    {
        // What was sent is noted as common once the cloud has it, also when the sync was cut off right after that.
        var agreedText =
            File.Exists(common)
            && File.ReadAllText(common) is var text
            && FolderCloud.Hash(text) is var hash
            && (hash == agreed.Hash || (Read(sent) is var own && (own.Identity, own.Hash) == (identity, hash)))
                ? text
            : File.Exists(lost) ? ""
            : null;
        return ConflictHandler?.Invoke(new(name, MainKey, new(local, agreed.SyncCount), remote, agreedText))
            ?? throw new IOException("The record changed on two devices.");
    }

    /// <summary>Where the file's damage has taken the count, the time of its last change stands in for it.</summary>
    static CloudRecord ReadRemote(string path)
    {
        if (!File.Exists(path))
            return default;
        var lines = File.ReadAllText(path).Split('\n', 2);
        return new(lines[^1], ReadCount(lines[0]) ?? File.GetLastWriteTimeUtc(path).Ticks);
    }

    static long? ReadCount(string text) =>
        long.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var count) ? count : null;

    Agreement ReadAgreement() => Read(synced);

    static Agreement Read(string file) =>
        File.Exists(file) && File.ReadAllText(file).Split('\n') is [var identity, var text, var hash] && ReadCount(text) is { } count
            ? new(identity, count, hash)
            : default;
}
