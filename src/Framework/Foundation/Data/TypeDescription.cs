using System.Collections.Concurrent;
using System.Reflection;
using System.Runtime.CompilerServices;

namespace Vantor.Util;

/// <summary>A field or property of a described type.</summary>
public sealed class MemberDescription
{
    readonly MemberInfo member;

    public string Name => member.Name;
    public Type Type { get; }
    public bool IsField => member is FieldInfo;
    public bool IsStatic { get; }
    public bool CanRead { get; }
    public bool CanWrite { get; }
    public bool HasPublicReader { get; }
    public bool HasPublicWriter { get; }

    internal MemberDescription(FieldInfo field)
    {
        (member, Type, IsStatic) = (field, field.FieldType, field.IsStatic);
        (CanRead, CanWrite) = (true, !field.IsInitOnly && !field.IsLiteral);
        (HasPublicReader, HasPublicWriter) = (field.IsPublic, field.IsPublic && CanWrite);
    }

    internal MemberDescription(PropertyInfo property)
    {
        (member, Type, IsStatic) = (property, property.PropertyType, (property.GetMethod ?? property.SetMethod)!.IsStatic);
        (CanRead, CanWrite) = (property.CanRead, property.CanWrite);
        (HasPublicReader, HasPublicWriter) = (property.GetMethod?.IsPublic == true, property.SetMethod?.IsPublic == true);
    }

    public object? Get(object? owner) => member is FieldInfo field ? field.GetValue(owner) : ((PropertyInfo)member).GetValue(owner);

    public void Set(object? owner, object? value)
    {
        if (member is FieldInfo field)
            field.SetValue(owner, value);
        else
            ((PropertyInfo)member).SetValue(owner, value);
    }

    public T? Mark<T>()
        where T : Attribute => member.GetCustomAttribute<T>();
}

/// <summary>
/// The members of a type in the order of their declaration, those of base classes first. Indexers and the hidden fields of
/// automatic properties are left out. Any thread.
/// </summary>
public sealed class TypeDescription
{
    const BindingFlags Declared =
        BindingFlags.DeclaredOnly | BindingFlags.Instance | BindingFlags.Static | BindingFlags.Public | BindingFlags.NonPublic;

    static readonly ConcurrentDictionary<Type, TypeDescription> Known = new();

    public Type Type { get; }
    public IReadOnlyList<MemberDescription> Fields { get; }
    public IReadOnlyList<MemberDescription> Properties { get; }

    /// <summary>The type of the elements, for an array or another sequence of one kind; else null.</summary>
    public Type? ElementType { get; }

    /// <summary>The types of keys and values, for a dictionary with type arguments; else null.</summary>
    public (Type Key, Type Value)? EntryTypes { get; }

    TypeDescription(Type type)
    {
        Type = type;
        var inherited = type.BaseType == null ? null : Of(type.BaseType);
        Fields =
        [
            .. inherited?.Fields ?? [],
            .. type.GetFields(Declared)
                .Where(static field => !field.IsDefined(typeof(CompilerGeneratedAttribute)))
                .OrderBy(static field => field.MetadataToken)
                .Select(static field => new MemberDescription(field)),
        ];
        var own = type.GetProperties(Declared)
            .Where(static property => property.GetIndexParameters().Length == 0)
            .OrderBy(static property => property.MetadataToken)
            .Select(static property => new MemberDescription(property))
            .ToList();
        Properties = [.. inherited?.Properties.Where(property => !own.Exists(other => other.Name == property.Name)) ?? [], .. own];
        ElementType = ArgumentsOf(Type, typeof(IEnumerable<>))?[0];
        EntryTypes = ArgumentsOf(Type, typeof(IDictionary<,>)) is [var key, var value] ? (key, value) : null;
    }

    public static TypeDescription Of(Type type) => Known.GetOrAdd(type, static type => new(type));

    /// <summary>The fields of an instance that anyone may set.</summary>
    public IEnumerable<MemberDescription> PublicFields => Fields.Where(static member => member.HasPublicWriter && !member.IsStatic);

    public MemberDescription? PublicField(string name) => PublicFields.FirstOrDefault(field => field.Name == name);

    /// <summary>
    /// Makes an instance by the constructor without parameters, public or not. Throws a `MissingMethodException` when there is
    /// none.
    /// </summary>
    public object Create() => Activator.CreateInstance(Type, nonPublic: true)!;

    /// <summary>The type arguments with which a type is or implements a generic interface; null when it does not.</summary>
    internal static Type[]? ArgumentsOf(Type type, Type genericInterface) =>
        type.GetInterfaces()
            .Prepend(type)
            .FirstOrDefault(known => known.IsGenericType && known.GetGenericTypeDefinition() == genericInterface)
            ?.GetGenericArguments();
}
