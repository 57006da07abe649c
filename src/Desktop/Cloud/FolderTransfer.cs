using System.Security.Cryptography;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// Stands in for the server that keeps copies of saves for recovery links: a folder.
public sealed class FolderTransfer(string folder) : ISaveTransfer
{
    /// The key that the data can be fetched with.
    public string Store(byte[] data)
    {
        Directory.CreateDirectory(folder);
        var key = Convert.ToHexStringLower(RandomNumberGenerator.GetBytes(12));
        SafeFile.Write(Path.Combine(folder, key), data);
        return key;
    }

    public void TransferFromServer(string gameDataKey, Action<byte[]?, SaveTransferError> finished) =>
        ThreadingUtil.Instance.RunOnEngineMainThread(() =>
        {
            var (data, error) = Fetch(gameDataKey);
            finished(data, error);
        });

    (byte[]?, SaveTransferError) Fetch(string key)
    {
        if (!Directory.Exists(folder))
            return (null, SaveTransferError.NetworkError);
        // The key comes from a link that anybody may have written.
        var path = Path.Combine(folder, key);
        return key.All(char.IsAsciiLetterOrDigit) && File.Exists(path)
            ? (File.ReadAllBytes(path), SaveTransferError.NoError)
            : (null, SaveTransferError.ServerError);
    }
}
