/*
 * Keeps the save game that it is built with.
 */
namespace Vantor.Saving;

public sealed class ExpirablesManager(ISaveGameBase saveGame)
{
    readonly ISaveGameBase saveGame = saveGame;
}
