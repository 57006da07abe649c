/*
 * Carries a support request through one coroutine, SubmitRequest, which the caller must drive to
 * its end. It posts the names of the usable files, hands each place named in the reply to
 * UploadAttachment, and then posts the message. Two lists link the stages: an upload adds its
 * storage key to one, or a line of trouble to the other, and both go out with the message. Both
 * posts run under UntilCancelled, while an upload checks ShouldCancelUpload itself on each frame.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Support;

/// <summary>
/// Sends a support request: asks where the files go, uploads them one by one, and submits the message.
/// Trouble with a file becomes a line in "errors" and never stops the message. Main thread only.
/// </summary>
public sealed class AppSupportClient
{
    public const string AttachmentURLPath = "/appsupport/generateAttachmentURL",
        SubmitPath = "/appsupport/submitRequest";
    const string Tag = "AppSupportClient";

    /// <summary>Seconds that an upload may stand still.</summary>
    const float UploadTimeout = 15;

    /// <summary>
    /// A fresh start swaps in a new client, so a cancel flag left set on the old one does not carry
    /// over.
    /// </summary>
    static AppSupportClient() => FreshStart.Add(static () => Instance = new());

    public static AppSupportClient Instance { get; private set; } = new();

    /// <summary>
    /// Whether to stop all that has not been sent yet, the message included. Whoever sets it clears it when the callback has
    /// run.
    /// </summary>
    public bool ShouldCancelUpload { get; set; }

    /// <summary>Sends a request. The callback runs once, with null for success.</summary>
    public IEnumerator SubmitRequest(
        AppSupportSubmitRequest request,
        string appID,
        string appVariationID,
        Action<AppSupportRequestException?> callback
    )
    {
        List<object?> keys = [],
            errors = [];
        // Stays null without attachments, after a failed or cancelled question, or when the reply
        // has no "attachments" object; the upload loop then runs over nothing.
        ObjectDictionary? places = null;
        if (request.AttachmentFiles.Count > 0 && CreateAttachmentUrlMessage(request, appID, errors.Add) is { } question)
            yield return Post(
                AttachmentURLPath,
                question,
                reply =>
                {
                    places = reply.GetJSONObject()?.GetValueOrDefault("attachments") as ObjectDictionary;
                    if (places == null)
                        errors.Add("The service named no place for the attachments");
                },
                failure => errors.Add($"{failure.Message}: {failure.GetBaseException().Message}")
            );
        foreach (var (name, place) in places ?? [])
            if (request.GetAttachmentFile(name) is { } path)
                yield return UploadAttachment(place as ObjectDictionary, path, keys.Add, errors.Add);
            else
                errors.Add($"No attachment with name {name} was found");

        // A cancelled post ends without calling either handler, so the cancellation is assumed
        // beforehand. Success clears it to null, and a failure puts its own cause in its place.
        AppSupportRequestException? error = new("The request was canceled", null);
        // The body is built only here, after the uploads, because it needs the finished lists of
        // keys and errors.
        yield return Post(
            SubmitPath,
            CreateSubmitRequestMessage(request, keys, errors),
            _ => error = null,
            failure => error = new(failure.Message, failure.GetBaseException())
        );
        callback(error);

        IEnumerator Post(
            string path,
            ObjectDictionary body,
            Action<MortvaleHttpClient.MortvaleResponse> answered,
            Action<Exception> failed
        ) =>
            UntilCancelled(
                MortvaleHttpClient.Instance.SendPostRequest(
                    new()
                    {
                        Url = ServerSettings.Address + path,
                        SecretKey = ServerSettings.SupportKey,
                        AppVersion = request.AppVersion,
                        AppVariationID = appVariationID,
                        Body = body,
                    },
                    answered,
                    failed
                )
            );
    }

    /// <summary>Runs a call until it ends or is cancelled. Disposing it aborts its transfer.</summary>
    IEnumerator UntilCancelled(IEnumerator call)
    {
        // The flag is tested first, so a call that is already cancelled is not even begun. While
        // the call's current value is an unfinished waitable, a frame passes without advancing it;
        // MoveNext runs once that is done.
        using (call as IDisposable)
            while (!ShouldCancelUpload && (call.Current is IWaitable { IsDone: false } || call.MoveNext()))
                yield return null;
    }

    static ObjectDictionary? CreateAttachmentUrlMessage(AppSupportSubmitRequest request, string appID, Action<string> failed)
    {
        try
        {
            // ToList runs the file checks inside this try. A lazy query would throw later, while
            // the body is being written, where nothing here could catch it.
            return new()
            {
                ["appID"] = appID,
                ["orvaneUserID"] = request.OrvaneID,
                ["attachments"] = request.AttachmentFiles.Where(HasContent).Select(Path.GetFileName).ToList<object?>(),
            };
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException or ArgumentException)
        {
            Log.TagW(Tag, "Error creating attachment URL message for {0}: {1}", request, e);
            failed($"Error creating attachment URL message: {e.Message}");
            // Null makes SubmitRequest skip the question and the uploads; the message still goes
            // out with the error just noted.
            return null;
        }
    }

    static bool HasContent(string path)
    {
        var file = new FileInfo(path);
        // Existence is tested before Length, which throws for a missing file.
        if (!file.Exists)
            Log.D("Skipping file since it doesn't exist: {0}", path);
        else if (file.Length == 0)
            Log.D("Skipping file since it's empty: {0}", path);
        return file is { Exists: true, Length: > 0 };
    }

    static ObjectDictionary CreateSubmitRequestMessage(AppSupportSubmitRequest request, List<object?> keys, List<object?> errors)
    {
        var message = new ObjectDictionary
        {
            ["email"] = request.Email,
            ["name"] = request.Name,
            ["game"] = request.Game,
            ["platform"] = PlatformUtil.GetPlatformString(),
            ["appVersion"] = request.AppVersion,
            ["device"] = request.Device,
            ["osVersion"] = request.OsVersion,
            ["subject"] = request.Subject,
            ["message"] = request.Message,
            ["orvaneID"] = request.OrvaneID,
            [PlatformUtil.GetDeviceIDName()] = request.DeviceID,
            [PlatformUtil.GetAdIDName()] = request.AdID,
            ["attachments"] = keys,
            ["errors"] = errors.Count > 0 ? errors : null,
        };
        // Drops entries without a value, such as an unset name or an empty error list. Empty texts
        // and an empty list of attachments stay.
        return new(message.Where(static entry => entry.Value != null));
    }

    IEnumerator UploadAttachment(ObjectDictionary? place, string path, Action<string> uploaded, Action<string> failed)
    {
        // Leaves without noting an error, since the same flag also stops the message that would
        // carry it.
        if (ShouldCancelUpload)
            yield break;
        var name = Path.GetFileName(path);
        // The reply must give a text "s3Key" and an "uploadTo" object with a text "url". The order
        // matters: a null place fails the first test, so the later ones may use it.
        if (
            place?.GetValueOrDefault("s3Key") is not string key
            || place.GetValueOrDefault("uploadTo") is not ObjectDictionary target
            || target.GetValueOrDefault("url") is not string url
        )
        {
            failed($"The service named no place for attachment {name}");
            yield break;
        }
        // Null means that Read has already reported the trouble.
        if (Read(path, failed) is not { } content)
            yield break;
        // The header and the body must carry this same boundary, or the receiver cannot split the
        // parts.
        var boundary = $"==={TimeManager.CurrentTimeMillis()}===";
        var fields = target.GetValueOrDefault("fields") as ObjectDictionary ?? [];
        using var upload = new NetworkRequest(url, AttachmentForm.Write(boundary, fields, name, content))
        {
            Headers = { ["Content-Type"] = "multipart/form-data; boundary=" + boundary, ["Accept"] = "application/json" },
        };
        upload.Send();
        // The limit applies to standstill, not to the whole upload. Progress from 0 to 0.2
        // restores the full 15 seconds; if it then stays at 0.2 with frames of 0.5 seconds, the
        // 30th leaves 0 and the 31st ends the upload.
        for (var (progress, timeLeft) = (0f, UploadTimeout); !upload.IsDone; progress = upload.UploadProgress)
        {
            yield return null;
            timeLeft = upload.UploadProgress > progress ? UploadTimeout : timeLeft - Clock.UnscaledDeltaTime;
            if (ShouldCancelUpload || timeLeft < 0)
            {
                failed($"Attachment upload for {name} {(ShouldCancelUpload ? "canceled" : "timeout")}");
                yield break;
            }
        }
        if (upload.Error == "")
        {
            // The key is passed on only now, so the message names no file whose upload failed.
            uploaded(key);
            yield break;
        }
        var failure = $"Error uploading attachment {name} to Mortvale API at URL {url}; {upload.Error};{upload.Text}";
        // The text is passed as an argument so that braces in the service's reply are not taken
        // for placeholders.
        Log.TagW(Tag, "{0}", failure);
        failed(failure);
    }

    /// <summary>
    /// A file can vanish or be locked after HasContent looked at it, so a failed read costs only
    /// this attachment.
    /// </summary>
    static byte[]? Read(string path, Action<string> failed)
    {
        try
        {
            return File.ReadAllBytes(path);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            failed($"Attachment {Path.GetFileName(path)} cannot be read: {e.Message}");
            return null;
        }
    }
}
