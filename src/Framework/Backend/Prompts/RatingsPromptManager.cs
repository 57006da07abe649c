/*
 * Checks the rules for a ratings prompt, shows it through the native bridge and stores the outcome
 * in the preferences. A request passes `ShouldShowRatingsPrompt` unless it is forced, moves to the
 * main thread, is recorded as a showing and then waits for `NativeCodeComplete`. That callback
 * turns the device's reply into "no", "ok" or "later", which `WhyTheLastAnswerHolds` weighs at the
 * next request. Times are compared in milliseconds, while the configuration's values are
 * multiplied by 1000 first.
 */
using Vantor.Analytics;
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>Decides when the player is asked for a rating, has the device ask, and remembers the answers.</summary>
public sealed class RatingsPromptManager
{
    /// <summary>Lets the game decide too whether the prompt may come now.</summary>
    public interface IRatingsPromptDelegate
    {
        string MessagePrompt { get; }
        bool ShouldShowPrompt(out string? whyNot);
    }

    public const string LastPromptedTimeKey = "RatingsPromptManager:lastPromptedTime",
        LastShownTimesKey = "RatingsPromptManager:lastShownTimes",
        LastRatedVersionKey = "RatingsPromptManager:lastRatedVersion",
        ShowingsThisVersionKey = "RatingsPromptManager:showingsThisVersion",
        LastResponseKey = "RatingsPromptManager:lastResponse",
        DontShowAgainKey = "RatingsPromptManager:dontShowAgain",
        RandomSeedKey = "RatingsPromptManager:randomSeed";

    readonly IRatingsPromptDelegate game;
    readonly RatingsPromptConfiguration config;
    readonly ITimeSource timer;
    readonly List<DateTime> shownTimes = ReadShownTimes();

    /// <summary>The time played until the last prompt, in milliseconds.</summary>
    long lastPromptedTime = (uint)Preferences.GetInt(LastPromptedTimeKey);

    /// <summary>Whether the prompt may still come by itself, which it does once in a run.</summary>
    bool popupCanBeShown;
    /// <summary>
    /// Created at the first draw from the seed that the device keeps. A draw is `Next() % 101 /
    /// 100f`, from 0 to 1, so a percentage of 0.25 is met by the remainders 0 to 25.
    /// </summary>
    Random? random;
    Action? pendingCompletion;

    static RatingsPromptManager() => FreshStart.Add(static () => Instance = null);

    public RatingsPromptManager(IRatingsPromptDelegate ratingsPromptDelegate, RatingsPromptConfiguration config, ITimeSource timer)
    {
        (game, this.config, this.timer) = (ratingsPromptDelegate, config, timer);
        // Read once here, so a version stopped by an answer stays closed at the next start; within
        // this run the flag is already cleared by the showing.
        popupCanBeShown = CanShowPopupForThisVersion(out _);
    }

    /// <summary>The ratings prompt; null until the start has built it.</summary>
    public static RatingsPromptManager? Instance { get; private set; }

    public static void Initialize(IRatingsPromptDelegate ratingsPromptDelegate, ITimeSource timer)
    {
        // A second call keeps the first instance, with its delegate and configuration.
        if (Instance != null)
            Orvane.LogError("RatingsPromptManager initialized more than once");
        else
            Instance = new(ratingsPromptDelegate, PromptSettings.RatingsPrompt, timer);
    }

    public static void Show(bool force) => Instance?.ShowRatingsPromptMessage(force, null);

    /// <summary>`onComplete` runs after the answer, or at once when nothing is asked.</summary>
    public void ShowRatingsPromptMessage(bool force, Action? onComplete)
    {
        // `force` skips every rule, even `Enabled`.
        if (!force && !ShouldShowRatingsPrompt())
        {
            onComplete?.Invoke();
            return;
        }
        // Callbacks add up: two forced requests before an answer both complete with the first one.
        pendingCompletion += onComplete;
        // Cleared before the switch to the main thread, so an unforced request arriving in between
        // is refused.
        popupCanBeShown = false;
        ThreadingUtil.Instance.RunOnEngineMainThread(ShowPrompt);
    }

    public bool ShouldShowRatingsPrompt() =>
        config.Enabled && popupCanBeShown && CanShowThisYear(out _) && SufficientSessionTimeElapsed(out _) && game.ShouldShowPrompt(out _);

    public bool CanShowPopupForThisVersion(out string? whyNot)
    {
        var stopped = Preferences.GetText(LastRatedVersionKey);
        // "Don't show again" outweighs the version. Otherwise the version in which the prompt was
        // stopped is compared for equality: stopped in 1.4, it may come again in 1.5.
        whyNot =
            Preferences.GetText(DontShowAgainKey) == "true" ? "Chose don't show again"
            : stopped == App.Version ? $"Versions are the same: {stopped} == {App.Version}"
            : null;
        return whyNot == null;
    }

    public bool CanShowThisYear(out string? whyNot)
    {
        whyNot = null;
        // 0 means no yearly limit, and the list is then not pruned.
        if (config.MaxPromptsPerYear == 0)
            return true;
        var now = timer.BestGuessCurrentDateTime;
        // Drops showings a year old or older, in memory; the stored list follows at the next
        // `StoreShownTimes`. The year test protects `AddYears(-1)`, which throws for a date in
        // year 1. With a limit of 3, a fourth prompt waits until the oldest of three leaves.
        shownTimes.RemoveAll(time => now.Year > 1 && time <= now.AddYears(-1));
        if (shownTimes.Count >= config.MaxPromptsPerYear)
            whyNot = $"Shown too many times: {config.MaxPromptsPerYear} <= {shownTimes.Count}";
        return whyNot == null;
    }

    public bool SufficientSessionTimeElapsed(out string? whyNot)
    {
        var (sinceStart, total) = ((long)(Clock.UnscaledTimePrecise * 1000), timer.AppTotalSessionTime);
        var (leastSinceStart, leastTotal) = (config.MinCurrentSessionTime * 1000L, config.MinTotalSessionTime * 1000L);
        // The first rule that fails gives the reason: time since start, then total time played,
        // then the last answer.
        whyNot =
            sinceStart < leastSinceStart ? $"session too short: {sinceStart} < {leastSinceStart}"
            : total < leastTotal ? $"total time too short: {total} < {leastTotal}"
            : WhyTheLastAnswerHolds(total);
        return whyNot == null;
    }

    /// <summary>Why an earlier answer forbids the prompt, or null. After a "no" the calendar counts, otherwise the time played.</summary>
    string? WhyTheLastAnswerHolds(long total)
    {
        var answer = Preferences.GetText(LastResponseKey);
        if (string.IsNullOrWhiteSpace(answer))
            return null;
        // With `DelayAfterNo` at 86400, a "no" holds for 86,400,000 ms after the latest showing,
        // so after 20 hours (72,000,000 ms) it still does. Without a listed showing there is no
        // date to count from, and the time played decides as for "ok" and "later".
        if (answer == "no" && shownTimes.Count > 0)
        {
            var (wait, elapsed) = (
                config.DelayAfterNo * 1000L,
                (long)(timer.BestGuessCurrentDateTime - shownTimes.Max()).TotalMilliseconds
            );
            return elapsed >= wait ? null : $"insufficient time since last \"No\" response: {wait} <= {elapsed}";
        }
        var (delay, played) = (config.DelayAfterLater * 1000L, total - lastPromptedTime);
        return played >= delay ? null : $"insufficient time since last response: {played} <= {delay}";
    }

    public IReadOnlyList<DateTime> GetLastShownTimes() => shownTimes;

    public void ResetLastShownTimes()
    {
        // The last answer is kept, so a "no" is then measured by time played.
        shownTimes.Clear();
        StoreShownTimes();
    }

    /// <summary>Whether the platform's own review prompt would be used. Only the analytics report tells it.</summary>
    public bool ShouldUseStoreKitPrompt() =>
        config.IosStoreKitPromptPercentage >= (random ??= PromptSettings.GeneratorOf(RandomSeedKey)).Next() % 101 / 100f;

    /// <summary>Plays a prompt and its answer without asking the device, for the design console.</summary>
    public void TestFakeResponse(string rate)
    {
        RecordShowing();
        NativeCodeComplete(new() { ["rate"] = rate });
    }

    /// <summary>Makes it look as if the prompt had been stopped in an earlier version.</summary>
    public void TestVersionReset() => Preferences.SetText(LastRatedVersionKey, "0.0");

    void RecordShowing()
    {
        lastPromptedTime = timer.AppTotalSessionTime;
        // The cast keeps the low 32 bits and the field's initializer reads them as unsigned:
        // 3,000,000,000 is stored as -1,294,967,296 and comes back whole. This holds up to
        // 4,294,967,295 ms, about 49 days of play.
        Preferences.SetInt(LastPromptedTimeKey, (int)lastPromptedTime);
        // A forced prompt beyond the yearly limit is not listed, though its played time is
        // recorded above.
        if (CanShowThisYear(out _))
        {
            // `SpecifyKind` changes the label and not the clock value; as UTC, the time survives
            // `ToBinary` and `FromBinary` without a time zone shift.
            shownTimes.Add(DateTime.SpecifyKind(timer.BestGuessCurrentDateTime, DateTimeKind.Utc));
            StoreShownTimes();
        }
    }

    void ShowPrompt()
    {
        // Recorded before the device is asked, so a showing counts even if no answer follows.
        RecordShowing();
        VantorAnalyticsEvents.RatingsPromptShown(ShouldUseStoreKitPrompt());
        NativeBridge.Instance?.ShowRatingsPrompt(Zereze.Instance.RegisterOneShotCallback(NativeCodeComplete), game.MessagePrompt);
    }

    void NativeCodeComplete(ObjectDictionary? message)
    {
        var rate = message.GetStringValue("rate", "") ?? "";
        VantorAnalyticsEvents.RatingsPromptResponse(rate);
        // Anything else, an empty reply included, becomes "later", which is stored but not counted
        // below.
        var answer = rate switch
        {
            "No" => "no",
            "OK" or "StoreKit" => "ok",
            _ => "later",
        };
        Preferences.SetText(LastResponseKey, answer);
        if (rate == "OK")
            ApplicationUtils.OpenStorePage();
        // A "no" stops the prompt for good when `DelayAfterNo` is 0; with a delay it counts like
        // an "ok".
        if (answer != "later")
            CountAnswer(forEver: answer == "no" && config.DelayAfterNo == 0);
        (var completion, pendingCompletion) = (pendingCompletion, null);
        // The field was emptied first, so a callback that requests another prompt registers anew
        // and is not run twice.
        completion?.Invoke();
    }

    /// <summary>Counts an answer. The count is never reset, so in a later version the first answer stops the prompt again.</summary>
    void CountAnswer(bool forEver)
    {
        var count = Preferences.GetInt(ShowingsThisVersionKey) + 1;
        Preferences.SetInt(ShowingsThisVersionKey, count);
        // With `SameVersionPromptCount` at 2, the first answer leaves the version open and the
        // second closes it.
        if (forEver || count >= config.SameVersionPromptCount)
            Preferences.SetText(LastRatedVersionKey, App.Version);
        if (forEver)
            Preferences.SetText(DontShowAgainKey, "true");
    }

    void StoreShownTimes() =>
        Preferences.SetText(LastShownTimesKey, $"[{string.Join(',', shownTimes.Select(static time => time.ToBinary()))}]");

    static List<DateTime> ReadShownTimes()
    {
        try
        {
            // The spread runs the conversion inside the `try`, so malformed JSON and numbers that
            // `FromBinary` rejects both end in an empty list.
            return
            [
                .. (System.Text.Json.JsonSerializer.Deserialize<long[]>(Preferences.GetText(LastShownTimesKey, "[]")) ?? []).Select(
                    DateTime.FromBinary
                ),
            ];
        }
        catch (Exception e) when (e is System.Text.Json.JsonException or ArgumentException)
        {
            return [];
        }
    }

    public bool AppAllowsPrompt(out string? whyNot) => game.ShouldShowPrompt(out whyNot);
}
