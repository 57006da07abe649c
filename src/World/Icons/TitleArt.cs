using Vantor.Engine.Interface;

/// <summary>What the game shows of itself on its first screens.</summary>
public static class TitleArt
{
    public static readonly Sprite Lake = "scenery/lake",
        WordMark = "scenery/halvik";

    /// <summary>The sign that more is coming, which also lies over a lake's photograph.</summary>
    public static Spinner MakeSpinner() => new(96) { At = Place.Bottom(70), Colour = Palette.Cream };

    public static Picture MakeWordMark() => new(WordMark, 580) { Name = "Halvik Fishing", At = Place.Top(96, right: 40) };
}
