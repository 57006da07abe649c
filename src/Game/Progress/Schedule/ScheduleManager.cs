/// <summary>
/// Bound to one save game; its three lifecycle methods do nothing.
/// </summary>
public sealed class ScheduleManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;

    public void BecomeCurrentGame() { }
    public void ResignCurrentGame() { }
    public void WillSaveForPause() { }
}
