using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Orvane;

/// <summary>The outside service that delivers push messages. None of its calls waits.</summary>
public interface IPushService
{
    event Action<string>? TokenReceived;

    /// <summary>A message has come, with its sender and its id.</summary>
    event Action<string, string>? MessageReceived;

    void Subscribe(string topic);
    void Unsubscribe(string topic);
}

/// <summary>Whether the player receives push messages. They are turned on once; from then on only the player's switch counts.</summary>
public sealed class PushManager
{
    public const string DefaultTopic = "Default",
        EnabledKey = "PushesEnabled",
        AutoEnabledKey = "PushesAutoEnabled";

    static volatile string? token;
    bool subscribedToEvents;

    static PushManager() =>
        FreshStart.Add(static () =>
        {
            Instance = null;
            Service = null;
            token = null;
            FirebaseTokenChanged = null;
        });

    /// <summary>Called when the token has changed, on the thread that brought it.</summary>
    public static event Action? FirebaseTokenChanged;

    /// <summary>The push manager; null until the start has built it.</summary>
    public static PushManager? Instance { get; private set; }
    public static IPushService? Service { get; set; }

    /// <summary>The address of this device at the push service. It is a secret: never log it.</summary>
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

    /// <summary>Takes a new token. Any thread; one that comes before `Instance` exists is kept for it.</summary>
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
