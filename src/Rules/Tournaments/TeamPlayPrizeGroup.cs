using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Some places of a tournament, and what they win.</summary>
public sealed class TeamPlayPrizeGroup(ObjectDictionary source)
{
    bool isParsed;

    public string Display { get; set; } = source.Get("placeDisplay", "") ?? "";
    public string RawCondition { get; set; } = source.Get("expression", "0") ?? "0";
    public AwardData Prizes { get; set; } =
        AwardDataParser.Instance.ConstructFromDictionary(source.GetChildDictionary("prizes"), null) ?? [];

    /// <summary>The condition for the places that win this; null when it does not parse, and then nobody does.</summary>
    public IEvaluatorExpression<double>? Condition
    {
        get
        {
            if (!isParsed && ExpressionParser.TryParseNumber(RawCondition, logErrors: false, out var parsed))
                field = parsed;
            isParsed = true;
            return field;
        }
    }

    public bool Applies(EvaluatorVariables context) => Condition is { } condition && NumberUtil.IsNonZero(condition.GetValue(context));

    public ObjectDictionary GetViewConfiguration(string viewName) => source.GetChildDictionary("viewConfiguration", viewName);
}
