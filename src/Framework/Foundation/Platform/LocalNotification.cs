using System.Globalization;

namespace Vantor.Util;

/// <summary>How often a notification comes again; 0 is never.</summary>
public enum CalendarUnit
{
    Era = 2,
    Year = 4,
    Month = 8,
    Day = 16,
    Hour = 32,
    Minute = 64,
    Second = 128,
    Week = 256,
    Weekday = 512,
    WeekdayOrdinal = 1028,
    Quarter = 2048,
}

/// <summary>
/// A reminder that the device shows at its time, also when the game is closed. It cannot be changed once it was given to the device.
/// </summary>
public sealed class LocalNotification
{
    const string IDKey = "ID";

    public LocalNotification() { }

    /// <summary>Reads a notification as the device gives it back.</summary>
    public LocalNotification(ObjectDictionary json, bool readOnly)
    {
        FireDate = TimeUtil.ConvertMillisecondsSince1970ToDateTime(json.Get("fireDate", 0L));
        RepeatInterval = (CalendarUnit)json.Get("repeatInterval", 0);
        Title = json.Get("title", "");
        Body = json.Get("body", "");
        UserInfo = Json.ParseObject(json.Get("extras", "{}"));
        Channel = json.Get("channel", "");
        ReadOnly = readOnly;
    }

    public bool ReadOnly { get; private set; }

    /// <summary>When the notification comes, in local time unless it is marked as UTC.</summary>
    public DateTime FireDate
    {
        get;
        set => field = Changed(value);
    }
    public CalendarUnit RepeatInterval
    {
        get;
        set => field = Changed(value);
    }
    public string? Title
    {
        get;
        set => field = Changed(value);
    }
    public string? Body
    {
        get;
        set => field = Changed(value);
    }

    /// <summary>The caption of the notification's button, which the device is not told.</summary>
    public string? Action
    {
        get;
        set => field = Changed(value);
    }
    public int BadgeNumber
    {
        get;
        set => field = Changed(value);
    }

    /// <summary>Data that come back with the notification when the player answers it.</summary>
    public ObjectDictionary? UserInfo
    {
        get;
        set => field = Changed(value);
    }
    public string? Channel
    {
        get;
        set => field = Changed(value);
    }

    /// <summary>What the notification is about. It is part of `UserInfo`.</summary>
    public string ID
    {
        get => UserInfo.GetStringValue(IDKey, "") ?? "";
        set
        {
            RequireChangeable();
            (UserInfo ??= [])[IDKey] = value;
        }
    }

    public void MakeReadOnly() => ReadOnly = true;

    T Changed<T>(T value)
    {
        RequireChangeable();
        return value;
    }

    internal void RequireChangeable()
    {
        if (ReadOnly)
            throw new InvalidOperationException("Notification is read-only");
    }

    /// <summary>The notification as JSON for the device, with whole seconds, and `UserInfo` as a text.</summary>
    public string ToJson()
    {
        var json = new ObjectDictionary
        {
            ["fireDate"] = (long)TimeUtil.ToSecondsSince1970(FireDate) * 1000,
            ["repeatInterval"] = RepeatInterval.ToString(),
            ["title"] = Title,
            ["body"] = Body,
        };
        if (UserInfo != null)
            json["extras"] = UserInfo.ToJson();
        json["channel"] = Channel;
        return json.ToJson();
    }

    public override string ToString() =>
        string.Create(
            CultureInfo.CurrentCulture,
            $"[LocalNotification: FireDate={FireDate}, RepeatInterval={RepeatInterval}, Title={Title}, Body={Body}, Action={Action}, UserInfo={UserInfo?.ToJson()}, BadgeNumber={BadgeNumber}, ReadOnly={ReadOnly}]"
        );
}
