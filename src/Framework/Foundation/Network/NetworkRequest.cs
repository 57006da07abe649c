using System.Text;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// One HTTP request: a POST when it has a body, else a GET. A routine sends it and waits: `yield return request.Send();`.
/// It never ends in the frame that sent it; in a stepped run it ends in the next one, unless the network is slow.
/// Failures are no exceptions but an `Error`. Nothing is decompressed. Main thread only.
/// </summary>
public sealed class NetworkRequest(string url, byte[]? body = null) : IWaitable, IDisposable
{
    public const string TimeoutError = "Request timeout",
        AbortedError = "Request aborted",
        NoConnectionError = "Cannot connect to destination host";

    /// <summary>The longest that a stepped run stands still for a request without a time limit, in real seconds.</summary>
    const float LongestSteppedWait = 30;
    const int Piece = 64 * 1024;

    readonly CancellationTokenSource aborted = new();
    Task<Outcome>? transfer;
    Outcome? outcome;
    double sentAt;
    int sentInFrame;
    volatile int received,
        expected;
    volatile bool isAnswered;

    sealed record Outcome(string Error, int Status = 0, byte[]? Bytes = null, Dictionary<string, string>? Headers = null);

    public string URL => url;
    public OrderedDictionary<string, string> Headers { get; } = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>Seconds for the whole transfer; 0 is no limit.</summary>
    public float Timeout { get; set; }

    /// <summary>The longest answer in bytes; a longer one is an error.</summary>
    public int LargestAnswer { get; init; } = 4 << 20;

    public bool IsDone => outcome != null || Poll();

    /// <summary>What went wrong; empty means success. After an HTTP error it begins with the status, and the body is kept.</summary>
    public string Error => outcome?.Error ?? "";

    /// <summary>The HTTP status; 0 without an answer.</summary>
    public int Status => outcome?.Status ?? 0;
    public byte[] Bytes => outcome?.Bytes ?? [];
    public string Text => Encoding.UTF8.GetString(Bytes);

    /// <summary>
    /// The headers of the answer. Names are compared without regard to case; of a header that came twice the last one counts.
    /// </summary>
    public IReadOnlyDictionary<string, string> ResponseHeaders => outcome?.Headers ?? [];

    public int DownloadedBytes => outcome != null ? Bytes.Length : (int)Math.Clamp(Carried - BodyLength, 0, received);

    /// <summary>How much has been downloaded, 0..1; it stays 0 until the end when the server names no length.</summary>
    public float DownloadProgress =>
        outcome != null ? 1
        : expected > 0 ? Math.Min(1, DownloadedBytes / (float)expected)
        : 0;

    /// <summary>How much has been uploaded, 0..1. The body counts as sent once the answer begins.</summary>
    public float UploadProgress => isAnswered ? (float)Math.Clamp(Carried / Math.Max(1, BodyLength), 0, 1) : 0;

    /// <summary>The length of the answer that the server has announced; 0 until then.</summary>
    public int ContentLength => expected;

    int BodyLength => body?.Length ?? 0;
    double Carried => Network.BytesCarriedAfter(Clock.RealTime - sentAt);

    /// <summary>A finished request whose answer is a small file of this machine. No address that is sent ever reads one.</summary>
    public static NetworkRequest OfFile(string path)
    {
        var request = new NetworkRequest("file:///" + path.TrimStart('/'));
        try
        {
            request.outcome = new("", 200, File.ReadAllBytes(path));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            request.outcome = new(e.Message);
        }
        return request;
    }

    public NetworkRequest Send()
    {
        if (transfer != null)
            throw new InvalidOperationException("A request is sent once.");
        (sentAt, sentInFrame) = (Clock.RealTime, Clock.FrameCount);
#pragma warning disable RS0030 // A transfer outlasts whoever asks for it, and has its own ways to end.
        transfer = Network.Client is { } client && !Network.IsCutOff ? Task.Run(() => Transfer(client)) : Failed(NoConnectionError);
#pragma warning restore RS0030
        // Frames are the only clock of a stepped run: the server sees the requests in order, and at the time they were sent.
        if (Clock.IsStepped && !transfer.Wait(TimeSpan.FromSeconds(Timeout > 0 ? Timeout : LongestSteppedWait)))
        {
            aborted.Cancel();
            transfer = Failed(TimeoutError);
        }
        return this;
    }

    /// <summary>Ends a request that is under way.</summary>
    public void Abort()
    {
        if (outcome == null)
            GiveUp(AbortedError);
    }

    public void Dispose() => Abort();

    bool Poll()
    {
        if (transfer == null || Clock.FrameCount == sentInFrame)
            return false;
        if (Network.Condition == NetworkCondition.Down)
            GiveUp(NoConnectionError);
        else if (transfer.IsCompleted && Carried >= BodyLength + received)
            outcome = transfer.Result;
        else if (Timeout > 0 && Clock.RealTime - sentAt >= Timeout)
            GiveUp(TimeoutError);
        return outcome != null;
    }

    void GiveUp(string error)
    {
        outcome = new(error);
        _ = aborted.CancelAsync();
    }

    static Task<Outcome> Failed(string error) => Task.FromResult(new Outcome(error));

    async Task<Outcome> Transfer(Lazy<HttpClient> client)
    {
        try
        {
            if (!Uri.TryCreate(url, UriKind.Absolute, out var address) || !Network.MaySpeakTo(address))
                return new("The address is neither https nor http on this machine");
            using var message = MakeMessage(address);
            using var answer = await client.Value.SendAsync(message, HttpCompletionOption.ResponseHeadersRead, aborted.Token);
            isAnswered = true;
            if (await Read(answer.Content) is not { } bytes)
                return new($"The answer is longer than {LargestAnswer} bytes");
            var headers = new Dictionary<string, string>(StringComparer.OrdinalIgnoreCase);
            foreach (var (name, values) in answer.Headers.NonValidated.Concat(answer.Content.Headers.NonValidated))
                headers[name] = values.Last();
            var status = (int)answer.StatusCode;
            return new(answer.IsSuccessStatusCode ? "" : $"{status} {answer.ReasonPhrase}", status, bytes, headers);
        }
        catch (Exception e)
        {
            // Whatever a handler throws must become a failed request, since nobody else would see it.
            return new($"{NoConnectionError}: {e.Message}");
        }
    }

    HttpRequestMessage MakeMessage(Uri address)
    {
        var message = new HttpRequestMessage(body == null ? HttpMethod.Get : HttpMethod.Post, address);
        if (body != null)
            message.Content = new ByteArrayContent(body);
        foreach (var (name, value) in Headers)
        {
            if (value.AsSpan().ContainsAny('\r', '\n'))
                throw new FormatException($"The header {name} holds a line break.");
            // "Content-Type" belongs to the content, also on a GET.
            if (!message.Headers.TryAddWithoutValidation(name, value))
                (message.Content ??= new ByteArrayContent([])).Headers.TryAddWithoutValidation(name, value);
        }
        return message;
    }

    /// <summary>Reads the answer; null when it is too long.</summary>
    async Task<byte[]?> Read(HttpContent content)
    {
        if (content.Headers.ContentLength > LargestAnswer)
            return null;
        expected = (int)(content.Headers.ContentLength ?? 0);
        using var source = await content.ReadAsStreamAsync(aborted.Token);
        using var all = new MemoryStream();
        var piece = new byte[expected is > 0 and < Piece ? expected : Piece];
        for (int read; (read = await source.ReadAsync(piece, aborted.Token)) > 0; received = (int)all.Length)
        {
            if (all.Length + read > LargestAnswer)
                return null;
            all.Write(piece, 0, read);
        }
        return all.ToArray();
    }
}
