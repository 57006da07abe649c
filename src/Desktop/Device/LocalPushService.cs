/*
 * Takes the place of the push service by logging each change of subscription. Both events discard
 * their handlers, since nothing here raises them, so a subscriber is not kept alive by this
 * object.
 */
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>Stands in for the push service: a log line. No message ever comes.</summary>
sealed class LocalPushService : IPushService
{
    const string Tag = "Push";

    public static readonly StandIn StandIn = new(static _ => PushManager.Service = new LocalPushService());

    public event Action<string>? TokenReceived
    {
        add { }
        remove { }
    }
    public event Action<string, string>? MessageReceived
    {
        add { }
        remove { }
    }

    public void Subscribe(string topic) => Log.TagD(Tag, $"Subscribed to \"{topic}\"");

    public void Unsubscribe(string topic) => Log.TagD(Tag, $"Unsubscribed from \"{topic}\"");
}
