/*
 * Parses JSON by recursive descent: `ReadRoot` calls `ReadValue`, which picks a reader by the
 * first character, and objects and arrays call `ReadValue` again for their contents. The methods
 * share the cursor `at`; each reader starts on the first character of its value and leaves the
 * cursor just behind the last. `level` counts the open brackets. A mistake ends the reading with
 * the `FormatException` that `Wrong` builds from the cursor, so move `at` with the error position
 * in mind.
 */
using System.Globalization;

namespace Vantor.Util;

ref struct JsonReader(ReadOnlySpan<char> text)
{
    const int DeepestLevel = 500;

    /// <summary>
    /// Boxed once and shared, so that flags, like the small numbers below, cost no allocation per
    /// value.
    /// </summary>
    static readonly object True = true,
        False = false;
    /// <summary>
    /// Index equals value. The boxes hold `ulong` because `ReadNumber` gives that type for every
    /// integer without a minus.
    /// </summary>
    static readonly object[] SmallNumbers = [.. Enumerable.Range(0, 256).Select(number => (object)(ulong)number)];

    readonly ReadOnlySpan<char> text = text;

    // The same few names return in every record, so each is made once.
    readonly string?[]? names = text.Length > 1000 ? new string?[256] : null;
    int at;
    int level;

    public object? ReadRoot(bool nothingMayFollow)
    {
        SkipSpace();
        var root = ReadValue();
        SkipSpace();
        return nothingMayFollow && at < text.Length ? throw Wrong("nothing may follow the value") : root;
    }

    object? ReadValue()
    {
        // `Take` moves the cursor only on a match, so a failed guard leaves it in place for the
        // later cases. "-Infinity" has to be tried before numbers, which also start with a minus.
        switch (Current)
        {
            case '{':
                return ReadObject();
            case '[':
                return ReadArray();
            case '"':
                return ReadText(isName: false);
            case 't' when Take("true"):
                return True;
            case 'f' when Take("false"):
                return False;
            case 'n' when Take("null"):
                return null;
            case 'N' when Take("NaN"):
                return double.NaN;
            case 'I' when Take("Infinity"):
                return double.PositiveInfinity;
            case '-' when Take("-Infinity"):
                return double.NegativeInfinity;
            case '-' or (>= '0' and <= '9'):
                return ReadNumber();
            default:
                throw Wrong("a value is expected");
        }
    }

    ObjectDictionary ReadObject()
    {
        Enter();
        var result = new ObjectDictionary();
        if (TakeAfterSpace('}'))
            return Leave(result);
        // A comma demands another name, so `{"a":1,}` fails at the closing brace. A name that
        // occurs twice keeps its last value.
        do
        {
            SkipSpace();
            if (Current != '"')
                throw Wrong("a name in quotes is expected");
            var name = ReadText(isName: true);
            if (!TakeAfterSpace(':'))
                throw Wrong("a colon is expected");
            SkipSpace();
            result[name] = ReadValue();
        } while (TakeAfterSpace(','));
        return TakeAfterSpace('}') ? Leave(result) : throw Wrong("a comma or the end of the object is expected");
    }

    List<object?> ReadArray()
    {
        Enter();
        List<object?> result = [];
        if (TakeAfterSpace(']'))
            return Leave(result);
        do
        {
            SkipSpace();
            result.Add(ReadValue());
        } while (TakeAfterSpace(','));
        return TakeAfterSpace(']') ? Leave(result) : throw Wrong("a comma or the end of the array is expected");
    }

    object ReadNumber()
    {
        var start = at;
        var negative = Current == '-';
        if (negative)
            at++;
        ulong whole = 0;
        var digits = 0;
        // This may overflow on long numbers; the result is used only below 19 digits, and longer
        // literals are parsed again from `start`.
        for (; Current is >= '0' and <= '9'; at++, digits++)
            whole = whole * 10 + (uint)(Current - '0');
        if (digits == 0)
            throw Wrong("a digit is expected");
        // Eighteen digits stay below the largest `long`, so cast and negation cannot overflow. "7"
        // gives the shared `ulong` 7, "-7" a `long`.
        if (digits < 19 && Current is not ('.' or 'e' or 'E'))
            return negative ? -(long)whole
                : whole < 256 ? SmallNumbers[whole]
                : whole;

        while (Current is (>= '0' and <= '9') or '.' or 'e' or 'E' or '+' or '-')
            at++;
        var literal = text[start..at];
        // Integers of 19 digits or more keep their exact value if they fit: 18446744073709551615
        // is still a `ulong`, one more becomes a double.
        if (!literal.ContainsAny('.', 'e', 'E'))
        {
            if (negative && long.TryParse(literal, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out var signed))
                return signed;
            if (!negative && ulong.TryParse(literal, NumberStyles.None, CultureInfo.InvariantCulture, out whole))
                return whole;
        }
        return double.TryParse(literal, NumberStyles.Float, CultureInfo.InvariantCulture, out var real)
            ? real
            : throw Wrong("the number is not well-formed");
    }

    string ReadText(bool isName)
    {
        at++;
        var rest = text[at..];
        var length = rest.IndexOfAny('"', '\\');
        if (length < 0)
            throw Wrong("a text has no end");
        // The cursor still stands behind the opening quote, so the slower method can read the text
        // again from its start. Names with escapes bypass the name table.
        if (rest[length] == '\\')
            return ReadEscapedText();
        at += length + 1;
        var span = rest[..length];
        return isName ? NameOf(span) : span.ToString();
    }

    string NameOf(ReadOnlySpan<char> span)
    {
        if (names == null || span.IsEmpty)
            return span.ToString();
        // The slot comes from the first, last and middle characters and the length: "id" gives
        // 3255 + 700 + 100 + 122 = 4177, and 4177 & 255 = 81. Different names can share a slot,
        // hence the comparison; the newer name then replaces the older through the `ref`.
        ref var known = ref names[(span[0] * 31 + span[^1] * 7 + span[span.Length / 2] + span.Length * 61) & 255];
        return known != null && span.SequenceEqual(known) ? known : known = span.ToString();
    }

    string ReadEscapedText()
    {
        var result = new System.Text.StringBuilder();
        while (true)
        {
            var length = text[at..].IndexOfAny('"', '\\');
            // A backslash as the very last character counts as a missing end; otherwise the switch
            // below would read beyond the text.
            if (length < 0 || at + length + 1 >= text.Length && text[at + length] == '\\')
                throw Wrong("a text has no end");
            result.Append(text.Slice(at, length));
            at += length + 1;
            if (text[at - 1] == '"')
                return result.ToString();
            // `at++` happens before the arm runs, so `ReadCode` finds the cursor on the first
            // hexadecimal digit.
            result.Append(
                text[at++] switch
                {
                    'n' => '\n',
                    't' => '\t',
                    'r' => '\r',
                    'b' => '\b',
                    'f' => '\f',
                    'u' => ReadCode(),
                    '"' => '"',
                    '\\' => '\\',
                    '/' => '/',
                    _ => throw Wrong("the backslash starts nothing that JSON knows"),
                }
            );
        }
    }

    /// <summary>
    /// Gives one UTF-16 unit. A character outside the basic plane comes as two escapes, whose
    /// halves are appended one after the other.
    /// </summary>
    char ReadCode()
    {
        if (
            at + 4 > text.Length
            || !ushort.TryParse(text.Slice(at, 4), NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var code)
        )
            throw Wrong("four hexadecimal digits are expected");
        at += 4;
        return (char)code;
    }

    /// <summary>
    /// At the end this gives '\0', which no case or loop accepts, so truncated text ends in an
    /// ordinary error instead of an index failure.
    /// </summary>
    readonly char Current => at < text.Length ? text[at] : '\0';

    bool Take(string word)
    {
        if (!text[at..].StartsWith(word))
            return false;
        at += word.Length;
        return true;
    }

    /// <summary>
    /// The space stays skipped even when the answer is false, so a caller can go on to test for
    /// another character.
    /// </summary>
    bool TakeAfterSpace(char wanted)
    {
        SkipSpace();
        if (Current != wanted)
            return false;
        at++;
        return true;
    }

    void SkipSpace()
    {
        // A byte order mark counts as space, wherever space is allowed.
        while (Current is ' ' or '\n' or '\r' or '\t' or '\uFEFF')
            at++;
    }

    void Enter()
    {
        at++;
        // Deeper nesting never occurs in real data, and would exhaust the stack.
        if (++level > DeepestLevel)
            throw Wrong("the nesting is too deep");
    }

    /// <summary>
    /// Hands its argument through so that it fits into a conditional expression. Each `Enter` needs
    /// one, or siblings would add up to the nesting limit.
    /// </summary>
    T Leave<T>(T result)
    {
        level--;
        return result;
    }

    readonly FormatException Wrong(string what)
    {
        var before = text[..Math.Min(at, text.Length)];
        return new FormatException(
            $"The JSON text is wrong in line {before.Count('\n') + 1}, column {before.Length - before.LastIndexOf('\n')}: {what}."
        );
    }
}
