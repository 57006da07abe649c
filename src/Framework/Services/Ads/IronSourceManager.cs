using Vantor.Engine;
using Vantor.Engine.Audio;
using Vantor.Orvane;

namespace Vantor.Util;

/// <summary>A full-screen list of offers that pay in premium currency. Events may come on any thread.</summary>
public interface IOfferWall
{
    event Action<bool>? AvailabilityChanged;
    event Action? Opened;
    event Action<string>? ShowFailed;

    /// <summary>The answer to `RequestCredits`, with the keys of `IronSourceManager`.</summary>
    event Action<ObjectDictionary>? Credited;
    event Action<string>? CreditsFailed;
    event Action? Closed;

    /// <summary>Starts the offerwall. The user id is null without the player's consent.</summary>
    void Start(string appKey, string? userID);
    void Show();
    void RequestCredits();
    void SetApplicationPaused(bool paused);
}

/// <summary>
/// Starts the offerwall, shows it, and turns what it reports into notifications on the main thread. The save books the credits.
/// </summary>
public sealed class IronSourceManager
{
    public const string OfferWallPointsUpdatedNotification = "OfferWallAdCredited";
    public const string OfferWallClosedNotification = "OfferWallContentDismissed";
    public const string OfferWallFailedNotification = "OfferWallShowFailed";

    /// <summary>Keys of a report: its credits, all credits so far, and whether only the total is meaningful.</summary>
    public const string CreditsKey = "credits",
        TotalCreditsKey = "totalCredits",
        TotalCreditsFlag = "totalCreditsFlag";

    static IronSourceManager? instance;
    static string? appKey;

    readonly IOfferWall wall;

    static IronSourceManager() => FreshStart.Add(static () => (instance, appKey) = (null, null));

    IronSourceManager(IOfferWall wall)
    {
        this.wall = wall;
        Zereze.Instance.OnPause += () => wall.SetApplicationPaused(true);
        Zereze.Instance.OnResume += () => wall.SetApplicationPaused(false);
        wall.AvailabilityChanged += available => OnMainThread(() => AvailabilityChanged(available));
        wall.Opened += () => OnMainThread(Opened);
        wall.ShowFailed += error => OnMainThread(() => ShowFailed(error));
        wall.Credited += report => OnMainThread(() => Credited(report));
        wall.CreditsFailed += static error => EngineLog.Assert(false, $"Offer wall ad credit failed: {error}");
        wall.Closed += () => OnMainThread(Closed);
    }

    static bool HasConsent => !ConsentManager.Instance.HasNotExplicitlyConsented();
    static ulong UserID => RequestParameters.Instance.UserID;

    /// <summary>
    /// Starts the offerwall; with the player's consent this waits for the backend's user id. A desktop uses the first key.
    /// </summary>
    public static void InitializeIronSource(string androidKey, string iOSKey)
    {
        if (appKey != null)
            throw new InvalidOperationException("IronSource is already initialized.  It cannot be reinitialized.");
        appKey = androidKey;
        if (UserID != 0 || !HasConsent)
            InitializeNow(null);
        else
            NotificationCenter.DefaultCenter.AddObserver(InitializeNow, RequestParameters.OrvaneIDChangedNotification);
    }

    public static void InitializeNow(Notification? note) =>
        OnMainThread(static () =>
        {
            NotificationCenter.DefaultCenter.RemoveObserver(typeof(IronSourceManager), RequestParameters.OrvaneIDChangedNotification);
            if (instance != null || appKey == null || AdDoors.OfferWall is not { } wall)
                return;
            instance = new(wall);
            wall.Start(appKey, HasConsent ? $"{UserID}" : null);
        });

    /// <summary>Shows the offerwall. The notification "OfferWallContentDismissed" or "OfferWallShowFailed" tells of its end.</summary>
    public static void ShowOfferWall()
    {
        if (instance != null)
            instance.wall.Show();
        else
            ThreadingUtil.Instance.RunLater(static () => ShowFailed("it has not been started"));
    }

    /// <summary>Asks for new credits. The notification "OfferWallAdCredited" tells them.</summary>
    public static void UpdateCredits() => instance?.wall.RequestCredits();

    static void AvailabilityChanged(bool available)
    {
        Log.D($"Offer wall availability updated. New availability: {available}");
        if (available)
            UpdateCredits();
    }

    static void Opened()
    {
        Log.D("Offer wall successfully shown");
        AudioOutput.IsPaused = true;
    }

    static void ShowFailed(string error)
    {
        Log.D($"Offer wall failed to retrieve offers: {error}");
        Post(OfferWallFailedNotification);
    }

    static void Credited(ObjectDictionary report)
    {
        Log.D($"Offer wall ad credited: {Json.Write(report)}");
        Post(OfferWallPointsUpdatedNotification, report);
    }

    static void Closed()
    {
        Log.D("Offer wall closed");
        AudioOutput.IsPaused = false;
        Post(OfferWallClosedNotification);
        UpdateCredits();
    }

    static void Post(string name, ObjectDictionary? info = null) => NotificationCenter.DefaultCenter.PostNotification(name, instance, info);

    static void OnMainThread(Action action) => ThreadingUtil.Instance.RunOnEngineMainThread(action, waitForCompletion: false);
}
