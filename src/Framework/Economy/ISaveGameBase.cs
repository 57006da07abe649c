using Vantor.Engine;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>A save game as the catalogue, the wallet and awards see it.</summary>
public interface ISaveGameBase
{
    IdentityData Identity { get; }
    GameDataBase GameDataBase { get; }
    MergedTransactionDataBase TransactionsBase { get; }
    CurrencyManager Currency { get; }
    ExpirablesManager Expirables { get; }
    InventoryManager Inventory { get; }
    PromoCodeRedeemer PromoCodesBase { get; }

    /// <summary>Makes the save's values known to expressions that are evaluated with the context.</summary>
    void AddToContext(EvaluatorVariables context);
}

public static class SaveGameExtensions
{
    /// <summary>The key under which `AddToContext` puts the save game itself.</summary>
    public const string ContextKey = "$SaveGame";

    /// <summary>For how many games something is kept outside of the saves, since every guest begins another one.</summary>
    public const int MostGames = 100;

    static SaveGameExtensions() => FreshStart.Add(() => CurrentSaveGame = null);

    /// <summary>The game that is being played. The save manager keeps it up to date.</summary>
    public static ISaveGameBase? CurrentSaveGame { get; set; }

    /// <summary>
    /// The id of that game, under which a player's things outside of the save are filed, as several may share the computer. It stays the
    /// same when the player signs in. Empty without a game.
    /// </summary>
    public static string CurrentSaveID => CurrentSaveGame?.GameDataBase.SaveID ?? "";

    /// <summary>
    /// Stores the game after a decision or a claim, so that a crash does not take it back. Only the game that is being played is stored.
    /// False when it is not on the disk. Nobody waits for the cloud, but it gets the game too: no pause tells of a closed lid, or of a player
    /// who walks over to another computer.
    /// </summary>
    public static bool SaveNow(this ISaveGameBase game) =>
        game == CurrentSaveGame
        && AbstractSaveManager.AbstractInstance is { } saves
        && saves.SaveData(synchronize: saves.Backing.CanSync) != AbstractSaveManager.SaveResult.Error;

    /// <summary>The save game that an expression is about: that of the context, else the current one.</summary>
    public static ISaveGameBase? GetSaveGame(this EvaluatorVariables? context) =>
        context == null ? CurrentSaveGame : context.GetContextValue(ContextKey, CurrentSaveGame);
}
