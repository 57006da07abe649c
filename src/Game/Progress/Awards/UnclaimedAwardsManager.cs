/// <summary>
/// Keeps the save game given at construction, which cannot be exchanged later.
/// </summary>
public sealed class UnclaimedAwardsManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
