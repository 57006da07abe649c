using Vantor.Config;
using Vantor.Util;

namespace Vantor.Saving;

/// <summary>
/// The timed items of a save game: those from the ledger and those granted in play. The later date counts; they do not add up.
/// </summary>
public sealed class ExpirablesManager(ISaveGameBase saveGame)
{
    public DateTime GetExpirationDate(IExpirableItem item)
    {
        var (bought, granted) = (
            saveGame.TransactionsBase.GetExpirationDate(item),
            saveGame.GameDataBase.Expirables.GetExpirationDate(item.ID)
        );
        return bought > granted ? bought : granted;
    }

    /// <summary>Grants an item in play. One that still runs at the reference date, by default now, is extended.</summary>
    public void PurchaseInGame(IExpirableItem item, DateTime? referenceDate = null)
    {
        var (start, running) = (referenceDate ?? GameTime.Latest, GetExpirationDate(item));
        if (KnownTime.IsMissing)
            saveGame.GameDataBase.Expirables.NoteGuess(item.ID, start, saveGame.TransactionsBase.GetPurchases(item));
        saveGame.GameDataBase.Expirables.SetExpirationDate(
            item.ID,
            item.CalculateExpirationDate(running > start ? running : start),
            saveGame
        );
    }
}
