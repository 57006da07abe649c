using System.Collections.Concurrent;
using System.Runtime.Serialization;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>Takes the members of a record.</summary>
public interface ISerializer
{
    void AddObject(string key, object? value);
}

/// <summary>Gives the members of a record, converted to their types.</summary>
public interface IDeserializer
{
    /// <summary>Whether required members may be missing.</summary>
    bool AllowsInconsistentData { get; }
    object? Deserialize(string key, Type type);
}

/// <summary>
/// Reads and writes records member by member, and keeps the converters of types that are saved in a form of their own.
/// A family of classes registers its converters in its static constructor, which runs before the first value is read.
/// </summary>
public static class ReflectionSerialization
{
    static readonly Converters Writers = new(),
        Readers = new();

    static ReflectionSerialization()
    {
        SetDeserializer(
            value => new SecureValue((int)(ReflectionDeserializer.ChangeType(value, typeof(int)) ?? 0)),
            includeSubclasses: false
        );
        SetSerializer<SecureValue>(value => (int)value, includeSubclasses: false);
    }

    /// <summary>Sets the converter that writes a type, in place of the one that it had.</summary>
    public static void SetSerializer<T>(Func<T, object?> serializer, bool includeSubclasses) =>
        Writers.Set(typeof(T), value => serializer((T)value!), includeSubclasses);

    /// <summary>Sets the converter that reads a type. It gets what the JSON holds, also when that is null.</summary>
    public static void SetDeserializer<T>(Func<object?, T?> deserializer, bool includeSubclasses) =>
        Readers.Set(typeof(T), value => deserializer(value), includeSubclasses);

    public static Func<object?, object?>? GetSerializer(Type type) => Writers.Find(type);

    public static Func<object?, object?>? GetDeserializer(Type type) => Readers.Find(type);

    public static void Serialize(object input, ISerializer serializer)
    {
        ArgumentNullException.ThrowIfNull(input);
        ArgumentNullException.ThrowIfNull(serializer);
        foreach (var member in ReflectionInclusionStrategy.MembersOf(input.GetType()))
        {
            if (member.Get(input) is { } value)
                serializer.AddObject(member.Name, value);
            else if (!member.Optional)
                throw new SerializationException($"Required member {member.Name} of type {input.GetType().FullName} has no value.");
        }
    }

    /// <summary>Reads the members of a record. Those without a saved value stay as the constructor set them.</summary>
    public static void Deserialize(object constructedInstance, IDeserializer deserializer)
    {
        foreach (var member in ReflectionInclusionStrategy.MembersOf(constructedInstance.GetType()))
        {
            if (deserializer.Deserialize(member.Name, member.Type) is { } value)
                member.Set(constructedInstance, value);
            else if (!member.Optional && !deserializer.AllowsInconsistentData)
                throw new SerializationException($"No serialized value for {member.Name} in {constructedInstance.GetType().Name}");
        }
    }

    sealed class Converters
    {
        readonly ConcurrentDictionary<Type, Func<object?, object?>> exact = new(),
            families = new();
        readonly ConcurrentDictionary<Type, Func<object?, object?>?> found = new();

        public void Set(Type type, Func<object?, object?> converter, bool includeSubclasses)
        {
            (includeSubclasses ? families : exact)[type] = converter;
            found.Clear();
        }

        public Func<object?, object?>? Find(Type type) =>
            found.GetOrAdd(
                type,
                static (type, converters) =>
                    converters.exact.GetValueOrDefault(type)
                    ?? converters.families.FirstOrDefault(family => family.Key.IsAssignableFrom(type)).Value,
                this
            );
    }
}
