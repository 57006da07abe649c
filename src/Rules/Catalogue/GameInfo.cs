namespace Halvik;

/// <summary>The game as players know it.</summary>
public static class GameInfo
{
    public const string Title = "Halvik Fishing";

    /// <summary>The title over what players share with friends.</summary>
    public const string SharedTitle = "Halvik Tide Haul";
}
