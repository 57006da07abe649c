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
    /// <summary>Answers on the main thread, never within the call.</summary>
    void TransferFromServer(string gameDataKey, Action<byte[]?, SaveTransferError> finished);
}
