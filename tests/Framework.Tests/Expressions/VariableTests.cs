/*
 * Covers how variables are looked up, assigned, reserved and stored, and how Conditional builds on
 * them. Reading asks the context passed to GetValue first, then the global store
 * EvaluatorVariables.Instance, and a name found in neither counts as 0. A variable may hold a
 * number or the text of an equation, which is worked out when it is read. Global is shared by the
 * tests, while a context belongs to the test that makes it.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Tests.Expressions;

public class VariableTests : CleanTest
{
    static readonly EvaluatorVariables Global = EvaluatorVariables.Instance;
    readonly List<string> warnings = [];

    /// <summary>
    /// Collects the text of each logged line whatever its level, so an empty list means that
    /// nothing was logged at all.
    /// </summary>
    public VariableTests() => EngineLog.LineLogged += line => warnings.Add(line.Text);

    static double Value(string infix, EvaluatorVariables? context = null) =>
        ExpressionParser.ParseInfixToExpression<double>(infix).GetValue(context);

    [Fact]
    public void The_context_comes_before_the_global_store()
    {
        Global["x"] = 7;
        var read = ExpressionParser.ParseInfixToExpression<double>("x");
        // The context has an entry, just not x, so the read must fall through to the global store
        // name by name.
        var context = new EvaluatorVariables { ["other"] = 1 };
        Assert.Equal(7, read.GetValue());
        Assert.Equal(7, read.GetValue(context));
        context["x"] = 2;
        // The same parsed expression is used throughout; it looks x up anew at each evaluation and
        // keeps no earlier result.
        Assert.Equal(2, read.GetValue(context));
        Assert.Equal(7, read.GetValue());
        context.RemoveVariable("x");
        Assert.Equal(7, read.GetValue(context));
        Global.RemoveVariable("x");
        Assert.Equal(0, read.GetValue(context));
    }

    [Fact]
    public void A_global_equation_reads_the_context_of_the_caller()
    {
        Global.SetVariable("price", "base * 2");
        // The equation is found in the global store, but base is looked up in the context of the
        // caller: 5 * 2 = 10. Without a context base is missing and counts as 0.
        Assert.Equal(10, Value("price", new() { ["base"] = 5 }));
        Assert.Equal(0, Value("price"));
    }

    [Fact]
    public void A_variable_that_needs_itself_counts_as_0_inside()
    {
        Global.SetVariable("a", "a + 1");
        // The inner a is cut off as 0, so the result is 0 + 1, and the loop is logged once.
        Assert.Equal(1, Value("a"));
        Assert.Contains("loop detected evaluating variable \"a\"", Assert.Single(warnings));
    }

    [Fact]
    public void Assignments_create_the_context_and_leave_the_global_store_alone()
    {
        Global["x"] = 7;
        var assign = ExpressionParser.ParseInfixToExpression<double>("x = 5");
        EvaluatorVariables? context = null;
        // Passed by value, the variable here cannot receive a new context and stays null. The ref
        // overload below hands back the one that took the assignment.
        Assert.Equal(5, assign.GetValue(context));
        Assert.Null(context);
        Assert.Equal(5, assign.GetValue(ref context));
        Assert.Equal(5, context?["x"]);
        Assert.Equal(7, Global["x"]);
    }

    /// <summary>
    /// The columns are the value of the expression and x afterwards, starting from x = 3 and y = 4.
    /// x ^= 1 is 3 xor 1 = 2, and &amp;&amp; skips its right side after NaN, so x stays 3.
    /// </summary>
    [Theory]
    [InlineData("x++", 3, 4)]
    [InlineData("++x", 4, 4)]
    [InlineData("x--", 3, 2)]
    [InlineData("x += 2", 5, 5)]
    [InlineData("x ^= 1", 2, 2)]
    [InlineData("{int}x = 9", 9, 9)]
    [InlineData("NaN && (x = 9)", 0, 3)]
    [InlineData("x = \"y * 2\"", 0, 8)]
    [InlineData("x = 1, x + 1", 2, 1)]
    public void Assignments(string infix, double value, double x)
    {
        var context = new EvaluatorVariables { ["x"] = 3, ["y"] = 4 };
        Assert.Equal(value, Convert.ToDouble(ExpressionParser.ParseInfixToExpression(infix)?.GetValue(context)));
        // Passing the context along lets a stored equation find its variables: x holds y * 2 and
        // gives 4 * 2 = 8.
        Assert.Equal(x, context.GetValue("x", context));
    }

    [Fact]
    public void Built_ins_are_reserved_in_the_global_store_only()
    {
        var error = Assert.Throws<ArgumentException>(() => Global["Math.PI"] = 3);
        Assert.StartsWith("The variable name Math.PI is reserved.", error.Message);
        Assert.Throws<ArgumentException>(() => Global.RemoveVariable("NaN"));
        Global["x"] = 1;
        Global.Clear();
        Assert.False(Global.HasVariable("x"));
        // A context accepts the reserved name, but the expression still yields the built-in value.
        // The pattern always matches and is there to name the new context inside the argument.
        Assert.Equal(Math.PI, new EvaluatorVariables { ["Math.PI"] = 3 } is var own ? Value("Math.PI", own) : 0);
        // Evaluated after Clear, which removes x but leaves the built-ins.
        Assert.Equal(5e-324, Value("Epsilon"));
    }

    [Theory]
    [InlineData("", "Zero-length variable name.")]
    [InlineData("2x", "Invalid variable name. Variable names must start with a letter or underscore.")]
    [InlineData("a-b", "Invalid variable name. Variable names cannot contain any of the following characters: \" @~!%^&*()-+=/<>|,\"")]
    [InlineData("_x.y2", null)]
    public void Names(string name, string? error) =>
        Assert.StartsWith(error ?? "", Record.Exception(() => new EvaluatorVariables().SetVariable(name, 1))?.Message ?? "");

    [Fact]
    public void Text_that_does_not_parse_is_a_constant_not_a_number()
    {
        // Storing the broken equation does not throw. It is kept as a constant, and reading it as
        // a number gives NaN without a log entry.
        Global.SetVariable("x", "1 +");
        Assert.True(Global.GetVariable("x")?.IsConstant);
        Assert.Equal(double.NaN, Global["x"]);
        Assert.Empty(warnings);
    }

    /// <summary>
    /// evaluator takes infix text and _internal_rpn takes postfix. A condition with neither key, or
    /// with empty text, holds; NaN and postfix that does not work out do not.
    /// </summary>
    [Theory]
    [InlineData("evaluator", "level > 4", true)]
    [InlineData("evaluator", "level > 5", false)]
    [InlineData("evaluator", "", true)]
    [InlineData("evaluator", "NaN", false)]
    [InlineData("_internal_rpn", "level 4 >", true)]
    [InlineData("_internal_rpn", "level >", false)]
    [InlineData("other", "0", true)]
    public void Conditions(string key, string text, bool holds)
    {
        Global["level"] = 5;
        var condition = new Conditional(new ObjectDictionary { [key] = text, ["unrelated"] = 1 });
        Assert.Equal(holds, condition.Evaluate());

        var stored = condition.ToJSON();
        // Only the postfix form is written back, so unrelated is dropped. Assert.All also accepts
        // an empty dictionary, as for a condition without a known key.
        Assert.All(stored.Keys, stored => Assert.Equal("_internal_rpn", stored));
        Assert.Equal(condition, new Conditional(stored));
    }
}
