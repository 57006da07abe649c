using Vantor.Util;

namespace Vantor.Saving;

/// A save game as the catalogue, the wallet and awards see it.
public interface ISaveGameBase
{
    /// Makes the save's values known to expressions that are evaluated with the context.
    void AddToContext(EvaluatorVariables context);
}

public static class SaveGameExtensions
{
    /// Where `AddToContext` leaves the save game itself.
    public const string ContextKey = "$SaveGame";

    /// The save game that an expression is about.
    public static ISaveGameBase? GetSaveGame(this EvaluatorVariables? context) => context?.GetContextValue<ISaveGameBase?>(ContextKey, null);
}
