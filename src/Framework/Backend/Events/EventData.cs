using System.Runtime.CompilerServices;
using Vantor.Events;

namespace Vantor.Saving;

/// <summary>The promotions that a player knows, by their ids.</summary>
public sealed class EventData : ReflectionSerializable
{
    /// <summary>The key under which older records kept the promotions.</summary>
    const string LegacyKey = "ChallengeEvents";

    public Dictionary<string, Event> Events = [];

    [Optional]
    public string? CurrentEventID;

    /// <summary>`Event` tells the serializer how to read its kinds, which must have happened before the first one is read.</summary>
    static EventData() => RuntimeHelpers.RunClassConstructor(typeof(Event).TypeHandle);

    public void AddEvent(Event evt)
    {
        if (Events.TryGetValue(evt.EventID, out var old))
            evt.CopyLocalData(old);
        Events[evt.EventID] = evt;
    }

    public void Complete(string eventID) => Events.GetValueOrDefault(eventID)?.CompletedCount += 1;

    public void DeleteEvent(string eventID)
    {
        if (Events.Remove(eventID, out var evt) && evt?.CachedImagePath is { } image && File.Exists(image))
            File.Delete(image);
        if (CurrentEventID == eventID)
            CurrentEventID = null;
    }

    public void ClearAllEvents() => Events.Clear();

    public void DeleteOldEvents()
    {
        foreach (var (id, _) in Events.Where(static entry => entry.Value?.DisplayConditions is not { CanDelete: false }).ToArray())
            DeleteEvent(id);
    }

    public override bool Validate()
    {
        Events ??= [];
        DeleteOldEvents();
        return base.Validate();
    }

    public override void Deserialize(IDeserializer deserializer)
    {
        base.Deserialize(deserializer);
        var legacy = deserializer.Deserialize(LegacyKey, typeof(Dictionary<string, ChallengeEvent>)) as Dictionary<string, ChallengeEvent>;
        foreach (var (id, evt) in legacy ?? [])
            Events[id] = evt;
    }
}
