/*
 * Sends support messages with attached files through the client and checks what arrives. Attach
 * writes a file and adds its path to the shared request, Send steps the world until the client
 * calls back and keeps the error, and Arrived looks for the results below the data folder. The
 * constructor sets the clock and the connections first, because the sending runs on stepped time.
 * The last tests call the checks of the input and the subject directly.
 */
using System.Net;
using System.Text;
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Support;
using Vantor.Util;

namespace Halvik.Tests.Support;

public sealed class SupportTests : CleanTest
{
    readonly AppSupportSubmitRequest request = new("ana@lake.example") { Message = "Help" };
    AppSupportRequestException? error;

    public SupportTests()
    {
        (Clock.IsStepped, EngineLog.PrintFrom) = (true, LogLevel.Exception);
        Clock.StartAt(Noon);
        DataFolder.Prepare();
        OutsideWorld.Connect(new Options());
        TimeManager.Instance.TrustDeviceClock();
    }

    /// <summary>
    /// Searches the attached source files too, as they lie below the same folder. "raw_data" finds
    /// just the arrived copy, because its source is called "raw data".
    /// </summary>
    static string[] Arrived(string name) => Directory.GetFiles(DataFolder.Path, name, SearchOption.AllDirectories);

    static ObjectDictionary Submitted => Json.ParseObject(File.ReadAllText(Assert.Single(Arrived("request.json"))))!;

    string Attach(string name, byte[]? content)
    {
        var path = DataFolder.File(Path.Combine("files", name));
        Directory.CreateDirectory(Path.GetDirectoryName(path)!);
        // Null leaves the path without a file, while an empty array makes an empty file.
        if (content != null)
            File.WriteAllBytes(path, content);
        request.AddAttachmentFile(path);
        return path;
    }

    void Send(Action<int>? inFrame = null)
    {
        var isOver = false;
        ThreadingUtil.Instance.RunLater(
            AppSupportClient.Instance.SubmitRequest(request, "halvik", "Other", how => (error, isOver) = (how, true))
        );
        // Gives up after 2000 frames of 0.1 s, or 200 s, so that a lost callback fails the test
        // and does not hang it.
        for (var frame = 0; frame < 2000 && !isOver; frame++)
        {
            inFrame?.Invoke(frame);
            World.Step(.1f);
        }
        Assert.True(isOver);
    }

    [Fact]
    public void FilesArriveByteForByteAndTroubleWithOneStopsNothing()
    {
        byte[] bytes = [0xff, 0, 0xfe, 13, 10];
        Attach("missing", null);
        Attach("empty", []);
        using var locked = File.Open(Attach("locked", [1]), FileMode.Open, FileAccess.ReadWrite, FileShare.None);
        Attach("raw data", bytes);
        Attach("other/raw data", [2]);
        Send();
        Assert.Null(error);
        Assert.Equal(bytes, File.ReadAllBytes(Assert.Single(Arrived("raw_data"))));
        // Of five files one arrives and one makes an error. The missing file, the empty one and
        // the second "raw data" drop out without a line.
        Assert.Single(Submitted.GetList("attachments")!);
        Assert.Contains("locked", (string)Assert.Single(Submitted.GetList("errors")!)!);
    }

    [Fact]
    public void APathThatIsNoneDoesNotStopTheMessage()
    {
        request.AddAttachmentFile("no\0file");
        Send();
        Assert.Null(error);
        Assert.Single(Submitted.GetList("errors")!);
    }

    [Fact]
    public void AFileNameCannotBreakOutOfItsHeader() =>
        Assert.Contains(
            "filename=\"a%22%0D%0Ab.TXT\"\r\nContent-Type: text/plain\r\n",
            Encoding.UTF8.GetString(AttachmentForm.Write("=", [], "a\"\r\nb.TXT", []))
        );

    [Fact]
    public void AnUploadThatStandsStillIsGivenUpAndTheNextGoesOut()
    {
        Attach("first", [1]);
        Attach("second", [2]);
        (Network.Condition, Network.SlowLatency) = (NetworkCondition.Slow, 20);
        // The places are known after 20 s, and the first upload is given up 15 s later.
        Send(frame => Network.Condition = frame < 380 ? NetworkCondition.Slow : NetworkCondition.Ok);
        // The network is slow until frame 380, or 38 s. The first upload was given up 3 s before
        // that, and the second still has time to go out.
        Assert.Equal(["Attachment upload for first timeout"], Submitted.GetList("errors")!);
        Assert.EndsWith("/second", (string)Assert.Single(Submitted.GetList("attachments")!)!);
    }

    [Theory, InlineData(10), InlineData(45)]
    public void CancelStopsTheMessageToo(int cancelledIn)
    {
        Attach("log", [1]);
        Network.Condition = NetworkCondition.Slow;
        // Set in each frame, and so false until the chosen one, 1 s or 4.5 s after the start.
        Send(frame => AppSupportClient.Instance.ShouldCancelUpload = frame >= cancelledIn);
        Assert.NotNull(error);
        Assert.Empty(Arrived("request.json"));
    }

    /// <summary>
    /// Gives the same answer to each request, but keeps only the body of the message itself, so
    /// that the test can expect a single text.
    /// </summary>
    sealed class Babbler(string answer, List<string> heard) : HttpMessageHandler
    {
        protected override async Task<HttpResponseMessage> SendAsync(HttpRequestMessage request, CancellationToken cancellationToken)
        {
            if (request.RequestUri!.AbsolutePath == AppSupportClient.SubmitPath)
                heard.Add(await request.Content!.ReadAsStringAsync(cancellationToken));
            return new(HttpStatusCode.OK) { Content = new StringContent(answer) };
        }
    }

    [Theory]
    [InlineData("<html>")]
    [InlineData("""{"attachments": {"log": 7}}""")]
    [InlineData("""{"attachments": {"../device-id": {}}}""")]
    public void NonsenseAboutTheFilesBecomesALineOfTheMessage(string answer)
    {
        List<string> heard = [];
        Network.Connect(() => new Babbler(answer, heard));
        Attach("log", [1]);
        Send();
        Assert.Single(Json.ParseObject(Assert.Single(heard)).GetList("errors")!);
    }

    /// <summary>
    /// Where two mistakes meet, the order of the checks shows: "ana at home" with no message is
    /// told of the email first. A name may have 250 characters and a message 50,000, and the email
    /// may be left out.
    /// </summary>
    [Theory]
    [InlineData("", 0, 50_000, null)]
    [InlineData("", 0, 50_001, "Message too long")]
    [InlineData("Ana@Lake.example", 250, 1, "Invalid email")]
    [InlineData("Ana@Lake.no", 250, 1, null)]
    [InlineData("Ana@Lake.no", 251, 1, "Name too long")]
    [InlineData("ana at home", 0, 0, "Invalid email")]
    [InlineData(null, 0, 0, "Empty message")]
    public void TheFirstMistakeIsTold(string? email, int name, int message, string? title) =>
        Assert.Equal(title, SupportManager.FindMistake(email, new('n', name), new('m', message))?.Title);

    [Fact]
    public void ASubjectIsCutAtItsLastBlank()
    {
        var word = new string('x', 130);
        // Trimmed, the first text has 140 characters and loses its long last word. The second has
        // 132, with no blank before the 131st, and stays whole.
        Assert.Equal("Two words", SupportManager.GetSubject(" Two words " + word));
        Assert.Equal(word + " y", SupportManager.GetSubject(word + " y"));
    }
}
