using Vantor.Engine;

namespace Vantor.Util;

/// <summary>
/// The life of the application as events, in an order that subsystems choose, and the way in for calls of the native side.
/// A handler that fails is logged and the others still run: the save comes late in a pause and must not be lost.
/// </summary>
public sealed class Zereze
{
    static Zereze? instance;
    readonly SortedList<int, Action?> onPauseActions = [],
        onShutdownActions = [];
    readonly CallbackTable callbacks = new(),
        oneShotCallbacks = new();

    static Zereze() => FreshStart.Add(() => instance = null);

    Zereze()
    {
        Scenes.Persistent.Add(new SceneObject("Zereze", new ZerezeBehaviour(this)));
        LastHandledURL = GetLastHandledURL();
        App.Paused += () => Raise(OnPause, onPauseActions);
        App.Resumed += () => Raise(OnResume);
        // The runtime keeps the time zone of the start. A player who has travelled comes back to a window that was left alone.
        App.FocusChanged += static _ => TimeZoneInfo.ClearCachedData();
        App.FocusChanged += focus => Raise(focus ? OnFocus : OnUnfocus);
        App.Quitting += () => Raise(OnShutdown, onShutdownActions);
    }

    public static Zereze Instance => instance ??= new();

    public event Action? OnPause;
    public event Action? OnResume;
    public event Action? OnFocus;
    public event Action? OnUnfocus;
    public event Action? OnShutdown;
    public event Action<string>? OnHandleURL;

    /// <summary>The link that opened the game, until somebody handles it and sets null.</summary>
    public string? LastHandledURL { get; set; }

    /// <summary>
    /// Registers an action for the pause. Priorities below 0 run before the plain handlers of the event, those above 0 after
    /// them, smallest first.
    /// </summary>
    public void RunOnPause(Action action, int priority)
    {
        if (priority == 0)
            OnPause += action;
        else
            onPauseActions[priority] = onPauseActions.GetValueOrDefault(priority) + action;
    }

    public void RunOnShutdown(Action action, int priority)
    {
        if (priority == 0)
            OnShutdown += action;
        else
            onShutdownActions[priority] = onShutdownActions.GetValueOrDefault(priority) + action;
    }

    public void RemoveRunOnPause(Action action, int priority)
    {
        if (priority == 0)
            OnPause -= action;
        else if (onPauseActions.TryGetValue(priority, out var actions))
            onPauseActions[priority] = actions - action;
    }

    public void RemoveRunOnShutdown(Action action, int priority)
    {
        if (priority == 0)
            OnShutdown -= action;
        else if (onShutdownActions.TryGetValue(priority, out var actions))
            onShutdownActions[priority] = actions - action;
    }

    public void RegisterCallback(string methodName, Action<ObjectDictionary?> callback, bool oneShot = false) =>
        (oneShot ? oneShotCallbacks : callbacks).Add(methodName, callback);

    /// <summary>Registers a callback and returns the name with which the native side calls it.</summary>
    public string RegisterUniqueCallback(Action<ObjectDictionary?> callback, bool oneShot)
    {
        var name = Guid.NewGuid().ToString();
        RegisterCallback(name, callback, oneShot);
        return name;
    }

    public string RegisterOneShotCallback(Action<ObjectDictionary?> callback) => RegisterUniqueCallback(callback, oneShot: true);

    public void UnregisterCallback(string methodName, Action<ObjectDictionary?> callback)
    {
        callbacks.Remove(methodName, callback);
        oneShotCallbacks.Remove(methodName, callback);
    }

    public static string? GetLastHandledURL() => NativeBridge.Instance?.LaunchURL;

    /// <summary>Makes it look as if a link had opened the game.</summary>
    public void SimulateHandleURL(string url) => HandleURL(url);

    static void Raise(Action? handlers, SortedList<int, Action?>? prioritized = null)
    {
        Action?[] inOrder = [.. Where(priority => priority < 0), handlers, .. Where(priority => priority > 0)];
        foreach (var action in inOrder)
            Each(action, static handler => handler());

        IEnumerable<Action?> Where(Func<int, bool> wanted) =>
            prioritized?.Where(entry => wanted(entry.Key)).Select(entry => entry.Value) ?? [];
    }

    /// <summary>Calls every handler that a combined one consists of, whatever the others do.</summary>
    static void Each<T>(T? combined, Action<T> call)
        where T : Delegate
    {
        foreach (var handler in Delegate.EnumerateInvocationList(combined))
            try
            {
                call(handler);
            }
            catch (Exception e)
            {
                World.Report(e, $"{handler.Method.DeclaringType?.Name}.{handler.Method.Name}");
            }
    }

    void HandleURL(string? url)
    {
        if (url == null)
            return;
        // The rest of the link may hold the key of a save or a present, and must not be logged, since logs go to the support.
        Log.D("HandleURL(" + url.Split('?')[0] + ")");
        LastHandledURL = url;
        Each(OnHandleURL, handler => handler(url));
    }

    void NativeCallback(string jsonStr)
    {
        if (callbacks.IsEmpty && oneShotCallbacks.IsEmpty)
            return;
        if (Json.ParseObject(jsonStr) is not { } call || call.GetStringValue("message", "") is not { } name)
            return;
        var userData = call.Get<ObjectDictionary>("userData");
        Each(callbacks.Find(name), callback => callback(userData));
        Each(oneShotCallbacks.Take(name), callback => callback(userData));
    }

    sealed class CallbackTable
    {
        readonly Dictionary<string, Action<ObjectDictionary?>> byName = [];

        public bool IsEmpty => byName.Count == 0;

        public void Add(string name, Action<ObjectDictionary?> callback) => byName[name] = callback + byName.GetValueOrDefault(name);

        public Action<ObjectDictionary?>? Find(string name) => byName.GetValueOrDefault(name);

        public Action<ObjectDictionary?>? Take(string name)
        {
            byName.Remove(name, out var found);
            return found;
        }

        public void Remove(string name, Action<ObjectDictionary?> callback)
        {
            if (Take(name) - callback is { } rest)
                byName[name] = rest;
        }
    }

    /// <summary>The native side sends its messages to this component of the object "Zereze".</summary>
    sealed class ZerezeBehaviour(Zereze owner) : Component
    {
        public void NativeCallback(string jsonStr) => owner.NativeCallback(jsonStr);

        public void HandleURL() => owner.HandleURL(GetLastHandledURL());
    }
}
