/*
 * Takes in support requests over three signed calls and keeps them as plain files, without using
 * the database. GenerateAttachmentURL gives each file name a key and a signed upload form, Upload
 * checks that form and stores the file, and Submit writes the request beside its files. A request
 * without attachments needs Submit alone. The server remembers nothing between calls: the key,
 * timestamp and signature that come back with an upload carry what it needs, and Store decides by
 * what lies on the disk.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;
using System.Text.RegularExpressions;
using Vantor.Engine;
using Vantor.Support;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// Support requests. Each lies in a folder of its own under "support": request.json and the attached files.
/// A key names one attached file, as FOLDER/NAME.
/// </summary>
public sealed partial class SupportCalls(GameServer server) : CallGroup(server)
{
    public const string AttachmentURLPath = AppSupportClient.AttachmentURLPath,
        SubmitPath = AppSupportClient.SubmitPath;
    public const string UploadPath = "/appsupport/upload";

    const string RequestFileName = "request.json";
    /// <summary>
    /// A colliding name gets at most 16 underscores in front, so a stored name has up to 100 + 16 =
    /// 116 characters and stays within the 128 that Key accepts. Raising LongestName or
    /// MostAttachments must keep that sum in range.
    /// </summary>
    const int MostRequests = 1000,
        MostAttachments = 16,
        LargestAttachment = 8 << 20,
        LongestName = 100;
    static readonly TimeSpan RequestLife = TimeSpan.FromMinutes(5),
        UploadLife = TimeSpan.FromHours(1);

    /// <summary>
    /// LargestAttachment limits the whole form body, fields and boundaries included, so a file
    /// itself must be a little smaller than 8 MiB.
    /// </summary>
    public override Route[] Routes =>
        [
            Route.Post(AttachmentURLPath, GenerateAttachmentURL),
            Route.Post(UploadPath, Upload, LargestAttachment),
            Route.Post(SubmitPath, Submit),
        ];

    string Root => Path.Combine(Server.Folder, "support");

    ServerAnswer GenerateAttachmentURL(ServerRequest request)
    {
        var folder = VerifyAndNameFolder(request);
        var timestamp = Server.NowMilliseconds.ToString(CultureInfo.InvariantCulture);
        var attachments = new ObjectDictionary();
        // Holds the request's own file name from the start, so an attachment "Request.JSON" is
        // stored as "_Request.JSON"; SplitKey would refuse the plain name. Cleaning can also make
        // two names equal: "a b.png" and "a_b.png" become "a_b.png" and "_a_b.png".
        var taken = new HashSet<string>(StringComparer.OrdinalIgnoreCase) { RequestFileName };
        foreach (var name in ReadAttachments(request.ReadJson()))
        {
            var stored = SafeName(name);
            while (!taken.Add(stored))
                stored = "_" + stored;
            var key = $"{folder}/{stored}";
            // Upload rebuilds the signed text "key=..." from these fields, so its form must stay
            // the same in both methods.
            var fields = new ObjectDictionary
            {
                ["key"] = key,
                ["timestamp"] = timestamp,
                ["signature"] = Sign($"key={key}", timestamp),
            };
            attachments[name] = new ObjectDictionary
            {
                ["uploadTo"] = new ObjectDictionary { ["url"] = request.BaseAddress + UploadPath, ["fields"] = fields },
                ["s3Key"] = key,
            };
        }
        return ServerAnswer.Json(new() { ["attachments"] = attachments });
    }

    ServerAnswer Upload(ServerRequest request)
    {
        var form = MultipartForm.Read(request);
        var key = Field("key");
        Verify($"key={key}", Field("timestamp"), Field("signature"), UploadLife);
        var (folder, name) = SplitKey(key);
        Store(folder, name, form.GetValueOrDefault("file") ?? throw new FormatException("The form has no file."));
        return ServerAnswer.Json(new() { ["s3Key"] = key });

        string Field(string field) => Encoding.UTF8.GetString(form.GetValueOrDefault(field, []));
    }

    ServerAnswer Submit(ServerRequest request)
    {
        var ownFolder = VerifyAndNameFolder(request);
        var fields = request.ReadJson();
        if (fields.GetValueOrDefault("email") is not string)
            throw new FormatException("It names no sender.");
        var files = ReadAttachments(fields).ConvertAll(SplitKey);
        // The keys carry a folder named after the signature of the call that made them, not of
        // this one. So ownFolder serves only a request without attachments, and the files must
        // agree with the first one's folder instead.
        var folder = files is [var first, ..] ? first.Folder : ownFolder;
        if (files.Exists(file => file.Folder != folder || !File.Exists(Path.Combine(Root, folder, file.Name))))
            throw new FormatException("An attachment was not uploaded for this request.");
        Store(folder, RequestFileName, Encoding.UTF8.GetBytes(fields.ToJson(prettyPrint: true)));
        return ServerAnswer.Json(new() { ["request"] = folder });
    }

    /// <summary>
    /// Stores a file. The same content again is a repeated call, and fine; other content never replaces what has arrived.
    /// </summary>
    void Store(string folder, string name, byte[] content)
    {
        var (directory, path) = (Path.Combine(Root, folder), Path.Combine(Root, folder, name));
        if (File.Exists(path))
        {
            if (!File.ReadAllBytes(path).SequenceEqual(content))
                throw new RefusedException(409, "This has arrived already.");
            return;
        }
        // Only a new folder counts against the limit: with 1000 folders present, a request that
        // has begun can still receive its files.
        if (!Directory.Exists(directory) && Directory.CreateDirectory(Root).GetDirectories().Length >= MostRequests)
            throw new RefusedException(
                507,
                "The server takes no more support requests until some are moved out of its folder \"support\"."
            );
        // The request file is exempt, so that a request with all 16 attachments can still be
        // submitted.
        if (name != RequestFileName && Directory.CreateDirectory(directory).GetFiles().Length >= MostAttachments)
            throw new RefusedException(507, "The request takes no more attachments.");
        Directory.CreateDirectory(directory);
        SafeFile.Write(path, content);
    }

    /// <summary>
    /// Checks the signature of a request and names its folder after the day and the signature, so that a call that is sent
    /// twice makes one folder.
    /// </summary>
    string VerifyAndNameFolder(ServerRequest request)
    {
        var hash = request.Header(MortvaleHttpClient.HashHeader);
        Verify(request.Text, request.Header(MortvaleHttpClient.TimestampHeader), hash, RequestLife);
        // The name has 27 characters, 10 for the date, a hyphen and 16 hex digits for 8 bytes of
        // the hash, which is just what Key expects of a folder. Change both together.
        return string.Create(
            CultureInfo.InvariantCulture,
            $"{Server.Now:yyyy-MM-dd}-{Convert.ToHexStringLower(SHA256.HashData(Encoding.UTF8.GetBytes(hash)), 0, 8)}"
        );
    }

    void Verify(string content, string timestamp, string hash, TimeSpan life)
    {
        if (!CryptographicOperations.FixedTimeEquals(Encoding.UTF8.GetBytes(hash), Encoding.UTF8.GetBytes(Sign(content, timestamp))))
            throw new RefusedException(403, "The signature is wrong.");
        // The age counts in both directions, so a clock that runs ahead is tolerated as far as one
        // that lags: with RequestLife, 300,000 ms pass and 300,001 do not. A timestamp with
        // anything but digits throws a FormatException, which GameServer answers with 400.
        var age = (double)Server.NowMilliseconds - long.Parse(timestamp, NumberStyles.None, CultureInfo.InvariantCulture);
        if (Math.Abs(age) > life.TotalMilliseconds)
            throw new RefusedException(403, "The timestamp is not fresh.");
    }

    static string Sign(string content, string timestamp) => MortvaleHttpClient.Sign(content, timestamp, ServerSettings.SupportKey);

    /// <summary>
    /// A missing or null list counts as empty; 17 entries, or one that is no text, refuse the whole
    /// request.
    /// </summary>
    static List<string> ReadAttachments(ObjectDictionary fields) =>
        (fields.GetValueOrDefault("attachments") ?? new List<object?>()) is List<object?> { Count: <= MostAttachments } list
        && list.TrueForAll(item => item is string)
            ? [.. list.Cast<string>()]
            : throw new FormatException($"\"attachments\" must be a list of at most {MostAttachments} texts.");

    /// <summary>
    /// Keeps the end of a long name, where the extension is. "../my photo.png" becomes
    /// "_my_photo.png", and a name of dots alone becomes "file". Without outer dots, the result
    /// fits the first character that Key allows.
    /// </summary>
    static string SafeName(string name) =>
        string.Concat(name.TakeLast(LongestName).Select(letter => char.IsAsciiLetterOrDigit(letter) || letter is '.' or '-' ? letter : '_'))
            .Trim('.')
            is { Length: > 0 } safe
            ? safe
            : "file";

    /// <summary>
    /// Splits the key of a file into folder and name. Every player has the key that signs requests, so even a signed name is
    /// checked before it becomes a path.
    /// </summary>
    static (string Folder, string Name) SplitKey(string key) =>
        Key().Match(key) is { Success: true, Groups: [_, var folder, var name] }
        && !name.Value.Equals(RequestFileName, StringComparison.OrdinalIgnoreCase)
            ? (folder.Value, name.Value)
            : throw new FormatException("That is no key of an attachment.");

    /// <summary>
    /// One slash and no leading dot in the name rule out "..", and \z, unlike $, refuses a line
    /// break at the end.
    /// </summary>
    [GeneratedRegex(@"^([0-9a-f-]{27})/([A-Za-z0-9_-][A-Za-z0-9_.-]{0,127})\z")]
    private static partial Regex Key();
}
