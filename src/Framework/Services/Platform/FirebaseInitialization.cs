using System.Globalization;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.GameData;
using Vantor.Orvane;
using Vantor.Util;

namespace Vantor.Startup;

/// <summary>Brings up the platform of analytics, crash reports and pushes while the game goes on.</summary>
public static class FirebaseInitialization
{
    static bool crashlyticsInitialized;

    static FirebaseInitialization() => FreshStart.Add(Reset);

    public static IMobilePlatform? Platform { get; set; }

    /// <summary>Whether the platform is ready. Until then it must not be used.</summary>
    public static bool FirebaseInitialized { get; private set; }

    /// <summary>The part of the messaging token that may be shown.</summary>
    public static string FirebaseInstanceID { get; private set; } = "Not initialized";

    public static void InitializeFirebase()
    {
        InitializeCrashlytics();
        if (FirebaseInitialized)
        {
            Log.E("Attempted to initialize Firebase multiple times!");
            return;
        }
        Log.CrashlyticsLog("Start Firebase Initialization");
        Platform?.CheckDependencies(static status =>
        {
            if (status == IMobilePlatform.Available)
                ThreadingUtil.Instance.RunOnEngineMainThread(OnFirebaseInitialization);
            else
                Log.E("Could not resolve all Firebase dependencies: " + status);
        });
    }

    /// <summary>Starts the crash reports, which name the player as the backend does.</summary>
    public static void InitializeCrashlytics()
    {
        UpdateCrashlyticsUserID(null);
        if (crashlyticsInitialized)
            return;
        crashlyticsInitialized = true;
        NotificationCenter.DefaultCenter.AddObserver(UpdateCrashlyticsUserID, RequestParameters.OrvaneIDChangedNotification);
    }

    static void UpdateCrashlyticsUserID(Notification? note)
    {
        if (RequestParameters.Instance.UserID is not 0 and var id)
            Log.CrashlyticsSetUserId(id.ToString(CultureInfo.InvariantCulture));
    }

    static void OnFirebaseInitialization()
    {
        Log.CrashlyticsLog("On Firebase Initialization");
        FirebaseInitialized = true;

        ConsentManager.Instance.SetFirebaseConsent();
        VantorAnalyticsEvents.SetAppVersion(App.Version);

        RemoteConfigFetcher.Instance.Refresh();

        Platform!.RequestMessagingToken(TokenArrived);
    }

    /// <summary>Takes the messaging token, on a thread of the platform. The whole token is a secret.</summary>
    static void TokenArrived(string? token)
    {
        if (token == null)
        {
            Log.E("Failed to retrieve Firebase token");
            return;
        }
        FirebaseInstanceID = token.Split(':')[0];
        PushManager.SetFirebaseMessagingToken(token);
        ThreadingUtil.Instance.RunOnEngineMainThread(static () => PushManager.Instance?.AutoEnablePushes());
    }

    static void Reset()
    {
        Platform = null;
        FirebaseInitialized = false;
        FirebaseInstanceID = "Not initialized";
        crashlyticsInitialized = false;
    }
}
