using Vantor.Util;

namespace Vantor.Config;

/// Values by dotted name. A test override wins, then any global expression variable of that name, then the caller's default.
public interface IConfiguration
{
    ObjectDictionary Values { get; }
    IEnumerable<string> EnumerateSortedVariables { get; }

    double GetValue(string variableName, EvaluatorVariables? context, double defaultValue);
    string? GetStringValue(string key, EvaluatorVariables? context, string? defaultValue);

    /// Whether the configuration itself holds a value of that name.
    bool DefinesValue(string variableName);
}

public static class ConfigurationValues
{
    extension(IConfiguration configuration)
    {
        /// Halves go to the even neighbour.
        public int GetIntValue(string variableName, EvaluatorVariables? context, int defaultValue) =>
            (int)Math.Round(configuration.GetValue(variableName, context, defaultValue), MidpointRounding.ToEven);

        public bool GetBoolValue(string variableName, EvaluatorVariables? context, bool defaultValue) =>
            configuration.GetIntValue(variableName, context, defaultValue ? 1 : 0) != 0;
    }
}

/// What the wallet and the store know of the catalogue.
public interface IAppConfiguration : IConfiguration
{
    IExpirableItemDatabase Expirables { get; }
    IInventoryItemDatabase Inventory { get; }
    IPromoCodeDatabase UniversalCodes { get; }
    IStoreItemDatabase Store { get; }
    IInAppPurchaseDatabase InAppPurchases { get; }
}

/// Is told the outcome of every fetch of remote values.
public interface IConfigOverrideHandler
{
    void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig);
    void HandleFailedConfigOverride();
}
