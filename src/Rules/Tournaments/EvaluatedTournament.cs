using System.Globalization;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>A tournament's own rule: what the player has scored after a catch, and whether the fish matters there.</summary>
public sealed class EvaluatedTournament : EvaluatedAction
{
    const int MostDecimals = 4;

    readonly IEvaluatorExpression<double>? score;
    readonly IEvaluatorExpression<double> relevancy,
        fishOrder;

    /// <summary>Scores are whole numbers that carry this many decimals.</summary>
    public int Decimals { get; }
    public Func<long, string> ScoreFormatter { get; }

    /// <summary>The only lure whose fish belong to the tournament; null when any will do.</summary>
    public string? OnlyLure { get; }

    public EvaluatedTournament(ItemSource completion)
        : base(completion, 0)
    {
        score = Compile(completion.GetExpression("score"));
        if (score is null or { IsConstant: true })
        {
            EngineLog.Write(
                LogLevel.Warning,
                score == null ? $"No score provided for tournament {ID}. Disabling" : $"Constant score for tournament {ID}. Disabling."
            );
            Enabled = false;
        }
        relevancy = Compile(completion.GetExpression("relevancy")) ?? Compile("1")!;
        OnlyLure = VeveduZoz
            .Instance.Inventory.GetItems<Lure>()
            .FirstOrDefault(lure => completion.GetExpression("relevancy") == $"Lure.{lure.ID}")
            ?.ID;
        fishOrder = Compile(completion.GetExpression("sort")) ?? Compile("0")!;
        Decimals = Math.Clamp(completion.Get("decimals", 3), 0, MostDecimals);
        var customFormat = completion.GetText("customFormat", "{0:N0} points") ?? "";
        ScoreFormatter = completion.GetText("unitType")?.ToLowerInvariant() switch
        {
            "integer" => stored => stored.ToString("N0", CultureInfo.CurrentCulture),
            "weight" => stored => Units.GetWeightString(DecimalScore(stored), Decimals, Decimals, includeUnit: true),
            "length" => stored => Units.GetLengthString(DecimalScore(stored), Decimals, Decimals, includeUnit: true),
            "custom" => stored => StringUtil.SafeFormat(customFormat, DecimalScore(stored)),
            _ => stored => DecimalScore(stored).ToString($"N{Decimals}", CultureInfo.CurrentCulture),
        };
    }

    protected override string GetDefaultID(ItemSource source) => "tournament";

    float Factor => MathF.Pow(10, Decimals);

    public float DecimalScore(long stored) => stored / Factor;

    /// <summary>Whether the latest fish belongs to the tournament.</summary>
    public bool IsRelevant(EvaluatorVariables context) => Enabled && NumberUtil.IsNonZero(relevancy.GetValue(context));

    /// <summary>
    /// The new score; null when the catch leaves it as it is. It is rounded like the weight that is shown beside the fish.
    /// </summary>
    public long? GetScore(EvaluatorVariables context) =>
        Enabled && NumberUtil.IsNonZero(Expression!.GetValue(context))
            ? (long)Math.Round(score!.GetValue(context) * Factor, MidpointRounding.AwayFromZero)
            : null;

    /// <summary>Gives the outing its new score after a catch, if there is one. True when the fish belongs to the tournament.</summary>
    public override bool EvaluateAction(SaveGame saveGame, EvaluatorVariables context)
    {
        if (!IsRelevant(context))
            return false;
        if (GetScore(context) is { } newScore)
            (Game.GameFromContext(context) as TournamentGame)?.TournamentScoreAvailable(newScore);
        return true;
    }

    /// <summary>Where the latest fish stands among the relevant ones.</summary>
    public double GetFishOrder(EvaluatorVariables context) => fishOrder.GetValue(context);
}
