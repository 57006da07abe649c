/*
 * Builds one Currency for each CurrencyType value when the manager is created, so looking up a
 * defined type cannot fail, and tells all of them when their game becomes the current one or stops
 * being it.
 */
namespace Vantor.Saving;

/// <summary>The purses of a save game.</summary>
public sealed class CurrencyManager(ISaveGameBase saveGame)
{
    public IReadOnlyDictionary<CurrencyType, Currency> Currencies { get; } =
        Enum.GetValues<CurrencyType>().ToDictionary(type => type, type => new Currency(type, saveGame));

    public Currency GetCurrency(CurrencyType type) => Currencies[type];

    public Currency Basic => Currencies[CurrencyType.Basic];
    public Currency Premium => Currencies[CurrencyType.Premium];

    public void BecomeCurrentGame()
    {
        foreach (var currency in Currencies.Values)
            currency.BecomeCurrentGame();
    }

    public void ResignCurrentGame()
    {
        foreach (var currency in Currencies.Values)
            currency.ResignCurrentGame();
    }
}
