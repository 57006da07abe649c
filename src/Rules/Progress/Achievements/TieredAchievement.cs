using Vantor;

namespace Halvik;

/// <summary>A ladder of achievements: one follows the other.</summary>
public sealed record TieredAchievement(SaveGame SaveGame, string TierID, IReadOnlyList<EvaluatedAchievement> Actions)
{
    public bool Valid => GetMetadata(0) != null;

    /// <summary>The platform's record of a step; null when it does not know it.</summary>
    public AchievementMetadata? GetMetadata(int index) => AchievementsManager.GetMetadata(Actions[index].AchievementID);

    /// <summary>The first step that is still locked; -1 when all are unlocked.</summary>
    public int InProgressIndex => FindIndex(action => !SaveGame.Achievements.IsAchievementUnlocked(action));

    /// <summary>The first step whose award waits for the player; -1 when none does.</summary>
    public int ClaimableIndex =>
        FindIndex(action =>
            SaveGame.GameData.UnclaimedAwards.Exists(award =>
                award.AwardType == UnclaimedAwardData.UnclaimedAwardType.Achievement && award.ID == action.ID
            )
        );

    int FindIndex(Func<EvaluatedAchievement, bool> fits)
    {
        for (var i = 0; i < Actions.Count; i++)
            if (fits(Actions[i]))
                return i;
        return -1;
    }
}
