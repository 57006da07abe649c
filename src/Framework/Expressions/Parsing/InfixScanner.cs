/*
 * Reorders infix text into postfix with a stack of waiting operators. Convert feeds each character
 * to Scan, which writes operands straight to the output and pushes operators, until a weaker
 * operator, a closing parenthesis, the next argument or the end of the text sends them out. The
 * kind of the last token decides what an ambiguous character means, such as a minus or a comma. A
 * scanner keeps its state after Convert, so each text needs a new one.
 */
using System.Text;

namespace Vantor.Util;

/// <summary>
/// Turns infix text into postfix text. The postfix text is stored and exchanged, so its exact form matters, quirks included;
/// it never fails: malformed text gives postfix text that does not build.
/// </summary>
ref struct InfixScanner(ReadOnlySpan<char> infix, bool logErrors)
{
    enum TokenKind
    {
        None,
        /// <summary>
        /// A sign has been written and its operand is still to come.
        /// </summary>
        PartialArgument,
        Argument,
        Operator,
        Function,
        Method,
        ParameterSeparator,
    }

    enum CallKind
    {
        None,
        StaticFunction,
        Method,
    }

    readonly ReadOnlySpan<char> infix = infix;
    readonly StringBuilder output = new();
    readonly Stack<string> operators = new();
    /// <summary>
    /// Holds one entry for each open parenthesis, above a bottom entry that stands for the text
    /// outside them.
    /// </summary>
    readonly Stack<CallKind> calls = new([CallKind.None]);
    /// <summary>
    /// Argument counts of the enclosing calls, put aside while an inner call is counted.
    /// </summary>
    readonly Stack<int> savedCounts = new();
    int argumentCount;
    int index;
    TokenKind last;

    public string Convert()
    {
        for (; index < infix.Length; index++)
            Scan(infix[index]);
        while (operators.Count > 0)
            Write(operators.Pop());
        return Tidy(output);
    }

    void Scan(char c)
    {
        switch (c)
        {
            case ' ':
                // A sign sticks to its operand across spaces.
                if (last != TokenKind.PartialArgument)
                    output.Append(' ');
                break;
            case '"':
                ScanText();
                break;
            case '(':
                Open();
                break;
            case ')':
                Close();
                break;
            // A comma separates parameters only directly inside a call and after a complete
            // argument. In f((a, b)) the inner parentheses are no call, so there it is the comma
            // operator.
            case ',' when last == TokenKind.Argument && calls.Peek() != CallKind.None:
                argumentCount++;
                last = TokenKind.ParameterSeparator;
                break;
            // Tested before the single sign, so a--5 reads as a decrement of a followed by 5,
            // while a - -5 subtracts.
            case '+' or '-' when index + 1 < infix.Length && infix[index + 1] == c:
            case ',' or '!' or '#' or '{' or '~':
                StartArgument();
                ScanOperator(TokenKind.Operator);
                break;
            case '@':
                StartArgument();
                ScanOperator(TokenKind.Function);
                break;
            case '$' when last == TokenKind.Operator && operators.TryPeek(out var top) && top == "=>":
                StartArgument();
                ScanOperator(TokenKind.Method);
                break;
            // After an operand these are operators. Elsewhere they reach the default case and
            // become a sign, so a*-5 gives a -5 *.
            case '+' or '-' when last is TokenKind.Argument or TokenKind.PartialArgument:
            case '%' or '&' or '*' or '/' or ':' or '<' or '=' or '>' or '?' or '^' or '|':
                ScanOperator(TokenKind.Operator);
                break;
            default:
                StartArgument();
                last = c is '+' or '-' ? TokenKind.PartialArgument : TokenKind.Argument;
                output.Append(c);
                break;
        }
    }

    void ScanText()
    {
        StartArgument();
        var start = index + 1;
        var end = start;
        // A quote behind a backslash belongs to the text. Without a closing quote the text runs to
        // the end of the input.
        while (end < infix.Length && (infix[end] != '"' || infix[end - 1] == '\\'))
            end++;
        var content = infix[start..end].ToString().Replace("\\\"", "\"", StringComparison.Ordinal);
        // Escaping keeps spaces and colons out of the output, where Tidy would change them: "a: b"
        // is written as "a%3A%20b".
        output.Append('"').Append(Uri.EscapeDataString(content)).Append('"');
        // Rests on the closing quote; the loop in Convert steps over it.
        index = end;
        last = TokenKind.Argument;
    }

    void Open()
    {
        StartArgument();
        var call = last switch
        {
            TokenKind.Method => CallKind.Method,
            TokenKind.Function => CallKind.StaticFunction,
            _ => CallKind.None,
        };
        if (call != CallKind.None)
        {
            savedCounts.Push(argumentCount);
            argumentCount = 0;
        }
        calls.Push(call);
        operators.Push("(");
        last = TokenKind.None;
    }

    void Close()
    {
        var call = calls.Peek();
        FlushToParenthesis();
        // The last argument has no comma behind it and is counted here: f() gives 0, f(a) gives 1
        // and f(a, b) gives 1 + 1 = 2.
        if (last == TokenKind.Argument && call != CallKind.None)
            argumentCount++;
        operators.TryPop(out _);
        if (call != CallKind.None && operators.TryPop(out var name))
        {
            Write(name);
            // Without the count, postfix text could not tell how many of the preceding operands
            // belong to the call.
            if (call == CallKind.Method || IsVarargs(name))
                output.Append('$').Append(argumentCount);
            argumentCount = savedCounts.Pop();
        }
        last = TokenKind.Argument;
        // The bottom entry stays, so Peek still works after surplus closing parentheses.
        if (calls.Count > 1)
            calls.Pop();
    }

    readonly bool IsVarargs(string name)
    {
        var baseName = Operators.BaseFunctionName(name).ToString();
        if (EvaluatorFunctions.HasFunction(baseName))
            return EvaluatorFunctions.GetFunctionProperties(baseName).Varargs;
        ExpressionLog.Warn(logErrors, "Function can't be found: " + baseName);
        return false;
    }

    /// <summary>Takes the longest operator or name that begins here.</summary>
    void ScanOperator(TokenKind kind)
    {
        var length = 1;
        // The search ends at the first candidate that is neither an operator nor a name in
        // progress. The forms +++ and --- are reserved for the output, so a+++b is read as a++ +
        // b.
        for (var longer = 2; index + longer <= infix.Length; longer++)
        {
            var candidate = infix.Slice(index, longer);
            if (Operators.Precedence(candidate) != 0 && candidate is not ("+++" or "---"))
                length = longer;
            else if (!CanBecomeOperator(candidate))
                break;
        }
        var op = infix.Slice(index, length).ToString();
        index += length - 1;

        var precedence = Operators.Precedence(op);
        // Operators that bind tighter go out first, and equal ones too unless op is right
        // associative. Nothing here tests for "(", so its precedence has to be low enough to end
        // the loop.
        while (
            operators.TryPeek(out var top)
            && (Operators.Precedence(top) > precedence || Operators.Precedence(top) == precedence && !Operators.RightAssociative(op))
        )
            Write(operators.Pop());

        // Behind an operand this is the postfix form, written with a third sign, and last stays
        // Argument because the operand is still complete. x++ thus becomes +++, while ++x keeps
        // ++.
        if (op is "++" or "--" && last == TokenKind.Argument)
            op += op[0];
        else
            last = kind;
        // Ends the operand before the operator, so that a*b becomes a b * and not ab *.
        output.Append(' ');
        operators.Push(op);
    }

    static bool CanBecomeOperator(ReadOnlySpan<char> text)
    {
        // Names are recognised only as a whole, so unfinished ones such as {in must not end the
        // search.
        if (text[0] is not ('@' or '$' or '{'))
            return false;
        foreach (var c in text[1..])
            if (!char.IsLetterOrDigit(c) && c is not ('_' or '.'))
                return false;
        return true;
    }

    /// <summary>The first token after a comma ends the argument before it.</summary>
    void StartArgument()
    {
        if (last != TokenKind.ParameterSeparator)
            return;
        // Operators of the finished argument must go out before the next one begins: in f(a + b,
        // c) the + has to precede c.
        FlushToParenthesis();
        output.Append(' ');
    }

    void FlushToParenthesis()
    {
        while (operators.TryPeek(out var top) && top != "(")
            Write(operators.Pop());
    }

    readonly void Write(string op) => output.Append(' ').Append(op);

    /// <summary>Removes the ":" of conditionals, which postfix text does not need, and leaves single spaces between tokens.</summary>
    static string Tidy(StringBuilder text)
    {
        var tidy = new StringBuilder(text.Length);
        for (var i = 0; i < text.Length; i++)
        {
            var c = text[i] == ':' ? ' ' : text[i];
            if (c != ' ' || tidy.Length > 0 && tidy[^1] != ' ')
                tidy.Append(c);
        }
        return tidy.ToString().Trim();
    }
}
