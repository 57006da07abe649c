/*
 * Changes an object graph in place from a tree of plain values. ApplyDictionary matches each key
 * to a public field or, in an item database, to an item; ApplyToField then edits a list by
 * position through ApplyList or stores what Changed makes of the value. Changed goes back into
 * ApplyDictionary for nested trees, so the recursion follows the shape of the values. Applied keys
 * are removed from the dictionary on the way. Where asset fields may be empty,
 * CreateNewAssetsForDictionary has to run first, since a tree laid over null has no effect.
 */
using System.Collections;
using System.Globalization;
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>
/// Lays a tree of values over an object. Keys name public fields, list positions or item ids; what fits nowhere is ignored.
/// </summary>
public abstract partial class Configuration
{
    static readonly SaveDataPlistSerializerStrategy PlainValues = new();

    public static void ApplyDictionary(object? obj, ObjectDictionary? dict)
    {
        if (obj == null || dict == null)
            return;
        // Loops over a copy, because applied keys are removed from the dictionary inside the loop.
        foreach (var (key, value) in dict.ToArray())
        {
            var field = TypeDescription.Of(obj.GetType()).PublicField(key);
            if (field != null ? ApplyToField(obj, field, value) : ApplyToItem(obj, key, value))
                dict.Remove(key);
        }
    }

    /// <summary>Fills the empty fields that the values are meant for.</summary>
    public static void CreateNewAssetsForDictionary(Asset root, ObjectDictionary dict)
    {
        foreach (
            var field in TypeDescription.Of(root.GetType()).PublicFields.Where(field => IsAsset(field.Type) && dict.ContainsKey(field.Name))
        )
        {
            // An abstract type cannot be created, so its empty field stays null.
            if (field.Get(root) == null && !field.Type.IsAbstract)
                field.Set(root, TypeDescription.Of(field.Type).Create());
            if (field.Get(root) is Asset asset && dict[field.Name] is ObjectDictionary inner)
                CreateNewAssetsForDictionary(asset, inner);
        }
    }

    static bool IsAsset(Type? type) => type?.IsAssignableTo(typeof(Asset)) == true;

    /// <summary>
    /// At most four digits keep the highest position at 9999, which bounds how far ApplyList can
    /// grow a list and rules out an overflow in int.Parse. "12" is a position; "-1" and "12345" are
    /// not.
    /// </summary>
    static bool IsPosition(string key) => key.Length is >= 1 and <= 4 && key.All(char.IsAsciiDigit);

    static bool ApplyToItem(object obj, string key, object? value)
    {
        if (obj is not IEngineItemDatabase database || database.Get(database.GetIDFromSanitizedID(key) ?? key) is not { } item)
            return false;
        ApplyDictionary(item, value as ObjectDictionary);
        return value is ObjectDictionary;
    }

    static bool ApplyToField(object obj, MemberDescription field, object? value)
    {
        try
        {
            if (field.Get(obj) is IList list && ByPosition(value, field.Type) is { } positions)
                ApplyList(list, positions);
            else
                field.Set(obj, Changed(field.Get(obj), field.Type, value));
            return true;
        }
        catch (Exception e) when (DoesNotFit(e))
        {
            Log.CrashlyticsLog($"Error while applying change ({value}) to field {field.Name}");
            Log.CrashlyticsLogThrownException(e);
            return false;
        }
    }

    /// <summary>
    /// Covers the failures of a value that does not suit its target; other exceptions reach the
    /// caller. After a match, ApplyToField leaves the key in the dictionary, and ApplyList goes on
    /// with the next position.
    /// </summary>
    static bool DoesNotFit(Exception e) =>
        e
            is FormatException
                or InvalidCastException
                or OverflowException
                or ArgumentException
                or MemberAccessException
                or KeyNotFoundException;

    /// <summary>
    /// The changes to a list by their positions; null when the value replaces the whole list. Assets in a list are given by
    /// their names.
    /// </summary>
    static ObjectDictionary? ByPosition(object? value, Type listType) =>
        value switch
        {
            ObjectDictionary tree when tree.Keys.All(IsPosition) => tree,
            List<object?> names when IsAsset(TypeDescription.Of(listType).ElementType) && names.All(static name => name is string) => new(
                names.Select(static (name, at) => KeyValuePair.Create(at.ToString(CultureInfo.InvariantCulture), name))
            ),
            _ => null,
        };

    static void ApplyList(IList list, ObjectDictionary positions)
    {
        var elementType =
            TypeDescription.Of(list.GetType()).ElementType ?? throw new ArgumentException("Unknown list type " + list.GetType());
        foreach (var (key, value) in positions)
        {
            var at = int.Parse(key, CultureInfo.InvariantCulture);
            if (at >= list.Count && list.IsFixedSize)
            {
                EngineLog.Write(
                    LogLevel.Warning,
                    $"Removing element that is outside the bounds of a fixed-sized collection! {key}:{value}"
                );
                continue;
            }
            try
            {
                // Fills the gap up to the position: position 4 in a list of 2 adds three elements,
                // and the last is then overwritten. Strings and assets given by name start as
                // null, since Changed needs no present object for them.
                while (at >= list.Count)
                    list.Add(
                        elementType == typeof(string) || (IsAsset(elementType) && value is string)
                            ? null
                            : TypeDescription.Of(elementType).Create()
                    );
                list[at] = Changed(list[at], elementType, value);
            }
            catch (Exception e) when (DoesNotFit(e))
            {
                EngineLog.Write(
                    LogLevel.Error,
                    $"Exception trying to add elements to the list, discarding instead! {key}:{value} : {e.Message}"
                );
            }
        }
    }

    /// <summary>The new content of a member of that type, after the value has been laid over its present one.</summary>
    static object? Changed(object? present, Type type, object? value)
    {
        // A plain value for an asset field is the name of an existing asset; the result is null
        // when none has that name.
        if (IsAsset(type) && value is not ObjectDictionary)
            return Find(type, value?.ToString());
        if (!IsAsset(type) && ReflectionSerialization.GetDeserializer(type)?.Invoke(value) is { } read)
            return read;
        // Lays the tree over the present object and returns that same object, so fields missing
        // from the tree keep their values. A collection is not merged here but built anew below.
        if (value is ObjectDictionary tree && (IsAsset(type) || (present != null && TypeDescription.Of(type).ElementType == null)))
        {
            ApplyDictionary(present, tree);
            return present;
        }
        // A null result becomes an exception that DoesNotFit accepts, so the member keeps its old
        // content.
        return type == typeof(SerializableExpression)
            ? new SerializableExpression(value.ToStringInvariant())
            : PlainValues.DeserializeObject(value, type) ?? throw new InvalidCastException($"It is no {type.Name}.");
    }
}
