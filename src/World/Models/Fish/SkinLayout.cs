/*
 * Maps between a fish's body coordinates and the pixels of its skin picture. The constructor boxes
 * the body and the unpaired fins, fits that box into the area above StripTop, and gives each
 * paired fin a FinPatch in the strip below. Pixel and Side convert in opposite directions, Uv
 * turns pixels into shares of the picture, and the small properties point at the colours in the
 * strip's left end.
 */
using System.Numerics;

namespace Halvik;

/// <summary>Where things lie in a fish's picture: the side view above, and a strip at the bottom for what the body would hide.</summary>
public sealed class SkinLayout
{
    readonly float left,
        top;

    public int Width { get; }
    public int Height { get; }
    public int StripTop { get; }

    /// <summary>How many pixels of the picture a body length takes.</summary>
    public float Scale { get; }

    public SkinLayout(FishForm form, int width)
    {
        (Width, Height) = (width, width / 2);
        // With a width of 2048 the height is 1024, and the strip takes the 192 rows from 832 down.
        StripTop = Height - Height * 3 / 16;
        var (low, high) = (new Vector2(-.02f - form.Underbite, 9), new Vector2(1, -9));
        for (var place = 0f; place <= 1; place += .02f)
            (low.Y, high.Y) = (MathF.Min(low.Y, form.Belly(place)), MathF.Max(high.Y, form.Back(place)));
        foreach (var fin in form.Fins)
            if (!fin.IsPaired)
                foreach (var tip in fin.Tips)
                    (low, high) = (Vector2.Min(low, tip), Vector2.Max(high, tip));
        low -= new Vector2(.01f);
        high += new Vector2(.01f);
        (left, top) = (low.X, high.Y);
        // One scale for both axes keeps the fish undistorted: a box of 1.2 by .5 in 2048 by 832
        // takes 1664, the smaller of 1707 and 1664.
        Scale = MathF.Min(Width / (high.X - low.X), StripTop / (high.Y - low.Y));
        var patches = form.Fins.Count(fin => fin.IsPaired);
        Fins = new FinPatch?[form.Fins.Count];
        // i follows form.Fins and k counts paired fins, so an unpaired one leaves null at its
        // index. Two patches start at .2 and .6 of the width, with 2 pixels kept free on each
        // side.
        for (int i = 0, k = 0; i < Fins.Length; i++)
            if (form.Fins[i].IsPaired)
                Fins[i] = new FinPatch(
                    form.Fins[i],
                    new Vector2(Width * (.2f + .8f * k++ / patches) + 2, StripTop + 2),
                    new Vector2(Width * .8f / patches - 4, Height - StripTop - 4)
                );
    }

    public FinPatch?[] Fins { get; }
    public Vector2 EyeCenter => new(Width * .055f, (StripTop + Height) / 2f);
    public float EyeRadius => MathF.Min(Width * .045f, (Height - StripTop) * .46f);

    /// <summary>The mouth's inside runs from the lips to the throat.</summary>
    public Vector2 Mouth(float depth) => new(Width * (.1135f + .028f * depth), (StripTop + Height) / 2f);

    public Vector2 Whisker => new(Width * .158f, (StripTop + Height) / 2f);
    public Vector2 Tooth => new(Width * .178f, (StripTop + Height) / 2f);

    /// <summary>
    /// Heights grow upward but pixel rows grow downward, hence top minus y; Side undoes the same
    /// step.
    /// </summary>
    public Vector2 Pixel(Vector2 side) => new((side.X - left) * Scale, (top - side.Y) * Scale);

    public Vector2 Side(float x, float y) => new(x / Scale + left, top - y / Scale);

    public Vector2 Uv(Vector2 pixel) => new(pixel.X / Width, pixel.Y / Height);
}

/// <summary>The corner of the picture that shows a paired fin.</summary>
public sealed class FinPatch
{
    readonly Vector2 origin,
        corner;
    public float Scale { get; }

    public FinPatch(FinFan fin, Vector2 corner, Vector2 size)
    {
        this.corner = corner;
        var (low, high) = (new Vector2(9), new Vector2(-9));
        foreach (var point in fin.Roots.Concat(fin.Tips))
            (low, high) = (Vector2.Min(low, point), Vector2.Max(high, point));
        low -= new Vector2(.006f);
        high += new Vector2(.006f);
        Scale = MathF.Min(size.X / (high.X - low.X), size.Y / (high.Y - low.Y));
        origin = new Vector2(low.X, high.Y);
    }

    /// <summary>
    /// The box's upper left corner, margin included, lands on the patch's corner, and y is flipped
    /// as in the side view.
    /// </summary>
    public Vector2 Pixel(Vector2 point) => corner + new Vector2(point.X - origin.X, origin.Y - point.Y) * Scale;
}
