namespace Vantor.Saving;

public enum SaveTransferError
{
    NoError,
    NetworkError,
    ServerError,
}

/// The server that keeps copies of saves, each under a key that support or another device knows.
public interface ISaveTransfer
{
    /// Answers on the main thread, never within the call.
    void TransferFromServer(string gameDataKey, Action<byte[]?, SaveTransferError> finished);
}
