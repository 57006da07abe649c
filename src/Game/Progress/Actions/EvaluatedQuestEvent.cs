/*
 * Reads an event ID and an amount, which is 1 unless the source gives another, and disables itself
 * when either is unusable.
 */
using Vantor.Config.File;
using Vantor.Util;

/// Counts something for the game-services platform.
public sealed class EvaluatedQuestEvent : EvaluatedAction
{
    public string EventID { get; }
    public IEvaluatorExpression<double>? AmountExpression { get; }

    public EvaluatedQuestEvent(ItemSource source, int sortOrder) : base(source, sortOrder)
    {
        EventID = source.GetText("eventID", "") ?? "";
        AmountExpression = Compile(source.GetExpression("amount", "1"));
        // A constant of 0 or less can be ruled out here; a varying amount is known only when
        // evaluated.
        Enabled &= IsInUse(EventID) && AmountExpression != null && (!AmountExpression.IsConstant || AmountExpression.GetValue() > 0);
    }

    protected override string? GetDefaultID(ItemSource source) => source.GetText("eventID");
}
