/*
 * Answers requests from a prepared list and records what was asked. OrvaneRequest calls
 * PrepareResponse in its constructor, so answers follow the order in which requests are made, not
 * sent; MakeRequest copies the answer's fields later.
 */
using System.Collections;
using System.Text;
using Vantor.Util;

namespace Vantor.Orvane.Util;

public sealed record TestRequest(string URL, byte[] PostData, IReadOnlyDictionary<string, string> Headers);

public sealed class TestResponse(byte[]? data = null, string? error = null, Dictionary<string, string>? responseHeaders = null)
{
    public string? Error { get; set; } = error;
    public Dictionary<string, string> ResponseHeaders { get; } = responseHeaders ?? [];
    public byte[] Bytes { get; set; } = data ?? [];

    public string Text
    {
        get => Encoding.UTF8.GetString(Bytes);
        set => Bytes = Encoding.UTF8.GetBytes(value);
    }
}

/// <summary>Stands in for the network under an `OrvaneRequest`: notes the requests and gives prepared answers, in order.</summary>
public class TestServer(TestResponse[]? responses = null)
{
    public List<TestRequest> Requests { get; } = [];
    public TestResponse[]? Responses { get; set; } = responses;

    public virtual TestResponse PrepareResponse(string url, byte[] postData, IReadOnlyDictionary<string, string> headers)
    {
        Requests.Add(new(url, postData, headers));
        // The request was just added, so the first one gets index 0. With two responses, the third
        // request gets the error.
        return Responses?.ElementAtOrDefault(Requests.Count - 1) ?? new(error: "Out of responses");
    }

    /// <summary>Runs the routine to its end inside this call.</summary>
    public static void SimulateCoroutine(IEnumerator routine)
    {
        var steps = ThreadingUtil.FlattenCoroutine(routine);
        // Yielded values are ignored, so nothing waits between steps.
        while (steps.MoveNext()) { }
    }
}
