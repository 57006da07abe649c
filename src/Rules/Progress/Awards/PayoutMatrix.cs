using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>Conditional payouts in the order in which they are tried.</summary>
public sealed class PayoutMatrix : ICheckedDatabase
{
    readonly OrderedDictionary<string, Payout> payouts = [];
    readonly List<(string ID, ItemSource Source)> sources = [];
    readonly List<string> mistakes = [];

    IEnumerable<(string ID, ItemSource Source)> ICheckedDatabase.Sources => sources;
    IEnumerable<string> ICheckedDatabase.Mistakes => mistakes;

    public sealed record Payout(string ID, ObjectDictionary PayoutInfo, IEvaluatorExpression<double>? Condition, string Metadata)
    {
        /// <summary>What the notice of an automatic award says.</summary>
        public string Description { get; init; } = "";

        /// <summary>Whether the payout applies. Its condition may set variables of the context.</summary>
        public bool Applies(EvaluatorVariables context) => Condition == null || NumberUtil.IsNonZero(Condition.GetValue(context));

        /// <summary>The award, whose amounts are worked out in the context.</summary>
        public AwardData GetAward(EvaluatorVariables? context) =>
            AwardDataParser.Instance.ConstructFromDictionary(PayoutInfo, context) ?? [];

        public override string ToString() => $"[Payout: ID={ID}, Metadata={Metadata}]";
    }

    /// <summary>Reads the payouts. An entry without an id, a condition or a payout is left out, and so is one whose id is taken.</summary>
    public PayoutMatrix(List<object?>? entries)
    {
        foreach (var entry in (entries ?? []).OfType<ObjectDictionary>())
        {
            var source = new ItemSource(entry);
            var (id, metadata) = (source.GetText("id", "") ?? "", source.GetText("metadata", "") ?? "");
            var (payout, condition) = (source.GetAward("payout"), source.GetExpression("condition"));
            sources.Add((id, source));
            if (id.Length == 0 || payouts.ContainsKey(id))
                LeaveOut(id, "its id is missing or taken");
            else if (payout is not { Count: > 0 })
                LeaveOut(id, "it pays nothing");
            else if (!ExpressionParser.TryParseNumber(condition, logErrors: true, out var compiled))
                LeaveOut(id, "its condition is missing or does not parse");
            else
                payouts.Add(id, new Payout(id, payout, compiled, metadata) { Description = source.GetText("description", "") ?? "" });
        }
    }

    void LeaveOut(string id, string reason)
    {
        mistakes.Add($"The payout \"{id}\" is left out: {reason}.");
        EngineLog.Write(LogLevel.Warning, mistakes[^1]);
    }

    /// <summary>The payout of an id; for an unknown one a payout that always applies and gives nothing.</summary>
    public Payout this[string id] => payouts.GetValueOrDefault(id) ?? new Payout(id, [], null, "");

    public IEnumerable<Payout> GetAllPayouts() => payouts.Values;

    /// <summary>The payouts that apply. Each condition is evaluated only when the caller comes to it.</summary>
    public IEnumerable<Payout> GetValidPayouts(EvaluatorVariables context) => payouts.Values.Where(payout => payout.Applies(context));

    /// <summary>The first payout that applies, else the last of the list.</summary>
    public Payout? GetPayout(EvaluatorVariables context) => GetValidPayouts(context).FirstOrDefault() ?? payouts.Values.LastOrDefault();
}
