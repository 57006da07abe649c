/*
 * Covers the parser for postfix text and the step that folds constant expressions while building
 * them. The constructor collects log lines in warnings, and xUnit creates a new instance for each
 * case, so the list starts empty and can be compared as a whole. Parsing failures show up as a
 * null expression, as NaN or as false, depending on the method called.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class PostfixReadingTests : CleanTest
{
    readonly List<string> warnings = [];

    public PostfixReadingTests() => EngineLog.LineLogged += line => warnings.Add(line.Text);

    [Theory]
    [InlineData("1 2 +", 3.0)]
    [InlineData("-0x10", -16.0)]
    [InlineData("0x0000000010", 16.0)]
    [InlineData("2f", 2f)]
    [InlineData("2 -@abs", -2.0)]
    [InlineData("\"a%20b%3Ac\"", "a b:c")]
    public void Postfix_text_is_read(string postfix, object value)
    {
        Assert.Equal(value, ExpressionParser.ParseRPNToExpression(postfix)?.GetValue());
        Assert.Empty(warnings);
    }

    /// <summary>
    /// The reasons must match completely and in order, because one fault can log several lines. In
    /// "$Method$2" the last number is the argument count, and just one value is on the stack. Empty
    /// text fails silently, while a blank one is reported.
    /// </summary>
    [Theory]
    [InlineData("0x123456789", "Cannot parse hexadecimal number 0x123456789")]
    [InlineData("1.2.3", "Cannot parse number 1.2.3")]
    [InlineData("$x$", "Cannot parse argument count $x$")]
    [InlineData("1 $Method$2", "Insufficient argument stack count for $Method$2; Need 2")]
    [InlineData("1 @max", "Invalid token @max")]
    [InlineData("- x @abs", "Invalid token -")]
    [InlineData("x 1 \"a\" ?", "Looking for operand of type String but found Double")]
    [InlineData("\"a\" 1 ==", "Invalid operator ==", "No implementation of String == Double")]
    [InlineData("2f 1 +", "Invalid operator +", "No implementation of Single + Double")]
    [InlineData("5 x =", "ConstantExpression is not assignable.", "Invalid operator =", "No implementation of Double = Double")]
    [InlineData("x #", "Secure value operator must be applied to a constant expression")]
    [InlineData("1 2 ??", "Value in null coalescing operator is not a variable", "No implementation of Double ?? Double")]
    [InlineData("x {Process}", "Could not find type for conversion: {Process}", "Invalid operator {Process}")]
    [InlineData(" ", "Invalid expression; not enough results -  ")]
    [InlineData("")]
    public void What_cannot_be_built_says_why(string postfix, params string[] reasons)
    {
        Assert.Null(ExpressionParser.ParseRPNToExpression(postfix));
        // Strips the log prefix so that the cases can list the bare messages.
        Assert.Equal(reasons, warnings.Select(warning => warning.Replace("MVLog: ", "")));
    }

    [Fact]
    public void Of_several_results_the_last_one_counts()
    {
        Assert.Equal(2.0, ExpressionParser.ParseRPNToExpression("1 2")?.GetValue());
        Assert.Contains("too many results - 1 2", Assert.Single(warnings));
    }

    [Fact]
    public void Numbers_that_do_not_parse_are_constants_and_callers_can_tell()
    {
        // The broken text yields a function that returns NaN and is marked constant, so neither
        // the call nor the flag reveals the failure unless NaN is checked. TryParseNumber reports
        // it directly.
        var function = ExpressionParser.ParseInfixToFunction<double>("1 +", out var isConstant, logErrors: false);
        Assert.True(isConstant);
        Assert.Equal(double.NaN, function());
        Assert.False(ExpressionParser.TryParseNumber("1 +", logErrors: false, out _));
        // Empty text and a quoted text are refused without a log line, even with logging on.
        Assert.False(ExpressionParser.TryParseNumber("", logErrors: true, out _));
        Assert.False(ExpressionParser.TryParseNumber("\"text\"", logErrors: true, out _));
        Assert.False(ExpressionParser.TryParseNumber("true = 5", logErrors: false, out _));
        Assert.Empty(warnings);
    }

    [Theory]
    [InlineData("2 * 3", 1)]
    [InlineData("0 && @rand()", 1)]
    [InlineData("1 || x", 1)]
    [InlineData("1 ? 5 : x", 1)]
    [InlineData("Math.PI * Android", 1)]
    [InlineData("x ? 1 : 2", 0)]
    [InlineData("@rand()", 0)]
    [InlineData("price", 0)]
    [InlineData("Time.GameTime", 0)]
    [InlineData("#5 * 2", 0)]
    [InlineData("@switch()", 0)]
    public void Only_what_can_never_change_is_folded(string infix, int isConstant)
    {
        // The variable has a value while parsing, but it may change later, so "price" must not be
        // folded into 5.
        EvaluatorVariables.Instance["price"] = 5;
        var parsed = ExpressionParser.ParseInfixToExpression(infix)!;
        Assert.Equal(isConstant == 1, parsed is ConstantExpression<double>);
    }

    [Fact]
    public void Whole_numbers_of_secure_texts_never_become_plain()
    {
        // Whole numbers become secure constants, even when written as 2.0; 2.5 stays an ordinary
        // double.
        Assert.IsType<SecureConstantExpression>(ExpressionParser.ParseInfixToSecureExpression("2.0"));
        Assert.IsType<ConstantExpression<double>>(ExpressionParser.ParseInfixToSecureExpression("2.5"));
        Assert.Equal(14, ExpressionParser.ParseInfixToSecureExpression<double>("2 + 3 * 4").GetValue());
    }
}
