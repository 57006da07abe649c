/*
 * Holds a promotion as its JSON describes it, and works out from its dates whether it can show, is
 * over or may be deleted. Initializing `Event` registers a reader that picks the class by the keys
 * present, so this must happen before the first event is read; `EventData` sees to that. The
 * display conditions write and read their type and duration by hand, the rest goes through the
 * serializable base.
 */
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Events;

/// <summary>A promotion that a server describes: when it shows, how, and what it pays. This game has none yet.</summary>
public class Event : ReflectionSerializable
{
    public EventDisplayConditions DisplayConditions = new();
    public EventDisplayInfo? DisplayInfo;
    public List<EventReward> Rewards = [];
    public string EventID = "";

    [Optional, TrivialValue(1)]
    public int MaxCompletions = 1;

    [Optional]
    public bool AllowMultipleCompletionsPerDay;

    [Optional, TrivialValue(true)]
    public bool ShowSubmitDialogAfterCompletion = true;

    [Optional]
    public int CompletedCount;

    /// <summary>
    /// The presence of the key decides, whatever its value. A value that is no JSON object throws
    /// instead of becoming null.
    /// </summary>
    static Event() =>
        EventReading.Chain<Event>(
            static json => json.ContainsKey(ChallengeEvent.ChallengeConditionsKey) ? new ChallengeEvent() : new Event(),
            mustBeObject: true
        );

    public bool IsCompleted => CompletedCount >= MaxCompletions;

    public static string CachedImageDirectory => DataFolder.File("PromoEventTileImages");

    /// <summary>The file of the event's picture; null for an id that is no plain name.</summary>
    public string? CachedImagePath =>
        EventID.Contains("..") || EventID.IndexOfAny(['/', '\\', ':', '\0']) >= 0
            ? null
            : Path.Combine(CachedImageDirectory, $"PromoEventTileImage_{EventID}.png");

    /// <summary>
    /// `EventData.AddEvent` calls this before it replaces an event of the same id, so a new
    /// description does not wipe the player's progress.
    /// </summary>
    public void CopyLocalData(Event oldEvent) => CompletedCount = oldEvent.CompletedCount;
}

public sealed class ChallengeEvent : Event
{
    /// <summary>
    /// The JSON key follows the field's name: renaming the field changes which saved events are
    /// recognized as challenges.
    /// </summary>
    public const string ChallengeConditionsKey = nameof(ChallengeConditions);

    public List<EventChallengeCondition> ChallengeConditions = [];

    public override bool Validate() => ChallengeConditions is { Count: > 0 } && base.Validate();
}

public enum EventDisplayType
{
    /// <summary>The event can show from its duration before the start until the end.</summary>
    Calendar,

    /// <summary>The event can show from its start until its duration after the end.</summary>
    Duration,
    None,
}

public sealed class EventDisplayConditions : ReflectionSerializable
{
    [DoNotSerialize]
    public EventDisplayType Type;
    public DateTime StartDate,
        EndDate;

    /// <summary>The duration in seconds.</summary>
    [DoNotSerialize]
    float duration;

    public TimeSpan Duration
    {
        get => TimeSpan.FromSeconds(duration);
        set => duration = (float)value.TotalSeconds;
    }

    /// <summary>
    /// With a duration of 3600, a `Calendar` event that starts in 1800 seconds can show already; a
    /// `Duration` event must have started.
    /// </summary>
    public bool CanShow => !IsOver && (StartDate - GameTime.Now).TotalSeconds < (Type == EventDisplayType.Calendar ? duration : 0);
    public bool IsOver => SecondsSinceEnd > 0;
    /// <summary>
    /// An event of type `None` is infinitely long over, so it can be deleted at once.
    /// </summary>
    public bool CanDelete => SecondsSinceEnd > TimeSpan.SecondsPerDay;

    /// <summary>
    /// Negative until the event is over. One hour after the end, a `Duration` event with 7200
    /// seconds gives 3600 - 7200 = -3600 and still runs.
    /// </summary>
    double SecondsSinceEnd =>
        Type switch
        {
            EventDisplayType.Calendar => (GameTime.Now - EndDate).TotalSeconds,
            EventDisplayType.Duration => (GameTime.Now - EndDate).TotalSeconds - duration,
            _ => double.PositiveInfinity,
        };

    public override void Serialize(ISerializer serializer)
    {
        base.Serialize(serializer);
        serializer.AddObject(nameof(Type), Type.ToString());
        serializer.AddObject(nameof(Duration), duration);
    }

    public override void Deserialize(IDeserializer deserializer)
    {
        base.Deserialize(deserializer);
        // A missing or unreadable duration keeps the value that the object had.
        duration = deserializer.Deserialize(nameof(Duration), typeof(float)) as float? ?? duration;
        var name = deserializer.Deserialize(nameof(Type), typeof(string)) as string;
        // Compares names without regard to case; a missing or unknown name becomes `None`, which
        // never shows.
        Type = Enum.GetValues<EventDisplayType>()
            .FirstOrDefault(type => $"{type}".Equals(name, StringComparison.OrdinalIgnoreCase), EventDisplayType.None);
    }
}
