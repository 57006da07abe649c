/// <summary>
/// Belongs to one save game, set once in the constructor.
/// </summary>
public sealed class PrestorManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
