/*
 * Builds JSON text in one growing buffer. `WriteRoot` and `WriteValue` walk a whole value
 * recursively, using the same `Open`, `Name`, `Next` and `Close` that callers can use to write
 * piece by piece. The single flag `hasContent` decides on commas: `Open` clears it, and `Next` and
 * `Close` set it. Each `Open` needs its `Close`, since `level` drives both the indentation and the
 * depth limit.
 */
using System.Buffers;
using System.Collections;
using System.Globalization;

namespace Vantor.Util;

/// <summary>Writes JSON piece by piece: `Next` comes before each element of an array, `Name` before each value of an object.</summary>
sealed class JsonWriter(bool indented, bool exactNumbers)
{
    /// <summary>
    /// Equal to the limit in `JsonReader`, so nesting that can be written can also be read. It also
    /// stops data that contains itself.
    /// </summary>
    const int DeepestLevel = 500;

    // The characters that are written as they are: 32 to 255 without quote and backslash.
    static readonly SearchValues<char> Plain = SearchValues.Create([
        .. Enumerable.Range(32, 224).Select(code => (char)code).Where(c => c is not ('"' or '\\')),
    ]);

    char[] buffer = new char[256];
    int length;
    int level;

    /// <summary>Whether the open object or array has something in it.</summary>
    bool hasContent;

    /// <summary>
    /// A view of the buffer, not a copy: take it after the last write, since growing moves the text
    /// to a new array.
    /// </summary>
    public ReadOnlySpan<char> Text => buffer.AsSpan(0, length);

    public override string ToString() => new(Text);

    /// <summary>Writes the root value. A sequence of any kind becomes an array, or an object when it consists of named values.</summary>
    public void WriteRoot(object? value)
    {
        // Named values are tested first because they are a sequence too. Only the root may be any
        // sequence; further down, one that is no `IList` or dictionary is written as its
        // `ToString` text.
        if (value is IEnumerable<KeyValuePair<string, object?>> entries)
            WriteObject(entries);
        else if (value is IEnumerable sequence and not (IDictionary or string))
            WriteArray(sequence);
        else
            WriteValue(value);
    }

    public void WriteValue(object? value)
    {
        switch (value)
        {
            case null:
                Write("null");
                break;
            case string text:
                WriteText(text);
                break;
            case ObjectDictionary dictionary:
                WriteObject(dictionary);
                break;
            case bool flag:
                Write(flag ? "true" : "false");
                break;
            case ulong or long or int or uint or short or ushort or sbyte or byte:
                WriteNumber((ISpanFormattable)value, default);
                break;
            // All reals pass through double: a float 0.1 is written as 0.100000001490116 in the
            // usual form.
            case double or float or decimal:
                WriteReal(Convert.ToDouble(value, CultureInfo.InvariantCulture));
                break;
            case IDictionary dictionary:
                WriteAnyDictionary(dictionary);
                break;
            case IList list:
                WriteArray(list);
                break;
            default:
                // Other kinds, such as enumeration members and dates, become quoted texts.
                if (value.ToString() is { } form)
                    WriteText(form);
                else
                    Write("null");
                break;
        }
    }

    void WriteObject(IEnumerable<KeyValuePair<string, object?>> entries)
    {
        Open('{');
        foreach (var (key, value) in entries)
        {
            Name(key);
            WriteValue(value);
        }
        Close('}');
    }

    void WriteAnyDictionary(IDictionary entries)
    {
        Open('{');
        foreach (DictionaryEntry entry in entries)
        {
            Name(entry.Key as string ?? throw new ArgumentException($"JSON names must be texts, not {entry.Key}."));
            WriteValue(entry.Value);
        }
        Close('}');
    }

    void WriteArray(IEnumerable elements)
    {
        Open('[');
        foreach (var element in elements)
        {
            Next();
            WriteValue(element);
        }
        Close(']');
    }

    public void Open(char bracket)
    {
        if (++level > DeepestLevel)
            throw new InvalidOperationException("The data is nested too deeply for JSON, or contains itself.");
        Write([bracket]);
        hasContent = false;
    }

    public void Name(string name)
    {
        Next();
        WriteText(name);
        Write(indented ? ": " : ":");
    }

    public void Next()
    {
        // For `[1,2]` the flag is false before 1 and true before 2, so the comma falls between
        // them.
        if (hasContent)
            Write(",");
        hasContent = true;
        NewLine();
    }

    public void Close(char bracket)
    {
        // Lowered before the line break, so the bracket lines up with the line that opened it.
        // Empty collections stay on one line.
        level--;
        if (hasContent)
            NewLine();
        Write([bracket]);
        // The closed collection is itself content of its parent: in `[[],1]` this brings the comma
        // before 1.
        hasContent = true;
    }

    void NewLine()
    {
        if (!indented)
            return;
        Write("\n");
        Reserve(level * 2).Fill(' ');
        length += level * 2;
    }

    void WriteReal(double number)
    {
        WriteNumber(number, exactNumbers ? "R" : "G15");
        // Without this, 5.0 would be written as 5 and read back as an integer. From 1e15 on, "R"
        // writes an exponent, which already marks a real.
        if (exactNumbers && double.IsInteger(number) && Math.Abs(number) < 1e15)
            Write(".0");
    }

    void WriteNumber(ISpanFormattable number, ReadOnlySpan<char> format)
    {
        // 32 characters suffice: a `ulong` has at most 20 digits, a double in "R" form at most 24
        // characters.
        number.TryFormat(Reserve(32), out var written, format, CultureInfo.InvariantCulture);
        length += written;
    }

    /// <summary>Writes a value as a text that needs no escaping.</summary>
    public void WriteFormatted<T>(T value, ReadOnlySpan<char> format)
        where T : ISpanFormattable
    {
        Write("\"");
        // The form has to fit into these 64 characters.
        value.TryFormat(Reserve(64), out var written, format, CultureInfo.InvariantCulture);
        length += written;
        Write("\"");
    }

    public void WriteText(ReadOnlySpan<char> text)
    {
        Write("\"");
        // Copies runs of plain characters whole and escapes the single characters between them:
        // a"b becomes a, \" and b.
        while (true)
        {
            var plain = text.IndexOfAnyExcept(Plain);
            if (plain < 0)
                break;
            Write(text[..plain]);
            WriteEscaped(text[plain]);
            text = text[(plain + 1)..];
        }
        Write(text);
        Write("\"");
    }

    void WriteEscaped(char c)
    {
        switch (c)
        {
            case '"' or '\\':
                Write(['\\', c]);
                break;
            case '\b':
                Write("\\b");
                break;
            case '\t':
                Write("\\t");
                break;
            case '\n':
                Write("\\n");
                break;
            case '\f':
                Write("\\f");
                break;
            case '\r':
                Write("\\r");
                break;
            default:
                Write("\\u");
                WriteNumber((ushort)c, "x4");
                break;
        }
    }

    void Write(ReadOnlySpan<char> text)
    {
        text.CopyTo(Reserve(text.Length));
        length += text.Length;
    }

    /// <summary>
    /// Gives free room behind the text but does not count it: the caller adds what it used to
    /// `length`. The buffer doubles, or grows to the exact need if that is more: with 250 of 256
    /// used, 1000 more make 1250.
    /// </summary>
    Span<char> Reserve(int count)
    {
        if (buffer.Length - length < count)
            Array.Resize(ref buffer, Math.Max(buffer.Length * 2, length + count));
        return buffer.AsSpan(length, count);
    }
}
