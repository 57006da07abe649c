using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// A save game as the catalogue, the wallet and awards see it.
public interface ISaveGameBase
{
    IdentityData Identity { get; }
    GameDataBase GameDataBase { get; }
    MergedTransactionDataBase TransactionsBase { get; }
    CurrencyManager Currency { get; }
    ExpirablesManager Expirables { get; }
    InventoryManager Inventory { get; }
    PromoCodeRedeemer PromoCodesBase { get; }

    /// Makes the save's values known to expressions that are evaluated with the context.
    void AddToContext(EvaluatorVariables context);
}

public static class SaveGameExtensions
{
    /// Where `AddToContext` leaves the save game itself.
    public const string ContextKey = "$SaveGame";

    static SaveGameExtensions() => FreshStart.Add(() => CurrentSaveGame = null);

    /// The game that is being played. The save manager keeps it up to date.
    public static ISaveGameBase? CurrentSaveGame { get; set; }

    /// The save game that an expression is about: that of the context, else the current one.
    public static ISaveGameBase? GetSaveGame(this EvaluatorVariables? context) =>
        context == null ? CurrentSaveGame : context.GetContextValue(ContextKey, CurrentSaveGame);
}
