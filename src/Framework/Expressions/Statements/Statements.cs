/*
 * Holds the statements other than loops and switches. Each can run in two ways: Start gives a
 * coroutine that yields waits as well as breaks and continues, while Run works in one go and
 * returns the break or continue that stopped it, or null. Blocks and ifs pass such a statement
 * outwards until a loop or switch deals with it.
 */
using System.Collections;
using Vantor.Engine;

namespace Vantor.Util.VSL.Statements;

public sealed class BlockStatement(params IEnumerable<IStatement> statements) : IStatement
{
    /// <summary>
    /// Copied once, so that a block inside a loop does not enumerate its source again in each
    /// round.
    /// </summary>
    readonly IStatement[] statements = [.. statements];

    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        foreach (var statement in statements)
        foreach (var step in statement.Steps(context))
        {
            // The break or continue is yielded before the block ends, since the loop or switch
            // outside must see it; the block's remaining statements are skipped.
            yield return step;
            if (step is IBreakingStatement)
                yield break;
        }
    }

    public IBreakingStatement? Run(ref EvaluatorVariables? context)
    {
        foreach (var statement in statements)
            if (statement.Run(ref context) is { } breaking)
                return breaking;
        return null;
    }
}

public sealed class ExpressionStatement(IEvaluatorExpression expression) : IStatement
{
    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        // As this is an iterator, the expression is evaluated on the first step, not when Start is
        // called. Its value is dropped; only its effects count.
        expression.GetValue(ref context.Value);
        yield break;
    }

    public IBreakingStatement? Run(ref EvaluatorVariables? context)
    {
        expression.GetValue(ref context);
        return null;
    }
}

public sealed class IfElseStatement(IEvaluatorExpression<double> condition, IStatement ifBody, IStatement? elseBody) : IStatement
{
    /// <summary>
    /// Not an iterator, so the condition is evaluated as soon as Start is called. A false one
    /// without an "else" gives an empty enumerator, not null.
    /// </summary>
    public IEnumerator Start(EvaluatorVariablesRef context) =>
        Choose(ref context.Value)?.Start(context) ?? Array.Empty<object>().GetEnumerator();

    public IBreakingStatement? Run(ref EvaluatorVariables? context) => Choose(ref context)?.Run(ref context);

    IStatement? Choose(ref EvaluatorVariables? context) => NumberUtil.IsNonZero(condition.GetValue(ref context)) ? ifBody : elseBody;
}

/// <summary>The statement "break N", which leaves N loops and switches around it.</summary>
public sealed class BreakStatement(int breakCount) : IStatement, IBreakingStatement
{
    public int BreakCount => breakCount;

    /// <summary>The "break" that is left for the next loop or switch outside; null when this was the last.</summary>
    public BreakStatement? ConsumeBreak() => breakCount < 2 ? null : new BreakStatement(breakCount - 1);

    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        yield return this;
    }

    public IBreakingStatement Run(ref EvaluatorVariables? context) => this;
}

/// <summary>
/// Carries no count, unlike a break: a switch passes it on unchanged, and the nearest loop uses it
/// up.
/// </summary>
public sealed class ContinueStatement : IStatement, IBreakingStatement
{
    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        yield return this;
    }

    public IBreakingStatement Run(ref EvaluatorVariables? context) => this;
}

/// <summary>The statement "wait", which waits for some seconds of game time, or until the next frame.</summary>
public sealed class WaitStatement(IEvaluatorExpression<double>? duration) : IStatement
{
    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        // Without a duration this waits for 0 seconds.
        yield return Wait.Seconds((float)(duration?.GetValue(ref context.Value) ?? 0));
    }

    public IBreakingStatement Run(ref EvaluatorVariables? context) =>
        throw new InvalidOperationException("Trying to wait outside of a coroutine indicates a possible infinite loop.");
}
