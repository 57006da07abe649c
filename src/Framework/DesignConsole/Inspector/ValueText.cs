/*
 * Turns values into the text of an edit field and back. Types made of several floats have an entry
 * in Shapes, which both Write and TryRead use; everything else goes through Convert with the
 * invariant culture. Callers ask Knows first, then write, and read the typed text back.
 */
using System.Globalization;
using System.Numerics;
using System.Runtime.InteropServices;
using System.Text.Json;
using Vantor.Engine;

namespace Vantor.DesignConsole;

/// <summary>
/// Values as the inspector's fields hold them: numbers with a point in every language, vectors, colours and matrices as JSON.
/// </summary>
static class ValueText
{
    const string Null = "null";

    /// <summary>
    /// Split and Join must keep the numbers in the order of Keys, as they are matched by position
    /// alone.
    /// </summary>
    sealed record Shape(string[] Keys, Func<object, float[]> Split, Func<float[], object> Join);

    /// <summary>
    /// The matrix keys are row and column from zero: i = 6 gives "e12", for row 1 and column 2. Its
    /// Join lays the sixteen floats over the struct in that same row order.
    /// </summary>
    static readonly Dictionary<Type, Shape> Shapes = new([
        Of<Vector2>(["x", "y"], static v => [v.X, v.Y], static n => new(n)),
        Of<Vector3>(["x", "y", "z"], static v => [v.X, v.Y, v.Z], static n => new(n)),
        Of<Vector4>(["x", "y", "z", "w"], static v => [v.X, v.Y, v.Z, v.W], static n => new(n)),
        Of<Quaternion>(["x", "y", "z", "w"], static q => [q.X, q.Y, q.Z, q.W], static n => new(n[0], n[1], n[2], n[3])),
        Of<Colour>(["r", "g", "b", "a"], static c => [c.R, c.G, c.B, c.A], static n => new(n[0], n[1], n[2], n[3])),
        Of<Matrix4x4>(
            [.. Enumerable.Range(0, 16).Select(static i => $"e{i / 4}{i % 4}")],
            static m => [.. Enumerable.Range(0, 16).Select(i => m[i / 4, i % 4])],
            static n => MemoryMarshal.Cast<float, Matrix4x4>(n.AsSpan())[0]
        ),
    ]);

    static KeyValuePair<Type, Shape> Of<T>(string[] keys, Func<T, float[]> split, Func<float[], T> join)
        where T : struct => new(typeof(T), new(keys, value => split((T)value), numbers => join(numbers)));

    public static bool Knows(Type type) =>
        type.IsPrimitive || type == typeof(string) || type == typeof(decimal) || Shapes.ContainsKey(type);

    /// <summary>
    /// A Vector2 of 1 and 2.5 becomes {"x": 1, "y": 2.5}; each number passes through this method
    /// again.
    /// </summary>
    public static string Write(object? value) =>
        value == null ? Null
        : Shapes.TryGetValue(value.GetType(), out var shape)
            ? $"{{{string.Join(", ", shape.Keys.Zip(shape.Split(value), static (key, number) => $"\"{key}\": {Write(number)}"))}}}"
        : Convert.ToString(value, CultureInfo.InvariantCulture)!;

    public static bool TryRead(string text, Type type, out object? value)
    {
        value = null;
        try
        {
            if (Shapes.TryGetValue(type, out var shape))
            {
                // The JSON text null becomes an empty dictionary, so the lookup of the first key
                // fails and the text is refused. A missing key is refused likewise, while extra
                // keys are ignored.
                var numbers = JsonSerializer.Deserialize<Dictionary<string, float>>(text) ?? [];
                value = shape.Join([.. shape.Keys.Select(key => numbers[key])]);
            }
            else if (type != typeof(string) || text != Null)
                value = Convert.ChangeType(text, type, CultureInfo.InvariantCulture);
            return true;
        }
        catch (Exception e)
            when (e is JsonException or KeyNotFoundException or FormatException or OverflowException or InvalidCastException)
        {
            // Reached only for errors that ill-formed or out-of-range text causes; other
            // exceptions go on to the caller.
            return false;
        }
    }
}
