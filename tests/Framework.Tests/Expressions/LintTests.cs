/*
 * Checks that ExpressionLint finds texts that are wrong or would be read differently than they
 * look, and stays silent on good ones. The function passed to FindMistakes tells which names are
 * known, here a and b.
 */
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class LintTests : CleanTest
{
    /// <summary>
    /// One matching message is enough, so a text may report further mistakes as well.
    /// </summary>
    [Theory]
    [InlineData("@max(@rand, 1)", "call functions with parentheses")]
    [InlineData("@rand * 10", "call functions with parentheses")]
    [InlineData("2 * -(a + a)", "the sign belongs to the first value")]
    [InlineData("-@abs(a)", "a sign cannot stand before a function")]
    [InlineData("a * 1e-5", "exponents have no sign")]
    [InlineData("a +\ta", "only spaces separate words")]
    [InlineData("a == \"back\\\"", "A text has no end")]
    [InlineData("a ? b = 1 : 2", "needs parentheses of its own")]
    [InlineData("a %= 2", "there is no %=")]
    [InlineData("2f + a", "numbers that end with f")]
    [InlineData("{int}a + 1", "No implementation of Int32 + Double")]
    [InlineData("a == \"x\"", "No implementation of Double == String")]
    [InlineData("@mx(a, 1)", "Function can't be found: @mx")]
    [InlineData("a + Lure.Spinnr", "There is no Lure.Spinnr")]
    [InlineData("a a", "too many results")]
    public void Traps_are_told(string infix, string mistake) =>
        Assert.Contains(ExpressionLint.FindMistakes(infix, name => name is "a" or "b"), found => found.Contains(mistake));

    /// <summary>
    /// The third text holds several traps inside quotes, where they must not count. A minus may
    /// stand before a plain name or between two values, and an unknown name passes on the left of
    /// "??".
    /// </summary>
    [Theory]
    [InlineData("0 - (a + b) * -a - (b)")]
    [InlineData("a ? (b = 1) : a >= 2 ? 0x1F : 1.5")]
    [InlineData("\"-(x) @rand, %= \\\" 1e-5\" == \"\" && a ~= b")]
    [InlineData("x = 5, x + @switch (a, @rand(), -b)")]
    [InlineData("missing ?? Math.PI")]
    [InlineData("a")]
    public void Good_texts_pass(string infix) => Assert.Empty(ExpressionLint.FindMistakes(infix, name => name is "a" or "b"));
}
