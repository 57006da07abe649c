/*
 * Holds three colours and the position of the middle one as an immutable value; each change
 * returns a copy that keeps MiddleAt.
 */
namespace Vantor.Engine.Interface.Painting;

/// <summary>A colour, or up to three from top to bottom.</summary>
public readonly record struct Gradient(Colour Top, Colour Middle, Colour Bottom, float MiddleAt = .5f)
{
    /// <summary>
    /// The middle is the halfway mix, so with MiddleAt at .5 two colours blend evenly.
    /// </summary>
    public Gradient(Colour top, Colour bottom)
        : this(top, Colour.Lerp(top, bottom, .5f), bottom) { }

    public static implicit operator Gradient(Colour colour) => new(colour, colour, colour);

    public static implicit operator Gradient(string html) => (Colour)html;

    public Gradient Faded(float opacity) =>
        this with
        {
            Top = Top.Faded(opacity),
            Middle = Middle.Faded(opacity),
            Bottom = Bottom.Faded(opacity),
        };

    public Gradient Tinted(Colour tint) =>
        tint == Colour.White ? this : this with { Top = Top * tint, Middle = Middle * tint, Bottom = Bottom * tint };

    /// <summary>The same gradient, nearer to white.</summary>
    public Gradient Lighter(float by) => this with { Top = Light(Top, by), Middle = Light(Middle, by), Bottom = Light(Bottom, by) };

    /// <summary>
    /// White takes on the colour's own opacity first, so mixing changes only the lightness: 0
    /// leaves the colour, 1 gives white, equally opaque.
    /// </summary>
    static Colour Light(Colour colour, float by) => Colour.Lerp(colour, Colour.White with { A = colour.A }, by);
}
