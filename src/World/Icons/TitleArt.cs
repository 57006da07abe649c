using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>What the game shows of itself on its first screens.</summary>
public static class TitleArt
{
    public static readonly Sprite Lake = "scenery/lake",
        WordMark = "scenery/halvik";

    /// <summary>Says on a painted view or a photograph that something is on its way. The disc keeps it apart from glittering water.</summary>
    public static Inset MakeSpinner() =>
        new()
        {
            At = Place.Bottom(56),
            Padding = 14,
            Radius = 62,
            Colour = Palette.Night.WithAlpha(.5f),
            Children = { new Spinner(96) { Colour = Palette.Cream } },
        };

    public static Picture MakeWordMark() => new(WordMark, 580) { Name = "Halvik Fishing", At = Place.Top(96, right: 40) };
}
