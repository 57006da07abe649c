/*
 * Loads a named configuration from its settings file and publishes its primitive fields as
 * variables for expressions. Load fills the fields first and then calls OnEnable, whose
 * Reinitialize copies them into Values and EvaluatorVariables.Instance and posts the notification.
 * A remote override goes the same way, through Apply and then Reinitialize. OnDisable withdraws
 * the variables.
 */
using Vantor.Config.Engine;
using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Config;

/// <summary>An asset that is a whole configuration. While it is enabled, its number fields are global expression variables.</summary>
public abstract partial class Configuration : Asset, IConfiguration, IConfigOverrideHandler
{
    public const string ConfigurationReinitializedNotification = "ConfigurationReinitialized";

    /// <summary>
    /// Holds the fields as of the last Reinitialize; a field changed afterwards does not show here
    /// until that runs again.
    /// </summary>
    public ObjectDictionary Values { get; } = [];
    public IEnumerable<string> EnumerateSortedVariables => [.. Values.Keys.Order(StringComparer.CurrentCulture)];

    /// <summary>Reads a file of content/settings, which has the shape of remote values, and enables the result.</summary>
    public static T Load<T>(string name)
        where T : Configuration, new()
    {
        var configuration = new T { AssetName = name };
        configuration.Apply(ServerSettings.ReadFile(ContentFolder.File("settings", name + ".json")));
        configuration.OnEnable();
        return configuration;
    }

    public override void OnEnable() => Reinitialize();

    public override void OnDisable() => RemoveVariables();

    public void Reinitialize()
    {
        RemoveVariables();
        // IsPrimitive also lets bool and char fields through, but not string, decimal or enum
        // ones.
        foreach (var field in TypeDescription.Of(GetType()).PublicFields.Where(static field => field.Type.IsPrimitive))
        {
            Values[field.Name] = field.Get(this);
            EvaluatorVariables.Instance.SetVariable(field.Name, Values.Get(field.Name, double.NaN));
        }
        NotificationCenter.DefaultCenter.PostNotification(ConfigurationReinitializedNotification, this);
    }

    void RemoveVariables()
    {
        // Values lists the names published before, so it is empty on the first run and nothing is
        // removed then.
        foreach (var name in Values.Keys.Where(EvaluatorVariables.Instance.HasVariable))
            EvaluatorVariables.Instance.RemoveVariable(name);
    }

    public bool DefinesValue(string variableName) => Values.ContainsKey(variableName);

    public double GetValue(string variableName, EvaluatorVariables? context, double defaultValue) =>
        ConfigExtensions.ReadValue(variableName, context, defaultValue);

    public string? GetStringValue(string key, EvaluatorVariables? context, string? defaultValue) =>
        Values.GetValueOrDefault(key) as string ?? defaultValue;

    public void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig)
    {
        // The fields have to change first, since Reinitialize publishes what they hold at that
        // moment.
        Apply(otherConfig);
        Reinitialize();
    }

    public void HandleFailedConfigOverride() { }

    /// <summary>Lays values over this configuration, and takes them out of the dictionary.</summary>
    protected abstract void Apply(ObjectDictionary values);
}
