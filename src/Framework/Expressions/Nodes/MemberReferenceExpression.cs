/*
 * Reads and writes a field or property through reflection on the object that the owner node
 * yields. T is the type the expression works with and may differ from the member's declared type,
 * so values are converted in both directions. Assign evaluates the value first and then leaves the
 * writing to AssignDirect, which evaluates the owner.
 */
using System.Reflection;

namespace Vantor.Util;

/// <summary>"object -> Member": a published field or property of one of the program's objects.</summary>
sealed class MemberReferenceExpression<T>(IEvaluatorExpression owner, MemberInfo member)
    : AbstractEvaluatorExpression<T>,
        IEvaluatorAssignee
{
    /// <summary>
    /// Read-only and constant fields are ruled out, and a property needs a public setter.
    /// </summary>
    bool IsWritable =>
        member is FieldInfo value ? !value.IsInitOnly && !value.IsLiteral : ((PropertyInfo)member).SetMethod?.IsPublic == true;

    public override T GetValue(ref EvaluatorVariables? context)
    {
        var target = owner.GetValue(ref context);
        return (T)
            ValueCast.Convert(member is FieldInfo field ? field.GetValue(target) : ((PropertyInfo)member).GetValue(target), typeof(T))!;
    }

    /// <summary>
    /// A context value typed as object is let through because its real type shows only on
    /// evaluation, when AssignDirect converts it.
    /// </summary>
    public bool IsAssignableFrom(IEvaluatorExpression expression) =>
        IsWritable && (expression is ContextValueExpression<object> || typeof(T).IsAssignableFrom(expression.GetReturnType()));

    public object? Assign(ref EvaluatorVariables? context, IEvaluatorExpression expression)
    {
        var value = expression.GetValue(ref context);
        AssignDirect(ref context, value);
        // The result is the assigned value as T, not read back from the member, so a setter that
        // alters the value does not show here.
        return ValueCast.Convert(value, typeof(T));
    }

    public void AssignDirect(ref EvaluatorVariables? context, object? value)
    {
        var target = owner.GetValue(ref context);
        // Converts to the declared type and not to T, because reflection needs a value that fits
        // the member.
        var converted = ValueCast.Convert(value, HostTypes.TypeOf(member));
        if (member is FieldInfo field)
            field.SetValue(target, converted);
        else
            ((PropertyInfo)member).SetValue(target, converted);
        // A struct was copied, so the changed copy has to be written back.
        if (target is ValueType && owner is IEvaluatorAssignee holder)
            holder.AssignDirect(ref context, target);
    }

    public IEvaluatorAssignee SetAssignedType(Type type) => this;
}
