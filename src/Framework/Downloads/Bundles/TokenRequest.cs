/*
 * Builds the form request that asks for a content token, and reads both ends of that exchange.
 * `Make` only fills the request and leaves sending to the caller; once it has finished,
 * `ReadAnswer` turns it into a token or an error. `Read` takes the two names back out of a body
 * that `Make` wrote, so the field names in both must match.
 */
using System.Text;
using System.Web;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>The question for a token, as the game writes and the server reads it.</summary>
public static class TokenRequest
{
    public const string Path = "/content";

    public static NetworkRequest Make(string url, string bucketName, string contentName, string? apiSource, (int Width, int Height) screen)
    {
        // Escaping keeps a name such as "a&b" within one field: it travels as "a%26b", and `Read`
        // decodes it again.
        var form =
            $"bucketName={Uri.EscapeDataString(bucketName)}&contentName={Uri.EscapeDataString(contentName)}"
            + $"&screenWidth={screen.Width}&screenHeight={screen.Height}&useHttps=true&platform=android";
        var request = new NetworkRequest(url, Encoding.UTF8.GetBytes(form))
        {
            LargestAnswer = 16 << 10,
            Headers =
            {
                ["Content-Type"] = "application/x-www-form-urlencoded",
                ["mortvale-app-variation"] = Orvane.Orvane.Instance?.GetAppInstanceManager().AppVariation.ToString() ?? "",
                ["mortvale-app-version"] = App.Version,
                ["mortvale-platform"] = PlatformUtil.GetPlatformString(),
                ["mortvale-request-data"] = $"{bucketName}/{contentName}",
            },
        };
        if (apiSource != null)
            request.Headers["mortvale-api-source"] = apiSource;
        return request;
    }

    public static (string BucketName, string ContentName) Read(string body)
    {
        var form = HttpUtility.ParseQueryString(body);
        // A missing field comes back as "", never as null.
        return (form["bucketName"] ?? "", form["contentName"] ?? "");
    }

    /// <summary>
    /// The token in the answer to a finished request. A server may point to the web only, never to a file of this machine.
    /// </summary>
    public static RemoteContentToken? ReadAnswer(NetworkRequest request, out string error)
    {
        error = request.Error;
        if (error != "")
            return null;
        // A reply whose "error" is empty gives null and an empty reason, so a fallback text is put
        // in: null from here always carries a reason.
        if (RemoteContentToken.GenerateToken(request.Text, out error) is not { } token)
            error = error == "" ? "No URL returned" : error;
        else if (Uri.TryCreate(token.URL, UriKind.Absolute, out var address) && address.Scheme is "http" or "https")
            return token;
        else
            error = "The content's address is neither http nor https: " + token.URL;
        return null;
    }
}
