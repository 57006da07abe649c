/*
 * Checks the numbers that parsed expressions evaluate to, one table for operators and one for the
 * @ functions. Every row goes through Value, which parses the infix text as a double expression
 * and evaluates it, here without a context. Comparisons and logic yield 1 or 0.
 */
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class ValueTests : CleanTest
{
    static double Value(string infix, EvaluatorVariables? context = null) =>
        ExpressionParser.ParseInfixToExpression<double>(infix).GetValue(context);

    /// <summary>
    /// Bit operators work on 32-bit integers: 2.9 is cut to 2 before &amp;, 0xFFFFFFFF reads as -1,
    /// and a shift by 33 uses 33 &amp; 31 = 1, giving 2. NaN counts as false in conditions, yet ??
    /// replaces a missing variable and not NaN.
    /// </summary>
    [Theory]
    [InlineData("1 / 0", double.PositiveInfinity)]
    [InlineData("-1 % 3", -1)]
    [InlineData("7 ^ 2", 5)]
    [InlineData("7 ** 2", 49)]
    [InlineData("2.9 & 3", 2)]
    [InlineData("-1 >> 1", -1)]
    [InlineData("1 << 33", 2)]
    [InlineData("0.1 + 0.2 ~= 0.3", 1)]
    [InlineData("0.1 + 0.2 == 0.3", 0)]
    [InlineData("!NaN", 0)]
    [InlineData("NaN != NaN", 1)]
    [InlineData("~5", -6)]
    [InlineData("#2.5 * 2", 4)]
    [InlineData("-0x10", -16)]
    [InlineData("0xFFFFFFFF", -1)]
    [InlineData("5 ? 1 : NaN", 1)]
    [InlineData("NaN ? 1 : 2", 2)]
    [InlineData("0 || NaN", 0)]
    [InlineData("0 || -3", 1)]
    [InlineData("missing ?? 7", 7)]
    [InlineData("NaN ?? 7", double.NaN)]
    [InlineData("missing", 0)]
    [InlineData("\"abc\" ~= \"ABC\"", 1)]
    [InlineData("\"abc\" == \"ABC\"", 0)]
    [InlineData("\"a\" + \"b\" == \"ab\"", 1)]
    [InlineData("\"b\" > \"a\"", 1)]
    public void Operators(string infix, double value) => Assert.Equal(value, Value(infix));

    [Theory]
    [InlineData("@round(2.5)", 2)]
    [InlineData("@round(-2.5)", -2)]
    [InlineData("@switch(1.7, 10, 20, 30)", 20)]
    [InlineData("@switch(-3, 10, 20)", 10)]
    [InlineData("@switch(99, 10, 20)", 20)]
    [InlineData("@switch(NaN, 10, 20)", 10)]
    [InlineData("@switch(3)", 3)]
    [InlineData("@min(1, @sqrt(-1))", double.NaN)]
    [InlineData("@isNaN(@sqrt(-1))", 1)]
    [InlineData("@sign(NaN)", double.NaN)]
    [InlineData("@log(8, 2)", 3)]
    [InlineData("@roundMult(25, 10)", 20)]
    [InlineData("@roundMult(35, 10)", 40)]
    [InlineData("@clamp(5, 10, 0)", 10)]
    [InlineData("@lerp(0, 10, 2)", 10)]
    [InlineData("@inverseLerp(0, 10, 15)", 1)]
    [InlineData("@repeat(-1, 3)", 2)]
    [InlineData("@pingPong(5, 3)", 1)]
    [InlineData("@isNegativeInfinity(@ln(0))", 1)]
    [InlineData("@gamma(5)", 24)]
    public void Functions(string infix, double value) => Assert.Equal(value, Value(infix), 1e-12);
}
