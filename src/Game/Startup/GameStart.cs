/// What every scene relies on, for one that is opened without the way that players come.
public static class GameStart
{
    public static void Prepare()
    {
        SoundManager.Initialize(InitializeSounds.CreateGameMixer());
        _ = HalvikSaveManager.Instance ?? new HalvikSaveManager();
    }
}
