using System.Globalization;
using Vantor;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>An achievement: unlocked at once, or advanced step by step.</summary>
public sealed class EvaluatedAchievement : EvaluatedAction
{
    /// <summary>How many bits the save has for unlocked achievements.</summary>
    public const int MaxCount = 64;

    readonly ObjectDictionary? awardInfo;
    AwardData? award;

    /// <summary>Steps reached before the rules of an occasion ran; not a number outside of that.</summary>
    double oldProgress = double.NaN;

    public string AchievementID { get; }

    /// <summary>Achievements with one tier id form a ladder.</summary>
    public string TierID { get; }
    public int TierIndex { get; }

    /// <summary>The number of the achievement's bit in the save.</summary>
    public int UniqueIndex { get; }

    /// <summary>Steps to add and steps reached; both null for an achievement of one step.</summary>
    public IEvaluatorExpression<double>? IncrementStep { get; }
    public IEvaluatorExpression<double>? TotalProgress { get; }
    public int MaxSteps { get; }

    public AwardData? Award => award ??= AwardDataParser.Instance.ConstructFromDictionary(awardInfo, null);

    public EvaluatedAchievement(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        AchievementID = FirstText(source, "achievementID-Android", "achievementID");
        TierID = source.GetText("tierID") ?? (sortOrder / 3).ToString(CultureInfo.InvariantCulture);
        TierIndex = source.Get("tierIndex", sortOrder);
        UniqueIndex = source.Get("uniqueIndex", -1);
        if (UniqueIndex < 0)
            throw new ArgumentException("Missing Unique Index");
        MaxSteps = source.Get("maxSteps", 0);
        awardInfo = source.GetAward("award");
        Enabled &= IsInUse(AchievementID);

        var (increment, total) = (source.GetExpression("increment"), source.GetExpression("total"));
        if (string.IsNullOrEmpty(increment) || string.IsNullOrEmpty(total) || MaxSteps < 1)
            return;
        IncrementStep = Compile(increment);
        TotalProgress = Compile(total);
        Enabled &= CanGrow(IncrementStep, "increment", increment) & CanGrow(TotalProgress, "total", total);
    }

    public override void PrepareEvaluateAction(SaveGame saveGame, EvaluatorVariables context) =>
        oldProgress = Enabled && TotalProgress != null ? TotalProgress.GetValue(context) : double.NaN;

    /// <summary>Evaluates the rule. It also fires when another rule of the same occasion has raised what this one adds up.</summary>
    public override bool EvaluateAction(SaveGame saveGame, EvaluatorVariables context)
    {
        var before = oldProgress;
        oldProgress = double.NaN;
        if (!GameServices.IsLoggedIn())
            return false;
        if (base.EvaluateAction(saveGame, context))
            return true;
        if (double.IsNaN(before) || !(before < TotalProgress!.GetValue(context)))
            return false;
        ActivateAction(saveGame, context);
        return true;
    }

    /// <summary>Unlocks the achievement as if it had been earned.</summary>
    public void ForceUnlockAchievement(SaveGame saveGame) => saveGame.Achievements.UnlockAchievement(this);

    protected override void ActivateAction(SaveGame saveGame, EvaluatorVariables context)
    {
        if (saveGame.Achievements.IsAchievementUnlocked(this))
            return;
        // Evaluated for its side effects only, since the expression may raise a counter.
        IncrementStep?.GetValue(context);
        if (TotalProgress == null)
            saveGame.Achievements.UnlockAchievement(this);
        else
            saveGame.Achievements.SetAchievementProgress(this, (int)TotalProgress.GetValue(context));
    }

    bool CanGrow(IEvaluatorExpression<double>? expression, string what, string text)
    {
        if (expression == null)
            return false;
        if (!expression.IsConstant || expression.GetValue() != 0)
            return true;
        EngineLog.Write(LogLevel.Warning, $"Achievement {ID} has invalid {what}: {text}");
        return false;
    }

    protected override string GetDefaultID(ItemSource source) =>
        FirstText(source, "achievementID", "achievementID-Android", "achievementID-iOS");
}
