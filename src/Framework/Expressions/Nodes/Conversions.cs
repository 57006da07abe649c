/*
 * Converts values between the types of expression nodes, strictly by a cast or leniently through
 * text, number and enumeration conversions. A conversion node evaluates its operand and picks one
 * of the two ways, which is settled when the node is made. As a target it passes assignments on to
 * its operand.
 */
using System.Globalization;

namespace Vantor.Util;

static class ValueCast
{
    /// <summary>Casts a value; throws when it is of another type.</summary>
    public static T To<T>(object? value) =>
        value is T typed ? typed
        : value == null && default(T) == null ? default!
        : throw new InvalidCastException($"The value is {value?.GetType().Name ?? "none"}, not {typeof(T).Name}.");

    /// <summary>
    /// The general conversion between numbers, texts, flags and enumeration members. An object converts only to its own type.
    /// </summary>
    public static object? Convert(object? value, Type type) =>
        value switch
        {
            double number when type == typeof(string) => number.ToString("G15", CultureInfo.CurrentCulture),
            float number when type == typeof(string) => number.ToString("G7", CultureInfo.CurrentCulture),
            _ => System.Convert.ChangeType(value, type, CultureInfo.CurrentCulture),
        };
}

/// <summary>
/// "{int}x" and the like. Assigning to it assigns to its operand. A value that does not convert becomes the type's default.
/// </summary>
sealed class ConversionExpression<T> : AbstractEvaluatorExpression<T>, IEvaluatorAssignee
{
    /// <summary>
    /// True when the operand's declared type already fits T, so that a cast is enough.
    /// </summary>
    readonly bool directCast;
    /// <summary>
    /// Not readonly, because SetAssignedType puts a retyped target in its place.
    /// </summary>
    IEvaluatorExpression operand;

    public ConversionExpression(IEvaluatorExpression operand, bool directCast)
    {
        (this.operand, this.directCast) = (operand, directCast);
        IsConstant = operand.IsConstant;
    }

    /// <summary>
    /// The cast throws for an operand that cannot be assigned; IsAssignableFrom makes the same test
    /// without throwing.
    /// </summary>
    IEvaluatorAssignee Target => (IEvaluatorAssignee)operand;

    /// <summary>
    /// An operand that already yields T is returned as it is, without a wrapper.
    /// </summary>
    public static AbstractEvaluatorExpression<T> Convert(IEvaluatorExpression operand) =>
        operand as AbstractEvaluatorExpression<T>
        ?? new ConversionExpression<T>(operand, typeof(T).IsAssignableFrom(operand.GetReturnType()));

    public override T GetValue(ref EvaluatorVariables? context) => Convert(operand.GetValue(ref context));

    protected override AbstractEvaluatorExpression<T> CreateNonConstant() => Convert(operand.Condense());

    public bool IsAssignableFrom(IEvaluatorExpression expression) =>
        operand is IEvaluatorAssignee target && target.IsAssignableFrom(expression);

    /// <summary>
    /// The operand stores the unconverted value and only the result is converted: assigning 2.5
    /// through an int conversion of a context value stores 2.5 and returns 2.
    /// </summary>
    public object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression) =>
        Convert(Target.Assign(ref context, expression));

    public void AssignDirect(ref EvaluatorVariables? context, object? value) => Target.AssignDirect(ref context, value);

    public IEvaluatorAssignee SetAssignedType(Type type)
    {
        operand = (IEvaluatorExpression)Target.SetAssignedType(type);
        return this;
    }

    T Convert(object? value)
    {
        if (directCast)
            return ValueCast.To<T>(value);
        try
        {
            // Enumerations go through int, so null gives the member for 0 and the text "3" the one
            // for 3, while a member's name fails to convert. Halves round to the even number: 2.5
            // becomes 2 and 3.5 becomes 4.
            return typeof(T).IsEnum
                ? (T)Enum.ToObject(typeof(T), value == null ? 0 : (int)ValueCast.Convert(value, typeof(int))!)
                : (T)ValueCast.Convert(value, typeof(T))!;
        }
        catch (Exception e) when (e is InvalidCastException or FormatException or OverflowException or NullReferenceException)
        {
            // The text "abc" thus gives 0 as an int, but not-a-number as a double.
            return DefaultExpression<T>.GetDefaultValue();
        }
    }
}
