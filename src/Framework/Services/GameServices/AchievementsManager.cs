using Vantor.Engine;
using Vantor.Util;

namespace Vantor;

/// <summary>An achievement as the platform knew it at sign-in.</summary>
public sealed class AchievementMetadata(string achievementID)
{
    /// <summary>An achievement whose descriptions, before and after it is unlocked, both tell what is to be done.</summary>
    public AchievementMetadata(string achievementID, string name, string description, int points, float percentComplete)
        : this(achievementID)
    {
        SetAchievementMetadata(new(achievementID, name, description, description, points));
        SetAchievement(percentComplete);
    }

    public string AchievementID => achievementID;
    public string Name { get; private set; } = "";
    public string Description { get; private set; } = "";
    public string UnachievedDescription { get; private set; } = "";
    public int Points { get; private set; }
    public bool Completed { get; internal set; }
    public float PercentComplete { get; private set; }

    public void SetAchievement(float percentComplete) => (Completed, PercentComplete) = (percentComplete >= 100, percentComplete);

    public void SetAchievementMetadata(AchievementDescription description) =>
        (_, Name, UnachievedDescription, Description, Points) = description;
}

/// <summary>The platform's side of achievements; what the player has unlocked is in the save. Signed out, nothing is reported.</summary>
public static class AchievementsManager
{
    /// <summary>The longest pause between two requests, in seconds. It doubles with each try until then.</summary>
    const int LongestRetryDelay = 32;

    static readonly Dictionary<string, AchievementMetadata> nativeAchievements = [];
    static bool loadingNativeAchievements;
    static int loadTryCount;

    static AchievementsManager() =>
        FreshStart.Add(static () =>
        {
            nativeAchievements.Clear();
            loadingNativeAchievements = false;
            loadTryCount = 0;
            AchievementUnlocked = null;
            AchievementsReloaded = null;
        });

    public static event Action<string>? AchievementUnlocked;

    /// <summary>Called when the records are loaded, and when loading was given up.</summary>
    public static event Action? AchievementsReloaded;

    public static IReadOnlyCollection<AchievementMetadata> AllAchievements => nativeAchievements.Values;

    /// <summary>The platform's record of an achievement; null for one that it does not know, and until the records are loaded.</summary>
    public static AchievementMetadata? GetMetadata(string id) => nativeAchievements.GetValueOrDefault(id);

    internal static void Forget() => nativeAchievements.Clear();

    public static void LoadSocialAchievements()
    {
        if (loadingNativeAchievements || nativeAchievements.Count > 0 || GameServices.Platform is not { } platform)
            return;
        loadingNativeAchievements = true;
        ThreadingUtil.Instance.RunLater(() =>
            platform.LoadAchievementDescriptions(descriptions =>
            {
                if (descriptions.Count == 0)
                {
                    RetryLoading();
                    return;
                }
                loadTryCount = 0;
                ThreadingUtil.Instance.RunLater(() => platform.LoadAchievements(progress => Keep(descriptions, progress)));
            })
        );
    }

    static void RetryLoading()
    {
        loadingNativeAchievements = false;
        var delay = MathF.Pow(2, ++loadTryCount);
        if (delay > LongestRetryDelay)
        {
            EngineLog.Write(LogLevel.Warning, "No achievement descriptions returned. Giving up.");
            RaiseReloaded();
            return;
        }
        EngineLog.Write(LogLevel.Warning, $"No achievement descriptions returned. Trying again in {delay} seconds.");
        ThreadingUtil.Instance.RunLater(LoadSocialAchievements, delay);
    }

    static void Keep(IReadOnlyList<AchievementDescription> descriptions, IReadOnlyDictionary<string, float> progress)
    {
        foreach (var (id, title, unachieved, _, points) in descriptions)
            nativeAchievements[id] = new(id, title, unachieved, points, progress.GetValueOrDefault(id));
        loadingNativeAchievements = false;
        RaiseReloaded();
    }

    static void RaiseReloaded()
    {
        if (AchievementsReloaded is { } handlers)
            ThreadingUtil.Instance.RunLater(handlers);
    }

    /// <summary>Unlocks an achievement. False when it was unlocked already.</summary>
    public static bool UnlockAchievementOnce(string id)
    {
        if (!GameServices.IsLoggedIn() || GetMetadata(id) is not { Completed: false })
            return false;
        UnlockAchievement(id);
        return true;
    }

    public static void UnlockAchievement(string id) => SetOrIncrementAchievementProgress(id, 1, 1);

    /// <summary>Reports progress. `totalSteps` is the new total, not what is to be added.</summary>
    public static void SetOrIncrementAchievementProgress(string id, int totalSteps, int maxSteps)
    {
        if (GameServices.SignedIn is not { } platform)
            return;
        if (totalSteps >= maxSteps)
            GetMetadata(id)?.Completed = true;
        maxSteps = Math.Max(1, maxSteps);
        totalSteps = Math.Clamp(totalSteps, 0, maxSteps);
        platform.ReportProgress(
            id,
            100f * totalSteps / maxSteps,
            success =>
            {
                if (success && totalSteps == maxSteps)
                    AchievementUnlockComplete(id);
            }
        );
    }

    public static void ShowAchievements() => GameServices.SignedIn?.ShowAchievements();

    static void AchievementUnlockComplete(string id)
    {
        var known = GetMetadata(id);
        if (known == null)
            EngineLog.Write(LogLevel.Warning, $"No metadata loaded for achievement {id}");
        if (known is not { Completed: false })
            AchievementUnlocked?.Invoke(id);
    }
}
