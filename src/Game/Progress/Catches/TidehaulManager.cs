/// <summary>
/// Tied for its lifetime to the save game it is given.
/// </summary>
public sealed class TidehaulManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
