namespace Halvik;

/// <summary>Where an outing leads after a catch.</summary>
public enum AfterCatch
{
    NextCast,

    /// <summary>The player sees how the outing stands, and fishes on or hands in the score.</summary>
    Standings,

    /// <summary>The outing is over.</summary>
    Leave,
}
