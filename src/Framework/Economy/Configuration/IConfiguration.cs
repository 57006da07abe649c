using Vantor.Util;

namespace Vantor.Config;

/// <summary>
/// Values by dotted name. A test override wins, then any global expression variable of that name, then the caller's default.
/// </summary>
public interface IConfiguration
{
    ObjectDictionary Values { get; }
    IEnumerable<string> EnumerateSortedVariables { get; }

    double GetValue(string variableName, EvaluatorVariables? context, double defaultValue);
    string? GetStringValue(string key, EvaluatorVariables? context, string? defaultValue);

    /// <summary>Whether the configuration itself holds a value of that name.</summary>
    bool DefinesValue(string variableName);
}

public static class ConfigurationValues
{
    extension(IConfiguration configuration)
    {
        /// <summary>The value as a whole number; halves go to the even neighbour.</summary>
        public int GetIntValue(string variableName, EvaluatorVariables? context, int defaultValue) =>
            (int)Math.Round(configuration.GetValue(variableName, context, defaultValue), MidpointRounding.ToEven);

        public bool GetBoolValue(string variableName, EvaluatorVariables? context, bool defaultValue) =>
            configuration.GetIntValue(variableName, context, defaultValue ? 1 : 0) != 0;
    }
}

/// <summary>What the wallet and the store know of the catalogue.</summary>
public interface IAppConfiguration : IConfiguration
{
    IExpirableItemDatabase Expirables { get; }
    IInventoryItemDatabase Inventory { get; }
    IPromoCodeDatabase UniversalCodes { get; }
    IStoreItemDatabase Store { get; }
    IInAppPurchaseDatabase InAppPurchases { get; }
}

/// <summary>Is told the outcome of every fetch of remote values.</summary>
public interface IConfigOverrideHandler
{
    void HandleSuccessfulConfigOverride(ObjectDictionary otherConfig);
    void HandleFailedConfigOverride();
}
