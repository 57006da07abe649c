/*
 * Turns a postfix text such as "5 3 -" into an expression tree, using a stack of finished
 * subtrees. Read cuts the text at spaces and hands the tokens to ReadToken, which pushes a leaf
 * for a value, or pops the operands of a call or operator and pushes the node that joins them. A
 * failure travels as a null node, which Push turns into false and Read into a null result. The
 * stack is not cleared, so a reader serves for one Read.
 */
using System.Globalization;

namespace Vantor.Util;

/// <summary>Builds the expression tree of a postfix text. In secure mode whole numbers are held in tamper-evident form.</summary>
ref struct PostfixReader(ReadOnlySpan<char> postfix, bool logErrors, bool secure)
{
    /// <summary>The greatest depth of a tree, since deeper ones could exhaust the stack when they are evaluated.</summary>
    public const int DeepestTree = 1000;

    readonly ReadOnlySpan<char> postfix = postfix;
    readonly List<(IEvaluatorExpression Node, int Depth)> stack = [];
    /// <summary>
    /// The greatest depth among the nodes popped for the current token. ReadToken resets it, Pop
    /// raises it and Push reads it, so operands must be popped before their node is pushed.
    /// </summary>
    int depthBelow;

    public IEvaluatorExpression? Read()
    {
        foreach (var range in postfix.Split(' '))
        {
            var token = postfix[range];
            if (!token.IsEmpty && !ReadToken(token))
                return null;
        }
        if (stack.Count == 0)
            return Fail($"Invalid expression; not enough results - {postfix}");
        if (stack.Count > 1)
            ExpressionLog.Warn(logErrors, $"Invalid expression; too many results - {postfix}");
        return stack[^1].Node.Condense();
    }

    bool ReadToken(ReadOnlySpan<char> token)
    {
        depthBelow = 0;
        // A sign is cut off only if something follows it, so a lone "-" stays an operator. For
        // "-5" the name is "5", but for "+=" it is "=", which is why ReadOperator gets the whole
        // token as well.
        var name = token.Length >= 2 && token[0] is '+' or '-' ? token[1..] : token;
        var negative = name.Length < token.Length && token[0] == '-';
        if (name[0] == '@' || token[0] == '$')
            name = Operators.BaseFunctionName(name);

        if (char.IsDigit(name[0]) || name[0] == '.')
            return Push(Number(token, name, negative));
        if (char.IsLetter(name[0]) || name[0] == '_')
            return Push(WithSign(new VariableExpression(name.ToString()), negative));
        // Spaces separate tokens, so one inside a text must come as %20, which is decoded here.
        if (name[0] == '"')
            return Push(new ConstantExpression<string>(name.Length < 2 ? "" : Uri.UnescapeDataString(name[1..^1])));
        if (name[0] == '@' && EvaluatorFunctions.HasFunction(name.ToString()))
        {
            var function = EvaluatorFunctions.GetFunctionProperties(name.ToString());
            if (stack.Count >= function.ArgumentCount)
                return ReadCall(token, function, name, negative);
        }
        // A second "$" after at least one character marks a method call with its argument count,
        // as in "$name$2". A plain "$name" has its last "$" at index 0 and becomes a context
        // value.
        if (token[0] == '$' && token.LastIndexOf('$') >= 2)
            return ReadCall(token, null, name, negative);
        if (name[0] == '$')
            return Push(ContextValue(name.ToString()));
        return ReadOperator(token.ToString(), name);
    }

    readonly IEvaluatorExpression? Number(ReadOnlySpan<char> token, ReadOnlySpan<char> name, bool negative)
    {
        double value;
        var single = false;
        // Hexadecimal goes first, since the last F of 0xFF would otherwise count as a float
        // suffix.
        if (name.StartsWith("0x", StringComparison.OrdinalIgnoreCase))
        {
            if (!uint.TryParse(name[2..], NumberStyles.AllowHexSpecifier, CultureInfo.InvariantCulture, out var bits))
                return Fail($"Cannot parse hexadecimal number {name}");
            // The 32 bits are read as a signed number. Turning it into a double before negating
            // keeps -0x80000000 from overflowing: it gives 2147483648.
            value = negative ? -(double)(int)bits : (int)bits;
        }
        else
        {
            single = token[^1] is 'f' or 'F';
            // A number that is too large can parse as infinity, so that is refused, for floats
            // after narrowing: 1e39 passes as a double, 1e39f does not.
            if (
                !double.TryParse(single ? token[..^1] : token, NumberStyles.Any, CultureInfo.InvariantCulture, out value)
                || double.IsInfinity(single ? (float)value : value)
            )
                return Fail($"Cannot parse number {token}");
        }
        return secure && value == (int)value ? new SecureConstantExpression((int)value)
            : single ? new ConstantExpression<float>((float)value)
            : new ConstantExpression<double>(value);
    }

    bool ReadCall(ReadOnlySpan<char> token, FunctionProperties? function, ReadOnlySpan<char> name, bool negative)
    {
        var count = function?.ArgumentCount ?? 0;
        // A function with a fixed count needs no number in the token. A method's name itself
        // begins with "$", so its count follows the last one.
        if (
            function is null or { Varargs: true }
            && (!int.TryParse(token[((function == null ? token.LastIndexOf('$') : token.IndexOf('$')) + 1)..], out count) || count < 0)
        )
            return Fail($"Cannot parse argument count {token}") != null;
        if (stack.Count < count)
            return Fail($"Insufficient argument stack count for {token}; Need {count}") != null;

        var arguments = new IEvaluatorExpression[count];
        // The last argument lies on top of the stack, so the array is filled from its end.
        for (var i = count - 1; i >= 0; i--)
            arguments[i] = Pop();

        var typeStart = token.IndexOf('<') + 1;
        var typeLength = typeStart > 0 ? token[typeStart..].IndexOf('>') : -1;
        var resultType = typeLength >= 0 ? token.Slice(typeStart, typeLength).ToString() : null;
        return Push(
            function is { } properties
                ? WithSign(FunctionCalls.Create(properties, resultType, logErrors, arguments), negative)
                : new MethodCallExpression(name[1..].ToString(), resultType, arguments)
        );
    }

    static IEvaluatorExpression ContextValue(string name)
    {
        var type = ExpressionParser.GetSuspectedContextValueType(name);
        return type == typeof(object) ? new ContextValueExpression<object>(name)
            : type == typeof(double) ? new ContextValueExpression<double>(name)
            : GenericClassInstantiator.CreateGenericInstance(typeof(ContextValueExpression<>), type, name);
    }

    bool ReadOperator(string op, ReadOnlySpan<char> name)
    {
        var operands = Operators.OperandCount(op);
        if (stack.Count < operands)
            return Fail($"Invalid token {name}") != null;
        if (operands == 3)
            return Push(Conditional());
        // The right operand was pushed last: for "5 3 -", b is 3 and a is 5.
        var b = operands == 2 ? Pop() : null;
        var a = Pop();
        var node = OperatorNodes.Create(op, a, b, logErrors);
        if (node == null && b != null)
            ExpressionLog.Warn(logErrors, $"No implementation of {a.GetReturnType().Name} {op} {b.GetReturnType().Name}");
        return Push(node);
    }

    /// <summary>
    /// The last branch, on top of the stack, decides the type of both. If the other one does not
    /// fit, the typed Pop gives null and the whole expression fails.
    /// </summary>
    IEvaluatorExpression? Conditional() => stack[^1].Node.GetReturnType() == typeof(string) ? Conditional<string>() : Conditional<double>();

    IEvaluatorExpression? Conditional<T>() =>
        Pop<T>() is { } b && Pop<T>() is { } a && Pop<double>() is { } condition
            ? new ShortCircuitConditionalExpression<T>(condition, a, b)
            : null;

    static IEvaluatorExpression WithSign(IEvaluatorExpression node, bool negative) =>
        negative && node is AbstractEvaluatorExpression<double> number ? new NumberOperator<NumberOperations.Negate>(number) : node;

    IEvaluatorExpression Pop()
    {
        var (node, depth) = stack[^1];
        stack.RemoveAt(stack.Count - 1);
        depthBelow = Math.Max(depthBelow, depth);
        return node;
    }

    AbstractEvaluatorExpression<T>? Pop<T>()
    {
        var top = Pop();
        if (top is not AbstractEvaluatorExpression<T>)
            ExpressionLog.Warn(logErrors, $"Looking for operand of type {typeof(T).Name} but found {top.GetReturnType().Name}");
        return top as AbstractEvaluatorExpression<T>;
    }

    readonly bool Push(IEvaluatorExpression? node)
    {
        // Testing for equality is enough: no node deeper than DeepestTree gets onto the stack, so
        // depthBelow cannot exceed it.
        if (depthBelow == DeepestTree)
            node = Fail("Too many operations inside each other");
        if (node != null)
            stack.Add((node, depthBelow + 1));
        return node != null;
    }

    readonly IEvaluatorExpression? Fail(string message)
    {
        ExpressionLog.Warn(logErrors, message);
        return null;
    }
}
