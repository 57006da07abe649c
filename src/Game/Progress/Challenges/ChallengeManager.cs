/// <summary>
/// Exposes the save game it was constructed with, as a read-only property.
/// </summary>
public sealed class ChallengeManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
