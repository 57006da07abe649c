using System.Collections;

namespace Vantor.Util;

/// <summary>
/// Named values that expressions read. `Instance` holds the built-ins, the catalogue's values and the game's quantities;
/// a caller makes a short-lived store of its own, a context, for what belongs to one call. Main thread only.
/// </summary>
public partial class EvaluatorVariables : IEnumerable<KeyValuePair<string, VariableValue>>
{
    public const string InvalidCharacters = " @~!%^&*()-+=/<>|,";

    // A hash table with a power of two places, at most half of them taken. A name sits at its hash or in one of the next places.
    Variable?[] table = NoVariables;
    int places;
    Dictionary<string, object?>? contextValues;
    HashSet<string>? reservedNames;

    static readonly Variable?[] NoVariables = new Variable?[1];
    static long stores;

    /// <summary>The number of this store; 1 is the global one.</summary>
    internal readonly long Id = Interlocked.Increment(ref stores);

    /// <summary>The value of a variable. Reads 0 for an unknown name; writing stores a constant.</summary>
    public double this[string name]
    {
        get => GetValue(name);
        set => Writable(name).Set(value);
    }

    public void SetVariable(string name, VariableValue value) => Writable(name).Set(value);

    public void SetVariable(string name, VariableGetter getter) => SetVariable(name, new DelegateVariableValue(getter));

    public void SetVariable(string name, ContextVariableGetter getter) => SetVariable(name, new DelegateContextVariableValue(getter));

    public void Add(string name, VariableValue value) => SetVariable(name, value);

    public void Add(string name, VariableGetter getter) => SetVariable(name, getter);

    public void Add(string name, ContextVariableGetter getter) => SetVariable(name, getter);

    /// <summary>The variable's value now, 0 for an unknown name. Equations and getters of this store see `secondaryContext`.</summary>
    public double GetValue(string name, ref EvaluatorVariables? secondaryContext) => Find(name)?.GetValue(ref secondaryContext) ?? 0;

    public double GetValue(string name, EvaluatorVariables? secondaryContext = null) => GetValue(name, ref secondaryContext);

    public VariableValue? GetVariable(string name) => Find(name)?.Value;

    public bool HasVariable(string name) => Find(name)?.IsDefined == true;

    /// <summary>Whether a variable never changes, which only built-in constants do not.</summary>
    public bool IsVariableConstant(string name) => reservedNames?.Contains(name) == true && GetVariable(name)?.IsConstant == true;

    public void RemoveVariable(string name)
    {
        CheckReserved(name);
        Find(name)?.Remove();
    }

    /// <summary>Removes all variables except the built-ins. Context values stay.</summary>
    public void Clear()
    {
        foreach (var variable in table)
            if (variable != null && reservedNames?.Contains(variable.Name) != true)
                variable.Remove();
    }

    /// <summary>Objects for the game's functions and for names that begin with "$", kept under exactly this key.</summary>
    public void SetContextValue(string key, object? value) => (contextValues ??= [])[key] = value;

    public T? GetContextValue<T>(string key, T? defaultValue = default) => contextValues.Get(key, defaultValue);

    public bool HasContextValue(string key) => contextValues?.ContainsKey(key) == true;

    public IEnumerator<KeyValuePair<string, VariableValue>> GetEnumerator() =>
        table
            .OfType<Variable>()
            .Where(variable => variable.IsDefined)
            .OrderBy(variable => variable.Order)
            .Select(variable => KeyValuePair.Create(variable.Name, variable.Value!))
            .GetEnumerator();

    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    internal Variable? Find(string name, int hash)
    {
        for (var place = hash & (table.Length - 1); table[place] is { } variable; place = (place + 1) & (table.Length - 1))
            if (variable.Hash == hash && variable.Name == name)
                return variable;
        return null;
    }

    Variable? Find(string name) => Find(name, name.GetHashCode());

    Variable Writable(string name)
    {
        ValidateVariableName(name);
        CheckReserved(name);
        var hash = name.GetHashCode();
        if (Find(name, hash) is { } known)
            return known;
        if ((places + 1) * 2 > table.Length)
            Grow();
        var added = new Variable(name, hash, places++, Id);
        Place(added);
        return added;
    }

    void Grow()
    {
        var old = table;
        table = new Variable?[Math.Max(old.Length * 2, 8)];
        foreach (var variable in old)
            if (variable != null)
                Place(variable);
    }

    void Place(Variable variable)
    {
        var place = variable.Hash & (table.Length - 1);
        while (table[place] != null)
            place = (place + 1) & (table.Length - 1);
        table[place] = variable;
    }

    static void ValidateVariableName(string name)
    {
        if (name.Length == 0)
            throw new ArgumentException("Zero-length variable name.", nameof(name));
        if (!char.IsLetter(name[0]) && name[0] != '_')
            throw new ArgumentException("Invalid variable name. Variable names must start with a letter or underscore.", nameof(name));
        if (name.AsSpan().IndexOfAny(InvalidCharacters) >= 0)
            throw new ArgumentException(
                $"Invalid variable name. Variable names cannot contain any of the following characters: \"{InvalidCharacters}\""
            );
    }

    void CheckReserved(string name)
    {
        if (reservedNames?.Contains(name) == true && HasVariable(name))
            throw new ArgumentException($"The variable name {name} is reserved.", name);
    }
}
