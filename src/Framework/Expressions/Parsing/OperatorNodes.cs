/*
 * Chooses the node for an operator from its spelling and the static types of its operands. Create
 * first tries the operators that take operands of any type, then passes on to a helper for two
 * numbers, two texts or one number. The nodes do their work later, on evaluation; here they are
 * only built. A null result means that no node could be built, and logErrors controls the warnings
 * on the way.
 */
using System.Globalization;
using static Vantor.Util.NumberOperations;
using Number = Vantor.Util.AbstractEvaluatorExpression<double>;
using Text = Vantor.Util.AbstractEvaluatorExpression<string>;

namespace Vantor.Util;

/// <summary>Which operators exist for which operands, and the node that applies each.</summary>
static class OperatorNodes
{
    public static IEvaluatorExpression? Create(string op, IEvaluatorExpression a, IEvaluatorExpression? b, bool logErrors)
    {
        // Null has two meanings here: the operator is not one of these, or it is and could not be
        // built. In the second case the helpers below do not know the operator either, so the
        // result is still null.
        if (ForAnything(op, a, b, logErrors) is { } node)
            return node;
        switch (a, b)
        {
            case (Number left, Number right):
                return ForNumbers(op, left, right, logErrors);
            case (Text left, Text right):
                return ForTexts(op, left, right);
            case (Number operand, null):
                return ForNumber(op, operand, logErrors);
        }
        // Reached by mixed operands, such as a text and a number, and by a single operand that is
        // not a number.
        ExpressionLog.Warn(logErrors, "Invalid operator " + op);
        return null;
    }

    /// <summary>
    /// The first three operators need b, so the caller must supply it for them. The named number
    /// conversions have to stand before the general brace pattern, which matches them as well and
    /// would look their names up as types.
    /// </summary>
    static IEvaluatorExpression? ForAnything(string op, IEvaluatorExpression a, IEvaluatorExpression? b, bool logErrors) =>
        op switch
        {
            "->" => MemberReference(a, b!, logErrors),
            "=" => Assignment(a, b!, logErrors),
            "=>" => MethodCall(a, b!, logErrors),
            "{int}" or "{i}" => ConversionExpression<int>.Convert(a),
            "{float}" or "{f}" => ConversionExpression<float>.Convert(a),
            "{double}" or "{d}" => ConversionExpression<double>.Convert(a),
            ['{', .., '}'] => Conversion(op, a, logErrors),
            _ => null,
        };

    static IEvaluatorExpression? ForNumber(string op, Number a, bool logErrors)
    {
        switch (op)
        {
            case "!":
                return NumberOperator.Create<Not>(a);
            case "~":
                return NumberOperator.Create<Complement>(a);
            case "#":
                return Secure(a, logErrors);
            case "++" or "--" or "+++" or "---":
                // Only something that can be assigned can be counted up or down. The spelling
                // tells the form: InfixScanner writes x++ as +++, so three characters mean
                // postfix.
                if (a is IEvaluatorAssignee)
                    return new IncrementExpression(a, op[0] == '+' ? 1 : -1, postfix: op.Length == 3);
                ExpressionLog.Warn(logErrors, KindOf(a) + " is not assignable.");
                return null;
            default:
                ExpressionLog.Warn(logErrors, "Invalid operator " + op);
                return null;
        }
    }

    static IEvaluatorExpression? ForNumbers(string op, Number a, Number b, bool logErrors)
    {
        switch (op)
        {
            case "+":
                return NumberOperator.Create<Add>(a, b);
            case "-":
                return NumberOperator.Create<Subtract>(a, b);
            case "*":
                return NumberOperator.Create<Multiply>(a, b);
            case "/":
                return NumberOperator.Create<Divide>(a, b);
            case "%":
                return NumberOperator.Create<Remainder>(a, b);
            case "**":
                return NumberOperator.Create<Power>(a, b);
            case "&":
                return NumberOperator.Create<BitAnd>(a, b);
            case "|":
                return NumberOperator.Create<BitOr>(a, b);
            case "^":
                return NumberOperator.Create<BitXor>(a, b);
            case "<<":
                return NumberOperator.Create<ShiftLeft>(a, b);
            case ">>":
                return NumberOperator.Create<ShiftRight>(a, b);
            case ">":
                return NumberOperator.Create<Greater>(a, b);
            case ">=":
                return NumberOperator.Create<GreaterOrEqual>(a, b);
            case "<":
                return NumberOperator.Create<Less>(a, b);
            case "<=":
                return NumberOperator.Create<LessOrEqual>(a, b);
            case "==":
                return NumberOperator.Create<Equal>(a, b);
            case "!=":
                return NumberOperator.Create<Unequal>(a, b);
            case "~=":
                return NumberOperator.Create<NearlyEqual>(a, b);
            case ",":
                return NumberOperator.Create<Last>(a, b);
            case "&&":
                // And and or have nodes of their own because NumberOperator evaluates both
                // operands in every case.
                return new ShortCircuitAndExpression(a, b);
            case "||":
                return new ShortCircuitOrExpression(a, b);
            case "??":
                // The operator asks whether its left side is defined, which only a variable can
                // answer.
                if (a is VariableExpression variable)
                    return new NullCoalescingExpression(variable, b);
                ExpressionLog.Warn(logErrors, "Value in null coalescing operator is not a variable");
                return null;
            case "+=" or "-=" or "*=" or "/=" or "&=" or "|=" or "^=":
                // Rewrites x += 2 as x = x + 2: the first character gives the inner operator, and
                // the result is assigned to the same target. Each of the seven first characters
                // has its own case above, so the inner node is not null.
                return Assignment(a, ForNumbers(op[..1], a, b, logErrors)!, logErrors);
            default:
                ExpressionLog.Warn(logErrors, "Invalid operator " + op);
                return null;
        }
    }

    /// <summary>
    /// Equality compares the characters exactly, while ~= ignores case and accents, so "Café" ~=
    /// "CAFE" gives 1. The order operators follow the current culture, so their result can differ
    /// between machines.
    /// </summary>
    static IEvaluatorExpression? ForTexts(string op, Text a, Text b) =>
        op switch
        {
            "==" => Comparison(a, b, (left, right) => left == right),
            "!=" => Comparison(a, b, (left, right) => left != right),
            "~=" => Comparison(
                a,
                b,
                (left, right) =>
                    string.Compare(left, right, CultureInfo.InvariantCulture, CompareOptions.IgnoreCase | CompareOptions.IgnoreNonSpace)
                    == 0
            ),
            ">" => Comparison(a, b, (left, right) => string.Compare(left, right, StringComparison.CurrentCulture) > 0),
            ">=" => Comparison(a, b, (left, right) => string.Compare(left, right, StringComparison.CurrentCulture) >= 0),
            "<" => Comparison(a, b, (left, right) => string.Compare(left, right, StringComparison.CurrentCulture) < 0),
            "<=" => Comparison(a, b, (left, right) => string.Compare(left, right, StringComparison.CurrentCulture) <= 0),
            "+" => new BinaryExpression<string, string>(EvaluationBudget.Join, a, b, constant: true),
            _ => null,
        };

    /// <summary>
    /// Turns the truth value into 1 or 0, so that comparisons of texts can be used by the number
    /// operators, &amp;&amp; and || included.
    /// </summary>
    static BinaryExpression<string, double> Comparison(Text a, Text b, Func<string, string, bool> holds) =>
        new((left, right) => holds(left, right) ? 1 : 0, a, b, constant: true);

    /// <summary>
    /// The value is needed while the node is built, so the operand must be constant. An operand
    /// that is already secure is returned unchanged.
    /// </summary>
    static SecureConstantExpression? Secure(Number a, bool logErrors)
    {
        if (a is SecureConstantExpression secure)
            return secure;
        if (!a.TryGetConstant(out var value))
        {
            ExpressionLog.Warn(logErrors, "Secure value operator must be applied to a constant expression");
            return null;
        }
        // A fraction is reported but does not stop the build: 2.5 logs a warning and is stored as
        // 2.
        if (value != Math.Truncate(value))
            ExpressionLog.Warn(logErrors, "Securing a non-integer value, losing precision");
        return new SecureConstantExpression((int)value);
    }

    /// <summary>
    /// The target must be assignable at all and must accept the type of the value; both are checked
    /// here, before anything is evaluated.
    /// </summary>
    static IEvaluatorExpression? Assignment(IEvaluatorExpression target, IEvaluatorExpression value, bool logErrors)
    {
        if (target is not IEvaluatorAssignee assignee)
            ExpressionLog.Warn(logErrors, KindOf(target) + " is not assignable.");
        else if (!assignee.IsAssignableFrom(value))
            ExpressionLog.Warn(logErrors, $"{KindOf(target)} is not assignable from {KindOf(value)}");
        else
            return target is Number
                ? new AssignmentExpression<double>(assignee, value)
                : GenericClassInstantiator.CreateGenericInstance(typeof(AssignmentExpression<>), target.GetReturnType(), assignee, value);
        return null;
    }

    static IEvaluatorExpression? Conversion(string op, IEvaluatorExpression operand, bool logErrors)
    {
        // Cuts off the braces to get the type's name.
        if (GenericClassInstantiator.FindType(op[1..^1]) is not { } type)
        {
            ExpressionLog.Warn(logErrors, "Could not find type for conversion: " + op);
            return null;
        }
        // A value that already has the wanted type needs no node.
        return type == operand.GetReturnType()
            ? operand
            : GenericClassInstantiator.CreateGenericInstance(typeof(ConversionExpression<>), type, operand, false);
    }

    static IEvaluatorExpression? MemberReference(IEvaluatorExpression owner, IEvaluatorExpression name, bool logErrors)
    {
        // A bare name is parsed as a variable, but here only its name is used; the variable itself
        // is not read.
        if (name is not VariableExpression { VariableName: var memberName })
        {
            ExpressionLog.Warn(logErrors, $"Field name ({KindOf(name)}) is not a variable expression");
            return null;
        }
        // The member is looked up on the static type of the owner, so members that only the actual
        // object's type adds are not found.
        var type = owner.GetReturnType();
        if (HostTypes.FindValue(type, memberName) is not { } member)
        {
            ExpressionLog.Warn(logErrors, $"Could not find member {type.Name}.{memberName}");
            return null;
        }
        var memberType = HostTypes.TypeOf(member);
        return GenericClassInstantiator.CreateGenericInstance(
            typeof(MemberReferenceExpression<>),
            IsNumeric(memberType) ? typeof(double) : memberType,
            owner,
            member
        );
    }

    static IEvaluatorExpression? MethodCall(IEvaluatorExpression target, IEvaluatorExpression call, bool logErrors)
    {
        // The right side must be the placeholder that holds name and arguments; the target is now
        // known, so the real call can be built.
        if (call is MethodCallExpression method)
            return FunctionCalls.CreateMethodCall(target, method, logErrors);
        ExpressionLog.Warn(logErrors, $"Attempting to call {KindOf(call)} which is not a method, on {target}");
        return null;
    }

    /// <summary>
    /// Enums are excluded first because GetTypeCode reports their underlying integer type. The
    /// range covers the integers from 8 to 64 bits; char and decimal lie outside it and keep their
    /// own type.
    /// </summary>
    static bool IsNumeric(Type type) =>
        !type.IsEnum
        && Type.GetTypeCode(type) is TypeCode.Boolean or TypeCode.Double or TypeCode.Single or (>= TypeCode.SByte and <= TypeCode.UInt64);

    /// <summary>
    /// Cuts off the suffix that .NET adds to the names of generic types, so that messages show the
    /// plain class name.
    /// </summary>
    static string KindOf(IEvaluatorExpression node) => node.GetType().Name.Split('`')[0];
}
