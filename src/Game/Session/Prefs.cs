/// <summary>
/// Gives access to a save game's preferences, looked up through the save game at each read.
/// </summary>
public sealed class Prefs(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
    public PreferencesData Data => SaveGame.PreferencesData;

    public void BecomeCurrentGame() { }
}
