/*
 * Sends a new player's first steps and remembers the sent names in a text file. AppLaunch and
 * ActivateFunnelEvent check that memory, send through SendEvent and then save; SetUserFunnelOrder
 * installs the order and replays steps that came before it. UserFunnelOrder pairs a queue with a
 * map, so that steps leave in order while a name can be looked up. After the last step or
 * ExitFunnel, the file is saved with only the complete token, and no more steps are sent until
 * ResetUserFunnel.
 */
using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Analytics;

/// <summary>The steps that a new player takes, in order. A step without a record of its own is sent as a plain event of its name.</summary>
public sealed class UserFunnelOrder : IEnumerable<string>
{
    readonly Queue<string> order = [];
    readonly Dictionary<string, EventParameters?> map = [];

    public int Count => order.Count;

    public EventParameters? this[string name] => map[name];

    public bool ContainsKey(string name) => map.ContainsKey(name);

    public void Add(string name, EventParameters? parameters = null)
    {
        order.Enqueue(name);
        map[name] = parameters;
    }

    /// <summary>
    /// Takes the name out of both collections, so ContainsKey turns false, which ends the loop in
    /// ActivateFunnelEvent. An empty queue throws.
    /// </summary>
    public (string Name, EventParameters? Parameters) Dequeue()
    {
        var name = order.Dequeue();
        map.Remove(name, out var parameters);
        return (name, parameters);
    }

    public IEnumerator<string> GetEnumerator() => order.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();
}

/// <summary>Sends each event of the first run once in the life of an installation. Main thread only.</summary>
public static class UserFunnelLogger
{
    public const string AppLaunchedEvent = "App Launched";
    public const string FunnelFile = "sentFunnel.txt";
    public const string CompleteToken = "--complete";
    const string ExitEvent = "New User Flow Exited";

    /// <summary>Steps reached before a funnel was installed.</summary>
    static readonly List<string> unknownEvents = [];
    static UserFunnelOrder? eventOrder;
    static List<string>? sentEvents;
    static bool complete;

    static UserFunnelLogger() =>
        FreshStart.Add(static () =>
        {
            (eventOrder, sentEvents, complete) = (null, null, false);
            unknownEvents.Clear();
        });

    public static string FunnelPath => Path.Combine(ApplicationUtils.PersistentDataPath, FunnelFile);

    static List<string> SentEvents => sentEvents ??= LoadSentEvents();

    /// <summary>
    /// True once set in memory, or when the loaded file holds the token as its only line.
    /// </summary>
    static bool Complete => complete || SentEvents is [CompleteToken];

    /// <summary>
    /// Needs no installed order. If the order has this step too, ActivateFunnelEvent passes over it
    /// as already sent.
    /// </summary>
    public static void AppLaunch()
    {
        if (Complete || SentEvents.Contains(AppLaunchedEvent))
            return;
        SendEvent(DefaultParameters(AppLaunchedEvent), AppLaunchedEvent);
        SaveSentEvents();
    }

    public static void SetUserFunnelOrder(UserFunnelOrder order)
    {
        // The order must be set before the replay; otherwise ActivateFunnelEvent would add to
        // unknownEvents while ForEach walks it.
        eventOrder = order;
        if (!Complete && unknownEvents.Count > 0)
        {
            EngineLog.Write(LogLevel.Info, "Sending previously queued funnel events");
            unknownEvents.ForEach(ActivateFunnelEvent);
        }
        unknownEvents.Clear();
    }

    /// <summary>Reports a step. Earlier ones that were never reported are sent first, marked as "automatic".</summary>
    public static void ActivateFunnelEvent(string name)
    {
        if (Complete || SentEvents.Contains(name))
            return;
        if (eventOrder == null)
        {
            unknownEvents.Add(name);
            return;
        }
        if (!eventOrder.ContainsKey(name))
        {
            EngineLog.Write(LogLevel.Warning, $"Tried to log invalid event {name} during funnel");
            return;
        }
        // Takes steps off the queue up to and including this one. With A, B, C and A already sent,
        // reporting C drops A, sends B with "automatic" 1, sends C without the mark and leaves the
        // queue empty.
        for (var skipped = 0; eventOrder.ContainsKey(name); )
        {
            var (step, parameters) = eventOrder.Dequeue();
            if (SentEvents.Contains(step))
                continue;
            parameters ??= DefaultParameters(step);
            if (step != name)
                parameters["automatic"] = ++skipped;
            SendEvent(parameters, step);
        }
        complete = eventOrder.Count == 0;
        SaveSentEvents();
    }

    public static void ExitFunnel()
    {
        if (Complete)
            return;
        // Set before saving, so that the token is written instead of the names.
        complete = true;
        SendEvent(DefaultParameters(ExitEvent), ExitEvent);
        SaveSentEvents();
    }

    public static void ResetUserFunnel()
    {
        (complete, sentEvents) = (false, []);
        // An absent file stays absent; an existing one is emptied, since complete is already false
        // and no names are left.
        if (File.Exists(FunnelPath))
            SaveSentEvents();
    }

    static EventParameters DefaultParameters(string name) => new(AnalyticsTarget.EngineFacebook, name);

    static void SendEvent(EventParameters parameters, string name)
    {
        SentEvents.Add(name);
        AnalyticsManager.LogEvent(parameters);
    }

    static List<string> LoadSentEvents()
    {
        try
        {
            var lines = File.Exists(FunnelPath) ? File.ReadAllLines(FunnelPath) : [];
            // A control character, or the replacement character that decoding puts for invalid
            // bytes, marks the file as damaged. It is then set aside and the list starts empty, so
            // steps can be sent again.
            if (!lines.Any(static line => line.Any(static letter => char.IsControl(letter) || letter == '\uFFFD')))
                return [.. lines];
            SafeFile.SetAside(FunnelPath);
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"{FunnelFile} cannot be read: {e.Message}");
        }
        return [];
    }

    static void SaveSentEvents()
    {
        try
        {
            SafeFile.Write(FunnelPath, Complete ? CompleteToken : string.Concat(SentEvents.Select(static name => name + "\n")));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"{FunnelFile} cannot be written: {e.Message}");
        }
    }
}
