using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>A number that follows a fish's size.</summary>
public sealed class FishExpression
{
    // Every evaluation writes the fish's size here first, so it is for the main thread only.
    static readonly EvaluatorVariables Variables = [];

    IEvaluatorExpression<double> expression;
    string source;

    /// <summary>Parses an expression. One that does not parse is logged and replaced by the default.</summary>
    public FishExpression(string? infix, string defaultInfix)
    {
        source = defaultInfix;
        expression = Parse(defaultInfix) ?? throw new ArgumentException($"\"{defaultInfix}\" is no expression.", nameof(defaultInfix));
        if (infix == null || infix == defaultInfix)
            return;
        Source = infix;
        if (source != infix)
            EngineLog.Write(LogLevel.Error, $"The fish expression \"{infix}\" does not parse; \"{defaultInfix}\" takes its place.");
    }

    /// <summary>The expression's text. Setting one that does not parse changes nothing.</summary>
    public string Source
    {
        get => source;
        set
        {
            if (Parse(value) is { } parsed)
                (expression, source) = (parsed, value);
        }
    }

    /// <summary>The value when it is always the same; null when it depends on the fish or on chance.</summary>
    public double? ConstantValue => expression.IsConstant ? expression.GetValue() : null;

    public float this[FishEntry fish] => this[fish.Size];

    public float this[FishSize size]
    {
        get
        {
            Variables["FishSize"] = (int)size.FishLevel;
            Variables["FishScale"] = size.FishScale;
            Variables["FishScaleFactor"] = size.FishScale + 1;
            return (float)expression.GetValue(Variables);
        }
    }

    static IEvaluatorExpression<double>? Parse(string infix) =>
        ExpressionParser.TryParseNumber(infix, logErrors: false, out var parsed) ? parsed : null;
}
