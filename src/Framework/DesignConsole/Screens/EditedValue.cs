using System.ComponentModel.DataAnnotations;
using System.Reflection;

namespace Vantor.DesignConsole;

/// <summary>A field, or an element of a collection, as the value editor reaches it. Without `Write` it is read-only.</summary>
public sealed record EditedValue(string Name, Type Type, Func<object?> Read, Action<object?>? Write)
{
    const BindingFlags Public = BindingFlags.Public | BindingFlags.Instance;

    /// <summary>The limits of the value, from the member's `[Range]`.</summary>
    public (float Min, float Max)? Range { get; init; }

    /// <summary>
    /// The public fields of an object, and its public properties that are only a stored value, sorted by name.
    /// Such a property is written through its backing field, so that what the catalogue set can be tuned.
    /// </summary>
    public static List<EditedValue> GetAllFields(object item) =>
        [
            .. item.GetType()
                .GetFields(Public)
                .Select(field => Of(item, field, field, !field.IsInitOnly))
                .Concat(
                    from property in item.GetType().GetProperties(Public)
                    let field = property.DeclaringType!.GetField(
                        $"<{property.Name}>k__BackingField",
                        BindingFlags.NonPublic | BindingFlags.Instance
                    )
                    where field != null
                    select Of(item, property, field, isWritable: true)
                )
                .OrderBy(static value => value.Name, StringComparer.CurrentCulture),
        ];

    static EditedValue Of(object item, MemberInfo member, FieldInfo field, bool isWritable) =>
        new(member.Name, field.FieldType, () => field.GetValue(item), isWritable ? value => field.SetValue(item, value) : null)
        {
            Range = member.GetCustomAttribute<RangeAttribute>() is { } range
                ? (Convert.ToSingle(range.Minimum), Convert.ToSingle(range.Maximum))
                : null,
        };
}
