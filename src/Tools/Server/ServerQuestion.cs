/*
 * Sends one request to a game server and prints what came back as JSON. Ask connects, moves the
 * data folder to a temporary directory and steps the engine until the routine chosen by Send is
 * done. Send matches the path: reports, tokens, signed posts and uploads need their own
 * preparation, and other paths are simply fetched. Each routine leaves its result in `answer`,
 * from which Ask prints and derives the exit code.
 */
using System.Collections;
using System.Globalization;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>`./tool server ask`: one request through the game's own clients, as a device that is new each time.</summary>
sealed class ServerQuestion(string path, ObjectDictionary fields)
{
    const float Timeout = 30;

    /// <summary>The answer that is printed. When it holds "error", the command has failed.</summary>
    ObjectDictionary answer = [];

    /// <summary>
    /// Worked out at each use, because the question is constructed before OutsideWorld.Connect
    /// runs.
    /// </summary>
    string URL => ServerSettings.Address + path;

    public static int Ask(string path, string? file, Options options)
    {
        // A path without a leading slash gets one, so "a/b" becomes "/a/b" and can be joined to
        // the address. The file is read before the temporary directory exists, so a bad file
        // leaves none behind.
        var question = new ServerQuestion(path.StartsWith('/') ? path : "/" + path, file == null ? [] : ServerSettings.ReadFile(file));
        var device = Directory.CreateTempSubdirectory("halvik");
        try
        {
            EngineLog.PrintFrom = LogLevel.Assertion;
            // The inside server keeps the data folder that it was connected with.
            OutsideWorld.Connect(options);
            DataFolder.Path = device.FullName;
            TimeUtil.Begin();
            // The routine advances only while the world is stepped, so this loop drives it; the
            // sleep keeps the wait from using a whole core.
            for (var routine = (Routine)ThreadingUtil.Instance.RunLater(question.Send()); !routine.IsDone; Thread.Sleep(1))
                World.Step(.001f);
        }
        finally
        {
            // Runs after a failure too, and disconnects before the directory that serves as data
            // folder is deleted.
            Network.Disconnect();
            device.Delete(recursive: true);
        }
        Console.WriteLine(PlistJson.ToJson(question.answer));
        // The presence of the "error" key counts, whatever its value. A status of 404 alone still
        // gives exit code 0 if the request reported no error.
        return question.answer.Count == 0 || question.answer.ContainsKey("error") ? 1 : 0;
    }

    /// <summary>
    /// The whole path is compared, so one with a query added falls through to Fetch, which does not
    /// send the file's fields.
    /// </summary>
    IEnumerator Send() =>
        path switch
        {
            SessionControl.Path => Report(),
            SupportCalls.AttachmentURLPath or SupportCalls.SubmitPath => PostSigned(),
            SupportCalls.UploadPath => Upload(),
            TokenRequest.Path => AskForToken(),
            _ => Fetch(new(URL)),
        };

    /// <summary>Sends the game's report. The file's fields replace those of the game.</summary>
    IEnumerator Report()
    {
        // Must precede the initialization that sends the report. Values that are not strings
        // become invariant lower-case text: true gives "true", 1.5 gives "1.5", and null gives an
        // empty string.
        foreach (var (key, value) in fields)
            RequestParameters.Instance.SetParameter(
                key,
                value as string ?? Convert.ToString(value, CultureInfo.InvariantCulture)!.ToLowerInvariant()
            );
        ObjectDictionary? result = null;
        // Registered before the initialization, so that even an immediate response is noticed.
        var observer = NotificationCenter.DefaultCenter.AddObserver(
            note => result = note.UserInfo,
            Orvane.SessionControlResponseNotification
        );
        OrvaneBehaviour.FromSettings().DoInitialization();
        yield return Wait.Until(() => result != null);
        // Using the observer after the wait keeps it reachable from the routine across the yields,
        // so it cannot be collected before the response arrives.
        GC.KeepAlive(observer);

        var clock = TimeManager.Instance;
        (string Name, object? Value)[] found =
        [
            ("userID", result!.GetValueOrDefault(Orvane.UserIDKey)),
            ("appInstanceID", result!.GetValueOrDefault(Orvane.AppInstanceIDKey)),
            ("appConfigID", result.Get<AppConfig>(Orvane.AppConfigKey)?.AppConfigID),
            ("appConfig", Orvane.Instance!.GetConfig(mustUseNonCached: true)),
            ("time", clock.HasServerTime() ? clock.CurrentTimeMillis(TimeManager.FavoredTimestampSource) : null),
            ("error", result!.GetValueOrDefault(Orvane.ErrorKey)),
        ];
        // Entries without a value are dropped; otherwise a null "error" would make Ask report a
        // failure.
        answer = new(found.Where(entry => entry.Value != null).Select(entry => KeyValuePair.Create(entry.Name, entry.Value)));
    }

    /// <summary>The file names "contentName", or the "bundleName" of a bundle of this build.</summary>
    IEnumerator AskForToken()
    {
        var name =
            fields.Get<string>("contentName")
            ?? RemoteBundleConfigurationFile.ContentName(
                fields.Get<string>("bundleName") ?? throw new UsageException("A token needs \"contentName\" or \"bundleName\".")
            );
        var request = TokenRequest.Make(URL, fields.Get("bucketName", "halvik")!, name, null, Window.ScreenSize);
        request.Timeout = Timeout;
        yield return request.Send();
        // An answer that cannot be read becomes a dictionary with only "error", which gives exit
        // code 1.
        answer = TokenRequest.ReadAnswer(request, out var error)?.ToJSON() ?? new() { ["error"] = error };
    }

    /// <summary>
    /// The callbacks fill `answer`. A success without a JSON object leaves it empty, which Ask also
    /// counts as a failure.
    /// </summary>
    IEnumerator PostSigned() =>
        MortvaleHttpClient.Instance.SendPostRequest(
            new()
            {
                Url = URL,
                SecretKey = ServerSettings.SupportKey,
                AppVersion = App.Version,
                AppVariationID = ServerSettings.AppVariationID.ToString(CultureInfo.InvariantCulture),
                Body = fields,
            },
            response => answer = response.GetJSONObject() ?? [],
            failure => answer["error"] = failure.GetBaseException().Message
        );

    /// <summary>The file holds the "fields" of an "uploadTo", and under "file" the path of what is to be sent.</summary>
    IEnumerator Upload()
    {
        // This method has no yield, so it runs in full when Send is called, and a missing "file"
        // throws before any routine starts. The form is copied into bytes before `using` disposes
        // it; Fetch runs later and needs only those bytes.
        var file = fields.Get<string>("file") ?? throw new UsageException("An upload needs \"fields\" and \"file\".");
        using var form = new MultipartFormDataContent();
        foreach (var (name, value) in fields.GetChildDictionary("fields"))
            form.Add(new StringContent($"{value}"), name);
        form.Add(new ByteArrayContent(File.ReadAllBytes(file)), "file", Path.GetFileName(file));
        // The content type carries the boundary generated for this form, without which the
        // receiver could not separate the parts.
        return Fetch(
            new(URL, StreamUtil.ReadAllBytes(form.ReadAsStream())) { Headers = { ["Content-Type"] = $"{form.Headers.ContentType}" } }
        );
    }

    IEnumerator Fetch(NetworkRequest request)
    {
        request.Timeout = Timeout;
        yield return request.Send();
        answer["status"] = request.Status;
        answer["headers"] = new ObjectDictionary(
            request.ResponseHeaders.Select(header => KeyValuePair.Create(header.Key, (object?)header.Value))
        );
        answer["length"] = request.Bytes.Length;
        // Bytes that are not valid UTF-8 are told only by their length; an empty body is valid and
        // gives an empty text.
        if (System.Text.Unicode.Utf8.IsValid(request.Bytes))
            answer["text"] = request.Text;
        if (request.Error != "")
            answer["error"] = request.Error;
    }
}
