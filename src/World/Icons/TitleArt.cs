using Vantor.Engine.Interface;

/// <summary>What the game shows of itself on its first screens.</summary>
public static class TitleArt
{
    public static readonly Sprite Lake = "scenery/lake",
        WordMark = "scenery/halvik";

    public static Picture MakeWordMark() => new(WordMark, 580) { Name = "Halvik Fishing", At = Place.Top(96, right: 40) };
}
