using System.Numerics;
using Vantor.Engine.Interface.Painting;

namespace Vantor.Engine.Interface;

/// <summary>Which part of a picture shows while its `Fill` is below 1.</summary>
public enum FillFrom
{
    Left,
    Right,
    Bottom,
    Top,
    Around,
}

/// <summary>
/// Shows a sprite. Without a size of its own it is as large as the sprite, or as high or wide as is said, in its proportions.
/// </summary>
public class Picture : Graphic, IContent
{
    public Picture() { }

    public Picture(Sprite? sprite, float height = 0) => (Sprite, LikedHeight) = (sprite, height);

    Colour? ownColour;
    Action? stopWaiting;

    public Sprite? Sprite
    {
        get;
        set
        {
            stopWaiting?.Invoke();
            field = value;
            Relayout();
        }
    }

    /// <summary>Icons in one colour take on the ink of what they stand on, unless it is set.</summary>
    public override Colour Colour
    {
        get => ownColour ?? (Current is { IsOneColour: true } ? Surface.Ink : Colour.White);
        set => ownColour = value;
    }

    /// <summary>
    /// Returns a callback that shows a sprite which is still loading. It does nothing when the picture has been told to show
    /// something else by then.
    /// </summary>
    public Action<Sprite?> Await(Sprite? meanwhile = null)
    {
        Sprite = meanwhile;
        var isWanted = true;
        stopWaiting = () => isWanted = false;
        return arrived =>
        {
            if (isWanted && !IsDestroyed)
                Sprite = arrived;
        };
    }

    /// <summary>Shown instead of `Sprite` while it is set.</summary>
    public Sprite? OverrideSprite
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    /// <summary>The part of the picture that is shown, 0..1.</summary>
    public float Fill
    {
        get;
        set => field = Maths.Clamp01(value);
    } = 1;
    public FillFrom FillFrom { get; set; }

    /// <summary>Draws the sprite as large as it fits without distorting it.</summary>
    public bool KeepProportions { get; set; } = true;
    public bool Mirrored { get; set; }

    /// <summary>Nine-slice scaling: the distances of its cuts from the sprite's edges, in units of the sprite.</summary>
    public Edges? Slices { get; set; }

    /// <summary>The height in its proportions when nobody gives the box a size.</summary>
    public float LikedHeight
    {
        get;
        set
        {
            field = value;
            Relayout();
        }
    }

    internal SaturationBrightnessContrast? Grading { get; set; }

    internal Sprite? Current => OverrideSprite ?? Sprite;

    /// <summary>Whether there is nothing to show, or not yet.</summary>
    public bool IsEmpty => Current == null;

    Vector2 IContent.Measure(float maxWidth)
    {
        var size = Current?.Size ?? default;
        if (size.X <= 0 || size.Y <= 0)
            return default;
        if (Box.HasOwnWidth && !Box.HasOwnHeight)
            return size * (maxWidth / size.X);
        var height =
            Box.HasOwnHeight ? Box.SizeDelta.Y
            : LikedHeight > 0 ? LikedHeight
            : size.Y;
        return size * (height / size.Y);
    }

    protected override void Paint(Painter painter, Area area)
    {
        if (Current is not { } sprite || Fill <= 0 || area.Width <= 0 || area.Height <= 0)
            return;
        sprite = Grading?.GetModifiedSprite(sprite) ?? sprite;
        // Sprites are made when they are first painted: those in view come first.
        if (painter.IsFarOutOfView(area))
            return;
        if (Slices is { } slices)
        {
            PaintSliced(painter, sprite, area, slices);
            return;
        }
        if (KeepProportions && sprite.Size is { X: > 0, Y: > 0 } size)
        {
            var scale = MathF.Min(area.Width / size.X, area.Height / size.Y);
            area = Area.Around(area.Center, size * scale);
        }
        if (!sprite.TryResolve(area.Width * painter.RasterScale, area.Height * painter.RasterScale, out var source))
            return;
        var uv = Mirrored ? Painter.Mirror(source.Uv) : source.Uv;
        if (Fill >= 1)
            painter.Draw(source, area, uv, Colour);
        else if (FillFrom == FillFrom.Around)
            painter.DrawTurn(source, area, uv, Colour, Fill);
        else
            PaintPart(painter, source, area, uv);
    }

    void PaintPart(Painter painter, in SpriteSource source, Area area, Vector4 uv)
    {
        var (low, high) = FillFrom switch
        {
            FillFrom.Left => (Vector2.Zero, new Vector2(Fill, 1)),
            FillFrom.Right => (new Vector2(1 - Fill, 0), Vector2.One),
            FillFrom.Bottom => (Vector2.Zero, new Vector2(1, Fill)),
            _ => (new Vector2(0, 1 - Fill), Vector2.One),
        };
        var part = new Area(
            area.Left + area.Width * low.X,
            area.Bottom + area.Height * low.Y,
            area.Width * (high.X - low.X),
            area.Height * (high.Y - low.Y)
        );
        painter.Draw(
            source,
            part,
            new Vector4(
                uv.X + (uv.Z - uv.X) * low.X,
                uv.Y + (uv.W - uv.Y) * low.Y,
                uv.X + (uv.Z - uv.X) * high.X,
                uv.Y + (uv.W - uv.Y) * high.Y
            ),
            Colour
        );
    }

    void PaintSliced(Painter painter, Sprite sprite, Area area, Edges cuts)
    {
        if (!sprite.TryResolve(sprite.Size.X * painter.RasterScale, sprite.Size.Y * painter.RasterScale, out var source))
            return;
        Span<float> x = [0, cuts.Left, area.Width - cuts.Right, area.Width],
            y = [0, cuts.Bottom, area.Height - cuts.Top, area.Height];
        Span<float> u = [0, cuts.Left / sprite.Size.X, 1 - cuts.Right / sprite.Size.X, 1],
            v = [0, cuts.Bottom / sprite.Size.Y, 1 - cuts.Top / sprite.Size.Y, 1];
        var uv = source.Uv;
        for (var row = 0; row < 3; row++)
        for (var column = 0; column < 3; column++)
        {
            var part = new Area(area.Left + x[column], area.Bottom + y[row], x[column + 1] - x[column], y[row + 1] - y[row]);
            if (part is { Width: > 0, Height: > 0 })
                painter.Draw(
                    source,
                    part,
                    new Vector4(
                        float.Lerp(uv.X, uv.Z, u[column]),
                        float.Lerp(uv.Y, uv.W, v[row]),
                        float.Lerp(uv.X, uv.Z, u[column + 1]),
                        float.Lerp(uv.Y, uv.W, v[row + 1])
                    ),
                    Colour
                );
        }
    }
}
