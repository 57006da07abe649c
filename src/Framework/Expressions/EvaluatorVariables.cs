using System.Collections;

namespace Vantor.Util;

/// Named values that expressions read. `Instance` holds the built-ins, the catalogue's values and the game's quantities;
/// a caller makes a short-lived store of its own, a context, for what belongs to one call. Main thread only.
public partial class EvaluatorVariables : IEnumerable<KeyValuePair<string, VariableValue>>
{
    public const string InvalidCharacters = " @~!%^&*()-+=/<>|,";

    readonly Dictionary<string, VariableValue> variables = [];
    readonly HashSet<string> equatingVariables = [];
    Dictionary<string, object?>? contextValues;
    HashSet<string>? reservedNames;

    /// Reads 0 for an unknown name; writing stores a constant.
    public double this[string name]
    {
        get
        {
            EvaluatorVariables? none = null;
            return GetValue(name, ref none);
        }
        set => SetVariable(name, value);
    }

    public void SetVariable(string name, VariableValue value)
    {
        ValidateVariableName(name);
        CheckReserved(name);
        variables[name] = value;
    }

    public void SetVariable(string name, VariableGetter getter) => SetVariable(name, new DelegateVariableValue(getter));

    public void SetVariable(string name, ContextVariableGetter getter) => SetVariable(name, new DelegateContextVariableValue(getter));

    public void Add(string name, VariableValue value) => SetVariable(name, value);

    public void Add(string name, VariableGetter getter) => SetVariable(name, getter);

    public void Add(string name, ContextVariableGetter getter) => SetVariable(name, getter);

    /// The variable's value now. Equations and getters of this store see `secondaryContext`.
    public double GetValue(string name, ref EvaluatorVariables? secondaryContext)
    {
        if (equatingVariables.Contains(name))
        {
            ExpressionLog.Warn($"loop detected evaluating variable \"{name}\"");
            return 0;
        }
        if (!variables.TryGetValue(name, out var value))
            return 0;
        equatingVariables.Add(name);
        try
        {
            return value.GetCurrentValue(ref secondaryContext);
        }
        finally
        {
            equatingVariables.Remove(name);
        }
    }

    public double GetValue(string name, EvaluatorVariables? secondaryContext = null) => GetValue(name, ref secondaryContext);

    public VariableValue? GetVariable(string name) => variables.GetValueOrDefault(name);

    public bool HasVariable(string name) => variables.ContainsKey(name);

    /// Only built-in constants never change; everything registered later may be replaced.
    public bool IsVariableConstant(string name) =>
        reservedNames?.Contains(name) == true && variables.TryGetValue(name, out var value) && value.IsConstant;

    public void RemoveVariable(string name)
    {
        CheckReserved(name);
        variables.Remove(name);
    }

    /// Removes all variables except the built-ins. Context values stay.
    public void Clear()
    {
        foreach (var name in variables.Keys)
            if (reservedNames?.Contains(name) != true)
                variables.Remove(name);
    }

    /// Objects for the game's functions and for names that begin with "$", kept under exactly this key.
    public void SetContextValue(string key, object? value) => (contextValues ??= [])[key] = value;

    public T? GetContextValue<T>(string key, T? defaultValue = default) => contextValues.Get(key, defaultValue);

    public bool HasContextValue(string key) => contextValues?.ContainsKey(key) == true;

    public IEnumerator<KeyValuePair<string, VariableValue>> GetEnumerator() => variables.GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    static void ValidateVariableName(string name)
    {
        if (name.Length == 0)
            throw new ArgumentException("Zero-length variable name.", nameof(name));
        if (!char.IsLetter(name[0]) && name[0] != '_')
            throw new ArgumentException("Invalid variable name. Variable names must start with a letter or underscore.", nameof(name));
        if (name.AsSpan().IndexOfAny(InvalidCharacters) >= 0)
            throw new ArgumentException($"Invalid variable name. Variable names cannot contain any of the following characters: \"{InvalidCharacters}\"");
    }

    void CheckReserved(string name)
    {
        if (reservedNames?.Contains(name) == true && variables.ContainsKey(name))
            throw new ArgumentException($"The variable name {name} is reserved.", name);
    }
}
