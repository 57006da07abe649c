namespace Vantor.Util;

/// <summary>The table of operators: how tightly they bind, how they group, how many operands they take.</summary>
static class Operators
{
    public const int FunctionPrecedence = int.MaxValue;

    /// <summary>How tightly an operator binds; 0 for a text that is none.</summary>
    public static int Precedence(ReadOnlySpan<char> op) =>
        op switch
        {
            "," => 1,
            "=" or "+=" or "-=" or "*=" or "/=" or "&=" or "|=" or "^=" => 2,
            "?" or ":" => 3,
            "??" => 4,
            "||" => 5,
            "&&" => 6,
            "|" => 7,
            "^" => 8,
            "&" => 9,
            "==" or "!=" or "~=" => 10,
            "<" or ">" or "<=" or ">=" => 11,
            "<<" or ">>" => 12,
            "+" or "-" => 13,
            "*" or "/" or "%" => 14,
            "**" => 15,
            "!" or "~" or "#" or "{" or ['{', .., '}'] => 16,
            "++" or "--" or "+++" or "---" or "->" or "=>" => 17,
            ['@' or '$', _, ..] when op[1..].IndexOfAny("$ ()") < 0 => FunctionPrecedence,
            _ => 0,
        };

    public static bool RightAssociative(ReadOnlySpan<char> op) =>
        op switch
        {
            "**" or "?" or ":" or "!" or "~" or "??" or "++" or "--" => true,
            "=" or "+=" or "-=" or "*=" or "/=" or "&=" or "|=" or "^=" => true,
            ['{', .., '}'] => true,
            _ => false,
        };

    public static int OperandCount(ReadOnlySpan<char> op) =>
        op switch
        {
            "!" or "#" or "~" or "++" or "--" or "+++" or "---" or ['{', ..] => 1,
            "?" => 3,
            _ => 2,
        };

    /// <summary>The name of a function without its "&lt;type>" or "$count".</summary>
    public static ReadOnlySpan<char> BaseFunctionName(ReadOnlySpan<char> name)
    {
        var end = name.IndexOf('<');
        if (end < 1)
            end = name.LastIndexOf('$');
        return end < 1 ? name : name[..end];
    }
}
