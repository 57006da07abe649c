using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Desktop;

/// Keeps the notifications that are to come, also while the game is closed, and shows those whose time comes while it runs.
sealed class NotificationTray
{
    const float LookEverySeconds = 1;

    List<ObjectDictionary>? pending;
    object? watching;

    static string FilePath => DataFolder.File("notifications.json");

    List<ObjectDictionary> All => pending ??= Read();

    public string Pending => All.ToJson();

    public void Schedule(string notification)
    {
        if (Json.ParseObject(notification) is not { } parsed)
            return;
        All.Add(parsed);
        watching ??= ThreadingUtil.Instance.RunLaterRepeating(ShowDue, LookEverySeconds, LookEverySeconds);
    }

    public void Cancel(string notification)
    {
        var cancelled = Json.ParseObject(notification);
        All.RemoveAll(other => KeyOf(other) == KeyOf(cancelled));
    }

    public void Clear() => All.Clear();

    /// The one about this, which is pending no more; null when there is none.
    public string? Take(string id)
    {
        var found = All.Find(notification => Json.ParseObject(notification.Get("extras", "{}")).GetStringValue("ID", "") == id);
        if (found != null)
            All.Remove(found);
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
        var (title, body) = (json.GetStringValue("title", "") ?? "", json.GetStringValue("body", "") ?? "");
        EngineLog.Write(LogLevel.Info, $"Notification: {title}: {body}");
        NotificationToast.Show(title, body);
    }

    void ShowDue()
    {
        foreach (var notification in All.FindAll(IsDue))
        {
            All.Remove(notification);
            Present(notification.ToJson());
        }
    }

    static bool IsDue(ObjectDictionary notification) =>
        TimeUtil.ConvertMillisecondsSince1970ToDateTime(notification.Get("fireDate", 0L)) <= Clock.DeviceNow;

    static (long, string?) KeyOf(ObjectDictionary? notification) => (notification.Get("fireDate", 0L), notification.Get("extras", ""));

    static List<ObjectDictionary> Read()
    {
        try
        {
            // What came while the game was closed is history.
            return File.Exists(FilePath)
                ?
                [
                    .. (Json.ParseArray(File.ReadAllText(FilePath)) ?? [])
                        .OfType<ObjectDictionary>()
                        .Where(static notification => !IsDue(notification)),
                ]
                : [];
        }
        catch (Exception e) when (e is IOException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Warning, $"Notifications cannot be read: {e.Message}");
            return [];
        }
    }
}
