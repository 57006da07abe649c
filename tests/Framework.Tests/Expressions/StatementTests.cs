/*
 * Runs small VSL programs and checks the variable n they leave behind, the waits they yield and
 * the messages of parse errors. A program can run in one go through RunProgram or step by step
 * through CoroutineProgram, and both must give the same result. The variables live in one context
 * per test case, because xUnit creates a new instance of the class for each.
 */
using Vantor.Engine;
using Vantor.Util;
using Vantor.Util.VSL.Parser;

namespace Halvik.Tests.Expressions;

public class StatementTests : CleanTest
{
    readonly EvaluatorVariables context = new();

    /// <summary>Runs a program as a routine; tells how often it waited.</summary>
    int Step(string code)
    {
        var waits = 0;
        // The counter goes up once per successful MoveNext, so a program that never yields returns
        // 0.
        for (var routine = new VSLProgram(code).CoroutineProgram(context); routine.MoveNext(); waits++)
            Assert.IsAssignableFrom<Wait>(routine.Current);
        return waits;
    }

    /// <summary>
    /// In the nested loops, continue skips the inner step for i = 1 and 2, so each outer round adds
    /// 1 + 10, and three rounds make 33. A switch falls through until a break: 10 + 100 + 1000 =
    /// 1110.
    /// </summary>
    [Theory]
    [InlineData("", 0)]
    [InlineData("n = 5;", 5)]
    [InlineData("{ n = 1; n++;", 2)]
    [InlineData("if (@max(1, 0) > (0)) n = 1; else n = 2;", 1)]
    [InlineData("if (0) n = 1; else if (0) n = 2; else { n = 3; }", 3)]
    [InlineData("while (0) n = 1;", 0)]
    [InlineData("while (1) { if (n > 2) break; n += 1; }", 3)]
    [InlineData("for (i = 0; i < 3; i++) { if (i == 1) continue; n += 1; }", 2)]
    [InlineData("for (j = 0; j < 3; j++) { for (i = 0; i < 3; i++) { if (i) continue; n += 1; } n += 10; }", 33)]
    [InlineData("while (1) { switch (1) { default: break 2; } n = 1; }", 0)]
    [InlineData("switch (2) { case 1: n += 1; case 2: n += 10; case 3: n += 100; default: n += 1000; }", 1110)]
    [InlineData("switch (2) { case 1: n += 1; case 2: n += 10; break; case 3: n += 100; default: n += 1000; }", 10)]
    [InlineData("switch (\"b;\") { case \"a\": n = 1; default: n = 9; case \"b;\": n += 2; }", 2)]
    [InlineData("breakfast = 4; n = breakfast;", 4)]
    public void Programs(string code, double n)
    {
        new VSLProgram(code).RunProgram(context);
        Assert.Equal(n, context["n"]);
        // Without this the routine would start from the n of the first run, and n += 1 would count
        // on from there.
        context.Clear();
        Assert.Equal(0, Step(code));
        Assert.Equal(n, context["n"]);
    }

    [Fact]
    public void Waits_pause_a_routine_and_fail_elsewhere()
    {
        // One wait for each of the rounds i = 0, 1 and 2.
        Assert.Equal(3, Step("for (i = 0; i < 3; i++) wait 0.5;"));
        Assert.Throws<InvalidOperationException>(() => new VSLProgram("wait;").RunProgram());
    }

    [Fact]
    public void A_loop_without_an_end_does_not_stop_the_game()
    {
        Assert.Throws<TimeoutException>(() => new VSLProgram("while (1) n++;").RunProgram(context));
        // The limit strikes after the body has run 1001 times, and what it did to the context
        // stays.
        Assert.Equal(1001, context["n"]);
        // As a routine the endless loop yields instead of throwing, so the caller gets control
        // back.
        Assert.True(new VSLProgram("while (1);").CoroutineProgram(context).MoveNext());
    }

    /// <summary>
    /// These errors come from the constructor, before anything runs. The message repeats the source
    /// text as cut out, including its leading space.
    /// </summary>
    [Theory]
    [InlineData("n = 5", "No ; found")]
    [InlineData("n = \"a;", "No end of string found")]
    [InlineData("if (n", "No close parenthesis found")]
    [InlineData("1 +;", "Invalid expression: 1 +")]
    [InlineData("break x;", "Invalid break count x")]
    [InlineData("wait \"a\";", "Invalid wait duration:  \"a\"")]
    [InlineData("switch (1) n;", "Missing opening bracket on switch")]
    [InlineData("switch (1) { n; }", "Non-case statement inside switch")]
    [InlineData("switch (1) { case n: }", "Non-constant case label:  n")]
    public void Mistakes_are_told(string code, string message) =>
        Assert.Equal(message, Assert.Throws<StatementParserException>(() => new VSLProgram(code)).Message);
}
