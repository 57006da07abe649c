/*
 * Builds the whole body in memory: the service's text fields first, then the file's header, its
 * raw bytes and the closing boundary.
 */
using System.Globalization;
using System.Text;
using Vantor.Util;

namespace Vantor.Support;

/// <summary>The multipart/form-data body that carries one attached file.</summary>
public static class AttachmentForm
{
    public static byte[] Write(string boundary, ObjectDictionary fields, string fileName, byte[] content)
    {
        var head = new StringBuilder();
        // The fields must stay ahead of the file, as an S3 form post ignores what follows it.
        foreach (var (name, value) in fields)
            head.Append(
                CultureInfo.InvariantCulture,
                $"--{boundary}\r\nContent-Disposition: form-data; name=\"{Escape(name)}\"\r\nContent-Type: text/plain; charset=UTF-8\r\n\r\n{value}\r\n"
            );
        head.Append($"--{boundary}\r\nContent-Disposition: form-data; name=\"file\"; filename=\"{Escape(fileName)}\"\r\n");
        head.Append($"Content-Type: {GetMimeType(Path.GetExtension(fileName))}\r\nContent-Transfer-Encoding: binary\r\n\r\n");
        // The content is joined as bytes, since passing it through a string would corrupt binary
        // files.
        return [.. Encoding.UTF8.GetBytes(head.ToString()), .. content, .. Encoding.UTF8.GetBytes($"\r\n--{boundary}--\r\n")];
    }

    /// <summary>
    /// The case and the leading dot don't matter: ".TXT" becomes "txt" and gives "text/plain". Null
    /// or an empty extension falls through to the general binary type.
    /// </summary>
    public static string GetMimeType(string? extension) =>
        extension?.TrimStart('.').ToLowerInvariant() switch
        {
            "txt" => "text/plain",
            "plist" => "application/xml",
            _ => "application/octet-stream",
        };

    /// <summary>Escapes a file's name as browsers do.</summary>
    static string Escape(string name) => name.Replace("\"", "%22").Replace("\r", "%0D").Replace("\n", "%0A");
}
