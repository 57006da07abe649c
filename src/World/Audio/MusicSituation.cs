namespace Halvik;

/// <summary>What is going on, as far as the music is concerned.</summary>
public enum MusicSituation
{
    BeforeLaunch = 0,
    MainMenu = 1,
    WorldMap = 2,
    LakeMap = 3,
    Fishing = 4,
    NormalFish = 5,
    LuckyFish = 6,
    LegendaryFish = 7,
    LevelUp = 8,

    /// <summary>Lets the music go on as it is.</summary>
    Previous = 9,
    None = 10,
}
