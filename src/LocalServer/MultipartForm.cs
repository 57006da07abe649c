/*
 * Cuts a form body into its parts by moving one span forward from mark to mark: first to the
 * opening boundary, then by turns past a part's head and its content, until "--" follows a
 * boundary. SupportCalls.Upload reads its fields and its file from the result.
 */
using System.Text;
using System.Text.RegularExpressions;

namespace Halvik.LocalServer;

/// <summary>Reads a body of the type multipart/form-data.</summary>
public static partial class MultipartForm
{
    const int MostParts = 32,
        LongestHead = 2048;

    /// <summary>Reads the parts by name. Throws a `FormatException` for a body that is no such form.</summary>
    public static Dictionary<string, byte[]> Read(ServerRequest request)
    {
        if (Boundary().Match(request.Header("Content-Type")) is not { Success: true } boundary)
            throw new FormatException("The body is no multipart form.");
        var delimiter = Encoding.UTF8.GetBytes("\r\n--" + boundary.Groups[1].Value);
        var parts = new Dictionary<string, byte[]>();
        // The delimiter includes the line break before a boundary, which keeps that break out of
        // the content. The first boundary may have none before it, so one is put in front.
        ReadOnlySpan<byte> rest = [.. "\r\n"u8, .. request.Body];
        TakeUpTo(ref rest, delimiter);
        for (var count = 0; !rest.StartsWith("--"u8); count++)
        {
            var head = TakeUpTo(ref rest, "\r\n\r\n"u8);
            if (
                count == MostParts
                || head.Length > LongestHead
                || Name().Match(Encoding.UTF8.GetString(head)) is not { Success: true } name
            )
                throw new FormatException("A part of the form has no name, or there are too many.");
            // A later part of the same name replaces the earlier one.
            parts[name.Groups[1].Value] = TakeUpTo(ref rest, delimiter).ToArray();
        }
        return parts;
    }

    static ReadOnlySpan<byte> TakeUpTo(scoped ref ReadOnlySpan<byte> rest, scoped ReadOnlySpan<byte> mark)
    {
        var at = rest.IndexOf(mark);
        if (at < 0)
            throw new FormatException("The form is cut off.");
        var before = rest[..at];
        rest = rest[(at + mark.Length)..];
        return before;
    }

    [GeneratedRegex("""^multipart/form-data;.*?\bboundary="?([^";]{1,70})""", RegexOptions.IgnoreCase)]
    private static partial Regex Boundary();

    /// <summary>
    /// The semicolon keeps filename="a.png" from being taken for the name.
    /// </summary>
    [GeneratedRegex("""; *name="?([^";\r\n]+)""", RegexOptions.IgnoreCase)]
    private static partial Regex Name();
}
