using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>The backend client: reports to the server now and then, and holds the app configuration that it answers with.</summary>
public sealed partial class Orvane
{
    public enum LogLevel
    {
        Verbose = 0,
        Warning = 1,
        Error = 2,
        Silent = 3,
    }

    public const byte DataVersion = 5,
        MinorVersion = 0;
    public const string TestHostKey = "UseOrvaneTestHost";

    /// <summary>
    /// Sent after every exchange with the server, also after a failed one. Its user info has the keys below, as far as they
    /// arrived.
    /// </summary>
    public const string SessionControlResponseNotification = "SessionControlResponseNotification";
    public const string ErrorKey = "ErrorKey",
        UserIDKey = "UserIDKey",
        AppInstanceIDKey = "AppInstanceIDKey";
    public const string AppConfigKey = "AppConfigKey",
        SNSResultKey = "SNSResultKey",
        RewardsKey = "RewardsKey";

    const string TestPeriodKey = "testingSetTimerSeconds";
    const short UnitTestVariationID = 124;

    readonly AppInstanceManager appInstanceManager;
    readonly OrvaneTimer timer;

    static Orvane() => FreshStart.Add(static () => (Instance, DebugMessageLevel) = (null, LogLevel.Verbose));

    Orvane(string appID, string buildType, AppStore store, short appVariationID, LifecycleHandler lifecycleHandler)
    {
        Instance = this;
        appInstanceManager = new(appID, buildType, store, appVariationID, lifecycleHandler);
        // Creating the instance makes it listen to the replies.
        _ = RequestParameters.Instance;
        timer = new(new());
    }

    /// <summary>The backend client; null until the start has built it.</summary>
    public static Orvane? Instance { get; private set; }
    public static LogLevel DebugMessageLevel { get; set; }

    /// <summary>The address that stands before a path of the backend.</summary>
    public static string BaseAddress => Preferences.GetInt(TestHostKey) >= 1 ? ServerSettings.TestAddress : ServerSettings.Address;
    public static string HostName => new Uri(BaseAddress).Host;

    public string? AppleID { get; private init; }

    public AppInstanceManager GetAppInstanceManager() => appInstanceManager;

    /// <summary>Builds the client, once, and begins the first exchange. The services that need the client start before it.</summary>
    public static void Initialize(
        string encryptionKey,
        byte[]? defaultAppConfigFile,
        string? appleID,
        string appID,
        string buildType,
        AppStore store,
        short appVariationID,
        Action? startServices = null
    )
    {
        if (Instance != null)
            return;
        var lifecycleHandler = new ClientLifecycleHandler();
        var orvane = new Orvane(appID, buildType, store, appVariationID, lifecycleHandler)
        {
            AppleID = appleID,
            EncryptionKey = encryptionKey,
        };
        if (defaultAppConfigFile != null)
            orvane.ApplyDefaultConfig(defaultAppConfigFile);
        NotificationCenter.DefaultCenter.AddObserver(orvane.AppConfigRefreshed, SessionControlResponseNotification);

        PushManager.Initialize();
        Currency.LevelChanged += ReportLevel;
        SocialManager.Initialize();

        startServices?.Invoke();

        lifecycleHandler.Init();
        orvane.timer.Start();
        if (Preferences.GetInt(TestPeriodKey) is > 0 and var seconds)
            orvane.TestingSetTimerSeconds(seconds);
    }

    /// <summary>The four bytes that every binary request begins with, never compressed.</summary>
    public static void WriteOrvaneHeader(Stream stream)
    {
        var variation = Instance?.appInstanceManager.AppVariation.AppVariationID ?? 0;
        stream.Write([DataVersion, MinorVersion, (byte)(variation >> 8), (byte)variation]);
    }

    public void Pause() => timer.Stop();

    public void Resume() => timer.Start();

    /// <summary>Sends the last report. The program ends only when that is through.</summary>
    public void Shutdown()
    {
        timer.Stop();
        App.FinishBeforeQuit.Add(Wait.Until(() => !timer.IsSending));
    }

    /// <summary>Brings the next exchange forward.</summary>
    public void Send() => timer.Trigger();

    public void SendSessionRequestNow()
    {
        if (timer.IsRunning())
            timer.Start();
    }

    public static void LogVerbose(string text) => Write(LogLevel.Verbose, Engine.LogLevel.Info, text);

    public static void LogWarning(string text) => Write(LogLevel.Warning, Engine.LogLevel.Warning, text);

    public static void LogError(string text) => Write(LogLevel.Error, Engine.LogLevel.Error, text);

    public void TestingSetTimerSeconds(float seconds) => timer.TestingSetNormalDelayAsSeconds(seconds);

    public void TestingPauseTimer() => timer.PauseForTesting();

    public void TestingResumeTimer() => timer.ResumeForTesting();

    /// <summary>Sets up a client for tests, which sends nothing. Its configuration file is a plain property list.</summary>
    public static void SetupUnitTestingOrvane(
        string appID,
        string buildType,
        LifecycleHandler lifecycleHandler,
        byte[]? appConfigFile = null
    )
    {
        var orvane = new Orvane(appID, buildType, AppStore.Generic, UnitTestVariationID, lifecycleHandler);
        if (appConfigFile == null)
            return;
        Preferences.SetInt(CachedConfigVersionKey, -1);
        orvane.ApplyDefaultConfig(appConfigFile);
    }

    public static void TearDownUnitTestingOrvane() => Instance = null;

    public static void UnitTestFakeServerSendWithTimestamp(Stream stream, long responseTime, int length) =>
        OrvaneClient.ParseResponse(new(new ExtendedDataInputStream(stream).ReadBytes(length)), [], responseTime, timestampReliable: true);

    /// <summary>The ids in a notification about an exchange; each is 0 when the reply did not bring it.</summary>
    internal static (ulong UserID, ulong AppInstanceID, long AppConfigID) IDsOf(Notification response) =>
        (
            response.UserInfo.Get(UserIDKey, 0ul),
            response.UserInfo.Get(AppInstanceIDKey, 0ul),
            response.UserInfo.Get<AppConfig>(AppConfigKey)?.AppConfigID ?? 0
        );

    static void ReportLevel(Currency currency, int delta)
    {
        if (currency.Configuration.IsPrimaryOrvaneCurrency)
            RequestParameters.Instance.UpdatePrimaryValue(delta, currency.Balance);
        else
            RequestParameters.Instance.UpdateSecondaryValue(delta, currency.Balance);
    }

    static void Write(LogLevel level, Engine.LogLevel engineLevel, string text)
    {
        if (DebugMessageLevel <= level)
            EngineLog.Write(engineLevel, text);
    }
}
