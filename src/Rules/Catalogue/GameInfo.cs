/// <summary>The game as players know it.</summary>
public static class GameInfo
{
    public const string Title = "Halvik Fishing";
}
