using System.Globalization;
using System.Numerics;

namespace Vantor.Engine.Interface;

/// <summary>
/// A form's controls for values that are not plain fields: each takes the value and a callback for a new one.
/// What does not parse, or lies outside the bounds, is ignored.
/// </summary>
public static class FormControls
{
    const string Unset = "[Unset]";

    public static void Button(this Form form, string title, Action pressed)
    {
        if (form.Button(title))
            pressed();
    }

    /// <summary>A slider from 0 to ten times `start`, the value that its page began with.</summary>
    public static void DynamicRangeSlider(this Form form, string label, float value, float start, Action<float> changed) =>
        form.Slider(label, value, 0, start == 0 ? .1f : start * 10, changed);

    public static void Toggle(this Form form, string label, bool isOn, Action<bool> changed)
    {
        if (form.Toggle(label, ref isOn))
            changed(isOn);
    }

    public static void Slider(this Form form, string label, float value, float min, float max, Action<float> changed)
    {
        if (form.Slider(label, ref value, min, max))
            changed(value);
    }

    /// <summary>Drops the fraction.</summary>
    public static void IntSlider(this Form form, string label, int value, int min, int max, Action<int> changed)
    {
        float moved = value;
        if (form.Slider(label, ref moved, min, max, static shown => $"{(int)shown}"))
            changed((int)moved);
    }

    public static void Field(this Form form, string label, string? text, Action<string> changed)
    {
        text ??= "";
        if (form.Field(label, ref text))
            changed(text);
    }

    public static void NumberField<T>(this Form form, string label, T value, Action<T> changed)
        where T : INumber<T>
    {
        var text = $"{value}";
        if (form.Field(label, ref text) && T.TryParse(text, CultureInfo.CurrentCulture, out var number))
            changed(number);
    }

    /// <summary>Both bounds are included.</summary>
    public static void NumberField<T>(this Form form, string label, T value, T min, T max, Action<T> changed)
        where T : INumber<T> =>
        form.NumberField(
            label,
            value,
            number =>
            {
                if (number >= min && number <= max)
                    changed(number);
            }
        );

    /// <summary>Red while its text is no date. The new date is of the old one's kind.</summary>
    public static void DateField(this Form form, string label, DateTime value, Action<DateTime> changed)
    {
        // The culture's narrow space before "PM" cannot be typed.
        var text = $"{value:G}".Replace('\u202F', ' ');
        if (form.Field(label, ref text, isValid: static typed => DateTime.TryParse(typed, out _)) && DateTime.TryParse(text, out var date))
            changed(DateTime.SpecifyKind(date, value.Kind));
    }

    /// <summary>The first `length` components, with commas between them; the others are reported as 0.</summary>
    public static void VectorField(this Form form, string label, Vector4 value, int length, Action<Vector4> changed)
    {
        var text = string.Join(", ", Enumerable.Range(0, length).Select(i => value[i]));
        if (!form.Field(label, ref text) || text.Split(',') is var parts && parts.Length != length)
            return;
        var vector = Vector4.Zero;
        for (var i = 0; i < length; i++)
        {
            if (!float.TryParse(parts[i], out var component))
                return;
            vector[i] = component;
        }
        changed(vector);
    }

    /// <summary>One of `values`, each shown by the name at its place.</summary>
    public static void Choice<T>(this Form form, string label, T value, T[] values, string[] names, Action<T> changed, int columns = 0)
    {
        var index = Array.IndexOf(values, value);
        if (form.Choice(label, ref index, names, columns))
            changed(values[index]);
    }

    public static void Choice<T>(this Form form, string label, T value, Action<T> changed, int columns = 0)
        where T : struct, Enum => form.Choice(label, value, Declared<T>.Values, Declared<T>.Names, changed, columns);

    /// <summary>Adds a choice that also has "[Unset]", in front of the enumeration's names or of those that are given.</summary>
    public static void OptionalChoice<T>(
        this Form form,
        string label,
        T? value,
        Action<T?> changed,
        int columns = 0,
        string[]? names = null
    )
        where T : struct, Enum =>
        form.Choice(label, value, [null, .. Declared<T>.Values.Cast<T?>()], [Unset, .. names ?? Declared<T>.Names], changed, columns);

    /// <summary>The values of an enumeration in the order of their declaration, as `Enum.GetValues` would put negative ones last.</summary>
    static class Declared<T>
        where T : struct, Enum
    {
        public static readonly string[] Names =
        [
            .. typeof(T).GetFields().Where(static field => field.IsLiteral).Select(static field => field.Name),
        ];
        public static readonly T[] Values = [.. Names.Select(static name => Enum.Parse<T>(name))];
    }
}
