using System.Collections;
using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;
using System.Runtime.Serialization;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>How values of a type are made when a record is read.</summary>
sealed class ReadingShape
{
    static readonly ConcurrentDictionary<Type, ReadingShape> Known = new();

    readonly ConstructorInfo? constructor;

    /// <summary>The type itself, or what is inside a nullable one.</summary>
    public Type Target { get; }

    /// <summary>The type of the keys, of dictionaries only; `ElementType` is then that of the values.</summary>
    public Type? KeyType { get; }
    public Type? ElementType { get; }
    public bool IsCollection => ElementType != null;

    /// <summary>The method that adds an element to a collection that is no list.</summary>
    public MethodInfo? Add { get; }

    public static ReadingShape Of(Type type) => Known.GetOrAdd(type, static type => new ReadingShape(type));

    ReadingShape(Type type)
    {
        // The static constructor registers the converters of a family of records.
        RuntimeHelpers.RunClassConstructor(type.TypeHandle);

        Target = Nullable.GetUnderlyingType(type) ?? type;
        if (type.IsArray)
            ElementType = type.GetElementType();
        else if (type != typeof(string) && TypeDescription.ArgumentsOf(type, typeof(IDictionary<,>)) is [var key, var value])
            (KeyType, ElementType) = (key, value);
        else if (type != typeof(string) && TypeDescription.ArgumentsOf(type, typeof(IEnumerable<>)) is [var element])
            ElementType = element;

        var created =
            !type.IsInterface ? Target
            : KeyType != null ? typeof(Dictionary<,>).MakeGenericType(KeyType, ElementType!)
            : ElementType != null ? typeof(List<>).MakeGenericType(ElementType)
            : type;
        constructor = created.GetConstructor(BindingFlags.Instance | BindingFlags.Public | BindingFlags.NonPublic, []);
        if (ElementType != null && KeyType == null && !typeof(IList).IsAssignableFrom(created))
            Add = type.GetMethod(nameof(IList.Add), [ElementType]);
    }

    public object Create() =>
        constructor?.Invoke(BindingFlags.DoNotWrapExceptions, null, [], null)
        ?? (
            Target.IsValueType
                ? RuntimeHelpers.GetUninitializedObject(Target)
                : throw new SerializationException($"{Target} has no constructor without parameters.")
        );
}
