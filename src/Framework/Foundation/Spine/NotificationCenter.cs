using System.Runtime;
using System.Runtime.CompilerServices;
using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// Tells observers what happened, by name, by sender, or both. Any thread; handlers run on the posting one.
/// Observers and senders are held weakly, and a destroyed scene object hears nothing more. Therefore register methods:
/// a lambda that captures locals lives only as long as somebody keeps what `AddObserver` returned.
/// </summary>
public sealed class NotificationCenter
{
    public delegate void NotificationHandler(Notification notification);

    readonly Lock gate = new();

    /// <summary>
    /// The registrations in the order of delivery. The array is replaced as a whole, so that a post can go through it without
    /// the lock.
    /// </summary>
    volatile Row[] rows = [];

    static NotificationCenter() => FreshStart.Add(() => DefaultCenter = new());

    public static NotificationCenter DefaultCenter { get; private set; } = new();

    /// <summary>
    /// Registers a handler. Without a name it gets all notifications, without a sender those of all senders. Returns the
    /// observer for `RemoveObserver`: the handler's object or, for a static method, its class.
    /// </summary>
    public object AddObserver(
        NotificationHandler handler,
        string? name = null,
        object? sender = null,
        bool rethrowInvocationExceptions = false
    )
    {
        ArgumentNullException.ThrowIfNull(handler);
        DropDead();
        var observer = handler.Target ?? handler.Method.DeclaringType!;
        var row = new Row(observer, handler, name, sender, rethrowInvocationExceptions);
        lock (gate)
        {
            var place = Array.FindLastIndex(rows, other => other.Turn <= row.Turn) + 1;
            rows = [.. rows[..place], row, .. rows[place..]];
        }
        return observer;
    }

    /// <summary>Removes the observer's registrations that were made for this name and this sender; null stands for any.</summary>
    public void RemoveObserver(object? observer, string? name = null, object? sender = null)
    {
        if (observer == null)
            return;
        lock (gate)
            if (Array.Exists(rows, Matches))
                rows = Array.FindAll(rows, row => !Matches(row));

        bool Matches(Row row) => row.Observer == observer && (name == null || row.Name == name) && (sender == null || row.Sender == sender);
    }

    public void PostNotification(string name, object? sender = null, ObjectDictionary? userInfo = null) =>
        PostNotification(new Notification(name, sender, userInfo));

    public void PostNotification(Notification notification)
    {
        var (name, sender) = (notification.Name, notification.Sender);
        Script.Current?.Hear(name);
        var metDead = false;
        foreach (var row in rows)
        {
            if (!row.Wants(name, sender))
                continue;
            if (row.Handler is not { } handler)
            {
                metDead = true;
                continue;
            }
            try
            {
                handler(notification);
            }
            catch (Exception e)
            {
                Log.E("Exception raised during posting of notification " + name);
                World.Report(e, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
                if (row.Rethrows)
                    throw;
            }
        }
        if (metDead)
            DropDead();
    }

    /// <summary>Posts a notification: now when called on the main thread, otherwise at its next frame.</summary>
    public void PostNotificationOnMainThread(Notification notification)
    {
        if (ThreadingUtil.Instance.IsMainThread)
            PostNotification(notification);
        else
            ThreadingUtil.Instance.RunOnEngineMainThread(() => PostNotification(notification));
    }

    public void PostNotificationOnMainThread(string name, object? sender = null, ObjectDictionary? userInfo = null) =>
        PostNotificationOnMainThread(new Notification(name, sender, userInfo));

    void DropDead()
    {
        Row[] dead;
        lock (gate)
        {
            dead = Array.FindAll(rows, static row => row.IsDead);
            if (dead.Length == 0)
                return;
            rows = Array.FindAll(rows, row => !dead.Contains(row));
        }
        foreach (var row in dead)
            EngineLog.Assert(
                !row.WasLambda,
                $"The observer of \"{row.Name}\" was a lambda that nothing kept: register a method, or keep what AddObserver returns."
            );
    }

    /// <summary>One registration. The handler lives exactly as long as its target, which this does not keep alive.</summary>
    sealed class Row(object observer, NotificationHandler handler, string? name, object? sender, bool rethrows)
    {
        DependentHandle observerAndHandler = new(observer, handler);
        readonly Type observerType = observer.GetType();
        readonly WeakReference? weakSender = sender == null ? null : new WeakReference(sender);

        ~Row() => observerAndHandler.Dispose();

        public string? Name => name;
        public bool Rethrows => rethrows;

        /// <summary>The order of delivery: first registrations for everything, then those by name, by sender, by both.</summary>
        public int Turn { get; } = (name != null ? 1 : 0) + (sender != null ? 2 : 0);

        public object? Observer => Living().Observer;
        public NotificationHandler? Handler => Living().Handler;
        public object? Sender => weakSender?.Target;
        public bool IsDead => Observer == null || weakSender is { IsAlive: false };
        public bool WasLambda => Observer == null && observerType.IsDefined(typeof(CompilerGeneratedAttribute), false);

        public bool Wants(string postedName, object? postedSender) =>
            (name == null || name == postedName) && (weakSender == null || (postedSender != null && weakSender.Target == postedSender));

        (object? Observer, NotificationHandler? Handler) Living()
        {
            var (target, dependent) = observerAndHandler.TargetAndDependent;
            GC.KeepAlive(this);
            return target is null or EngineObject { IsDestroyed: true } ? default : (target, (NotificationHandler?)dependent);
        }
    }
}
