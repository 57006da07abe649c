namespace Halvik;

/// <summary>What a sound belongs to. The names are also those of the mixer's groups and, with "Volume" added, of its parameters.</summary>
public enum SoundCategory
{
    Ambience = 0,
    Gameplay = 1,
    Master = 2,
    Music = 3,
    UI = 4,
}
