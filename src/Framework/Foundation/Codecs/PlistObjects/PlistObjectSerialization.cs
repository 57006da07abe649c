using System.Collections;
using System.Diagnostics.CodeAnalysis;

namespace Vantor.Util;

/// <summary>Says what an object is in a property list, and the other way round.</summary>
public interface IPlistSerializerStrategy
{
    bool TrySerializeNonPrimitiveObject(object input, out object? output);
    object? DeserializeObject(object? value, Type type);
}

/// <summary>Turns plain objects into property lists and back. Throws for what does not convert.</summary>
public static class PlistObjectSerialization
{
    [AllowNull]
    public static IPlistSerializerStrategy CurrentPlistSerializerStrategy
    {
        get => field ??= new PocoPlistSerializerStrategy();
        set;
    }

    /// <summary>Converts an object; null when there is nothing to write.</summary>
    public static PropertyListWriter? SerializeObject(object? plistData, IPlistSerializerStrategy? strategy = null) =>
        ConvertObject(plistData, strategy ?? CurrentPlistSerializerStrategy) is { } tree ? new(tree) : null;

    public static T? DeserializeObject<T>(PropertyList? plist, IPlistSerializerStrategy? strategy = null) =>
        FromTree<T>(plist?.RootObject, strategy);

    public static T? DeserializeObject<T>(ObjectDictionary? dict, IPlistSerializerStrategy? strategy = null) => FromTree<T>(dict, strategy);

    static T? FromTree<T>(object? root, IPlistSerializerStrategy? strategy) =>
        root != null && (strategy ?? CurrentPlistSerializerStrategy).DeserializeObject(root, typeof(T)) is { } made ? (T)made : default;

    public static object? ConvertObject(object? value, IPlistSerializerStrategy strategy) =>
        value switch
        {
            DateTime { Kind: DateTimeKind.Unspecified } date => DateTime.SpecifyKind(date, DateTimeKind.Utc),
            null or string or DateTime or byte[] => value,
            _ when value.GetType().IsPrimitive => value,
            IDictionary dict => ConvertDictionary(dict, strategy),
            IEnumerable list => ConvertList(list, strategy),
            _ => strategy.TrySerializeNonPrimitiveObject(value, out var output) ? ConvertObject(output, strategy) : null,
        };

    /// <summary>Converts a dictionary. One whose keys are no texts becomes a list of "Key" and "Value" pairs.</summary>
    public static object ConvertDictionary(IDictionary dict, IPlistSerializerStrategy strategy)
    {
        var keys = dict.Keys.Cast<object>();
        if (TypeDescription.Of(dict.GetType()).EntryTypes is { } types && types.Key != typeof(string))
            return ConvertList(keys.Select(key => new ObjectDictionary { ["Key"] = key, ["Value"] = dict[key] }), strategy);
        var converted = new ObjectDictionary(dict.Count);
        foreach (var key in keys)
            converted[$"{key}"] = ConvertObject(dict[key], strategy);
        return converted;
    }

    public static List<object?> ConvertList(IEnumerable list, IPlistSerializerStrategy strategy) =>
        [.. list.Cast<object?>().Select(element => ConvertObject(element, strategy))];
}
