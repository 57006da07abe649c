using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// The outside service that delivers push messages. None of its calls waits.
public interface IPushService
{
    event Action<string>? TokenReceived;

    /// The sender and the message's id.
    event Action<string, string>? MessageReceived;

    void Subscribe(string topic);
    void Unsubscribe(string topic);
}

/// Whether the player receives push messages. They are turned on once; from then on only the player's switch counts.
public sealed class PushManager
{
    public const string DefaultTopic = "Default",
        EnabledKey = "PushesEnabled",
        AutoEnabledKey = "PushesAutoEnabled";

    static volatile string? token;
    bool subscribedToEvents;

    static PushManager() => FreshStart.Add(static () => (Instance, Service, token, FirebaseTokenChanged) = (null, null, null, null));

    /// On the thread that brought the token.
    public static event Action? FirebaseTokenChanged;

    /// Null until the start has built it.
    public static PushManager? Instance { get; private set; }
    public static IPushService? Service { get; set; }

    /// A secret: never log it.
    public string? FirebaseMessagingToken => token;

    public bool PushesEnabled
    {
        get => bool.TryParse(Preferences.GetText(EnabledKey), out var enabled) && enabled;
        set
        {
            if (value)
                Subscribe();
            else
                Unsubscribe();
        }
    }

    public static void Initialize()
    {
        Instance ??= new();
        if (Instance.PushesEnabled)
            Instance.Subscribe();
    }

    /// Any thread. A token that comes before the instance is kept for it.
    public static void SetFirebaseMessagingToken(string newToken)
    {
        token = newToken;
        FirebaseTokenChanged?.Invoke();
    }

    public void AutoEnablePushes()
    {
        if (Preferences.Has(AutoEnabledKey))
            return;
        Preferences.SetInt(AutoEnabledKey, 1);
        Subscribe();
    }

    public void Subscribe()
    {
        if (!subscribedToEvents && Service is { } service)
        {
            subscribedToEvents = true;
            service.TokenReceived += TokenReceived;
            service.MessageReceived += static (sender, id) => Log.D($"Received a new message from: {sender}. Message ID: {id}");
        }
        Preferences.SetText(EnabledKey, bool.TrueString);
        Service?.Subscribe(DefaultTopic);
    }

    public void Unsubscribe()
    {
        Preferences.SetText(EnabledKey, bool.FalseString);
        Service?.Unsubscribe(DefaultTopic);
    }

    static void TokenReceived(string newToken)
    {
        Log.D("Received a registration token");
        SetFirebaseMessagingToken(newToken);
    }
}
