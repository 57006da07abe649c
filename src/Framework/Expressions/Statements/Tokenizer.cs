namespace Vantor.Util.VSL.Parser;

public sealed class StatementParserException(string message) : Exception(message);

/// <summary>Walks through a program's text.</summary>
public sealed class Tokenizer(string str)
{
    public string Str => str;

    public int Pos { get; set; }

    public bool IsDone
    {
        get
        {
            ConsumeWhitespace();
            return Pos == str.Length;
        }
    }

    public void ConsumeWhitespace()
    {
        while (Pos < str.Length && char.IsWhiteSpace(str[Pos]))
            Pos++;
    }

    /// <summary>Reads some tokens if all of them follow. A word does not match the beginning of a longer one.</summary>
    public bool Consume(params ReadOnlySpan<string> tokens)
    {
        var start = Pos;
        foreach (var token in tokens)
        {
            ConsumeWhitespace();
            var end = Pos + token.Length;
            if (
                string.CompareOrdinal(str, Pos, token, 0, token.Length) != 0
                || end < str.Length && char.IsLetterOrDigit(token[^1]) && char.IsLetterOrDigit(str[end])
            )
            {
                Pos = start;
                return false;
            }
            Pos = end;
        }
        return true;
    }

    public bool CanConsume(params ReadOnlySpan<string> tokens)
    {
        var start = Pos;
        var can = Consume(tokens);
        Pos = start;
        return can;
    }

    /// <summary>The text up to the next such character outside of texts in quotes; goes past the character.</summary>
    public string ConsumeTo(char end) => Take(Find(c => c == end) ?? throw new StatementParserException($"No {end} found"));

    /// <summary>The text up to the parenthesis that closes one opened before; goes past it.</summary>
    public string ConsumeToClosingParenthesis()
    {
        var depth = 0;
        var end = Find(c =>
        {
            depth +=
                c == '(' ? 1
                : c == ')' ? -1
                : 0;
            return depth < 0;
        });
        return Take(end ?? throw new StatementParserException("No close parenthesis found"));
    }

    string Take(int end)
    {
        var text = str[Pos..end];
        Pos = end + 1;
        return text;
    }

    int? Find(Predicate<char> isWanted)
    {
        for (var i = Pos; i < str.Length; i++)
            if (str[i] == '"')
                i = EndOfText(i);
            else if (isWanted(str[i]))
                return i;
        return null;
    }

    int EndOfText(int start)
    {
        for (var i = start + 1; i < str.Length; i++)
            if (str[i] == '"' && str[i - 1] != '\\')
                return i;
        throw new StatementParserException("No end of string found");
    }
}
