/*
 * Runs "while" and "for" loops, which LoopStatement treats alike: the initializer once, then
 * condition, body and update in each round. Start runs the loop as a coroutine and passes the
 * body's steps on, while Run finishes it in one go and limits its rounds. In both, a break ends
 * the loop with one level taken off, and a continue only cuts the body short, so the update still
 * runs.
 */
using System.Collections;
using Vantor.Engine;

namespace Vantor.Util.VSL.Statements;

public sealed class WhileLoopStatement(IEvaluatorExpression<double> condition, IStatement body)
    : LoopStatement("while", new BlockStatement(), condition, new BlockStatement(), body);

public sealed class ForLoopStatement(IStatement initializer, IEvaluatorExpression<double> condition, IStatement update, IStatement body)
    : LoopStatement("for", initializer, condition, update, body);

public abstract class LoopStatement(
    string kind,
    IStatement initializer,
    IEvaluatorExpression<double> condition,
    IStatement update,
    IStatement body
) : IStatement
{
    public const int MaximumLoopRepetitionsOutsideCoroutine = 1000;

    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        initializer.StepThrough(context);
        for (var round = 1; NumberUtil.IsNonZero(condition.GetValue(ref context.Value)); round++)
        {
            foreach (var step in body.Steps(context))
            {
                if (step is BreakStatement end)
                {
                    // For "break 2" this hands a "break 1" to the loop or switch outside; for a
                    // plain "break" it yields null.
                    yield return end.ConsumeBreak();
                    yield break;
                }
                if (step is ContinueStatement)
                    break;
                yield return step;
            }
            update.StepThrough(context);
            // A loop that never waits must not stop the game.
            if (round % MaximumLoopRepetitionsOutsideCoroutine == 0)
                yield return Wait.Seconds(0);
        }
    }

    public IBreakingStatement? Run(ref EvaluatorVariables? context)
    {
        initializer.Run(ref context);
        for (var round = 1; NumberUtil.IsNonZero(condition.GetValue(ref context)); round++)
        {
            if (body.Run(ref context) is BreakStatement end)
                return end.ConsumeBreak();
            // Round 1000 passes. In round 1001 the body still runs, and then this throws, unless
            // the body broke out.
            if (round > MaximumLoopRepetitionsOutsideCoroutine)
                throw new TimeoutException(
                    $"Exceeded maximum repetitions in {kind} loop ({MaximumLoopRepetitionsOutsideCoroutine}) outside of coroutine"
                );
            update.Run(ref context);
        }
        return null;
    }
}
