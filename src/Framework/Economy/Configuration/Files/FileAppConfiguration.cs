/*
 * Turns the root dictionary of a configuration file into flat values and item databases, and lends
 * those values to the expression evaluator while the configuration is current. The constructor
 * fills Values first and then builds the databases. Load publishes numbers and numeric expressions
 * to the shared EvaluatorVariables and keeps text expressions in this object; Unload takes the
 * variables out again, so the two calls belong in pairs. Afterwards numbers are read through
 * ConfigExtensions, whereas texts come from this object's own cache.
 */
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config.File;

/// <summary>
/// A configuration made from the root dictionary of a signed file. While it is current, its values are global expression variables.
/// </summary>
public abstract class FileAppConfiguration : IAppConfiguration, IConfigOverrideHandler
{
    /// <summary>
    /// Holds the expression behind each text that was published or asked for. A null entry records
    /// that the name has no text, so the caller's default applies.
    /// </summary>
    readonly Dictionary<string, IEvaluatorExpression<string>?> textExpressions = [];
    string[]? sortedKeys;

    public int Revision { get; }

    /// <summary>The configuration's values by their dotted names.</summary>
    public ObjectDictionary Values { get; } = [];

    /// <summary>The configuration's values as the nested "values" of the file.</summary>
    public ObjectDictionary? RawValues { get; }

    public InventoryItemDatabase Inventory { get; }
    public ExpirableItemDatabase Expirables { get; }
    public InAppPurchaseDatabase InAppPurchases { get; }
    public StoreItemDatabase Store { get; }
    public PromoCodeDatabase UniversalCodes { get; }

    IInventoryItemDatabase IAppConfiguration.Inventory => Inventory;
    IExpirableItemDatabase IAppConfiguration.Expirables => Expirables;
    IInAppPurchaseDatabase IAppConfiguration.InAppPurchases => InAppPurchases;
    IStoreItemDatabase IAppConfiguration.Store => Store;
    IPromoCodeDatabase IAppConfiguration.UniversalCodes => UniversalCodes;

    protected FileAppConfiguration(ObjectDictionary? root)
    {
        if (root == null)
            EngineLog.Write(LogLevel.Error, $"No config file available for {GetType().Name}. Many things will not work correctly.");
        Revision = root.Get("revision", 0);
        RawValues = root.Get("values", (ObjectDictionary?)null);
        if (RawValues != null)
            Flatten(RawValues, "");
        else
            EngineLog.Write(LogLevel.Error, "Invalid configuration file. No value data.");
        Inventory = new(ListOf(root, "inventory"));
        Expirables = new(ListOf(root, "expirables"));
        InAppPurchases = new(ListOf(root, "iap"));
        // The store receives this object before the constructor has ended: Values and the three
        // databases above are set by then, but UniversalCodes is still null.
        Store = new(ListOf(root, "store"), this);
        UniversalCodes = new(ListOf(root, "codes"));
    }

    protected static List<object?>? ListOf(ObjectDictionary? root, string key) => root.Get(key, (List<object?>?)null);

    void Flatten(ObjectDictionary dictionary, string prefix)
    {
        foreach (var (key, value) in dictionary)
        {
            // A key with a dot is refused together with its whole branch, which keeps the flat
            // names unique: "b" inside "a" becomes a.b, and a key written as "a.b" would otherwise
            // collide with it.
            if (key.Contains('.'))
                EngineLog.Write(LogLevel.Error, $"Invalid configuration file variable name: {key}");
            else if (value is ObjectDictionary branch)
                Flatten(branch, $"{prefix}{key}.");
            else
                Values[prefix + key] = value;
        }
    }

    /// <summary>Called when this becomes the current configuration.</summary>
    public virtual void Load()
    {
        foreach (var name in Values.Keys)
        {
            // The try stands inside the loop so that an ArgumentException costs only this one name
            // and the others are still published.
            try
            {
                Publish(name, Values[name]);
            }
            catch (ArgumentException e)
            {
                EngineLog.Write(LogLevel.Error, $"The configuration value {name} is left out: {e.Message}");
            }
        }
        InAppPurchases.Load();
    }

    void Publish(string name, object? value)
    {
        // A value that is no text goes out as a double, or NaN if it cannot be read as one. A text
        // goes out only if it parses to a numeric expression; one that matches neither branch is
        // not published, but GetStringValue still returns it as written.
        if (value is not string text)
            EvaluatorVariables.Instance.SetVariable(name, Values.Get(name, double.NaN));
        else if (ExpressionParser.ParseInfixToExpression(text, logErrors: false) is IEvaluatorExpression<double> number)
            EvaluatorVariables.Instance.SetVariable(name, VariableValue.Wrap(number, text));
        else if (ExpressionParser.ParseInfixToExpression(text, logErrors: false) is IEvaluatorExpression<string> words)
            textExpressions[name] = words;
    }

    /// <summary>Called when another configuration takes its place.</summary>
    public virtual void Unload()
    {
        InAppPurchases.Unload();
        // Load leaves some names unpublished, such as text expressions, hence the check before
        // each removal.
        foreach (var name in Values.Keys)
            if (EvaluatorVariables.Instance.HasVariable(name))
                EvaluatorVariables.Instance.RemoveVariable(name);
    }

    public IEnumerable<string> EnumerateSortedVariables => sortedKeys ??= [.. Values.Keys.Order(StringComparer.CurrentCulture)];

    public bool DefinesValue(string variableName) => Values.ContainsKey(variableName);

    /// <summary>
    /// This object is not passed on, so its numbers are found here only after Load has published
    /// them.
    /// </summary>
    public double GetValue(string variableName, EvaluatorVariables? context, double defaultValue) =>
        ConfigExtensions.ReadValue(variableName, context, defaultValue);

    /// <summary>The value as a text. An expression that gives a text is evaluated; anything else is returned as written.</summary>
    public string? GetStringValue(string key, EvaluatorVariables? context, string? defaultValue)
    {
        if (!textExpressions.TryGetValue(key, out var expression))
            textExpressions[key] = expression = Values.GetValueOrDefault(key) is string text ? new ConstantExpression<string>(text) : null;
        return expression == null ? defaultValue : expression.GetValue(context);
    }

    public abstract void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig);
    public abstract void HandleFailedConfigOverride();
}
