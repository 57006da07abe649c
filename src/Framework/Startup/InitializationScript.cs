using Vantor.DesignConsole;
using Vantor.Engine;
using Vantor.Saving;

namespace Vantor.Util;

/// <summary>
/// Sits on the start-up object. Once in the life of the program it sets the framework up, and then asks the other components
/// of the object, in their order, to do the same with "DoInitialization". After an update "DoUpdateInitialization" comes before.
/// </summary>
public sealed class InitializationScript : Component
{
    const string LastInitializedVersionKey = "LastInitializedVersion",
        NoVersion = "0.0.0";

    /// <summary>The seconds after which an unused bundle is deleted from the cache: thirty days.</summary>
    const int CacheExpirationTime = 2_592_000;

    static bool initialized;

    static InitializationScript() => FreshStart.Add(static () => initialized = false);

    /// <summary>Whether the start begins by itself. It is off where a scene has something to show first.</summary>
    public bool InitializeOnAwake { get; set; } = true;

    /// <summary>Teaches the expression language what rules can ask about a save game.</summary>
    public required Action RegisterSaveGameRules { get; init; }

    protected override void OnCreate()
    {
        if (InitializeOnAwake)
            Initialize();
    }

    public void Initialize()
    {
        if (initialized)
            return;
        initialized = true;
        InitializeVantor();
        InitializeForUpdate();
        foreach (var component in Object.Components.ToArray())
            StartUpLog.Run(component.GetType().Name, () => component.SendMessage("DoInitialization"));
    }

    void InitializeVantor()
    {
        Run("IssueManager", IssueManager.Instance.Initialize);
        Run("CrashlyticsReporter", CrashlyticsReporter.Initialize, "Crashlytics Reporter initialized");

        DesignConsole.DesignConsoleLoggingScreen.InitializeReadingLogs();

        Run("Metadata", Metadata.SignSaves);
        Run("ThreadingUtil, Zereze", static () => _ = (ThreadingUtil.Instance, Zereze.Instance), "Framework classes initialized");

        Run("DesignConsoleToggler", DesignConsoleToggler.Initialize);

        Run("AudioUtil", AudioUtil.Initialize, "AudioUtil initialized");

        Run("WWWCache", WWWCache.ClearCache);

        Run("ReachabilityChecker", static () => ReachabilityChecker.Instance.CheckNow());

        Run("InventoryManager, CurrencyManager", RegisterSaveGameRules, "InventoryManager initialized");
        SlowStartupDetection.LogIssue("CurrencyManager initialized");

        Run("BundleCache", static () => BundleCache.ClearUnusedFor(TimeSpan.FromSeconds(CacheExpirationTime)));
    }

    static void Run(string step, Action run, string? issue = null)
    {
        StartUpLog.Run(step, run);
        if (issue != null)
            SlowStartupDetection.LogIssue(issue);
    }

    /// <summary>
    /// Runs the steps after an update of the game. The new version is noted first, so that a step that fails does not fail at
    /// every start from now on.
    /// </summary>
    void InitializeForUpdate()
    {
        if (Preferences.GetText(LastInitializedVersionKey, NoVersion) == App.Version)
            return;
        Preferences.SetText(LastInitializedVersionKey, App.Version);
        Preferences.Save();
        StartUpLog.Run("DoUpdateInitialization", () => Object.SendMessage("DoUpdateInitialization"));
    }
}
