using Vantor.Engine;
using Vantor.Saving;

namespace Halvik.Desktop;

/// <summary>
/// One dataset as this device has it. Beside the record lies what the cloud last had of it, so that nothing needs to be marked as changed and
/// a sync that was cut off can simply be done again.
/// </summary>
sealed class FolderDataset(FolderCloud cloud, string name) : ICloudDataset
{
    const string MainKey = "Main";

    /// <summary>How long a sync program may leave a record unfinished.</summary>
    const int SecondsOfACopy = 5;

    readonly Lock syncing = new();
    readonly string path = LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey);
    readonly RecordFile file = new(LocalFileSaveBacking.FakeCognitoFilePath(name, MainKey));
    bool isDeleted;

    /// <summary>What device and cloud last agreed on, and the digest of the record that was stored here before that.</summary>
    sealed record Agreement(string Identity, RecordVersion Version, string Before, string Text)
    {
        /// <summary>
        /// Stands here after a damage that took all of the above. Any cloud may have play from here that is lost, so the dates of the two
        /// games don't tell which is newer.
        /// </summary>
        public static readonly Agreement Lost = new("", RecordVersion.None, "", "");
    }

    string AgreementFile => path + ".synced";

    /// <summary>The account's identity at the last sync; null when there was none.</summary>
    internal string? AgreedIdentity => ReadAgreement()?.Identity is { Length: > 0 } identity ? identity : null;

    public event Action? SyncSucceeded;
    public event Action<Exception>? SyncFailed;
    public Func<CloudConflict, string?>? ConflictHandler { get; set; }
    public Func<IReadOnlyList<string>, bool>? MergeHandler { get; set; }

    public string? Get(string key) => key == MainKey ? file.Read() : null;

    public bool Put(string key, string value, string? expected) => key == MainKey && file.Replace(expected, value);

    public bool IsModified(string key) => Get(key) is { } text && text != ReadAgreement()?.Text;

    public bool GoBack(string key)
    {
        if (key != MainKey)
            return false;
        var (damaged, before, agreed) = (file.Read(), file.ReadPrevious(), ReadAgreement());
        var hasBefore = file.GoBack();
        // The record before may be older than the synced one, which is kept here too.
        if (
            agreed != null
            && agreed != Agreement.Lost
            && agreed.Text != damaged
            && (before == null || FolderCloud.Hash(before) == agreed.Before)
        )
            return file.Replace(before, agreed.Text) || hasBefore;
        if (agreed == null && (damaged ?? before) != null)
            Write(Agreement.Lost);
        return hasBefore;
    }

    public void Delete()
    {
        Wipe();
        isDeleted = true;
    }

    internal void Wipe()
    {
        file.Delete();
        if (Directory.Exists(Path.GetDirectoryName(path)))
            foreach (var beside in Directory.GetFiles(Path.GetDirectoryName(path)!, $"{MainKey}.*"))
                File.Delete(beside);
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
        {
            var dataset = (FolderDataset)cloud.OpenOrCreateDataset(other);
            // The game of another account is not played here, so the cloud has the newest.
            dataset.ConflictHandler = static conflict => conflict.Remote.Value;
            dataset.Exchange(identity, cloud.RecordPath(identity, other, MainKey));
        }
        if (!MergeHandler(merged))
            throw new IOException("The merged datasets wait for a decision.");
        Exchange(identity, path);
    }

    /// <summary>Exchanges records with the cloud, and does so again when the game has saved meanwhile or an evening was found there.</summary>
    void Exchange(string identity, string path)
    {
        while (!TryExchange(identity, path) || BringBackEvening(path))
            Thread.Yield();
    }

    /// <summary>Stores here and in the cloud what the two records come to. False when the game has saved meanwhile.</summary>
    bool TryExchange(string identity, string path)
    {
        var local = file.Read();
        var agreed = ReadAgreement();
        var isOther = agreed != Agreement.Lost && agreed?.Identity != identity;
        var (remote, version) = ReadRemote(path, isOther ? null : agreed);
        // While a drive is missing, or an account is not copied yet, another folder lies in the cloud's place, with an identity of its own.
        // What was agreed on there holds only for a record that goes on from it.
        if (isOther && remote != null && !(agreed is { Version.IsNumber: false } && !version.IsNumber && version.Includes(agreed.Version)))
            agreed = null;
        var chosen =
            local == null ? remote
            : remote == null || remote == local || remote == agreed?.Text ? local
            : Decide(local, remote, version, agreed);
        if (chosen == null)
            return true;
        // Nothing of a player may come back who has signed out meanwhile.
        if (cloud.CachedIdentityId != identity)
            throw new IOException("The player has signed out.");
        if (chosen != local && !file.Replace(local, chosen))
            return file.Read() == local ? throw new IOException("The save could not be written.") : false;
        if (chosen == remote)
            Agree(identity, version, chosen);
        else
            Send(path, identity, FindVersion(chosen, remote, version, agreed), chosen, agreed);
        return true;
    }

    /// <summary>
    /// Writes a record to the cloud. It is agreed on before: if the program is killed in between, the version tells the next sync that the
    /// cloud's record is the earlier one.
    /// </summary>
    void Send(string path, string identity, RecordVersion version, string text, Agreement? before)
    {
        Agree(identity, version, text);
        try
        {
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            SafeFile.Write(path, $"{version.Text}\n{text}");
        }
        catch
        {
            if (before != null)
                Write(before);
            else
                File.Delete(AgreementFile);
            throw;
        }
    }

    /// <summary>
    /// Puts an evening back in its place in the cloud, where the next exchange joins it with the record here. When a record has changed on two
    /// computers, a sync program keeps the newer file, perhaps that of a mere start, and leaves the other one beside it.
    /// </summary>
    bool BringBackEvening(string path)
    {
        var known = ReadAgreement()?.Version ?? RecordVersion.None;
        foreach (var copy in Directory.CreateDirectory(Path.GetDirectoryName(path)!).GetFiles())
            try
            {
                if (
                    File.ReadLines(copy.FullName).Take(2).ToArray() is [var line, var evening]
                    && RecordVersion.Parse(line) is { IsNumber: false } version
                    && version.Includes(known)
                    && !known.Includes(version)
                    && SaveRecords.IsWhole(evening)
                )
                {
                    SafeFile.Write(path, $"{line}\n{evening}");
                    return true;
                }
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                EngineLog.Write(LogLevel.Warning, $"A copy of the cloud's record is left alone: {e.Message}");
            }
        return false;
    }

    string Decide(string local, string remote, RecordVersion version, Agreement? agreed) =>
        ConflictHandler?.Invoke(
            new(
                name,
                MainKey,
                new(local, agreed?.Version.Latest ?? 0),
                new(remote, version.Latest),
                FindNewer(local, remote, version, agreed)
            )
        )
        ?? throw new IOException("The record changed on two devices.");

    /// <summary>
    /// Finds the record that goes on from the other one. Who only opened the game here, before an evening at another computer was copied, has
    /// not played.
    /// </summary>
    static NewerSide FindNewer(string local, string remote, RecordVersion version, Agreement? agreed)
    {
        if (agreed == null)
            return NewerSide.Unknown;
        var (hasAll, hasNews) = (version.Includes(agreed.Version), !agreed.Version.Includes(version));
        // A sync program has brought an earlier record back.
        if (!hasAll && !hasNews && !version.IsNumber)
            return NewerSide.Local;
        if (!SaveConflictRules.IsPlayedSince(agreed.Text, remote))
            return local == agreed.Text ? NewerSide.Remote : NewerSide.Local;
        return hasAll && hasNews && !SaveConflictRules.IsPlayedSince(agreed.Text, local) ? NewerSide.Remote : NewerSide.Neither;
    }

    /// <summary>
    /// The version of a record that goes to the cloud. It is a new one when this computer adds some play, or when its game was chosen over
    /// the cloud's.
    /// </summary>
    static RecordVersion FindVersion(string chosen, string? remote, RecordVersion version, Agreement? agreed)
    {
        var own = agreed?.Version ?? RecordVersion.None;
        if (!version.IsNumber && !SaveConflictRules.IsPlayedSince(remote, chosen))
            return version;
        if (!own.IsNumber && own.Includes(version) && agreed!.Text != remote && !SaveConflictRules.IsPlayedSince(agreed.Text, chosen))
            return own;
        return version.With(own).Next(DeviceIdentity.Id[..8]);
    }

    void Agree(string identity, RecordVersion version, string text)
    {
        var before = FolderCloud.Hash(file.ReadPrevious() ?? "");
        // The game may have gone on since, and the record before is this one then, or a later one.
        var agreement = new Agreement(identity, version, file.Read() == text ? before : "", text);
        if (agreement != ReadAgreement())
            Write(agreement);
    }

    void Write(Agreement agreed) =>
        SafeFile.Write(AgreementFile, $"{agreed.Identity}\n{agreed.Version.Text}\n{agreed.Before}\n{agreed.Text}");

    Agreement? ReadAgreement() =>
        ReadText(AgreementFile)?.Split('\n', 4) switch
        {
            [var identity, var version, var before, var text] when RecordVersion.Parse(version) is { } known => new(
                identity,
                known,
                before,
                text
            ),
            // Older programs kept the text in a file of its own.
            [var identity, var number, _] when RecordVersion.Parse(number) is { } known && ReadText(path + ".common") is { } text => new(
                identity,
                known,
                ReadText(path + ".before-synced") ?? "",
                text
            ),
            _ => null,
        };

    static string? ReadText(string file) => File.Exists(file) ? File.ReadAllText(file) : null;

    static (string? Text, RecordVersion Version) ReadRemote(string path, Agreement? agreed)
    {
        if (ReadText(path)?.Split('\n', 2) is not { } lines)
            return (null, RecordVersion.None);
        if (!SaveRecords.IsWhole(lines[^1]))
        {
            // The play that a damaged record tells of is not in it.
            if (Clock.MachineNow - File.GetLastWriteTimeUtc(path) is not { TotalSeconds: >= 0 and < SecondsOfACopy })
                return (lines[^1], RecordVersion.None);
            Thread.Sleep(500);
            return ReadRemote(path, agreed);
        }
        var version = RecordVersion.Parse(lines[0]) ?? new($"{File.GetLastWriteTimeUtc(path).Ticks}");
        // An older program's record is believed to go on from what was there.
        var isNext = agreed != null && version.IsNumber && version.Latest > agreed.Version.Number;
        return (lines[^1], isNext ? version.With(agreed!.Version) : version);
    }
}
