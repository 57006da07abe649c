namespace Vantor.Util;

/// <summary>A variable of a store: its name and its value. It keeps its place in the store when the value changes or is removed.</summary>
sealed class Variable(string name, int hash, int order, long storeId)
{
    /// <summary>The variable that an expression remembers before it has read any.</summary>
    public static readonly Variable None = new("", 0, 0, 0);

    /// <summary>
    /// The store's id while the value is a plain number, else 0: an expression that remembers this variable
    /// needs one comparison to know that it may read `Number`.
    /// </summary>
    public long NumberOfStore;
    public double Number;

    VariableValue? value;
    bool isBeingEvaluated;

    public string Name => name;
    public int Hash => hash;
    public int Order => order;
    public bool IsDefined { get; private set; }
    public bool IsNumber => NumberOfStore != 0;
    public VariableValue? Value => IsDefined ? value ??= Number : null;

    public void Set(double number) => Set(null, number);

    public void Set(VariableValue newValue)
    {
        if (newValue.IsFixed)
            Set(newValue, newValue.CurrentValue);
        else
            (value, IsDefined, NumberOfStore) = (newValue, true, 0);
    }

    public void Remove() => (value, IsDefined, NumberOfStore) = (null, false, 0);

    /// <summary>The variable's value; 0 when it is undefined, and when it depends on itself.</summary>
    public double GetValue(ref EvaluatorVariables? context)
    {
        if (IsNumber)
            return Number;
        if (isBeingEvaluated)
        {
            Log.W($"loop detected evaluating variable \"{name}\"");
            return 0;
        }
        if (value == null)
            return 0;
        isBeingEvaluated = true;
        try
        {
            return value.GetCurrentValue(ref context);
        }
        finally
        {
            isBeingEvaluated = false;
            // The variable may have become a plain number meanwhile.
            if (IsDefined && value is (null or { IsFixed: true }))
                NumberOfStore = storeId;
        }
    }

    void Set(VariableValue? source, double number)
    {
        value = source;
        IsDefined = true;
        Number = number;
        NumberOfStore = isBeingEvaluated ? 0 : storeId;
    }
}
