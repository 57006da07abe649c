using System.Collections;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>
/// Keeps the notifications, also while the game is closed. Those that fall due while it is closed or minimised wait for the
/// player, who is shown what matters most of them.
/// </summary>
public sealed class NotificationTray
{
    static readonly Wait BetweenLooks = Wait.RealSeconds(1);

    List<ObjectDictionary>? pending;

    /// <summary>The time before which no notification falls due; null when it must be worked out anew.</summary>
    DateTime? quietUntil;

    static string FilePath => DataFolder.File("notifications.json");

    List<ObjectDictionary> All
    {
        get
        {
            if (pending != null)
                return pending;
            App.Quitting += Save;
            ThreadingUtil.Instance.RunLater(Watch());
            return pending = Read();
        }
    }

    /// <summary>The notifications that the data folder holds, for commands that run without the game.</summary>
    public static IEnumerable<LocalNotification> ReadStored() => Read().Select(static json => new LocalNotification(json, readOnly: true));

    public string Pending => All.ToJson();

    public void Schedule(string notification)
    {
        if (Json.ParseObject(notification) is { } parsed)
            All.Add(parsed);
        quietUntil = null;
    }

    public void Cancel(string notification)
    {
        var cancelled = Json.ParseObject(notification);
        All.RemoveAll(other => KeyOf(other) == KeyOf(cancelled));
    }

    /// <summary>Cancels what is still to come.</summary>
    public void Clear() => All.RemoveAll(static notification => !IsDue(notification));

    /// <summary>
    /// Takes the notification with an id, or null. Whoever answers one has seen all that wait, so none of them is pending any
    /// more.
    /// </summary>
    public string? Take(string id)
    {
        var found = All.Find(notification => Json.ParseObject(notification.Get("extras", "{}")).GetStringValue("ID", "") == id);
        if (found != null)
            All.Remove(found);
        All.RemoveAll(IsDue);
        return found?.ToJson();
    }

    public void Save()
    {
        try
        {
            SafeFile.Write(FilePath, All.ToJson(prettyPrint: true));
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"Notifications cannot be kept: {e.Message}");
        }
    }

    public static void Present(string notification)
    {
        var json = Json.ParseObject(notification);
        Present(json.GetStringValue("title", ""), json.GetStringValue("body", ""));
    }

    static void Present(string? title, string? body)
    {
        EngineLog.Write(LogLevel.Info, $"Notification: {title}: {body}");
        NotificationToast.Show(title ?? "", body ?? "");
    }

    IEnumerator Watch()
    {
        while (true)
        {
            yield return BetweenLooks;
            quietUntil ??= All.Select(FireDate).DefaultIfEmpty(DateTime.MaxValue).Min();
            if (App.IsPaused || Clock.DeviceNow < quietUntil)
                continue;
            quietUntil = null;
            var due = All.FindAll(IsDue);
            if (due.Count == 0)
                continue;
            All.RemoveAll(IsDue);
            Save();
            if (
                Reminders.MostImportant(due.Select(static json => new LocalNotification(json, readOnly: true)), Clock.DeviceNow) is { } news
            )
                Present(news.Title, news.Body);
        }
    }

    static bool IsDue(ObjectDictionary notification) => FireDate(notification) <= Clock.DeviceNow;

    static DateTime FireDate(ObjectDictionary notification) =>
        TimeUtil.ConvertMillisecondsSince1970ToDateTime(notification.Get("fireDate", 0L));

    static (long FireDate, string? Extras) KeyOf(ObjectDictionary? notification) =>
        (notification.Get("fireDate", 0L), notification.Get("extras", ""));

    static List<ObjectDictionary> Read()
    {
        try
        {
            return File.Exists(FilePath) ? [.. (Json.ParseArray(File.ReadAllText(FilePath)) ?? []).OfType<ObjectDictionary>()] : [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"Notifications cannot be read: {e.Message}");
            return [];
        }
    }
}
