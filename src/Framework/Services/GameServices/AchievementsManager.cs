namespace Vantor;

/// The platform's side of achievements; what the player has unlocked is in the save.
public static class AchievementsManager
{
    /// Null for an achievement that the platform does not know, and without a platform.
    public static AchievementMetadata? GetMetadata(string id) => GameServices.Platform?.GetAchievement(id);

    /// False when there was nothing to do.
    public static bool UnlockAchievementOnce(string id)
    {
        if (!GameServices.IsLoggedIn() || GetMetadata(id) is not { Completed: false })
            return false;
        GameServices.Platform!.ReportProgress(id, 100);
        return true;
    }

    public static void SetOrIncrementAchievementProgress(string id, int totalSteps, int maxSteps)
    {
        maxSteps = Math.Max(1, maxSteps);
        if (GameServices.IsLoggedIn())
            GameServices.Platform!.ReportProgress(id, Math.Clamp(totalSteps, 0, maxSteps) / (float)maxSteps * 100);
    }
}
