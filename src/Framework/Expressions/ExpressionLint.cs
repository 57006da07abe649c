/*
 * Checks the text of an expression in several passes and yields one line of advice per finding.
 * FindMistakes looks for texts without an end, then for known traps by pattern, then collects what
 * the parser itself logs, and last walks the postfix form for names that nobody defines. It is an
 * iterator, so each pass runs only when the caller reads that far.
 */
using System.Text.RegularExpressions;

namespace Vantor.Util;

/// <summary>Finds what is wrong with an expression, and what parses but does something else than its author thinks.</summary>
public static class ExpressionLint
{
    /// <summary>
    /// Matches where a value is expected: at the start, or after an operator, comma or opening
    /// parenthesis. A sign there belongs to a value, as in "a * -(b)", while the minus in "a - (b)"
    /// subtracts and is not matched.
    /// </summary>
    const string OperandFollows = @"(?<=(^|[-+*/%&|^<>=!~?:,(}]) *)";

    static readonly (Regex Trap, string Advice)[] Traps =
    [
        (new(@"[^\S ]"), "only spaces separate words, no tabs or line breaks"),
        (
            new(@"@(?>[\w.]+(<[\w.]+>)?)(?! *\()\S?"),
            "call functions with parentheses, @rand(); what follows a name directly becomes part of it"
        ),
        (new(OperandFollows + @"[-+] *\("), "the sign belongs to the first value inside the parentheses only: write 0 - (a + b)"),
        (new(OperandFollows + "[-+] *@"), "a sign cannot stand before a function: write 0 - @f(x)"),
        (new(@"(?<![\w.])[\d.]+[eE][-+]"), "exponents have no sign: write 0.00001"),
        (new("%="), "there is no %="),
        (new(@"(?<![\w.])[\d.]+[fF]\b"), "numbers that end with f cannot be used in arithmetic"),
        (new(@"\?[^(),?]*[^=!<>~?]=(?![=>])"), "an assignment inside ? : needs parentheses of its own"),
    ];

    /// <summary>
    /// A backslash before a quote keeps the text open, so "a\" runs on to the end of the input and
    /// leaves the group `end` empty.
    /// </summary>
    static readonly Regex Literals = new(@"""(?:\\""|[^""])*(?<end>""?)");

    /// <summary>
    /// Checks an expression, with one line for each mistake. `isKnown` tells which names the text may use besides those of the
    /// global store.
    /// </summary>
    public static IEnumerable<string> FindMistakes(string infix, Predicate<string>? isKnown = null)
    {
        foreach (Match literal in Literals.Matches(infix))
            if (literal.Groups["end"].Length == 0)
                yield return "A text has no end; it cannot end with a backslash.";

        // Texts are emptied first, so that their contents set off no trap. Each trap reports its
        // first match only.
        var withoutTexts = Literals.Replace(infix, "\"\"");
        foreach (var (trap, advice) in Traps)
            if (trap.Match(withoutTexts) is { Success: true } found)
                yield return $"\"{found.Value.Trim()}\": {advice}.";

        foreach (var warning in ExpressionLog.Collect(() => ExpressionParser.TryParseNumber(infix, logErrors: true, out _)))
            yield return warning;

        // Errors are not logged here, as the pass above has already reported them.
        foreach (var name in FreeNames(ExpressionParser.ParseInfixToRPN(infix, logErrors: false)).Distinct())
            if (!EvaluatorVariables.Instance.HasVariable(name) && isKnown?.Invoke(name) != true)
                yield return $"There is no {name}; it would always be 0.";
    }

    /// <summary>
    /// The variables that a text takes for granted: it neither sets them nor has a "??" for them. Members are no variables.
    /// </summary>
    static IEnumerable<string> FreeNames(string postfix)
    {
        // Replays the postfix text on a stack of names, with null for anything that is not a plain
        // variable. For "score bonus 1 + =" the "+" takes bonus and null, the "=" takes score and
        // null; score is excused and bonus remains.
        var names = new List<string>();
        var excused = new HashSet<string?>();
        var operands = new Stack<string?>();
        foreach (var token in postfix.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            // Strips the sign of "-x". The whole token is still needed below, since "->" becomes
            // ">" here.
            var name = token is ['+' or '-', _, ..] ? token[1..] : token;
            if (char.IsLetter(name[0]) || name[0] == '_')
            {
                names.Add(name);
                operands.Push(name);
                continue;
            }
            var taken = new string?[OperandsOf(token, name)];
            // The last operand is on top, so the array fills from its end. TryPop leaves null when
            // a malformed text has too few.
            for (var i = taken.Length - 1; i >= 0; i--)
                operands.TryPop(out taken[i]);
            if (token is "=" or "??")
                excused.Add(taken[0]);
            else if (token == "->")
                excused.Add(taken[1]);
            operands.Push(null);
        }
        // Filtered at the end, so one assignment or "??" excuses a name wherever it stands.
        return names.Where(name => !excused.Contains(name));
    }

    static int OperandsOf(string token, string name)
    {
        if (name[0] is '"' or '.' || char.IsDigit(name[0]))
            return 0;
        if (token[0] is not ('@' or '$'))
            return Operators.OperandCount(token);
        if (token.LastIndexOf('$') is > 0 and var dollar)
            return int.TryParse(token[(dollar + 1)..], out var count) ? count : 0;
        var function = Operators.BaseFunctionName(token).ToString();
        return EvaluatorFunctions.HasFunction(function) ? EvaluatorFunctions.GetFunctionProperties(function).ArgumentCount : 0;
    }
}
