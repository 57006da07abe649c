using Vantor;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>The achievements of a save game, and the counters of its rules.</summary>
public sealed class GameAchievements
{
    /// <summary>The counter of lakes with a legendary catch, which the oldest saves lack.</summary>
    const string LegendaryLakes = "ll";

    /// <summary>Marks a context that only shows something, so that nothing is counted.</summary>
    const string ReadOnly = "__readOnly";

    readonly SaveGame saveGame;

    AchievementsData Data => saveGame.GameData.Achievements;

    /// <summary>Makes the achievements. The save game has no other managers yet.</summary>
    public GameAchievements(SaveGame saveGame)
    {
        this.saveGame = saveGame;
        CatchUpWithLegendaryLakes();
    }

    void CatchUpWithLegendaryLakes()
    {
        if (Data.GetTrackedData(LegendaryLakes) != 0)
            return;
        var lakes = saveGame
            .GameData.Fish.InterestingFish.Where(entry => entry.Fish.Level == FishSize.Level.Legendary && entry.GetLake() != null)
            .DistinctBy(entry => entry.GetLake())
            .Count();
        if (lakes == 0)
            return;
        Data.SetTrackedData(LegendaryLakes, lakes);
        foreach (var achievement in VeveduZoz.Instance.AllActions.GetUnorderedItems<EvaluatedAchievement>())
            if (achievement.TierID == LegendaryLakes)
                SetAchievementProgress(achievement, lakes);
    }

    public bool IsAchievementUnlocked(EvaluatedAchievement achievement) => Data[achievement.UniqueIndex];

    /// <summary>Unlocks an achievement, whose award the player fetches later.</summary>
    public void UnlockAchievement(EvaluatedAchievement achievement)
    {
        if (IsAchievementUnlocked(achievement))
            return;
        Unlock(achievement);
        Report(() => AchievementsManager.UnlockAchievementOnce(achievement.AchievementID));
    }

    /// <summary>Sets the progress of an achievement; the last step unlocks it.</summary>
    public void SetAchievementProgress(EvaluatedAchievement achievement, int total)
    {
        if (IsAchievementUnlocked(achievement))
            return;
        if (total >= achievement.MaxSteps)
            Unlock(achievement);
        Report(() => AchievementsManager.SetOrIncrementAchievementProgress(achievement.AchievementID, total, achievement.MaxSteps));
    }

    /// <summary>Tells the platform now or after the sign-in, unless somebody else plays by then.</summary>
    void Report(Action report) =>
        GameServices.RunWhenLoggedIn(() =>
        {
            // A sync replaces the game by a newer record of it.
            if (SaveGameExtensions.CurrentSaveGame == null || SaveGameExtensions.CurrentSaveID == saveGame.GameData.SaveID)
                report();
        });

    void Unlock(EvaluatedAchievement achievement)
    {
        Data[achievement.UniqueIndex] = true;
        if (achievement.Award is { Count: > 0 })
            saveGame.GameData.UnclaimedAwards.Add(new(achievement, GameTime.Now));
        AnalyticsEvents.UnlockedAchievement(achievement.AchievementID);
    }

    /// <summary>The ladders that the platform knows, in catalogue order.</summary>
    public IEnumerable<TieredAchievement> GetTieredAchievements() =>
        VeveduZoz
            .Instance.AllActions.GetUnorderedItems<EvaluatedAchievement>()
            .GroupBy(achievement => achievement.TierID)
            .Select(tier => new TieredAchievement(saveGame, tier.Key, [.. tier.OrderBy(achievement => achievement.SortOrder)]))
            .Where(tier => tier.Valid);

    /// <summary>How many steps of an achievement are done.</summary>
    public double GetProgress(EvaluatedAchievement achievement)
    {
        var context = new EvaluatorVariables();
        saveGame.AddToContext(context);
        context.SetContextValue(ReadOnly, true);
        return achievement.TotalProgress?.GetValue(context) is { } total && !double.IsNaN(total) ? total : 0;
    }

    /// <summary>Raises a counter, but only once for all rules that are evaluated with one context.</summary>
    public static double TrackValue(EvaluatorVariables context, SaveGame save, string id)
    {
        var mark = "__tracked_" + id;
        if (context.HasContextValue(mark) || context.HasContextValue(ReadOnly))
            return save.GameData.Achievements.GetTrackedData(id);
        context.SetContextValue(mark, true);
        return save.GameData.Achievements.IncrementTrackedData(id, 1);
    }

    /// <summary>On how many days in a row, up to today, the counter reached the count.</summary>
    public static double TrackDaily(EvaluatorVariables context, SaveGame save, string id, double count)
    {
        var data = save.GameData.Achievements;
        if (context.HasContextValue(ReadOnly))
            return data.GetStreak(id, GameTime.Now);
        data.ResetOldTrackedDateAndData(id, GameTime.Now);
        return count <= TrackValue(context, save, id) ? data.IncrementTrackedDate(id, GameTime.Now) : 0;
    }
}
