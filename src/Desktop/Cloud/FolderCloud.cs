using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Stands in for the cloud service: a folder that several data folders share, or of which a sync program keeps a copy on each computer. It
/// believes every login. Without the folder the cloud is out of reach.
///
///     logins/HASH              the identity that a login belongs to
///     identities/ID/DATASET/   its records, each a `RecordVersion` and a text
/// </summary>
public sealed class FolderCloud(string folder) : ICloudSync
{
    /// <summary>
    /// The option for the cloud's folder. Without it the game takes one inside its data folder, and the developer commands have
    /// no cloud.
    /// </summary>
    public static readonly Option<string?> Folder = Option.Text(
        "--cloud",
        "DIR",
        "a folder that stands for the cloud; several data folders can share it (default: inside the data folder)"
    );
    public static readonly StandIn StandIn = new(Connect, Folder);

    static readonly TimeSpan LongestWait = TimeSpan.FromSeconds(10);

    /// <summary>The error numbers for a file that another program holds: on Linux, macOS, some network drives, and Windows.</summary>
    static readonly int[] HeldByAnother = [11, 35, 16, 26, unchecked((int)0x80070020), unchecked((int)0x80070021)];

    static void Connect(Options options)
    {
        if (options.Get(Folder) is not { } folder)
            return;
        SaveDoors.Cloud = new FolderCloud(folder);
        try
        {
            Directory.CreateDirectory(folder);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"The cloud folder cannot be made: {e.Message}");
        }
    }

    static int runningJobs;

    internal static void RunInBackground(Action work)
    {
        Interlocked.Increment(ref runningJobs);
#pragma warning disable RS0030 // Like an outside service, it answers on threads of its own.
        ThreadingUtil.Instance.RunOnBackgroundThread(() =>
        {
            try
            {
                work();
            }
            finally
            {
                Interlocked.Decrement(ref runningJobs);
            }
        });
#pragma warning restore RS0030
    }

    /// <summary>
    /// Waits until no sync or login is under way. Tests need this before they start afresh, as those would go on writing.
    /// </summary>
    public static void WaitUntilIdle() => SpinWait.SpinUntil(static () => Volatile.Read(ref runningJobs) == 0, LongestWait * 3);

    readonly Lock gate = new();
    readonly SortedDictionary<string, string> logins = new(StringComparer.Ordinal);
    readonly Dictionary<string, FolderDataset> datasets = [];

    /// <summary>Makes the cloud behave like a folder that cannot be written.</summary>
    public bool Refuses { get; set; }
    public bool IsOnThisComputer =>
        Path.GetFullPath(folder).StartsWith(Path.GetFullPath(DataFolder.Path + Path.DirectorySeparatorChar), StringComparison.Ordinal);
    public bool HasPlayers => Directory.Exists(Path.Combine(folder, "logins"));
    public string? CachedIdentityId { get; private set; }

    public int LoginCount
    {
        get
        {
            lock (gate)
                return logins.Count;
        }
    }

    public ICloudDataset OpenOrCreateDataset(string name)
    {
        lock (gate)
            return datasets.TryGetValue(name, out var known) ? known : datasets[name] = new FolderDataset(this, name);
    }

    public void AddLogin(string providerKey, string token)
    {
        lock (gate)
            logins[providerKey] = token;
    }

    public void RemoveLogin(string providerKey)
    {
        lock (gate)
            if (logins.Remove(providerKey) && logins.Count == 0)
                CachedIdentityId = null;
    }

    /// <summary>
    /// Finds the identity of this device's logins. In a stepped run it answers at once, since the few seconds that a sync waits
    /// for it pass there before a thread has started.
    /// </summary>
    public void GetIdentityIdAsync(Action<string?> finished)
    {
        if (Clock.IsStepped)
            Find();
        else
            RunInBackground(Find);

        void Find()
        {
            string? id = null;
            try
            {
                using var _ = Enter();
                (id, var _) = FindIdentity();
            }
            catch (Exception e) when (e is IOException or UnauthorizedAccessException)
            {
                EngineLog.Write(LogLevel.Warning, $"The cloud is out of reach: {e.Message}");
                // With the identity of the last sync the next one can begin, and finds the folder when it is back.
                id = CachedIdentityId = ((FolderDataset)OpenOrCreateDataset("Main")).AgreedIdentity;
                // Who is signing in for the first time is told there.
                if (id != null || SaveDoors.SignIn is LocalAccounts { HasAsked: false })
                    ThreadingUtil.Instance.RunOnEngineMainThread(TellOutOfReach, waitForCompletion: false);
            }
            finished(id);
        }
    }

    void TellOutOfReach() =>
        SaveDoors.ShowAlert(
            new(
                $"The folder {folder} cannot be opened. Play on: your game is kept on this computer, and goes to the cloud when the folder is back.",
                "Cloud Out of Reach"
            )
        );

    public void WipeData()
    {
        lock (gate)
        {
            foreach (var dataset in datasets.Values)
                dataset.Wipe();
            logins.Clear();
            CachedIdentityId = null;
        }
    }

    /// <summary>Locks the folder for one device at a time. The system gives the lock up when a program ends, however it ends.</summary>
    internal IDisposable Enter()
    {
        if (Refuses)
            throw new IOException("The cloud folder cannot be written.");
        var until = Clock.MachineNow + LongestWait;
        while (true)
            try
            {
                return new FileStream(Path.Combine(folder, "lock"), FileMode.OpenOrCreate, FileAccess.ReadWrite, FileShare.None);
            }
            catch (IOException e) when (HeldByAnother.Contains(e.HResult) && Clock.MachineNow < until)
            {
                Thread.Sleep(20);
            }
    }

    /// <summary>
    /// Finds the identity of the logins; call it within `Enter`. All logins of a device are one person: if they had several
    /// identities, the others' datasets come along under the returned names.
    /// </summary>
    internal (string Id, IReadOnlyList<string> MergedDatasets) FindIdentity()
    {
        string[] files;
        lock (gate)
            files = [.. logins.Select(login => Path.Combine(folder, "logins", Hash($"{login.Key} {login.Value}")))];
        if (files.Length == 0)
            throw new IOException("Nobody is signed in.");
        Directory.CreateDirectory(Path.Combine(folder, "logins"));
        var known = files.Where(File.Exists).Select(File.ReadAllText).Where(IsIdentity).Distinct().ToArray();
        var id = known.FirstOrDefault() ?? FirstIdentity(files[0]);
        Directory.CreateDirectory(Path.Combine(folder, "identities", id));
        foreach (var other in known.Skip(1))
        {
            foreach (var dataset in Directory.GetDirectories(Path.Combine(folder, "identities", other)))
                Directory.Move(dataset, Path.Combine(folder, "identities", id, $"{Path.GetFileName(dataset)}.{other}"));
            files = [.. files, .. Directory.GetFiles(Path.Combine(folder, "logins")).Where(file => File.ReadAllText(file) == other)];
        }
        // A file that is written anew at each sync would be copied each time, and be in conflict on two computers.
        foreach (var file in files.Where(file => !File.Exists(file) || File.ReadAllText(file) != id))
            SafeFile.Write(file, id);
        // The player may have signed out since.
        lock (gate)
            CachedIdentityId = logins.Count > 0 ? id : throw new IOException("Nobody is signed in.");
        var names = Directory.GetDirectories(Path.Combine(folder, "identities", id)).Select(path => Path.GetFileName(path));
        return (id, [.. names.Where(name => name.Contains('.')).Order(StringComparer.Ordinal)]);
    }

    /// <summary>Whether nobody has ever signed in with a login. False also while the cloud is out of reach.</summary>
    public bool IsNew(string providerKey, string token) =>
        Directory.Exists(folder) && !File.Exists(Path.Combine(folder, "logins", Hash($"{providerKey} {token}")));

    /// <summary>
    /// The identity that a login begins with. Its first half follows from the login, so that a damaged file costs nobody their game. The
    /// other half is new in every cloud: what a device agreed on with one does not hold in another that stands in its place, as when a
    /// drive was missing.
    /// </summary>
    string FirstIdentity(string loginFile)
    {
        const int Half = 18;
        var start = Guid.ParseExact(Path.GetFileName(loginFile)[..32], "N").ToString()[..Half];
        var known = Directory.CreateDirectory(Path.Combine(folder, "identities")).GetDirectories($"{start}*");
        return known is [var own, ..] ? own.Name : start + Guid.NewGuid().ToString()[Half..];
    }

    /// <summary>Anything else in a login's file is damage, and no part of a path.</summary>
    static bool IsIdentity(string text) => Guid.TryParseExact(text, "D", out _);

    internal string RecordPath(string identity, string dataset, string key) => Path.Combine(folder, "identities", identity, dataset, key);

    internal static string Hash(string text) => Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(text)));
}
