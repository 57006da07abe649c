using Vantor.Saving;
using Vantor.Util;

/// The achievements of a save game, and the counters of its rules.
public sealed class GameAchievements(SaveGame saveGame)
{
    AchievementsData Data => saveGame.GameData.Achievements;

    public bool IsAchievementUnlocked(EvaluatedAchievement achievement) => Data[achievement.UniqueIndex];

    public void ResignCurrentGame() { }

    /// Raises a counter, but only once for all rules that are evaluated with one context.
    public static double TrackValue(EvaluatorVariables context, SaveGame save, string id)
    {
        var mark = "__tracked_" + id;
        if (context.HasContextValue(mark))
            return save.GameData.Achievements.GetTrackedData(id);
        context.SetContextValue(mark, true);
        return save.GameData.Achievements.IncrementTrackedData(id, 1);
    }

    /// On how many days in a row, up to today, the counter reached the count.
    public static double TrackDaily(EvaluatorVariables context, SaveGame save, string id, double count)
    {
        var data = save.GameData.Achievements;
        data.ResetOldTrackedDateAndData(id, GameTime.Now);
        return count <= TrackValue(context, save, id) ? data.IncrementTrackedDate(id, GameTime.Now) : 0;
    }
}
