namespace Vantor.Saving;

public enum SaveTransferError
{
    NoError,
    NetworkError,
    ServerError,
}

/// <summary>The server that keeps copies of saves, each under a key that support or another device knows.</summary>
public interface ISaveTransfer
{
    /// <summary>Fetches a save by its key. The callback is called on the main thread, after this has returned.</summary>
    void TransferFromServer(string gameDataKey, Action<byte[]?, SaveTransferError> finished);
}
