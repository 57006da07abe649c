/*
 * Frames a single inner picture on a rounded blue square; setting `Sprite` changes what it shows.
 */
using Vantor.Engine.Interface;

namespace Halvik.Desktop;

/// <summary>A player's picture in its frame; an outline without one.</summary>
sealed class Avatar : Inset
{
    readonly Picture picture = new();

    public Avatar(float size)
    {
        Size = new(size);
        Padding = 0;
        Radius = size * .16f;
        Colour = Palette.Blue;
        Pack = Align.End;
        picture.Size = new(size * .94f);
        Add(picture);
    }

    public Sprite? Sprite
    {
        // Sprite and colour change together, or a portrait set after the outline would keep the
        // outline's tint.
        set => (picture.Sprite, picture.Colour) = value == null ? (Icons.Person, Palette.Mist) : (value, Vantor.Engine.Colour.White);
    }
}
