public sealed class LakeStatusManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;
}
