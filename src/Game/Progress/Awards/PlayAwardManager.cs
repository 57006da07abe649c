/// <summary>
/// Holds the save game it was built for; WillSaveForPause does nothing.
/// </summary>
public sealed class PlayAwardManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;

    public void WillSaveForPause() { }
}
