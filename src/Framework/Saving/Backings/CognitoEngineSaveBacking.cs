/*
 * Keeps the save record in a cloud dataset and passes the results of its syncs on as events on the
 * main thread. The constructor opens the dataset once; when it gets null, no handler is attached,
 * and reads, writes and syncs do nothing. During a sync the service may call `HandleConflict` or
 * `HandleDatasetMerged`, which both leave the choice to the inherited `ConflictHandler` through
 * `Decide`. That handler must be set before the first sync, since without it a conflict ends the
 * sync as a failure.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Keeps the record in a dataset that the cloud syncs between the player's devices.</summary>
public sealed class CognitoEngineSaveBacking : SaveBacking
{
    const string MainDatasetName = "Main",
        MainRecordName = "Main";

    public static TimeSpan SyncOnExitTimeout { get; set; } = TimeSpan.FromMilliseconds(12_000);

    readonly ICloudSync cloud;
    readonly ICloudDataset? dataset;

    public CognitoEngineSaveBacking(ICloudSync cloud)
    {
        this.cloud = cloud;
        dataset = cloud.OpenOrCreateDataset(MainDatasetName);
        if (dataset == null)
            return;
        dataset.ConflictHandler = HandleConflict;
        dataset.MergeHandler = HandleDatasetMerged;
        // Posted without waiting: `Synchronize(true)` may be blocking the main thread, and its own
        // handler, added later, runs only after this one returns.
        dataset.SyncSucceeded += () =>
        {
            DebugLog("Cognito Sync succeeded");
            ThreadingUtil.Instance.RunOnEngineMainThread(OnSyncSucceeded, waitForCompletion: false);
        };
        dataset.SyncFailed += reason =>
        {
            DebugLog($"Cognito Sync Failed: {reason}");
            ThreadingUtil.Instance.RunOnEngineMainThread(OnSyncFailed, waitForCompletion: false);
        };
    }

    public string? CognitoIdentityID => cloud.CachedIdentityId;

    public override bool Supported => dataset != null;
    public override bool SupportsSyncing => true;

    public override bool CanSync
    {
        get
        {
            // A login alone is not enough: the identity must also have arrived, which
            // `AddIdentityProvider` requests at the first login.
            if (dataset == null || cloud.LoginCount == 0)
                return false;
            if (!string.IsNullOrEmpty(cloud.CachedIdentityId))
                return true;
            DebugLog("Cannot synchronize: no credentials");
            return false;
        }
    }

    /// <summary>
    /// Without a dataset nothing reaches the cloud, so the answer is true.
    /// </summary>
    public override bool HasUnsynchronizedData => dataset?.IsModified(MainRecordName) ?? true;

    public override string? GetData() => dataset == null ? "" : dataset.Get(MainRecordName);

    public override bool GoBack() => dataset?.GoBack(MainRecordName) ?? false;

    public override bool PutData(string toWrite, string? expected) => dataset?.Put(MainRecordName, toWrite, expected) ?? false;

    /// <summary>Asks for the account's identity in the background; `CognitoIdentityID` has it afterwards.</summary>
    public void CacheCognitoIdentityID() => cloud.GetIdentityIdAsync(static _ => { });

    /// <summary>Deletes the record here, and with the next sync in the cloud.</summary>
    public void DeleteMainDataset() => dataset?.Delete();

    public override void WipeData() => cloud.WipeData();

    public override int ProviderCount => cloud.LoginCount;

    public override void AddIdentityProvider(IdentityProvider provider)
    {
        if (provider.Token is not { Length: > 0 } token)
            return;
        cloud.AddLogin(provider.ProviderKey, token);
        if (cloud.LoginCount == 1)
            cloud.GetIdentityIdAsync(id => DebugLog($"GetIdentityIdAsync finished: {id}"));
    }

    public override void RemoveIdentityProvider(IdentityProvider provider) => cloud.RemoveLogin(provider.ProviderKey);

    public override void Synchronize(bool wait)
    {
        if (dataset == null)
            return;
        if (!wait)
        {
            dataset.Synchronize();
            return;
        }
        using var finished = new ManualResetEventSlim();
        void Succeeded() => finished.Set();
        void Failed(Exception _) => finished.Set();
        // Subscribed before the sync starts, or a quick answer could be missed and the wait would
        // run to the timeout.
        dataset.SyncSucceeded += Succeeded;
        dataset.SyncFailed += Failed;
        try
        {
            dataset.Synchronize();
            if (!finished.Wait(SyncOnExitTimeout))
                EngineLog.Write(
                    LogLevel.Error,
                    $"Didn't finish syncing within {SyncOnExitTimeout.TotalSeconds:0} seconds; allowing app to terminate anyway."
                );
        }
        finally
        {
            // The handlers are removed before `finished` is disposed on return, so that later
            // syncs do not set it.
            dataset.SyncSucceeded -= Succeeded;
            dataset.SyncFailed -= Failed;
        }
    }

    string? HandleConflict(CloudConflict conflict)
    {
        var (name, key, local, remote, newer) = conflict;
        DebugLog(
            $"HandleConflict: Dataset name = {name}; record key = {key}; local record sync count = {local.SyncCount}; remote record sync count = {remote.SyncCount}"
        );
        // The remote count is part of the key: count 7 gives `sync:7`, and the next change in the
        // cloud gives another key, so the player's earlier choice no longer applies. A cancelled
        // decision yields null, which fails the sync.
        if (name == MainDatasetName && key == MainRecordName)
            return Decide(local.Value, remote.Value, $"sync:{remote.SyncCount}", newer).Choose(local.Value, remote.Value);
        EngineLog.Write(LogLevel.Warning, $"Conflict in unexpected data: dataset name: {name}; recordName: {key}");
        return null;
    }

    /// <summary>Merges the records of other datasets into this one, one after the other.</summary>
    bool HandleDatasetMerged(IReadOnlyList<string> sourceNames)
    {
        foreach (var name in sourceNames)
        {
            if (cloud.OpenOrCreateDataset(name) is not { } source)
                return false;
            // Read anew for each source: with sources A and B, B is weighed against the result of
            // merging A.
            var (local, remote) = (dataset!.Get(MainRecordName), source.Get(MainRecordName));
            var resolution = Decide(local, remote, $"record:{name}");
            if (resolution.Type == ConflictResolutionType.Cancel)
                return false;
            // Only a record that is on this disk may go to the cloud.
            if (resolution.Choose(local, remote) is { } chosen && chosen != local && !dataset.Put(MainRecordName, chosen, local))
                return false;
            // Deleted only after the chosen text is stored, since the source may hold the only
            // copy until then. If a later source fails, the ones before it stay merged.
            source.Delete();
            source.Synchronize();
        }
        return true;
    }

    ConflictResolution Decide(string? local, string? remote, string key, NewerSide newer = NewerSide.Unknown) =>
        ConflictHandler?.Invoke(local, remote, key, newer) ?? ConflictResolution.CancelResolution;
}
