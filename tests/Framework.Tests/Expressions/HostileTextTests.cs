/*
 * Checks that conditions which would take huge work, depth or memory end as false. Chain builds
 * equations that refer to one another, and Holds evaluates the text as a condition.
 */
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class HostileTextTests : CleanTest
{
    /// <summary>Equations a0, a1, … in which "#" is the next one, and the last is 1.</summary>
    static string Chain(int length, string equation) =>
        string.Concat(Enumerable.Range(0, length).Select(i => $"a{i} = \"{equation.Replace("#", $"a{i + 1}")}\", ")) + $"a{length} = 1, a0";

    static bool Holds(string infix) => new Conditional(new ObjectDictionary { ["evaluator"] = infix }).Evaluate();

    /// <summary>
    /// With "#+#" each level doubles the reads: 10 levels need about a thousand, 60 about 2^60.
    /// With "#" the work is small and the depth alone decides.
    /// </summary>
    [Theory]
    [InlineData(10, "#+#", true)]
    [InlineData(60, "#+#", false)]
    [InlineData(50, "#", true)]
    [InlineData(900, "#", false)]
    public void Equations_may_read_equations_within_bounds(int length, string equation, bool holds)
    {
        Assert.Equal(holds, Holds(Chain(length, equation)));
        // A refused condition must not use up the allowance of the next one.
        Assert.True(Holds(Chain(10, "#+#")));
    }

    [Fact]
    public void The_bound_holds_for_the_whole_condition_and_for_deep_trees()
    {
        Assert.True(Holds(Chain(16, "#+#")));
        // One a0 costs about 2^16 reads and passes, but 501 of them share one bound.
        Assert.False(Holds(Chain(16, "#+#") + string.Concat(Enumerable.Repeat("+a0", 500))));
        Assert.False(Holds(Chain(90, "#" + string.Concat(Enumerable.Repeat("+b", 900)))));
    }

    [Fact]
    public void A_condition_that_fails_is_false()
    {
        Assert.False(Holds("@switch()"));
        // Each repeat doubles the text: 4 give 16 characters, 40 would give 2^40.
        Assert.True(Holds(Doubling(4)));
        Assert.False(Holds(Doubling(40)));

        static string Doubling(int times) =>
            "({String}($t = \"x\") != \"\")"
            + string.Concat(Enumerable.Repeat(" + ({String}($t = {String}$t + {String}$t) != \"\")", times));
    }
}
