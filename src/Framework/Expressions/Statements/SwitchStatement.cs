using System.Collections;

namespace Vantor.Util.VSL.Statements;

/// <summary>A case of a switch; one without a label is the default.</summary>
public sealed record CaseStatement(object? Label, IStatement Body)
{
    public bool IsDefault => Label == null;
}

/// <summary>
/// The statement "switch". It begins at the case whose label equals the value, or at the default one, and runs on through the
/// following cases.
/// </summary>
public sealed class SwitchStatement : IStatement
{
    readonly IEvaluatorExpression parameter;
    readonly CaseStatement[] cases;
    readonly Dictionary<object, int> caseIndices = [];
    readonly int defaultCaseIndex;

    public SwitchStatement(IEvaluatorExpression parameter, IEnumerable<CaseStatement> cases)
    {
        (this.parameter, this.cases) = (parameter, [.. cases]);
        defaultCaseIndex = Array.FindLastIndex(this.cases, one => one.IsDefault);
        for (var i = 0; i < this.cases.Length; i++)
            if (this.cases[i].Label is { } label)
                caseIndices[label] = i;
    }

    public IEnumerator Start(EvaluatorVariablesRef context)
    {
        foreach (var body in Chosen(ref context.Value))
        foreach (var step in body.Steps(context))
        {
            yield return step is BreakStatement end ? end.ConsumeBreak() : step;
            if (step is IBreakingStatement)
                yield break;
        }
    }

    public IBreakingStatement? Run(ref EvaluatorVariables? context)
    {
        foreach (var body in Chosen(ref context))
            if (body.Run(ref context) is { } breaking)
                return breaking is BreakStatement end ? end.ConsumeBreak() : breaking;
        return null;
    }

    IEnumerable<IStatement> Chosen(ref EvaluatorVariables? context)
    {
        var value = parameter.GetValue(ref context) ?? throw new InvalidOperationException("The value of a switch is none.");
        var index = caseIndices.GetValueOrDefault(value, defaultCaseIndex);
        return index < 0 ? [] : cases.Skip(index).Select(one => one.Body);
    }
}
