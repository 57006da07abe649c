/*
 * Keeps the save game that it is built with.
 */
namespace Vantor.Saving;

public sealed class InventoryManager(ISaveGameBase saveGame)
{
    readonly ISaveGameBase saveGame = saveGame;
}
