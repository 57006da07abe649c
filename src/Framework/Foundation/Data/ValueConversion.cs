/*
 * Turns loosely typed values into a requested type and reports failure through a bool instead of
 * an exception. TryRead is the generic entry: it returns a value that already fits, sends
 * enumerations to TryReadMember and the rest to TryConvert. TryConvert picks a helper by type
 * code; each helper returns a boxed result of exactly the target type, or null for failure. Whole
 * numbers of different widths meet in WholeNumber as Int128, so that one range check serves all
 * integer targets.
 */
using System.Globalization;
using System.Numerics;

namespace Vantor.Util;

/// <summary>
/// What converts to what when typed values are read from data of outside. Never throws; texts follow the current culture.
/// </summary>
static class ValueConversion
{
    /// <summary>Like `TryConvert`, and enumeration members may also be given by name or number.</summary>
    public static bool TryRead<T>(object? value, out T? result)
    {
        if (value is T same)
        {
            result = same;
            return true;
        }
        var type = Nullable.GetUnderlyingType(typeof(T)) ?? typeof(T);
        object? converted = null;
        // The enumeration test uses the unwrapped type, so a nullable enumeration also accepts
        // names and numbers. A null value goes to TryConvert, which accepts it only where the
        // target can hold null.
        var done = type.IsEnum && value != null ? TryReadMember(value, type, out converted) : TryConvert(value, typeof(T), out converted);
        result = done ? (T?)converted : default;
        return done;
    }

    public static bool TryConvert(object? value, Type type, out object? result)
    {
        result = value;
        if (value == null)
            return !type.IsValueType || Nullable.GetUnderlyingType(type) != null;
        if (type.IsInstanceOfType(value))
            return true;
        type = Nullable.GetUnderlyingType(type) ?? type;
        // Type.GetTypeCode reports an enumeration as its underlying integer, so without this test
        // a plain boxed number would pass for a member. Only a value already of the enumeration
        // type, returned above, succeeds here.
        result = type.IsEnum
            ? null
            : Type.GetTypeCode(type) switch
            {
                TypeCode.Int32 => ToInteger<int>(value),
                TypeCode.Int64 => ToInteger<long>(value),
                TypeCode.UInt64 => ToInteger<ulong>(value),
                TypeCode.UInt32 => ToInteger<uint>(value),
                TypeCode.Int16 => ToInteger<short>(value),
                TypeCode.UInt16 => ToInteger<ushort>(value),
                TypeCode.SByte => ToInteger<sbyte>(value),
                TypeCode.Byte => ToInteger<byte>(value),
                TypeCode.Single => ToReal<float>(value),
                TypeCode.Double => ToReal<double>(value),
                TypeCode.Boolean => ToBoolean(value),
                TypeCode.DateTime => value is string text && DateTime.TryParse(text, CultureInfo.CurrentCulture, out var date)
                    ? date
                    : null,
                TypeCode.String => ToText(value),
                _ => null,
            };
        return result != null;
    }

    /// <summary>The text of a plain value, null for everything else. Numbers without the noise of their last binary digits.</summary>
    public static string? ToText(object value) =>
        value switch
        {
            string text => text,
            double number => number.ToString("G15", CultureInfo.CurrentCulture),
            float number => number.ToString("G7", CultureInfo.CurrentCulture),
            IConvertible plain => plain.ToString(CultureInfo.CurrentCulture),
            _ => null,
        };

    static bool TryReadMember(object value, Type type, out object? member)
    {
        if (value is string text)
            return Enum.TryParse(type, text, ignoreCase: false, out member);
        member = null;
        // Fractional types are refused because ToInteger would round them to some member. Other
        // values must fit the underlying type, but the number need not belong to a declared
        // member.
        if (value is double or float or decimal || !TryConvert(value, Enum.GetUnderlyingType(type), out var number))
            return false;
        member = Enum.ToObject(type, number!);
        return true;
    }

    static object? ToInteger<T>(object value)
        where T : struct, IBinaryInteger<T>, IMinMaxValue<T>
    {
        // Int128 holds the full range of long, ulong and decimal, so nothing is lost before the
        // range check. Halves round to the even neighbour: 2.5 gives 2 and 3.5 gives 4, while the
        // text "2.5" fails.
        Int128? whole = value switch
        {
            bool flag => flag ? 1 : 0,
            char character => character,
            float number => Round(number),
            double number => Round(number),
            decimal number => (Int128)decimal.Round(number),
            string text => Int128.TryParse(text, NumberStyles.Integer, CultureInfo.CurrentCulture, out var parsed) ? parsed : null,
            _ => WholeNumber(value),
        };
        // The range is checked first because CreateTruncating drops high bits: 300 as a byte would
        // become 44 instead of failing.
        return whole is { } n && n >= Int128.CreateChecked(T.MinValue) && n <= Int128.CreateChecked(T.MaxValue)
            ? T.CreateTruncating(n)
            : null;

        // NaN fails this comparison too. The limit lies above the largest ulong and well inside
        // Int128, so the cast cannot overflow.
        static Int128? Round(double number) => Math.Abs(number) < 1e20 ? (Int128)Math.Round(number) : null;
    }

    static object? ToReal<T>(object value)
        where T : struct, IBinaryFloatingPointIeee754<T>
    {
        switch (value)
        {
            case bool flag:
                return flag ? T.One : T.Zero;
            case float number:
                return T.CreateTruncating(number);
            case double number:
                return T.CreateTruncating(number);
            case decimal number:
                return T.CreateTruncating(number);
            // For a float, "1e39" parses to infinity but contains digits, so it gives null.
            case string text:
                // A number that is too large to hold is a failure; the word for infinity is not.
                return
                    T.TryParse(text, NumberStyles.Float | NumberStyles.AllowThousands, CultureInfo.CurrentCulture, out var parsed)
                    && (!T.IsInfinity(parsed) || !text.AsSpan().ContainsAnyInRange('0', '9'))
                    ? parsed
                    : null;
            default:
                return value is not char && WholeNumber(value) is { } whole ? T.CreateTruncating(whole) : null;
        }
    }

    /// <summary>
    /// Text must be true or false in any case; "1" fails, although the number 1 gives true. The
    /// Enum arm stands before the last one because WholeNumber would accept a member.
    /// </summary>
    static object? ToBoolean(object value) =>
        value switch
        {
            string text => bool.TryParse(text, out var flag) ? flag : null,
            float number => number != 0,
            double number => number != 0,
            decimal number => number != 0,
            Enum => null,
            _ => WholeNumber(value) is { } whole ? whole != 0 : null,
        };

    /// <summary>
    /// A boxed enumeration member matches none of the integer arms, so it is changed to its
    /// underlying type and passed through again. Null means the value is not an integer or member;
    /// callers handle bool, char and fractions themselves.
    /// </summary>
    static Int128? WholeNumber(object value) =>
        value switch
        {
            ulong number => number,
            long number => number,
            int number => number,
            uint number => number,
            short number => number,
            ushort number => number,
            byte number => number,
            sbyte number => number,
            Enum member => WholeNumber(Convert.ChangeType(member, Enum.GetUnderlyingType(member.GetType()), CultureInfo.InvariantCulture)),
            _ => null,
        };
}
