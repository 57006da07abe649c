/*
 * Calls GameServer.Answer directly, without socket or game, and checks status codes, stored
 * players and files on disk. Post is the base of the helpers: PostSigned adds a timestamp and
 * hash, Upload sends a multipart form, and Report sends a session report and parses the answer. A
 * support request takes three steps, in this order: AskForUploads obtains signed fields, Upload
 * sends each file with them, and a submission names the resulting keys. The server reads its time
 * from the field now, so tests can move its clock.
 */
using System.Text;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Tests.Server;

/// <summary>The server alone, spoken to as a stranger would.</summary>
public sealed class ServerTests : CleanTest
{
    const string Boundary = "===1===";

    DateTime now = new(2026, 6, 1, 12, 0, 0, DateTimeKind.Utc);
    /// <summary>
    /// Not readonly because tests close the server and open another on the same folder. Dispose
    /// closes whichever one is current.
    /// </summary>
    GameServer server;

    public ServerTests() => server = Open();

    string DatabaseFile => Path.Combine(server.Folder, "server.db");

    public override void Dispose()
    {
        server.Dispose();
        base.Dispose();
    }

    /// <summary>
    /// The time source reads the field at each call, so assigning now also affects a server already
    /// open. Three players at most keeps the limit within a test's reach.
    /// </summary>
    GameServer Open() => new(DataFolder.Path) { TimeSource = () => now, MostPlayers = 3 };

    ServerAnswer Post(string path, byte[] body, params (string Name, string Value)[] headers) =>
        server.Answer(new("POST", path, headers.ToDictionary(StringComparer.OrdinalIgnoreCase), body, "https://example.test"));

    /// <summary>
    /// The hash covers the JSON, the text "&amp;timestamp=" and the timestamp in milliseconds. With
    /// minutesAgo 6 the timestamp lies 360,000 ms in the past; a negative value puts it in the
    /// future.
    /// </summary>
    ServerAnswer PostSigned(string path, string json, string? key = null, double minutesAgo = 0)
    {
        var timestamp = $"{server.NowMilliseconds - (long)(minutesAgo * 60_000)}";
        var hash = HashUtil.MakeHMAC($"{json}&timestamp={timestamp}", key ?? ServerSettings.SupportKey);
        return Post(path, Encoding.UTF8.GetBytes(json), ("mva-verification-timestamp", timestamp), ("mva-verification-hash", hash));
    }

    /// <summary>
    /// Writes each field as a part of its own, then the file as the last part, then the closing
    /// boundary. Lines end in CRLF, as multipart requires.
    /// </summary>
    static byte[] Form(ObjectDictionary fields, string content) =>
        Encoding.UTF8.GetBytes(
            string.Concat(
                fields.Select(field =>
                    $"--{Boundary}\r\nContent-Disposition: form-data; name=\"{field.Key}\"\r\nContent-Type: text/plain; charset=UTF-8\r\n\r\n{field.Value}\r\n"
                )
            ) + $"--{Boundary}\r\nContent-Disposition: form-data; name=\"file\"; filename=\"x\"\r\n\r\n{content}\r\n--{Boundary}--\r\n"
        );

    ServerAnswer Upload(byte[] form) => Post(SupportCalls.UploadPath, form, ("Content-Type", "multipart/form-data; boundary=" + Boundary));

    ObjectDictionary AskForUploads(params string[] names)
    {
        var answer = PostSigned(SupportCalls.AttachmentURLPath, new ObjectDictionary { ["attachments"] = names }.ToJson());
        return Json.ParseObject(Encoding.UTF8.GetString(answer.Body)).GetChildDictionary("attachments");
    }

    /// <summary>
    /// Gathers the parsed answer in one dictionary. The time arrives through the callback and is
    /// stored under "time" beside the server's own keys.
    /// </summary>
    ObjectDictionary Report(params (string Key, string Value)[] parameters)
    {
        var result = new ObjectDictionary();
        var answer = Post(SessionControl.Path, SessionControl.WriteReport(0, parameters.ToDictionary()));
        SessionControl.ParseResponse(new(answer.Body), result, time => result["time"] = time);
        return result;
    }

    long? CountPlayers() => server.Transact(() => server.Database.Number($"SELECT COUNT(*) FROM players"));

    [Fact]
    public void Players_get_ids_of_their_own_keep_them_over_a_restart_and_are_limited()
    {
        // The same androidID twice must still give two players; the id that the server hands out
        // is what tells them apart.
        var (first, second) = (Report(("androidID", "same")), Report(("androidID", "same")));
        Assert.NotEqual(first[Orvane.UserIDKey], second[Orvane.UserIDKey]);
        Assert.Equal(server.NowMilliseconds, first["time"]);
        // The largest ulong does not fit a signed 64-bit number, so this shows that such an id
        // comes back unchanged.
        Assert.Equal(ulong.MaxValue, Report(("userID", $"{ulong.MaxValue}"))[Orvane.UserIDKey]);

        server.Dispose();
        server = Open();
        var again = Report(("userID", $"{first[Orvane.UserIDKey]}"), ("appInstanceID", "5"));
        Assert.Equal((first[Orvane.UserIDKey], 5ul), (again[Orvane.UserIDKey], again[Orvane.AppInstanceIDKey]));
        // The first, the second and the largest id make three players, the limit. This report
        // names no user, would need a fourth, and gets an error in place of an id.
        Assert.Equal([Orvane.ErrorKey, Orvane.AppConfigKey, "time"], Report().Keys);
        Assert.Equal(3, CountPlayers());
    }

    /// <summary>
    /// From 0 the whole file is overwritten; from 4096 the first 4096 bytes stay intact and the
    /// damage begins behind them.
    /// </summary>
    [Theory]
    [InlineData(0)]
    [InlineData(4096)]
    public void A_damaged_database_is_set_aside(int from)
    {
        Report();
        Report();
        server.Dispose();
        var file = File.ReadAllBytes(DatabaseFile);
        file.AsSpan(from).Fill(0x55);
        File.WriteAllBytes(DatabaseFile, file);
        server = Open();
        Assert.Contains(Orvane.UserIDKey, Report().Keys);
        // Two players were stored before the damage, so a count of one proves that the server
        // began a new database; the damaged bytes are kept beside it unchanged.
        Assert.Equal(1, CountPlayers());
        Assert.Equal(file, File.ReadAllBytes(DatabaseFile + ".damaged"));
    }

    [Fact]
    public void A_call_that_fails_stores_nothing_and_values_never_become_SQL()
    {
        Report();
        // The exception is thrown only if the DELETE removed a row, so the refusal comes after the
        // change. The count of one below shows that Transact has undone it.
        Assert.Throws<RefusedException>(() =>
            server.Transact(() => server.Database.Execute($"DELETE FROM players") > 0 ? throw new RefusedException(400, "") : 0)
        );
        // Pasted into the statement, this text would make the condition true for every row. Passed
        // as a value it equals no id, so nothing is deleted.
        var trap = "0 OR 1 = 1";
        Assert.Equal(0, server.Transact(() => server.Database.Execute($"DELETE FROM players WHERE id = {trap}")));
        Assert.Equal(1, CountPlayers());
    }

    [Fact]
    public void A_mistake_in_the_configuration_leaves_the_last_good_one()
    {
        var shipped = ConfigID();
        // The comment behind the JSON is accepted, so this counts as a good configuration and the
        // id goes from 1 to 2. The cut-off text that follows leaves it at 2.
        File.WriteAllText(Path.Combine(server.Folder, AppConfig.SourceFileName), """{"app": {"a": 1}} // new""");
        var changed = ConfigID();
        File.WriteAllText(Path.Combine(server.Folder, AppConfig.SourceFileName), """{"app": """);
        Assert.Equal((1, 2, 2), (shipped, changed, ConfigID()));

        long ConfigID() => Report(("userID", "1")).Get<AppConfig>(Orvane.AppConfigKey)!.AppConfigID;
    }

    [Fact]
    public void Anything_at_all_gets_an_error_that_is_not_the_servers()
    {
        string[] paths =
        [
            SessionControl.Path,
            SupportCalls.AttachmentURLPath,
            SupportCalls.SubmitPath,
            SupportCalls.UploadPath,
            "",
            "/",
            "/%zz%00",
            "/configuration/",
            "/configuration/../server.db",
            "/configuration/%2e%2e%2fserver.db",
            "/configuration/veveduzoz+99999999999.json.gz",
        ];
        var report = SessionControl.WriteReport(0, new Dictionary<string, string> { ["userID"] = "1" });
        // Holds every proper prefix of a valid report, a body of 9 MiB, a small body that unpacks
        // to 50 MiB, a negative user id and a report with 1000 parameters. Each is sent to each
        // path with both methods.
        byte[][] bodies =
        [
            .. Enumerable.Range(0, report.Length).Select(length => report[..length]),
            new byte[9 << 20],
            [5, 0, 0, 0, .. GZipUtil.Compress(new byte[50 << 20])],
            SessionControl.WriteReport(0, new Dictionary<string, string> { ["userID"] = "-1" }),
            SessionControl.WriteReport(0, Enumerable.Range(0, 1000).ToDictionary(i => $"{i}", _ => "")),
        ];
        foreach (var path in paths)
        foreach (var body in bodies)
        foreach (var method in (string[])["GET", "POST"])
            Assert.InRange(server.Answer(new(method, path, new Dictionary<string, string>(), body, "")).Status, 400, 499);

        // These carry a valid signature, so they get past that check and it is the JSON itself
        // that must be refused, including 100,000 opening brackets.
        foreach (var path in (string[])[SupportCalls.AttachmentURLPath, SupportCalls.SubmitPath])
        foreach (
            var json in (string[])["[]", "{", new('[', 100_000), """{"attachments": 1}""", """{"email": "a", "attachments": [null]}"""]
        )
            Assert.Equal(400, PostSigned(path, json).Status);
        // None of the refused calls may even have led the server to create its folder.
        Assert.False(Directory.Exists(server.Folder));
    }

    [Fact]
    public void A_support_request_and_its_files_lie_in_one_folder_whatever_they_are_called()
    {
        // One name climbs out of the folder, one equals the file that the server writes for the
        // request, and one differs from another by case alone, which some file systems treat as
        // the same name.
        var uploads = AskForUploads("log.txt", "../../escape", "request.json", "LOG.txt");
        foreach (var name in uploads.Keys)
            Assert.Equal(200, Upload(Form(uploads.GetChildDictionary(name, "uploadTo", "fields"), $"This is\r\n--{name}")).Status);
        var keys = uploads.Keys.Select(name => uploads.GetChildDictionary(name)["s3Key"]).ToList();
        var request = new ObjectDictionary
        {
            ["email"] = "a@b.example",
            ["message"] = "Help",
            ["attachments"] = keys,
        };
        Assert.Equal(200, PostSigned(SupportCalls.SubmitPath, request.ToJson()).Status);

        var files = Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories);
        var folder = Assert.Single(files.Select(Path.GetDirectoryName).Distinct())!;
        // Four uploads and the stored request make five files, all in a single folder directly
        // below "support".
        Assert.Equal((5, Path.Combine(server.Folder, "support")), (files.Length, Path.GetDirectoryName(folder)));
        Assert.Equal("This is\r\n--log.txt", File.ReadAllText(Path.Combine(folder, "log.txt")));
        Assert.Equal(request.ToJson(), Json.ParseObject(File.ReadAllText(Path.Combine(folder, "request.json")))!.ToJson());

        // The keys now belong to a submitted request, so a different message with the same keys is
        // a conflict and cannot overwrite the first.
        request["message"] = "Somebody else";
        Assert.Equal(409, PostSigned(SupportCalls.SubmitPath, request.ToJson()).Status);
    }

    [Fact]
    public void Support_needs_the_right_signature_a_fresh_timestamp_and_keys_that_the_server_gave()
    {
        const string Request = """{"email": "a@b.example"}""";
        Assert.Equal(403, PostSigned(SupportCalls.SubmitPath, Request, key: "wrong").Status);
        Assert.Equal(403, PostSigned(SupportCalls.SubmitPath, Request, minutesAgo: 6).Status);
        Assert.Equal(403, PostSigned(SupportCalls.SubmitPath, Request, minutesAgo: -6).Status);
        Assert.Equal(400, PostSigned(SupportCalls.SubmitPath, """{"email": "a", "attachments": ["../server.db"]}""").Status);

        var fields = AskForUploads("log.txt").GetChildDictionary("log.txt", "uploadTo", "fields");
        // The bytes are fixed here, before the fields are altered below, so this form keeps its
        // valid signature for the last upload.
        var form = Form(fields, "text");
        // The form ends in the 7 characters of the boundary, two hyphens and CRLF, 11 bytes.
        // Cutting 12 also takes a hyphen before the boundary, so the closing boundary is
        // incomplete.
        Assert.Equal(400, Upload(form[..^12]).Status);
        fields["key"] = "../../outside";
        Assert.Equal(403, Upload(Form(fields, "text")).Status);
        // Signed anew with the right key, the form passes the signature check, and the status
        // changes from 403 to 400: the key is now refused for what it is.
        fields["signature"] = MortvaleHttpClient.Sign("key=../../outside", $"{fields["timestamp"]}", ServerSettings.SupportKey);
        Assert.Equal(400, Upload(Form(fields, "text")).Status);
        // Two hours later the untouched form is refused as well, so upload permissions expire.
        now = now.AddHours(2);
        Assert.Equal(403, Upload(form).Status);
        Assert.Empty(Directory.GetFiles(DataFolder.Path, "*", SearchOption.AllDirectories));
    }
}
