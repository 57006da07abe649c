using System.Text;
using Vantor.Util;

namespace Halvik.Tools;

static class StandardStreams
{
    /// <summary>The bytes of a file, or of standard input when there is none or it is called "-".</summary>
    public static byte[] Read(string? path)
    {
        if (path is not (null or "-"))
            return File.ReadAllBytes(path);
        using var input = Console.OpenStandardInput();
        return StreamUtil.ReadAllBytes(input);
    }

    /// <summary>A text ends with a line break only where a person reads it, so that programs get exactly the text.</summary>
    public static void WriteText(string text) => Write(Encoding.UTF8.GetBytes(Console.IsOutputRedirected ? text : text + "\n"));

    public static void Write(byte[] bytes)
    {
        using var output = Console.OpenStandardOutput();
        output.Write(bytes);
    }
}
