/*
 * Holds its save game; becoming or resigning current changes nothing.
 */
namespace Vantor.Saving;

public sealed class CurrencyManager(ISaveGameBase saveGame)
{
    readonly ISaveGameBase saveGame = saveGame;

    public void BecomeCurrentGame() { }
    public void ResignCurrentGame() { }
}
