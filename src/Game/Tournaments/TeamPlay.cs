/// <summary>
/// Ties team play to the save game it was made for.
/// </summary>
public sealed class TeamPlay(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
