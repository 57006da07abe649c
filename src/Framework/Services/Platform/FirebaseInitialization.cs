using System.Globalization;
using Vantor.Analytics;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Startup;

/// Brings up the platform of analytics, crash reports and pushes while the game goes on.
public static class FirebaseInitialization
{
    static bool crashlyticsInitialized;

    static FirebaseInitialization() => FreshStart.Add(Reset);

    public static IMobilePlatform? Platform { get; set; }

    /// The backend's number for the player; 0 while there is none.
    public static Func<ulong> BackendUserID { get; set; } = static () => 0;

    /// Until then nothing may be asked of the platform.
    public static bool FirebaseInitialized { get; private set; }

    /// The part of the messaging token that may be shown.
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

    /// Crash reports name the player as the backend does.
    public static void InitializeCrashlytics()
    {
        UpdateCrashlyticsUserID(null);
        if (crashlyticsInitialized)
            return;
        crashlyticsInitialized = true;
        NotificationCenter.DefaultCenter.AddObserver(UpdateCrashlyticsUserID, "OrvaneIDChanged");
    }

    static void UpdateCrashlyticsUserID(Notification? note)
    {
        if (BackendUserID() is not 0 and var id)
            Log.CrashlyticsSetUserId(id.ToString(CultureInfo.InvariantCulture));
    }

    static void OnFirebaseInitialization()
    {
        Log.CrashlyticsLog("On Firebase Initialization");
        FirebaseInitialized = true;

        ConsentManager.Instance.SetFirebaseConsent();
        VantorAnalyticsEvents.SetAppVersion(App.Version);

        Unbuilt.Call("RemoteConfigFetcher.OnFirebaseInitialized");

        Unbuilt.Call("PushManager.OnFirebaseInitialized");

        Platform!.RequestMessagingToken(static token =>
        {
            // The whole of it is a secret.
            if (token == null)
                Log.E("Failed to retrieve Firebase token");
            else
                FirebaseInstanceID = token.Split(':')[0];
        });
    }

    static void Reset() =>
        (Platform, BackendUserID, FirebaseInitialized, FirebaseInstanceID, crashlyticsInitialized) = (
            null,
            static () => 0,
            false,
            "Not initialized",
            false
        );
}
