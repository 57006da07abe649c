/*
 * Maps objects to property-list dictionaries and back by reflection. Writing handles one level at
 * a time: the strategy returns raw member values, and PlistObjectSerialization.ConvertObject
 * converts those in turn. Reading recurses within DeserializeObject, which chooses a conversion
 * from the kind of value and the wanted type. The member tables for both directions are built on
 * first use of a type and then cached. The derived strategy puts registered converters, shared by
 * its instances, into the same two paths.
 */
using System.Collections;
using System.Collections.Concurrent;
using System.Globalization;
using System.Reflection;

namespace Vantor.Util;

/// <summary>Writes an object as the dictionary of its members: properties first, then fields.</summary>
public class PocoPlistSerializerStrategy : IPlistSerializerStrategy
{
    /// <summary>
    /// The "Z" in the first two formats is a literal that carries no zone, so these flags are what
    /// makes the parsed time UTC.
    /// </summary>
    const DateTimeStyles AsUtc = DateTimeStyles.AssumeUniversal | DateTimeStyles.AdjustToUniversal;

    /// <summary>The forms of dates that are read; the first one is written.</summary>
    static readonly string[] Iso8601Format = [@"yyyy-MM-dd\THH:mm:ss.FFFFFFF\Z", @"yyyy-MM-dd\THH:mm:ss\Z", @"yyyy-MM-dd\THH:mm:ssK"];
    static readonly CultureInfo Invariant = CultureInfo.InvariantCulture;

    /// <summary>
    /// The tables belong to the instance, because a subclass may override the factories or the name
    /// mapping and get other tables for the same type.
    /// </summary>
    readonly ConcurrentDictionary<Type, OrderedDictionary<string, MemberDescription>> getCache = new(),
        setCache = new();

    /// <summary>
    /// Both tables use this mapping, so a name that is written is found again on reading. If two
    /// members map to one name, the later one wins, and fields come after properties.
    /// </summary>
    protected virtual string MapClrMemberNameToPlistFieldName(string clrPropertyName) => clrPropertyName;

    protected virtual OrderedDictionary<string, MemberDescription> GetterValueFactory(Type type) =>
        IncludedMembers(type, static member => member.HasPublicReader);

    /// <summary>
    /// Under the level Public, a member with a public reader but no public writer is in the getter
    /// table and not in this one: it is written but not read back.
    /// </summary>
    protected virtual OrderedDictionary<string, MemberDescription> SetterValueFactory(Type type) =>
        IncludedMembers(type, static member => member.HasPublicWriter);

    OrderedDictionary<string, MemberDescription> IncludedMembers(Type type, Func<MemberDescription, bool> isPublic)
    {
        var levels = type.GetCustomAttribute<PlistInclusionStrategyAttribute>(inherit: false);
        var description = TypeDescription.Of(type);
        var table = new OrderedDictionary<string, MemberDescription>();
        foreach (var member in description.Properties.Concat(description.Fields))
        {
            // A member must be both readable and settable even to be written. The ignore mark is
            // tested before the include mark and so overrides it.
            if (member is not { CanRead: true, CanWrite: true, IsStatic: false } || member.Mark<PlistIgnoreAttribute>() != null)
                continue;
            var level = (member.IsField ? levels?.IncludeFields : levels?.IncludeProperties) ?? InclusionStrategyLevel.All;
            // The comparison relies on the order None, Public, All. With the level Public, a
            // public member passes (1 >= 1) and a non-public one does not (1 >= 2); with None,
            // only the include mark lets a member in.
            var needed = isPublic(member) ? InclusionStrategyLevel.Public : InclusionStrategyLevel.All;
            if (level >= needed || member.Mark<PlistIncludeAttribute>() != null)
                table[MapClrMemberNameToPlistFieldName(member.Name)] = member;
        }
        return table;
    }

    /// <summary>
    /// Known types must be tried first, since the second attempt accepts whatever is not null.
    /// </summary>
    public virtual bool TrySerializeNonPrimitiveObject(object input, out object? output) =>
        TrySerializeKnownTypes(input, out output) || TrySerializeUnknownTypes(input, out output);

    /// <summary>
    /// A value outside the range of int throws. An override may return the member's name instead,
    /// because FromText parses enum names too.
    /// </summary>
    protected virtual object SerializeEnum(Enum member) => Convert.ToInt32(member, Invariant);

    protected virtual bool TrySerializeKnownTypes(object input, out object? output)
    {
        output = input switch
        {
            DateTimeOffset date => date.UtcDateTime.ToString(Iso8601Format[0], Invariant),
            Guid or Uri => input.ToString(),
            Enum member => SerializeEnum(member),
            _ => null,
        };
        // Null means "not a known type" here, so an override of SerializeEnum must not return
        // null.
        return output != null;
    }

    protected virtual bool TrySerializeUnknownTypes(object input, out object? output)
    {
        ArgumentNullException.ThrowIfNull(input);
        var members = new ObjectDictionary();
        // The run-time type picks the table, so members of a derived class are written even where
        // the declared type is its base.
        foreach (var (name, member) in getCache.GetOrAdd(input.GetType(), GetterValueFactory))
            members[name] = member.Get(input);
        output = members;
        return true;
    }

    public virtual object? DeserializeObject(object? value, Type type)
    {
        ArgumentNullException.ThrowIfNull(type);
        // `plain` drives the conversions, while `type` still tells Guid from Guid?: an empty text
        // gives Guid.Empty for the first and null for the second.
        var plain = Nullable.GetUnderlyingType(type) ?? type;
        return value switch
        {
            null or "" when type == typeof(Guid) => Guid.Empty,
            null => null,
            "" => plain == typeof(Guid) ? null : value,
            string text => FromText(text, plain),
            ObjectDictionary dict => type == typeof(object) ? dict : FromDictionary(dict, TypeDescription.Of(plain)),
            List<object?> list => FromList(list, TypeDescription.Of(type)),
            long or ulong or int or double or float when plain.IsEnum => Enum.ToObject(plain, Convert.ToInt32(value, Invariant)),
            long or ulong or int or double or float when plain.IsPrimitive => Convert.ChangeType(value, plain, Invariant),
            bool or long or double => value,
            _ => plain.IsInstanceOfType(value) ? value : null,
        };
    }

    /// <summary>
    /// Text that does not fit the type throws. Enums need their own case, since ChangeType cannot
    /// make one from text; for string and object it returns the text itself.
    /// </summary>
    static object FromText(string text, Type type) =>
        type == typeof(DateTime) ? DateTime.ParseExact(text, Iso8601Format, Invariant, AsUtc)
        : type == typeof(DateTimeOffset) ? DateTimeOffset.ParseExact(text, Iso8601Format, Invariant, AsUtc)
        : type == typeof(Guid) ? Guid.Parse(text)
        : type == typeof(Uri) ? new Uri(text, UriKind.RelativeOrAbsolute)
        : type.IsEnum ? Enum.Parse(type, text)
        : Convert.ChangeType(text, type, Invariant);

    object FromDictionary(ObjectDictionary dict, TypeDescription target)
    {
        if (target.EntryTypes != null)
            return FromEntries(dict.Select(static entry => ((object?)entry.Key, entry.Value)), target);
        var made = target.Create();
        // The loop follows the type's members, not the keys: unknown keys are ignored, and a
        // member without a key keeps the value that creation gave it.
        foreach (var (name, member) in setCache.GetOrAdd(target.Type, SetterValueFactory))
            if (dict.TryGetValue(name, out var value))
                member.Set(made, DeserializeObject(value, member.Type));
        return made;
    }

    /// <summary>
    /// Entries come from a dictionary or from the "Key" and "Value" pairs that ConvertDictionary
    /// writes for keys that are no texts. Keys are converted too, so "1" and "01" both become the
    /// int 1, and a Dictionary&lt;,&gt; throws on the second.
    /// </summary>
    IDictionary FromEntries(IEnumerable<(object? Key, object? Value)> entries, TypeDescription target)
    {
        var (keyType, valueType) = target.EntryTypes!.Value;
        var made = Create<IDictionary>(target, typeof(Dictionary<,>).MakeGenericType(keyType, valueType));
        foreach (var (key, value) in entries)
            made.Add(DeserializeObject(key, keyType)!, DeserializeObject(value, valueType));
        return made;
    }

    object? FromList(List<object?> list, TypeDescription target)
    {
        if (target.EntryTypes != null)
            return FromEntries(list.OfType<ObjectDictionary>().Select(static pair => (pair["Key"], pair["Value"])), target);
        if (target.Type == typeof(object))
            return list;
        // The elements are added through IList, so a class without it, such as HashSet<int>, gives
        // null. Interfaces pass, because a List<> is created for them.
        if (target.ElementType is not { } elementType || !(target.Type.IsInterface || target.Type.IsAssignableTo(typeof(IList))))
            return null;
        var listType = typeof(List<>).MakeGenericType(elementType);
        // An array cannot grow, so its elements are gathered in a list and copied at the end.
        var made = Create<IList>(target.Type.IsArray ? TypeDescription.Of(listType) : target, listType);
        foreach (var element in list)
            made.Add(DeserializeObject(element, elementType));
        if (!target.Type.IsArray)
            return made;
        var array = Array.CreateInstance(elementType, made.Count);
        made.CopyTo(array, 0);
        return array;
    }

    static T Create<T>(TypeDescription target, Type forAnInterface) =>
        (T)(target.Type.IsInterface ? TypeDescription.Of(forAnInterface) : target).Create();
}

/// <summary>Knows types that are stored in a form of their own, such as a secure value as its plain number.</summary>
public class SaveDataPlistSerializerStrategy : PocoPlistSerializerStrategy
{
    public delegate object? Serializer(object input);

    /// <summary>
    /// The lookup is by exact type, so a converter does not cover derived types. A later
    /// registration for the same type replaces the earlier one.
    /// </summary>
    static readonly ConcurrentDictionary<Type, Func<object?, object?>> Deserializers = new();
    static readonly ConcurrentDictionary<Type, Serializer> Serializers = new();

    static SaveDataPlistSerializerStrategy()
    {
        // Convert.ToInt32 turns null into 0, so a stored null reads as a secure value of 0.
        AddDeserializer<SecureValue>(static value => new SecureValue(Convert.ToInt32(value, CultureInfo.InvariantCulture)));
        AddSerializer<SecureValue>(static input => (int)(SecureValue)input);
    }

    public static void AddDeserializer<T>(Func<object?, object?> deserializer) => Deserializers[typeof(T)] = deserializer;

    public static void AddSerializer<T>(Serializer serializer) => Serializers[typeof(T)] = serializer;

    /// <summary>
    /// The base class calls this override for nested members and elements as well, so registered
    /// readers apply at every depth. They receive the raw value, which may be null.
    /// </summary>
    public override object? DeserializeObject(object? value, Type type) =>
        Deserializers.TryGetValue(type, out var read) ? read(value) : base.DeserializeObject(value, type);

    /// <summary>
    /// The base class goes first, so a serializer registered for an enum, Guid, Uri or
    /// DateTimeOffset is not reached. False lets the caller write the object member by member.
    /// </summary>
    protected override bool TrySerializeKnownTypes(object input, out object? output)
    {
        if (base.TrySerializeKnownTypes(input, out output))
            return true;
        if (!Serializers.TryGetValue(input.GetType(), out var write))
            return false;
        // ConvertObject converts this result again, so it may be a list or another object. A
        // serializer that returned its own input would make that recursion endless.
        output = write(input);
        return true;
    }
}
