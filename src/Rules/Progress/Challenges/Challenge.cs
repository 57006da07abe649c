using System.Globalization;
using Vantor.Config.File;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>A goal at a lake location.</summary>
public abstract class Challenge : Item
{
    /// <summary>The types or ids of fish that count; null when all do.</summary>
    public IReadOnlySet<string>? FishTypes { get; }

    /// <summary>Whether a location must have every listed type of fish.</summary>
    public bool NeedAllFishTypes { get; }

    /// <summary>
    /// The text of what is left to do, with {0} for the amount, {1} for the unit and {2} for the time. The description has the
    /// same form.
    /// </summary>
    public string RemainingText { get; }
    public virtual int Total { get; }
    public AwardData Awards { get; }

    /// <summary>The time limit in seconds of outing time; below 1 for none.</summary>
    public int TimeAllowed { get; }
    public bool Skippable { get; }
    public int MinLevel { get; }
    public bool DoublePayout { get; }

    /// <summary>What every counted fish must meet; null for no condition.</summary>
    public IEvaluatorExpression<double>? FishFitsConstraints { get; }

    protected Challenge(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        var fishTypes = source.GetTexts("fishTypes") ?? [];
        var needAllFish = source.Get("needAllFish", false);
        if (fishTypes.Length > 0)
            (FishTypes, NeedAllFishTypes) = (fishTypes.ToHashSet(), needAllFish);
        RemainingText = source.GetText("remainingText", "{0} to go") ?? "";
        Total = source.Get("value", 3);
        Awards = new AwardData()
            .AddPrestor(source.Get("reputationAward", 20))
            .AddBasicCurrency(source.Get("basicCurrencyAward", 0))
            .AddPremiumCurrency(source.Get("premiumCurrencyAward", 0));
        TimeAllowed = source.Get("timeAllowed", -1);
        Skippable = source.Get("skippable", ID != ChallengeDatabase.TutorialChallengeID);
        MinLevel = source.Get("minLevel", 0);
        DoublePayout = source.Get("doublePayout", false);

        if (!ExpressionParser.TryParseNumber(source.GetExpression("constraint"), logErrors: false, out var constraint))
            return;
        if (!constraint.IsConstant)
            FishFitsConstraints = constraint;
        else if (!NumberUtil.IsNonZero(constraint.GetValue()))
            FishTypes = new HashSet<string>();
    }

    public virtual bool DoesFishCount(FishEntry fish, EvaluatorVariables context) =>
        (FishFitsConstraints == null || NumberUtil.IsNonZero(FishFitsConstraints.GetValue(context)))
        && (
            FishTypes == null
            || (fish.ReferenceFish is { } species && (FishTypes.Contains(species.FishType) || FishTypes.Contains(species.ID)))
        );

    /// <summary>How much of `Total` is done.</summary>
    public abstract float GetCurrentValue(ChallengeData data, SaveGame? saveGame);

    /// <summary>The goal in the player's units.</summary>
    public virtual int DisplayTotal => Total;

    public virtual float GetCurrentDisplayValue(ChallengeData data, SaveGame? saveGame) => GetCurrentValue(data, saveGame);

    /// <summary>What is done of the goal, as "3/4". Only whole units are told, so that an open goal never reads as reached.</summary>
    public string GetProgressText(ChallengeData data, SaveGame? saveGame) =>
        string.Create(CultureInfo.CurrentCulture, $"{(int)GetCurrentDisplayValue(data, saveGame):N0}/{DisplayTotal:N0}");

    /// <summary>
    /// Whether the challenge is completed. An attempt that reaches its goal in the very second in which the time runs out is.
    /// </summary>
    public virtual bool IsChallengeCompletedSuccessfully(ChallengeData data, SaveGame? saveGame) =>
        !(HasTimeLimit && TimeAllowed < (int)data.ElapsedTime) && (int)GetCurrentValue(data, saveGame) >= Total;

    public bool IsChallengeFailed(ChallengeData data) => HasTimeLimit && data.ElapsedTime > TimeAllowed;

    public bool HasTimeLimit => TimeAllowed >= 1;

    /// <summary>The text of what is left to do; without an attempt that of the whole goal.</summary>
    public string GetGoalText(ChallengeData? data, SaveGame? saveGame) => Describe(Description, data, saveGame);

    public string GetRemainingText(ChallengeData? data, SaveGame? saveGame) => Describe(RemainingText, data, saveGame);

    string Describe(string format, ChallengeData? data, SaveGame? saveGame)
    {
        var amount = (int)MathF.Ceiling(data == null ? Total : Total - GetCurrentValue(data, saveGame));
        return Units.Translate(GetDisplayAmount(format, GetTime(data?.ElapsedTime ?? 0), amount, useAlternativeUnits: true));
    }

    public string GetTime(float timeElapsed) =>
        !HasTimeLimit
            ? ""
            : (TimeAllowed - (int)timeElapsed) switch
            {
                < 60 and var seconds => $"{seconds} seconds",
                60 => "1 minute",
                var left when left % 60 == 0 => $"{left / 60} minutes",
                var left => $"{left / 60} min {left % 60} sec.",
            };

    /// <summary>
    /// Fills in a text with {0} for the amount, {1} for the unit and {2} for the time. The alternative units are those for
    /// large amounts.
    /// </summary>
    public string GetDisplayAmount(string format, string time, int amount, bool useAlternativeUnits)
    {
        var (shown, unit) =
            Measure == null ? (amount.ToString(CultureInfo.CurrentCulture), "") : Measure.Describe(amount, useAlternativeUnits);
        return string.Format(CultureInfo.CurrentCulture, format, shown, unit, time);
    }

    /// <summary>The unit of the goal; null for one that is simply counted.</summary>
    protected virtual Measure? Measure => null;

    protected const int Impossible = -1000;

    /// <summary>How well the challenge suits a place. It is drawn from those with the greatest weight; below 0 it is never drawn.</summary>
    public virtual int ChallengeWeight(LakeLocation location, SaveGame? saveGame)
    {
        var isTutorial = ID == ChallengeDatabase.TutorialChallengeID;
        if (location.Lake is { ID: LakeDatabase.TutorialLakeID, LocationIDs: [_, var second, ..] } && location.ID == second)
            return isTutorial ? 2 : Impossible;
        return isTutorial || !CanBeMetAt(location) ? Impossible : 0;
    }

    /// <summary>Whether the fish that it names live at a place.</summary>
    public bool CanBeMetAt(LakeLocation location)
    {
        if (FishTypes == null)
            return true;
        var fish = location.GetFishInLocation().SelectMany(id => new[] { id, VeveduZoz.Instance.Fish.Get(id)?.FishType }).ToHashSet();
        return NeedAllFishTypes ? FishTypes.All(fish.Contains) : FishTypes.Any(fish.Contains);
    }

    public bool IsInvalid(LakeLocation location, SaveGame saveGame) =>
        ChallengeWeight(location, saveGame) < 0 || saveGame.GameData.Player.Level < MinLevel;

    static Challenge? defaultChallenge;

    /// <summary>The challenge for places where no other fits. It is not in the catalogue.</summary>
    public static Challenge DefaultChallenge =>
        defaultChallenge ??= new TotalCountChallenge(
            new ObjectDictionary
            {
                ["id"] = "defaultChallenge",
                ["name"] = "Default challenge",
                ["description"] = "Catch {0} fish.",
            },
            0
        );

    /// <summary>Finds a challenge, also the default one. Null when the catalogue no longer has it.</summary>
    public static Challenge? Find(string? id) =>
        VeveduZoz.Instance.Challenges.Get(id) ?? (id == DefaultChallenge.ID ? DefaultChallenge : null);
}
