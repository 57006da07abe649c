/*
 * Chooses between an update prompt, a feedback prompt and none, by comparing a configuration with
 * the running version and with what `Preferences` holds from earlier launches. The constructor
 * does the bookkeeping of a launch: it notes a change of version and the play time reached by
 * then. `GetPromptToShow` tries the update first and the feedback second, and gives the reasons
 * for what it passed over. Once a prompt has been on screen, `PromptShown` must be called, since
 * it stores the version that keeps feedback from being offered again.
 */
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane.Version;

/// <summary>
/// Decides whether the player is asked to install a newer version, or for a word on this one.
/// Wherever a configuration may be left out, `UpdateManagerConfig` is meant.
/// </summary>
public sealed class UpdateManager
{
    public enum UpdatePromptType
    {
        Update,
        Feedback,
        None,
    }

    /// <summary>
    /// `PromptShown` sends these to the analytics as numbers, `Update` as 0 up to `Dismiss` as 3,
    /// so a new order would change what is reported.
    /// </summary>
    public enum UpdatePromptResult
    {
        Update,
        Later,
        Support,
        Dismiss,
    }

    public const string NoConfigReason = "No config found";
    /// <summary>
    /// Stored values are found by these texts. With a changed `FirstLaunchVersionKey`, for example,
    /// a version already in use would count as newly launched and its play time would start again.
    /// </summary>
    public const string FirstLaunchVersionKey = "UpdateManager:firstLaunchVersion",
        FirstAppVersionKey = "UpdateManager:firstAppVersion",
        LastVersionTotalSessionTimeKey = "UpdateManager:lastVersionTotalSessionTime",
        LastFeedbackVersionShownKey = "UpdateManager:lastFeedbackVersionShown",
        RandomSeedKey = "UpdateManager:randomSeed";

    static UpdateManager? instance;

    Random? random;
    (TimeSpan Time, float Min, float Max)? delay;

    /// <summary>
    /// Dropping the instance makes the next read of `Instance` run the constructor again, which
    /// compares the stored versions anew and forgets the drawn delay.
    /// </summary>
    static UpdateManager() => FreshStart.Add(static () => instance = null);

    UpdateManager()
    {
        // The comparison has to come before the write below, which makes both versions equal. The
        // property keeps the answer for the life of this manager.
        IsFirstLaunchThisVersion = FirstLaunchVersion != App.Version;
        if (IsFirstLaunchThisVersion)
        {
            Preferences.SetText(FirstLaunchVersionKey, App.Version);
            // The total is in milliseconds and is stored in seconds: 7,200,000 becomes 7200.
            // `CanShowFeedbackPrompt` subtracts it, so only play since this version's first launch
            // counts towards the delay.
            Preferences.SetFloat(LastVersionTotalSessionTimeKey, TimeUtil.AppTotalSessionTime / 1000f);
        }
        IsFirstAppLaunch = FirstAppVersion == "";
        if (IsFirstAppLaunch)
            Preferences.SetText(FirstAppVersionKey, App.Version);
    }

    public static UpdateManager Instance => instance ??= new();
    public static UpdateManagerConfiguration? UpdateManagerConfig => PromptSettings.UpdateManager;

    public bool IsFirstLaunchThisVersion { get; }
    public bool IsFirstAppLaunch { get; }

    /// <summary>The version that was installed first.</summary>
    public string FirstAppVersion => Preferences.GetText(FirstAppVersionKey);

    /// <summary>The version that was launched last.</summary>
    public string FirstLaunchVersion => Preferences.GetText(FirstLaunchVersionKey);
    public string LastFeedbackVersionShown => Preferences.GetText(LastFeedbackVersionShownKey);

    /// <summary>
    /// The setters for tests change only what is stored. The prompt checks read it at each call,
    /// but the two launch flags keep what the constructor found.
    /// </summary>
    public void SetFirstAppVersionForTest(string version) => Preferences.SetText(FirstAppVersionKey, version);

    public void SetFirstLaunchVersionForTest(string version) => Preferences.SetText(FirstLaunchVersionKey, version);

    public void SetLastFeedbackVersionShownForTest(string version) => Preferences.SetText(LastFeedbackVersionShownKey, version);

    /// <summary>How long the game had been played before this version.</summary>
    public TimeSpan LastVersionTotalSessionTime => TimeSpan.FromSeconds(Preferences.GetFloat(LastVersionTotalSessionTimeKey));

    public void SetLastVersionTotalSessionTimeForTest(TimeSpan played) =>
        Preferences.SetFloat(LastVersionTotalSessionTimeKey, (float)played.TotalSeconds);

    /// <summary>A manager as it is at the first launch of this version, with all play counting for it, for tests.</summary>
    public static UpdateManager UpdateManagerForTest()
    {
        // The key must go before the constructor runs, so that it sees a first launch. The zero
        // must come after it, because at a first launch the constructor stores the current play
        // time.
        Preferences.Delete(FirstLaunchVersionKey);
        var manager = new UpdateManager();
        manager.SetLastVersionTotalSessionTimeForTest(TimeSpan.Zero);
        return manager;
    }

    public UpdatePromptType GetPromptToShow(UpdateManagerConfiguration? config = null) => GetPromptToShow(out _, config);

    public UpdatePromptType GetPromptToShow(out string? reason, UpdateManagerConfiguration? config = null)
    {
        // `reason` is null only when the answer is `Update`. With `Feedback` it still tells why
        // the update was passed over, and with `None` it holds both refusals or `NoConfigReason`.
        reason = (config ??= UpdateManagerConfig) == null ? NoConfigReason : null;
        if (config == null)
            return UpdatePromptType.None;
        if (CanShowUpdatePrompt(config, out var whyNot))
            return UpdatePromptType.Update;
        reason = "Not Update: " + whyNot;
        if (CanShowFeedbackPrompt(config, out whyNot))
            return UpdatePromptType.Feedback;
        reason += $"\nNot Feedback Prompt: {whyNot}\nNothing left";
        return UpdatePromptType.None;
    }

    public bool CanShowUpdatePrompt(UpdateManagerConfiguration? config, out string? whyNot)
    {
        // The first test that fails supplies the reason, and null means that the prompt may be
        // shown. A null `config` is refused here, not replaced by `UpdateManagerConfig`.
        whyNot =
            config == null ? NoConfigReason
            : GetUpdateVersionInfo(GetUpdateVersion(config), config) is not { } info ? "No update version info found"
            : !IsOlderVersionThanUpdate(info) ? "Not an older version than the update"
            : IsBelowMinimumOSVersion(info) ? "Below the minimum OS requirements"
            : null;
        return whyNot == null;
    }

    public bool CanShowFeedbackPrompt(UpdateManagerConfiguration? config, out string? whyNot)
    {
        var played = TimeSpan.FromMilliseconds(TimeUtil.AppTotalSessionTime) - LastVersionTotalSessionTime;
        // The order matters: the delay comes last, so it is drawn only when nothing else stands in
        // the way. A player whose first version is the running one is not asked, and play exactly
        // as long as the delay is not yet enough.
        whyNot =
            config?.Feedback == null ? NoConfigReason
            : LastFeedbackVersionShown == App.Version
                ? $"Last shown feedback version {LastFeedbackVersionShown} == app version {App.Version}"
            : config.ShowFeedbackPrompt is not { } prompt ? "No feedback prompt found"
            : prompt.ForAppVersion != App.Version ? $"Feedback prompt version {prompt.ForAppVersion} != app version {App.Version}"
            : FirstAppVersion == App.Version ? $"First app version {FirstAppVersion} == app version {App.Version}"
            : DelayFor(config.Feedback) is var wait && played <= wait ? $"Feedback delay not reached ({played} < {wait})"
            : null;
        return whyNot == null;
    }

    /// <summary>A random delay within the bounds; short ones are likelier.</summary>
    TimeSpan DelayFor(FeedbackPromptConfiguration bounds)
    {
        var (min, max) = ((float)bounds.MinDelay, (float)bounds.MaxDelay);
        // The draw is kept while both bounds stay within a second of those it was made for.
        // Without this, each check would draw again, and the prompt could be due at one call and
        // not at the next.
        if (delay is { } drawn && MathF.Abs(drawn.Min - min) <= 1 && MathF.Abs(drawn.Max - max) <= 1)
            return drawn.Time;
        random ??= PromptSettings.GeneratorOf(RandomSeedKey);
        // The distance between two even draws leans towards 0 and averages a third. With bounds of
        // 60 and 119 seconds, a share of 0.25 gives 60 + 60 * 0.25 = 75 seconds; the added 1 lets
        // the upper bound itself come up after rounding down.
        var share = (float)Math.Abs(random.NextDouble() - random.NextDouble());
        delay = (TimeSpan.FromSeconds(MathF.Floor(min + (max + 1 - min) * share)), min, max);
        return delay.Value.Time;
    }

    public bool IsForcedUpdate(UpdateManagerConfiguration? config = null) =>
        (config ?? UpdateManagerConfig)?.ForceUpdate?.ToAppVersion is { Length: > 0 } version && IsNewer(version);

    /// <summary>
    /// A forced version that is not empty wins over a requested one. The result may be null or
    /// empty, which `GetUpdateVersionInfo` turns into null without an assertion.
    /// </summary>
    public string? GetUpdateVersion(UpdateManagerConfiguration? config = null) =>
        (config ??= UpdateManagerConfig)?.ForceUpdate?.ToAppVersion is { Length: > 0 } forced
            ? forced
            : config?.RequestUpdate?.ToAppVersion;

    public UpdateManagerVersionInfo? GetUpdateVersionInfo(string? version, UpdateManagerConfiguration? config = null)
    {
        if (string.IsNullOrEmpty(version))
            return null;
        var info = (config ?? UpdateManagerConfig)?.Versions.GetValueOrDefault(version);
        EngineLog.Assert(info != null, $"Version '{version}' not found in Versions array");
        return info;
    }

    public List<string>? GetChanges(string version) => GetUpdateVersionInfo(version)?.Changes;

    public bool IsOlderVersionThanUpdate(UpdateManagerVersionInfo info) => IsNewer(info.Version);

    static bool IsNewer(string version) => AppInstance.EncodeVersion(version) > AppInstance.EncodeVersion(App.Version);

    public bool IsBelowMinimumOSVersion(UpdateManagerVersionInfo info)
    {
        var level = GetAndroidAPI();
        Log.TagD(nameof(UpdateManager), $"minimum OS version: {info.MinAndroidAPI}, currentVersion: {level}");
        // A level of 0 means that there is none to compare, so it never counts as below the
        // minimum.
        return level > 0 && level < info.MinAndroidAPI;
    }

    /// <summary>The version of the phone's system; 0, since a desktop has none.</summary>
    public int GetAndroidAPI() => 0;

    public void PromptShown(UpdatePromptType type, UpdatePromptResult result, bool isForced)
    {
        if (type == UpdatePromptType.Feedback)
        {
            // `CanShowFeedbackPrompt` compares this with the running version, so whatever the
            // player answered, feedback rests until the version changes. An update prompt stores
            // nothing and can come again.
            Preferences.SetText(LastFeedbackVersionShownKey, App.Version);
            VantorAnalyticsEvents.UpdateFeedbackPromptShown(App.Version);
            VantorAnalyticsEvents.UpdateFeedbackPromptResponse((int)result);
        }
        else if (type == UpdatePromptType.Update)
        {
            VantorAnalyticsEvents.NewUpdatePromptShown(isForced, GetUpdateVersionInfo(GetUpdateVersion())?.Version ?? "null");
            VantorAnalyticsEvents.NewUpdatePromptResponse((int)result);
        }
    }
}
