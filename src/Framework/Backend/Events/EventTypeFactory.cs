/*
 * Reads parts of events whose class is named inside their own JSON. Each base class has one
 * `Factory`, and constructing it hooks `CreateFromDictionary` into the deserializer for that base
 * through `EventReading.Chain`. A value then passes from the hook to the constructor registered
 * for its kind, and `Chain` fills the new object from the same JSON. Kinds must be registered
 * before a value that names them is read.
 */
using System.Runtime.Serialization;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Events;

/// <summary>
/// A part of an event that comes in kinds. Its JSON names the kind, which must be registered with the `Factory` to be read.
/// </summary>
public abstract class EventPart<TBase>(string identifier) : ReflectionSerializable
    where TBase : EventPart<TBase>
{
    public static EventTypeFactory<TBase> Factory { get; } = new();

    public override void Serialize(ISerializer serializer)
    {
        // Written under the same key that the factory looks up, so the identifier must equal the
        // name given to `RegisterType`.
        serializer.AddObject(EventTypeFactory<TBase>.KindKey, Identifier);
        base.Serialize(serializer);
    }

    string Identifier { get; } = identifier;
}

public abstract class EventChallengeCondition(string identifier) : EventPart<EventChallengeCondition>(identifier);

public abstract class EventDisplayInfo(string identifier) : EventPart<EventDisplayInfo>(identifier);

public abstract class EventReward(string identifier) : EventPart<EventReward>(identifier);

public sealed class EventTypeFactory<TBase>
    where TBase : ReflectionSerializable
{
    public const string KindKey = "_identifier";

    public EventTypeFactory() => EventReading.Chain(json => CreateFromDictionary(json.GetValueOrDefault(KindKey) as string, json));

    public Dictionary<string, Func<ObjectDictionary, TBase?>> AvailableConstructors { get; } = [];

    /// <summary>
    /// Registering a name again replaces its earlier constructor.
    /// </summary>
    public void RegisterType(string type, Func<ObjectDictionary, TBase?> constructor) => AvailableConstructors[type] = constructor;

    public TBase? CreateFromDictionary(string? type, ObjectDictionary dict)
    {
        // A kind that is missing or no string gives null without a log line; only an unknown name
        // is logged.
        if (type == null)
            return null;
        if (AvailableConstructors.TryGetValue(type, out var construct))
            return construct(dict);
        EngineLog.Write(LogLevel.Info, $"No constructor found for type '{type}'");
        return null;
    }
}

static class EventReading
{
    /// <summary>Lets `construct` choose the class of a saved value, unless the converter that was there before has one.</summary>
    public static void Chain<T>(Func<ObjectDictionary, T?> construct, bool mustBeObject = false)
        where T : ReflectionSerializable
    {
        // Fetched before the new converter takes its place; looked up inside the lambda, it would
        // find itself and recurse.
        var previous = ReflectionSerialization.GetDeserializer(typeof(T));
        ReflectionSerialization.SetDeserializer(value => previous?.Invoke(value) as T ?? Read(value), includeSubclasses: false);

        T? Read(object? value)
        {
            if (value is not ObjectDictionary json)
                return mustBeObject ? throw new SerializationException($"{value} is no {typeof(T).Name}.") : null;
            var made = construct(json);
            // `construct` only has to choose and create the object; its fields are read here.
            made?.Deserialize(new ReflectionDeserializer(json));
            return made;
        }
    }
}
