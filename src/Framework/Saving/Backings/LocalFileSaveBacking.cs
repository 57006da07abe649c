/*
 * Keeps the save record in a single file through `RecordFile`, which does the locking, retries and
 * atomic replacement.
 */
using Vantor.Engine;

namespace Vantor.Saving;

/// <summary>Keeps the record on this device only.</summary>
public sealed class LocalFileSaveBacking : SaveBacking
{
    readonly RecordFile file = new(FakeCognitoFilePath("Main", "Main"));

    public static string FakeCognitoFilePath(string dataset, string record) => DataFolder.File("FakeCognito", dataset, record);

    public override string? GetData() => file.Read();

    public override bool GoBack() => file.GoBack();

    public override bool PutData(string toWrite, string? expected) => file.Replace(expected, toWrite);

    public override void WipeData() => file.Delete();

    /// <summary>
    /// There is no cloud here, so each call reports failure at once, on the caller's thread.
    /// </summary>
    public override void Synchronize(bool wait) => OnSyncFailed();
}
