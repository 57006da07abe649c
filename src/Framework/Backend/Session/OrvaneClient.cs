/*
 * Sends the game's report as a coroutine and gathers the outcome, data and errors alike, in one
 * dictionary. `Send` builds the report, waits for the request, lets `SessionControl` parse the
 * reply, and then posts the dictionary to the observers. `Guard` turns exceptions from building
 * and parsing into error text, so the notification goes out after those failures too.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Orvane.Util;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>
/// One exchange with the backend: the report goes out, and whatever comes of it is told in one notification. Main thread only.
/// </summary>
public class OrvaneClient
{
    /// <summary>The longest exchange, in seconds, whose server time still counts as accurate.</summary>
    const double LongestReliableSeconds = 20;

    readonly string serverURL = Orvane.BaseAddress + SessionControl.Path;

    public virtual IEnumerator Send(float timeout)
    {
        var result = new ObjectDictionary();
        Orvane.LogVerbose("Client sending information to server.");
        byte[]? report = null;
        // C# allows no `yield return` inside a `try` that has a `catch`, so the steps that may
        // throw run as lambdas in `Guard`. If this one fails, `report` stays null and the request
        // is skipped.
        Guard(result, () => report = WriteReport());
        if (report != null)
        {
            using var request = new OrvaneRequest(null, serverURL, report);
            var sent = Clock.RealTime;
            yield return request.MakeRequest(useTimeout: true, timeout);
            // A slow exchange leaves it unclear when the server read its clock. After 25 seconds,
            // for instance, the server time is ignored, while the rest of the reply is still used.
            var isTimeReliable = Clock.RealTime - sent < LongestReliableSeconds;
            if (string.IsNullOrEmpty(request.Error))
                Guard(result, () => ParseResponse(new(request.Bytes), result, TimeManager.GetElapsedRealtime(), isTimeReliable));
            else
                TransferFailed(result, request.Error);
        }
        // `result` can hold data and an error together, as when a reply breaks off after some good
        // segments, so observers should look for each key on its own.
        NotificationCenter.DefaultCenter.PostNotification(Orvane.SessionControlResponseNotification, null, result);
        var configID = result.Get<AppConfig>(Orvane.AppConfigKey)?.AppConfigID.ToString() ?? "none";
        Orvane.LogVerbose(
            $"Client disconnected, appConfigID = {configID} current userID = {RequestParameters.Instance.UserID} error = {result.Get(Orvane.ErrorKey, "")}"
        );
    }

    /// <summary>Reads a reply. `responseTime` is the boot clock's reading when it arrived.</summary>
    internal static void ParseResponse(ExtendedDataInputStream input, ObjectDictionary result, long responseTime, bool timestampReliable) =>
        SessionControl.ParseResponse(
            input,
            result,
            serverTime =>
            {
                if (timestampReliable)
                    TimeManager.Instance.SetReceivedTimestampFromServer(serverTime, responseTime, TimeManager.FavoredTimestampSource);
            }
        );

    static byte[] WriteReport() =>
        SessionControl.WriteReport(
            TimeManager.CurrentTimeMillis(),
            RequestParameters.Instance.GetParametersForServer(RequestType.SessionControl)
        );

    /// <summary>
    /// Being cut off is an expected state and is logged as a warning only; the error reaches the
    /// observers either way.
    /// </summary>
    static void TransferFailed(ObjectDictionary result, string error)
    {
        var text = "Request Error downloading App Config: " + error;
        SessionControl.AddError(result, text);
        if (Network.IsCutOff)
            Orvane.LogWarning(text);
        else
            Orvane.LogError(text);
    }

    /// <summary>
    /// `IOException` must be caught first, as the general handler would take it too. The
    /// `InvalidDataException` of a malformed reply is no `IOException` and ends up as a "Client
    /// Error" with its type and message.
    /// </summary>
    static void Guard(ObjectDictionary result, Action step)
    {
        try
        {
            step();
        }
        catch (IOException e)
        {
            Orvane.LogError("Probably a connection error trying to communicate with server: " + e);
            SessionControl.AddError(result, "No Connection");
        }
        catch (Exception e)
        {
            Orvane.LogError("Error trying to communicate with server: " + e);
            SessionControl.AddError(result, $"Client Error: {e.GetType().Name}: {e.Message}");
        }
    }
}
