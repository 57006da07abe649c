using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

/// A goal at a lake location.
public abstract class Challenge : Item
{
    /// The types or ids of fish that count; null when all do.
    public IReadOnlySet<string>? FishTypes { get; }

    /// The location must hold every listed type.
    public bool NeedAllFishTypes { get; }

    /// {0} amount, {1} unit, {2} time; the description has the same form.
    public string RemainingText { get; }
    public int Total { get; protected set; }
    public AwardData Awards { get; }

    /// Seconds of outing time; below 1 there is no limit.
    public int TimeAllowed { get; }
    public bool Skippable { get; }
    public int MinLevel { get; }
    public bool DoublePayout { get; }

    /// What every counted fish must meet; null for no condition.
    public IEvaluatorExpression<double>? FishFitsConstraints { get; }

    protected Challenge(ItemSource source, int sortOrder) : base(source, sortOrder)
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
        && (FishTypes == null || (fish.ReferenceFish is { } species && (FishTypes.Contains(species.FishType) || FishTypes.Contains(species.ID))));

    static Challenge? defaultChallenge;

    /// For places where no other fits. The catalogue does not hold it.
    public static Challenge DefaultChallenge => defaultChallenge ??=
        new TotalCountChallenge(new ObjectDictionary { ["id"] = "defaultChallenge", ["name"] = "Default challenge" }, 0);
}

/// Catch so many fish.
public sealed class TotalCountChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder);

/// Catch so many pounds.
public sealed class TotalWeightChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder);

/// Catch so much length.
public sealed class TotalLengthChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder);

/// Complete an achievement that is nearly there.
public sealed class AchievementChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder)
{
    public string AchievementID { get; } = source.GetText("achievementID", "") ?? "";

    /// It is offered from this share of the way on.
    public float MinimumProgress { get; } = source.Get("minimumProgress", .9f);

    public override bool DoesFishCount(FishEntry fish, EvaluatorVariables context) => false;
}

public sealed class ChallengeDatabase : ItemDatabase<Challenge, Challenge>
{
    public const string TutorialChallengeID = "tutorialChallenge";

    /// What a new player starts with.
    public const string FirstChallengeID = "Basic_Any";

    public ChallengeDatabase(List<object?>? itemDefinitions) => Build(itemDefinitions);

    protected override Challenge? MakeItem(int index, string? type, ItemSource source)
    {
        switch (type)
        {
            case "count":
                return new TotalCountChallenge(source, index);
            case "poundage":
                return new TotalWeightChallenge(source, index);
            case "length":
                return new TotalLengthChallenge(source, index);
            case "achievement":
                return new AchievementChallenge(source, index);
            default:
                EngineLog.Write(LogLevel.Warning,
                    $"Challenge \"{source.GetText("name", "<No Name>")}\" (ID {source.GetText("id", "<No ID>")}) has unknown type \"{type}\"; skipping");
                return null;
        }
    }
}
