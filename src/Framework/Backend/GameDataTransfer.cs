/*
 * Uploads copies of the save and downloads one by its key. Both directions write a binary body
 * that starts with the pairs from `Parameters`, run `Send` as a coroutine through `ThreadingUtil`,
 * and let a local `Answered` turn the reply into a result and an `Error`. An upload is answered in
 * JSON, a download in a series of typed objects. `AutoTransferSaveGame` builds on the upload and
 * remembers the day of the last one in the preferences.
 */
using System.Collections;
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane.Util;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// Puts copies of the save with the server, and fetches one back by its key. Each callback hears once, on the main thread.
/// </summary>
public sealed class GameDataTransfer : ISaveTransfer
{
    public readonly record struct Error(SaveTransferError ErrorType, string? Detail)
    {
        /// <summary>
        /// Callers compare `ErrorType` with `SaveTransferError.NoError`, so that member must stay
        /// the enum's zero value.
        /// </summary>
        public static Error NoError => default;
    }

    public const string UploadPath = "/uploadGameData",
        DownloadPath = "/downloadGameData";
    public const string DontReplaceDataKey = "dontReplaceData",
        ShortExpirationDateKey = "shortExpirationDate",
        SendRecoveryLinkKey = "sendRecoveryLink",
        GameDataKey = "gameDataKey",
        OwnerKey = "copyOwner";
    public const string LastTransferDateKey = "GameDataTransferLastAutoUploadDate";
    public const byte ResponseTypeGameData = 2;

    const float Timeout = 60;
    /// <summary>
    /// Counting 366 days for each year keeps day numbers rising and distinct, though one is skipped
    /// after a common year. 31 December 2024 is 8 * 366 + 366 = 3294, and 1 January 2025 is 9 * 366
    /// + 1 = 3295.
    /// </summary>
    const int FirstYear = 2016,
        DaysOfAYear = 366;

    GameDataTransfer() { }

    public static GameDataTransfer Instance { get; } = new();

    public string UploadURL => Orvane.BaseAddress + UploadPath;
    public string DownloadURL => Orvane.BaseAddress + DownloadPath;

    /// <summary>Uploads a copy of the save once a day, from the second day on. True when an upload has begun.</summary>
    public bool AutoTransferSaveGame()
    {
        var now = GameTime.Now;
        var (today, last) = ((now.Year - FirstYear) * DaysOfAYear + now.DayOfYear, Preferences.GetInt(LastTransferDateKey));
        // `today` is negative for dates before 2016, which only a wrong clock gives; no day is
        // stored then.
        if (AbstractSaveManager.AbstractInstance is not { } saves || today < 0 || last == today)
            return false;
        // Zero stands for no day recorded yet. A recorded day in the future means that the clock
        // went back, and the wait starts again from today.
        if (last == 0 || last > today)
        {
            Preferences.SetInt(LastTransferDateKey, today);
            return false;
        }
        // Leaves the stored day alone, so a later call on the same day can try again.
        if (saves.SaveCurrentDataToString() is not { Length: > 0 } record)
            return false;
        // Stored before the answer arrives, or another call in the meantime would start a second
        // upload.
        Preferences.SetInt(LastTransferDateKey, today);
        TransferToServer(
            Encoding.UTF8.GetBytes(record),
            dontReplaceData: true,
            shortExpirationDate: false,
            sendRecoveryLink: false,
            error =>
            {
                // Yesterday's number lets the next call today try again. Zero would count as a
                // first day and put the upload off until tomorrow.
                if (error.ErrorType != SaveTransferError.NoError)
                    Preferences.SetInt(LastTransferDateKey, today - 1);
            }
        );
        return true;
    }

    public void TransferToServer(
        byte[] data,
        bool dontReplaceData,
        bool shortExpirationDate,
        bool sendRecoveryLink,
        Action<Error>? callback
    )
    {
        (string Key, bool IsSet)[] flags =
        [
            (DontReplaceDataKey, dontReplaceData),
            (ShortExpirationDateKey, shortExpirationDate),
            (SendRecoveryLinkKey, sendRecoveryLink),
        ];
        // Only flags that are set are sent, so leaving one out means false. The key of the copy is
        // dropped here; callers who need it use `Upload`.
        Upload(data, [.. flags.Where(static flag => flag.IsSet).Select(static flag => flag.Key)], (_, error) => callback?.Invoke(error));
    }

    /// <summary>Uploads data and hands over the key of the copy.</summary>
    public void Upload(byte[] data, string[] flags, Action<string?, Error> callback)
    {
        var body = OrvaneWire.WriteRequest(output =>
        {
            // The order is part of the format: the pairs, the data's length, then the data itself.
            output.WritePairs([.. flags.Select(static flag => KeyValuePair.Create(flag, "true")), .. Parameters()]);
            output.WriteInt(data.Length);
            output.Write(data);
        });
        ThreadingUtil.Instance.RunLater(Send(UploadURL, body, Answered));

        void Answered(OrvaneRequest request)
        {
            // A transport error is checked first, since the text is only worth parsing when a
            // reply came. Each branch calls back once.
            if (!string.IsNullOrEmpty(request.Error))
                callback(null, Fail(SaveTransferError.NetworkError, "Failed to transfer game data to the server: " + request.Error));
            else if (Json.ParseObject(request.Text) is not { } reply)
                callback(null, Fail(SaveTransferError.ServerError, "Invalid response while transferring game data to the server"));
            else if (reply.TryGetValue("error", out var refusal))
                callback(null, Fail(SaveTransferError.ServerError, "Error transferring game data to the server: " + refusal));
            else
                callback(reply.GetValueOrDefault(GameDataKey) as string, Error.NoError);
        }
    }

    /// <summary>
    /// Hands over the data, or null together with an error that says why. The key must not be null,
    /// as its length is read at once.
    /// </summary>
    public void TransferFromServer(string gameDataKey, Action<byte[]?, Error>? callback)
    {
        // The key comes from a link, which may be longer than a pair can hold; no key is that long.
        var key = gameDataKey[..Math.Min(gameDataKey.Length, byte.MaxValue)];
        var body = OrvaneWire.WriteRequest(output => output.WritePairs([new(GameDataKey, key), .. Parameters()]));
        ThreadingUtil.Instance.RunLater(Send(DownloadURL, body, Answered));

        void Answered(OrvaneRequest request)
        {
            var (data, error) = string.IsNullOrEmpty(request.Error)
                ? ReadDownload(request.Bytes)
                : (null, Fail(SaveTransferError.NetworkError, "Failed to transfer game data from the server: " + request.Error));
            callback?.Invoke(data, error);
        }
    }

    /// <summary>
    /// The interface knows only the kind of error, so the detail text is dropped here; `Fail` has
    /// logged it by then.
    /// </summary>
    void ISaveTransfer.TransferFromServer(string gameDataKey, Action<byte[]?, SaveTransferError> finished) =>
        TransferFromServer(gameDataKey, (data, error) => finished(data, error.ErrorType));

    /// <summary>What says whose copy it is. It must also be known where no backend client runs, as in a developer command.</summary>
    static OrderedDictionary<string, string> Parameters()
    {
        // The owner value is a hash, so the save's id itself is not sent. The same save gives the
        // same value each time, and changing the hashed text would cut the tie to copies uploaded
        // before.
        var own = RequestParameters.Instance;
        var pairs = Orvane.Instance == null ? [] : own.GetParametersForServer(RequestType.GameDataTransfer);
        // An id of 0 is not sent. `TryAdd` keeps a `userID` that the server parameters already
        // contain.
        if (own.UserID != 0)
            pairs.TryAdd("userID", own.UserID.ToString(CultureInfo.InvariantCulture));
        // The user's id is no secret, but the save's is. It decides which older copies this one may replace.
        if (SaveGameExtensions.CurrentSaveGame?.GameDataBase.SaveID is { Length: > 0 } save)
            pairs[OwnerKey] = Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes($"copies of {save}")));
        return pairs;
    }

    static IEnumerator Send(string url, byte[] body, Action<OrvaneRequest> answered)
    {
        // The request must live until `answered` returns, because the callbacks read its text or
        // bytes; only then is it disposed.
        using var request = new OrvaneRequest(null, url, body);
        yield return request.MakeRequest(useTimeout: true, Timeout);
        answered(request);
    }

    static (byte[]?, Error) ReadDownload(byte[] reply)
    {
        try
        {
            // The first object that holds game data or an error decides, and later ones are
            // ignored. Other types are logged and passed over. The `try` surrounds the whole loop,
            // so a malformed reply becomes a server error.
            foreach (var part in ResponseObject.ReadResponseObjects(reply))
                if (part.Type == ResponseTypeGameData)
                    return (part.Payload, Error.NoError);
                else if (part.Type == ResponseObject.ResponseTypeError)
                    return (null, Fail(SaveTransferError.ServerError, "Server returned error: " + part.PayloadAsString));
                else
                    EngineLog.Write(LogLevel.Info, $"Skipping unknown object type {part.Type} of length {part.Length}");
        }
        catch (Exception e) when (e is InvalidDataException or EndOfStreamException)
        {
            return (null, Fail(SaveTransferError.ServerError, "Invalid response while transferring game data from the server"));
        }
        // Reached when the reply was empty or held only unknown types; this error has no detail
        // and is not logged as one.
        return (null, new(SaveTransferError.ServerError, null));
    }

    /// <summary>To play without a network is no fault, and only a warning.</summary>
    static Error Fail(SaveTransferError type, string message)
    {
        // Logs and builds the error in one step, so the log and the `Detail` that callers get have
        // the same text.
        EngineLog.Write(type == SaveTransferError.NetworkError ? LogLevel.Warning : LogLevel.Error, message);
        return new(type, message);
    }
}
