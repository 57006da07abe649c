namespace Vantor.Util;

/// <summary>The "@" functions. Others add theirs at start-up, before the catalogue is parsed, and ask `HasFunction` first.</summary>
public static partial class EvaluatorFunctions
{
    static readonly Dictionary<string, FunctionProperties> AllFunctionProperties = [];

    /// <summary>Adds a function. A constant one may be called once while a text is parsed, when its arguments are constant.</summary>
    public static void AddFunction(string name, Func<double> function, bool constant) => AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<string, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<EvaluatorVariables?, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<EvaluatorVariables?, string, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<EvaluatorVariables?, string, double, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<double, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<EvaluatorVariables?, double, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<double, double, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    public static void AddFunction(string name, Func<double, double, double, double> function, bool constant) =>
        AddFunction(name, (Delegate)function, constant);

    /// <summary>
    /// Adds a function of any other shape. A first parameter of type `EvaluatorVariables` receives the context, a following
    /// `Type` the wanted result type; an array as the last one takes all remaining arguments.
    /// </summary>
    public static void AddFunction(string name, Delegate function, bool constant)
    {
        CheckFunctionName(name);
        AllFunctionProperties.Add(name, new FunctionProperties(function, constant));
    }

    public static bool RemoveFunction(string name) => AllFunctionProperties.Remove(name);

    public static bool HasFunction(string functionName) => AllFunctionProperties.ContainsKey(functionName);

    public static FunctionProperties GetFunctionProperties(string functionName) => AllFunctionProperties[functionName];

    public static Delegate GetFunction(string functionName) => AllFunctionProperties[functionName].Function;

    public static bool ValidFunctionName(string? name) => name != null && ValidFunctionName(name.AsSpan());

    internal static bool ValidFunctionName(ReadOnlySpan<char> name) => name is ['@', _, ..] && name.IndexOfAny("$ ()") < 0;

    static void CheckFunctionName(string? name)
    {
        if (name == null)
            throw new NullReferenceException("No function name provided");
        if (HasFunction(name))
            throw new ArgumentException($"Function{name} is already defined");
        if (name is not ['@', _, ..])
            throw new ArgumentException("Function names must begin with an @ followed by at least one other character", nameof(name));
        if (name.Contains('$'))
            throw new ArgumentException("Function names must not contain the '$' special character");
        if (name.Contains(' '))
            throw new ArgumentException("Function names cannot contain a space character");
        if (name.AsSpan().ContainsAny('(', ')'))
            throw new ArgumentException("Function names cannot contain a parenthesis character");
    }
}
