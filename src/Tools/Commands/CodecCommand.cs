/*
 * Encodes bytes as Ascii85 or Base116 text, or decodes such text, from a file or standard input to
 * standard output.
 */
using System.Text;
using Vantor.Util;

namespace Halvik.Tools;

static class CodecCommand
{
    public static int Run(string[] args)
    {
        if (args is not (["ascii85" or "base116", "encode" or "decode"] or ["ascii85" or "base116", "encode" or "decode", _]))
            throw new UsageException("Usage: ./tool codec ascii85|base116 encode|decode [FILE]");
        var isAscii85 = args[0] == "ascii85";
        // Without a FILE the argument is null, which stands for standard input.
        var input = StandardStreams.Read(args.ElementAtOrDefault(2));
        if (args[1] == "encode")
        {
            StandardStreams.WriteText(isAscii85 ? Ascii85.Encode(input, 0) : Base116.Encode(input, 0));
            return 0;
        }
        // Editors and echo end a text with a line break, which neither code uses.
        var text = Encoding.Latin1.GetString(input).TrimEnd('\n');
        // A carriage return at the end is removed only for Ascii85; Base116 text keeps it and
        // hands it to the decoder.
        StandardStreams.Write(isAscii85 ? Ascii85.Decode(text.TrimEnd('\r'), 0) : Base116.Decode(text, 0));
        return 0;
    }
}
