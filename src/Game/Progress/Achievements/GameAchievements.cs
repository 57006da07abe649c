public sealed class GameAchievements(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;

    public void ResignCurrentGame() { }
}
