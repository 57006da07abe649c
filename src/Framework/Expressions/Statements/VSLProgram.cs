using System.Collections;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// A small program of blocks, "if", "while", "for", "switch", "wait" and expressions. It runs at once, or as a routine
/// that its waits put off.
/// </summary>
public sealed class VSLProgram(IStatement statement)
{
    public VSLProgram(string code)
        : this(StatementParser.ParseProgram(code)) { }

    public IStatement Statement => statement;

    public void RunProgram(EvaluatorVariables? context = null) => statement.Run(ref context);

    public IEnumerator CoroutineProgram(EvaluatorVariables? context = null)
    {
        foreach (var step in statement.Steps(new EvaluatorVariablesRef { Value = context }))
            if (step is Wait)
                yield return step;
    }
}

public interface IStatement
{
    /// <summary>The statement as a routine. It yields waits, and a "break" or "continue" that concerns the statements around it.</summary>
    IEnumerator Start(EvaluatorVariablesRef context);

    /// <summary>Runs to the end. What comes back is a "break" or "continue" that concerns the statements around it.</summary>
    IBreakingStatement? Run(ref EvaluatorVariables? context);
}

/// <summary>Ends the loop or switch around it, or its present round.</summary>
public interface IBreakingStatement;

/// <summary>Shares a context that an assignment creates with the statements after it.</summary>
public sealed class EvaluatorVariablesRef
{
    public EvaluatorVariables? Value;
}

static class StatementSteps
{
    public static IEnumerable<object?> Steps(this IStatement statement, EvaluatorVariablesRef context)
    {
        var routine = ThreadingUtil.FlattenCoroutine(statement.Start(context));
        while (routine.MoveNext())
            yield return routine.Current;
    }

    /// <summary>Runs a statement of a loop's head to its end, since its waits do not count.</summary>
    public static void StepThrough(this IStatement statement, EvaluatorVariablesRef context)
    {
        foreach (var _ in statement.Steps(context)) { }
    }
}
