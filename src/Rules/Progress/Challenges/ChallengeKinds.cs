/*
 * Defines the kinds of challenge, which differ in how they measure progress. Three work it out
 * from the fish stored in ChallengeData: their number, weight or length. The fourth stores no fish
 * and reads the progress of an achievement from the save game. Plain values stay in the unit of
 * Total, and only the display members convert through Units.
 */
using Vantor;
using Vantor.Config.File;
using Vantor.Util;

namespace Halvik;

/// <summary>A challenge to catch so many fish.</summary>
public sealed class TotalCountChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder)
{
    public override float GetCurrentValue(ChallengeData data, SaveGame? saveGame) => data.CountFishCaught();
}

/// <summary>A challenge to catch so many pounds of fish.</summary>
public sealed class TotalWeightChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder)
{
    protected override Measure Measure => Measure.Weight;
    /// <summary>
    /// Rounds up, so that the goal shown is not below the real one: a converted 4.2 is shown as 5.
    /// </summary>
    public override int DisplayTotal => (int)MathF.Ceiling(Units.GetWeight(Total));

    /// <summary>
    /// A fish without a ReferenceFish adds 0 to the sum but stays in the list.
    /// </summary>
    public override float GetCurrentValue(ChallengeData data, SaveGame? saveGame) =>
        data.GetFishCaught().Sum(fish => fish.ReferenceFish?.Weight[fish] ?? 0);

    public override float GetCurrentDisplayValue(ChallengeData data, SaveGame? saveGame) =>
        Units.GetWeight(GetCurrentValue(data, saveGame));
}

/// <summary>A challenge to catch so many inches of fish.</summary>
public sealed class TotalLengthChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder)
{
    protected override Measure Measure => Measure.Length;
    public override int DisplayTotal => (int)MathF.Ceiling(Units.GetLength(Total));

    /// <summary>
    /// Sums in the unit of Total; GetCurrentDisplayValue converts the finished sum.
    /// </summary>
    public override float GetCurrentValue(ChallengeData data, SaveGame? saveGame) =>
        data.GetFishCaught().Sum(fish => fish.ReferenceFish?.Length[fish] ?? 0);

    public override float GetCurrentDisplayValue(ChallengeData data, SaveGame? saveGame) =>
        Units.GetLength(GetCurrentValue(data, saveGame));
}

/// <summary>A challenge to complete an achievement that is nearly done. Its award is that of the achievement.</summary>
public sealed class AchievementChallenge(ItemSource source, int sortOrder) : Challenge(source, sortOrder)
{
    public string AchievementID { get; } = source.GetText("achievementID", "") ?? "";

    /// <summary>The progress of the achievement from which on the challenge is offered.</summary>
    public float MinimumProgress { get; } = source.Get("minimumProgress", .9f);

    EvaluatedAchievement? achievement;

    /// <summary>The achievement; null for one whose progress cannot be shown.</summary>
    EvaluatedAchievement? Achievement
    {
        // Only a successful lookup is cached, so an achievement that is not found is looked up
        // again at the next access. Requiring at least 2 steps also keeps Total from being zero
        // where ChallengeWeight divides by it.
        get
        {
            if (
                achievement == null
                && VeveduZoz.Instance.AllActions.Get<EvaluatedAchievement>(AchievementID)
                    is { MaxSteps: >= 2, TotalProgress: not null } found
            )
                achievement = found;
            return achievement;
        }
    }

    public override int Total => Achievement?.MaxSteps ?? base.Total;

    /// <summary>
    /// ChallengeData.CaughtFish therefore adds no fish and leaves the attempt's dates alone.
    /// </summary>
    public override bool DoesFishCount(FishEntry fish, EvaluatorVariables context) => false;

    /// <summary>
    /// Ignores the attempt, which may be null, and drops fractions: progress of 8.7 counts as 8.
    /// </summary>
    public override float GetCurrentValue(ChallengeData? data, SaveGame? saveGame) =>
        saveGame != null && Achievement is { } found ? (int)saveGame.Achievements.GetProgress(found) : 0;

    /// <summary>
    /// Without a usable achievement the challenge counts as completed, so
    /// ChallengeManager.FinishChallenge ends the attempt; it adds no award for this kind.
    /// </summary>
    public override bool IsChallengeCompletedSuccessfully(ChallengeData? data, SaveGame? saveGame) =>
        Achievement is not { } found || saveGame?.Achievements.IsAchievementUnlocked(found) == true;

    /// <summary>
    /// The null check must come first, as the later tests rely on the achievement. With 10 steps
    /// and the default minimum, progress of 9 gives .9 and is offered, while 8.7 gives .8 and is
    /// not. The added 1 matters because GetValidChallenges keeps only the highest weight.
    /// </summary>
    public override int ChallengeWeight(LakeLocation location, SaveGame? saveGame) =>
        Achievement == null
        || !GameServices.IsLoggedIn()
        || IsChallengeCompletedSuccessfully(null, saveGame)
        || GetCurrentValue(null, saveGame) / Total < MinimumProgress
            ? Impossible
            : base.ChallengeWeight(location, saveGame) + 1;
}
