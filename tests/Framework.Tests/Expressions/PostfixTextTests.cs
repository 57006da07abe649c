/*
 * Pins down the exact postfix string that ExpressionParser.ParseInfixToRPN returns for an infix
 * expression. Each method is a table of infix and expected text, one table for regular syntax, one
 * for odd input and one for quoted texts. Nothing is evaluated here, so a changed space or token
 * order fails even if the value would stay the same.
 */
using Vantor.Util;

namespace Halvik.Tests.Expressions;

/// <summary>The postfix text is stored and exchanged, so it is compared character by character.</summary>
public class PostfixTextTests : CleanTest
{
    [Theory]
    [InlineData("", "")]
    [InlineData("1 + 2 * 3", "1 2 3 * +")]
    [InlineData("a ? b : c", "a b c ?")]
    [InlineData("c ? a : d ? e : f", "c a d e f ? ?")]
    [InlineData("2 ** 3 ** 2", "2 3 2 ** **")]
    [InlineData("@max(1, x)", "1 x @max")]
    [InlineData("@switch(i, 10, 20)", "i 10 20 @switch$3")]
    [InlineData("@switch()", "@switch$0")]
    [InlineData("@max((a+b), c)", "a b + c @max")]
    [InlineData("@max(@switch(1, 2, 3), @max(4, 5))", "1 2 3 @switch$3 4 5 @max @max")]
    [InlineData("@abs x + 1", "x @abs 1 +")]
    [InlineData("-5 + -x", "-5 -x +")]
    [InlineData("a - -b", "a -b -")]
    [InlineData("x++", "x +++")]
    [InlineData("++x", "x ++")]
    [InlineData("a+++b", "a +++ b +")]
    [InlineData("a--b", "a b ---")]
    [InlineData("{int}x / 2", "x {int} 2 /")]
    [InlineData("#5 * 2", "5 # 2 *")]
    [InlineData("obj => $Method(1)", "obj 1 $Method$1 =>")]
    [InlineData("a -> b", "a b ->")]
    [InlineData("x = 1, y = 2", "x 1 = y 2 = ,")]
    [InlineData("a ?? b || c && d", "a b c d && || ??")]
    public void Infix_becomes_this_text(string infix, string postfix) => Assert.Equal(postfix, ExpressionParser.ParseInfixToRPN(infix));

    /// <summary>
    /// Unbalanced parentheses and stray commas do not throw; they still give the text listed. 1e-5
    /// is read as the name-like token 1e minus 5.
    /// </summary>
    [Theory]
    [InlineData("- 5", "-5")]
    [InlineData("-@abs(x)", "- x @abs")]
    [InlineData("-(a+b)", "-a b +")]
    [InlineData("1e-5", "1e 5 -")]
    [InlineData("x %= 2", "x % 2 =")]
    [InlineData("@rand+1", "@rand+1")]
    [InlineData("{ int }x", "int }x {")]
    [InlineData("(a", "a (")]
    [InlineData("a)", "a")]
    [InlineData("2(3)", "23")]
    [InlineData("a:b", "a b")]
    [InlineData("a\t+ b", "a\t b +")]
    [InlineData("@max(a +, b)", "a + b , @max")]
    public void Its_quirks_are_part_of_the_form(string infix, string postfix) =>
        Assert.Equal(postfix, ExpressionParser.ParseInfixToRPN(infix));

    /// <summary>
    /// Spaces separate tokens in the postfix form, so the inside of a quoted text is
    /// percent-encoded as UTF-8: ä becomes %C3%A4. An unclosed text gets its closing quote.
    /// </summary>
    [Theory]
    [InlineData("\"a b\" == name", "\"a%20b\" name ==")]
    [InlineData("\"a:b-c_d.e~f\"", "\"a%3Ab-c_d.e~f\"")]
    [InlineData("\"say \\\"hi\\\"\"", "\"say%20%22hi%22\"")]
    [InlineData("\"no end", "\"no%20end\"")]
    [InlineData("\"fjäll\"", "\"fj%C3%A4ll\"")]
    public void Texts_are_encoded(string infix, string postfix) => Assert.Equal(postfix, ExpressionParser.ParseInfixToRPN(infix));
}
