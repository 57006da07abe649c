/*
 * Parses a program's text into a tree of statements by recursive descent. ParseProgram makes one
 * Tokenizer, whose position the other methods share and move forward, so they must be called in
 * the order of the text. ParseStatement picks the kind of statement by its first word and calls
 * itself for nested bodies; expressions are cut out as text and given to ExpressionParser.
 * Malformed statements end the parsing with a StatementParserException.
 */
using System.Globalization;
using Vantor.Util.VSL.Parser;
using Vantor.Util.VSL.Statements;

namespace Vantor.Util;

public static class StatementParser
{
    public static IStatement ParseProgram(string text)
    {
        // The flag outlives this call, so its former value is kept and put back even when parsing
        // throws.
        var forgets = ExpressionParser.ShouldClearSuspectedContextValueTypes;
        ExpressionParser.ShouldClearSuspectedContextValueTypes = false;
        try
        {
            var tokens = new Tokenizer(text);
            return ParseUntil(tokens, () => tokens.IsDone);
        }
        finally
        {
            ExpressionParser.ShouldClearSuspectedContextValueTypes = forgets;
        }
    }

    /// <summary>Parses statements up to an end. A single one is returned itself, any other number as a block.</summary>
    static IStatement ParseUntil(Tokenizer tokens, Func<bool> isEnd)
    {
        // The end is tested before each statement, so an empty body gives an empty block. The test
        // may itself consume the closing token, as it does for "}".
        var statements = new List<IStatement>();
        while (!isEnd())
            statements.Add(ParseStatement(tokens));
        return statements is [var only] ? only : new BlockStatement(statements);
    }

    static IStatement ParseStatement(Tokenizer tokens)
    {
        if (tokens.Consume("{"))
            return ParseUntil(tokens, () => tokens.Consume("}") || tokens.IsDone);
        // C# evaluates arguments from left to right, and each one moves the tokenizer, so their
        // order here and in the loops below must follow the text. An "else" goes to the nearest
        // "if": in "if (a) if (b) x; else y;" the inner call consumes it first.
        if (tokens.Consume("if", "("))
            return new IfElseStatement(
                ParseCondition(tokens),
                ParseStatement(tokens),
                tokens.Consume("else") ? ParseStatement(tokens) : null
            );
        if (tokens.Consume("break"))
            return ParseBreak(tokens.ConsumeTo(';').Trim());
        if (tokens.Consume("continue", ";"))
            return new ContinueStatement();
        if (tokens.Consume("while", "("))
            return new WhileLoopStatement(ParseCondition(tokens), ParseStatement(tokens));
        if (tokens.Consume("for", "("))
            return new ForLoopStatement(
                tokens.Consume(";") ? new BlockStatement() : ParseExpressionStatement(tokens, ';'),
                ParseNumber(tokens, "Invalid condition expression in for loop: "),
                tokens.Consume(")") ? new BlockStatement() : ParseExpressionStatement(tokens, ')'),
                ParseStatement(tokens)
            );
        if (tokens.Consume("switch", "("))
            return ParseSwitch(tokens);
        if (tokens.Consume("wait"))
            return new WaitStatement(tokens.Consume(";") ? null : ParseNumber(tokens, "Invalid wait duration: "));
        return tokens.Consume(";") ? new BlockStatement() : ParseExpressionStatement(tokens, ';');
    }

    /// <summary>
    /// The opening parenthesis must already be consumed. From "(a + b) * c) x;" this takes "(a + b)
    /// * c", since only the second ")" has no partner.
    /// </summary>
    static IEvaluatorExpression<double> ParseCondition(Tokenizer tokens) =>
        ExpressionParser.ParseInfixToExpression<double>(tokens.ConsumeToClosingParenthesis());

    static BreakStatement ParseBreak(string count) =>
        count.Length == 0 ? new BreakStatement(1)
        : int.TryParse(count, CultureInfo.CurrentCulture, out var levels) ? new BreakStatement(levels)
        : throw new StatementParserException("Invalid break count " + count);

    static ExpressionStatement ParseExpressionStatement(Tokenizer tokens, char end) => new(ParseExpression(tokens.ConsumeTo(end)));

    static IEvaluatorExpression<double> ParseNumber(Tokenizer tokens, string complaint)
    {
        var text = tokens.ConsumeTo(';');
        // The caller's complaint is for text that parses but does not give a number; text that
        // does not parse already throws in ParseExpression.
        return ParseExpression(text) as IEvaluatorExpression<double> ?? throw new StatementParserException(complaint + text);
    }

    static IEvaluatorExpression ParseExpression(string text, string complaint = "Invalid expression: ") =>
        ExpressionParser.ParseInfixToExpression(text) ?? throw new StatementParserException(complaint + text);

    static SwitchStatement ParseSwitch(Tokenizer tokens)
    {
        var parameter = ParseExpression(tokens.ConsumeToClosingParenthesis());
        if (!tokens.Consume("{"))
            throw new StatementParserException("Missing opening bracket on switch");
        var cases = new List<CaseStatement>();
        while (!tokens.Consume("}") && !tokens.IsDone)
        {
            var label =
                tokens.Consume("case") ? ParseLabel(tokens.ConsumeTo(':'))
                : tokens.Consume("default", ":") ? null
                : throw new StatementParserException("Non-case statement inside switch");
            // The end of a case is only looked at, not consumed: the loop above still needs the
            // "}" to finish the switch, or the "case" or "default" to begin the next one.
            cases.Add(
                new CaseStatement(
                    label,
                    ParseUntil(
                        tokens,
                        () => tokens.CanConsume("}") || tokens.CanConsume("case") || tokens.CanConsume("default", ":") || tokens.IsDone
                    )
                )
            );
        }
        return new SwitchStatement(parameter, cases);
    }

    static object? ParseLabel(string text)
    {
        var label = ParseExpression(text, "Invalid case label: ");
        // Labels are evaluated once, while parsing and without variables, so they must be
        // constant.
        return label.IsConstant ? label.GetValue() : throw new StatementParserException("Non-constant case label: " + text);
    }
}
