using Vantor.Config.File;
using Vantor.Util;

namespace Halvik;

/// <summary>A rule that runs after a catch, an outing or a tournament: when its expression holds, something happens.</summary>
public abstract class EvaluatedAction : Item
{
    /// <summary>The condition; null when there is none or it does not parse.</summary>
    public IEvaluatorExpression<double>? Expression { get; }

    /// <summary>Whether the rule is in use; others are not kept.</summary>
    public bool Enabled { get; protected set; }

    protected EvaluatedAction(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        Expression = Compile(source.GetExpression("expression"));
        Enabled = Expression != null && (!Expression.IsConstant || NumberUtil.IsNonZero(Expression.GetValue()));
    }

    /// <summary>Prepares the rule. That is done for all rules of an occasion before the first one is evaluated.</summary>
    public virtual void PrepareEvaluateAction(SaveGame saveGame, EvaluatorVariables context) { }

    /// <summary>Evaluates the rule and tells whether it fired.</summary>
    public virtual bool EvaluateAction(SaveGame saveGame, EvaluatorVariables context)
    {
        if (!Enabled || !NumberUtil.IsNonZero(Expression!.GetValue(context)))
            return false;
        ActivateAction(saveGame, context);
        return true;
    }

    protected virtual void ActivateAction(SaveGame saveGame, EvaluatorVariables context) { }

    /// <summary>An id of the game-services platform; "#" at its start takes it out of use.</summary>
    protected static string FirstText(ItemSource source, params ReadOnlySpan<string> keys)
    {
        foreach (var key in keys)
            if (source.GetText(key) is { Length: > 0 } text)
                return text;
        return "";
    }

    protected static bool IsInUse(string platformID) => platformID.Length > 0 && platformID[0] != '#';

    protected static IEvaluatorExpression<double>? Compile(string? infix) =>
        ExpressionParser.TryParseNumber(infix, logErrors: true, out var expression) ? expression : null;
}
