using Vantor;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik;

/// <summary>Counts something for the game-services platform.</summary>
public sealed class EvaluatedQuestEvent : EvaluatedAction
{
    public string EventID { get; }
    public IEvaluatorExpression<double>? AmountExpression { get; }

    public EvaluatedQuestEvent(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        EventID = source.GetText("eventID", "") ?? "";
        AmountExpression = Compile(source.GetExpression("amount", "1"));
        Enabled &= IsInUse(EventID) && AmountExpression != null && (!AmountExpression.IsConstant || AmountExpression.GetValue() > 0);
    }

    public override bool EvaluateAction(SaveGame saveGame, EvaluatorVariables context) =>
        GameServices.IsLoggedIn() && base.EvaluateAction(saveGame, context);

    /// <summary>Evaluates the amount for its side effects, as it may raise a counter. No platform takes the event itself.</summary>
    protected override void ActivateAction(SaveGame saveGame, EvaluatorVariables context) => AmountExpression!.GetValue(context);

    protected override string? GetDefaultID(ItemSource source) => source.GetText("eventID");
}
