using System.Numerics;
using Vantor.Engine.Graphics;

namespace Vantor.Engine.Interface.Painting;

/// <summary>
/// What widgets draw with: shapes, sprites and text, in units from the widget's pivot, y upwards.
/// Everything is gathered first and sent to the GPU in as few batches as there are changes of outside textures.
/// </summary>
public sealed class Painter
{
    internal readonly record struct Batch(int Start, Texture? Outside, float Blur = 0);

    PaintItem[] items = new PaintItem[4096];
    readonly List<Batch> batches = [];
    Matrix3x2 place = Matrix3x2.Identity;
    Vector4 clip;
    Vector2 lastCenter;

    internal int Count { get; private set; }
    internal ReadOnlySpan<PaintItem> Items => items.AsSpan(0, Count);
    internal List<Batch> Batches => batches;

    /// <summary>Seconds since the last frame that was drawn, for widgets that move while they are painted.</summary>
    public float Seconds { get; private set; }
    double paintedAt;

    /// <summary>The opacity that the drawn widget inherits from everything above it.</summary>
    public float Opacity { get; internal set; } = 1;

    /// <summary>Window pixels a unit where the widget is drawn.</summary>
    public float Scale { get; private set; } = 1;

    /// <summary>
    /// The scale that letters and sprites are drawn for: that of the place at rest, so that a moving card is not drawn anew each frame.
    /// </summary>
    public float RasterScale { get; internal set; } = 1;

    /// <summary>Whether the widget is neither turned nor scaled, so that text may stand on whole pixels.</summary>
    internal bool IsUpright { get; private set; }

    internal Matrix3x2 Place
    {
        get => place;
        set
        {
            place = value;
            Scale = MathF.Sqrt(value.M11 * value.M11 + value.M12 * value.M12);
            IsUpright = value.M12 == 0 && value.M21 == 0 && value.M11 == value.M22;
        }
    }

    internal Vector4 Clip
    {
        get => clip;
        set => clip = value;
    }

    internal void Begin()
    {
        Count = 0;
        batches.Clear();
        batches.Add(new Batch(0, null));
        Opacity = 1;
        Seconds = (float)(Clock.UnscaledTimePrecise - paintedAt);
        paintedAt = Clock.UnscaledTimePrecise;
        clip = new Vector4(0, 0, Window.Width, Window.Height);
    }

    public void Fill(Area area, float radius, in Gradient colours) => AddShape(area, radius, colours, 0, 0);

    /// <summary>The outline of a shape, drawn inside the area.</summary>
    public void Ring(Area area, float radius, float width, in Gradient colours) => AddShape(area, radius, colours, 0, width);

    /// <summary>A blurred copy of a shape.</summary>
    public void Shadow(Area area, float radius, float blur, in Gradient colours) => AddShape(area, radius, colours, blur, 0);

    public void Circle(Vector2 center, float radius, in Gradient colours) =>
        AddShape(Area.Around(center, new Vector2(radius * 2)), radius, colours, 0, 0);

    /// <summary>Part of a ring, clockwise from the top; 1 is a full turn.</summary>
    public void Arc(Vector2 center, float radius, float width, float from, float length, in Gradient colours, bool roundEnds = false)
    {
        if (length <= 0)
            return;
        ref var item = ref AddShape(Area.Around(center, new Vector2(radius * 2)), radius, colours, 0, width);
        item.ArcFrom = from;
        item.ArcLength = MathF.Min(1, length);
        if (!roundEnds || length >= 1)
            return;
        foreach (var turn in (ReadOnlySpan<float>)[from, from + length])
        {
            var (sin, cos) = MathF.SinCos(turn * MathF.Tau);
            // The end's place in the gradient gives its colour.
            var end = center + new Vector2(sin, cos) * (radius - width / 2);
            Circle(end, width / 2, colours.Middle);
        }
    }

    /// <summary>Blurs all that was drawn so far; 1 leaves nothing sharp.</summary>
    public void BlurBehind(float strength) => batches.Add(new Batch(Count, null, strength * Opacity));

    /// <summary>A wedge of a disc.</summary>
    public void Pie(Vector2 center, float radius, float from, float length, in Gradient colours) =>
        Arc(center, radius, radius, from, length, colours);

    /// <summary>Lays a repeated pattern of opacity over a shape.</summary>
    public void Pattern(Area area, float radius, Sprite pattern, float tile, Colour colour)
    {
        if (!pattern.TryResolve(tile * RasterScale, tile * RasterScale, out var source))
            return;
        ref var item = ref AddShape(area, radius, colour, 0, 0);
        item.Kind = (int)ItemKind.Pattern;
        item.Tile = tile;
        item.Source = source.Uv;
        item.Texture = source.Slot;
    }

    /// <summary>Draws a sprite as large as the area.</summary>
    public void Draw(Sprite sprite, Area area, in Gradient tint, bool mirrored = false)
    {
        if (!sprite.TryResolve(area.Width * RasterScale, area.Height * RasterScale, out var source))
            return;
        Draw(source, area, mirrored ? Mirror(source.Uv) : source.Uv, tint);
    }

    /// <summary>The same, turned by degrees clockwise about the middle of the area.</summary>
    public void DrawTurned(Sprite sprite, Area area, in Gradient tint, float degrees)
    {
        var before = Count;
        Draw(sprite, area, tint);
        if (Count > before)
            TurnLast(-degrees);
    }

    /// <summary>
    /// A sprite that moves like a fish or a plant: a wave runs from its right end, which keeps still, to its left end, which swings
    /// by `sway` units. It is rasterized for `width` alone, so `scale` may change every frame. Degrees are counter-clockwise.
    /// </summary>
    public void DrawBent(
        Sprite sprite,
        Vector2 center,
        float width,
        Vector2 scale,
        float degrees,
        Colour tint,
        float sway = 0,
        float phase = 0
    )
    {
        var height = width * sprite.Size.Y / sprite.Size.X;
        if (MathF.Abs(scale.X * scale.Y) < .01f || !sprite.TryResolve(width * RasterScale, height * RasterScale, out var source))
            return;
        var before = place;
        Place =
            Matrix3x2.CreateScale(scale)
            * Matrix3x2.CreateRotation(degrees * Maths.ToRadians)
            * Matrix3x2.CreateTranslation(center)
            * before;
        IsUpright = false;
        var strips = sway == 0 ? 1 : 12;
        for (var i = 0; i < strips; i++)
        {
            var (from, to) = ((float)i / strips, (i + 1f) / strips);
            var (left, right, uv) = (Swing(1 - from), Swing(1 - to), source.Uv);
            var strip = new Area((from - .5f) * width, (left + right - height) / 2, width / strips, height);
            Draw(source, strip, uv with { X = Maths.Lerp(uv.X, uv.Z, from), Z = Maths.Lerp(uv.X, uv.Z, to) }, tint);
            ref var item = ref items[Count - 1];
            item.AxisX += item.AxisY * ((right - left) / strip.Width);
        }
        Place = before;

        float Swing(float along) => sway * along * along * MathF.Sin(phase - along * 4);
    }

    /// <summary>A stroke with round ends; the gradient's top is at `from`.</summary>
    public void Line(Vector2 from, Vector2 to, float width, in Gradient colours, float blur = 0)
    {
        var along = from - to;
        AddShape(Area.Around((from + to) / 2, new Vector2(width, along.Length() + width)), width / 2, colours, blur, 0);
        TurnLast(MathF.Atan2(-along.X, along.Y) * Maths.ToDegrees);
    }

    /// <summary>Draws one of many copies of a sprite that differ in size; all are made from the largest.</summary>
    internal void DrawSmall(Sprite sprite, float largest, Vector2 center, float size, float degrees, Colour tint)
    {
        var whole = sprite.Size / MathF.Max(sprite.Size.X, sprite.Size.Y);
        if (!sprite.TryResolve(whole.X * largest * RasterScale, whole.Y * largest * RasterScale, out var source))
            return;
        Draw(source, Area.Around(center, whole * size), source.Uv, tint);
        TurnLast(degrees);
    }

    void TurnLast(float degrees)
    {
        ref var item = ref items[Count - 1];
        var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
        (item.AxisX, item.AxisY) = (item.AxisX * cos + item.AxisY * sin, item.AxisY * cos - item.AxisX * sin);
    }

    internal static Vector4 Mirror(Vector4 uv) => new(uv.Z, uv.Y, uv.X, uv.W);

    internal void Draw(in SpriteSource source, Area area, Vector4 uv, in Gradient tint)
    {
        if (source.Outside != null)
            UseOutsideTexture(source.Outside);
        ref var item = ref Add(area, tint);
        item.Kind = (int)ItemKind.Sprite;
        item.Source = uv;
        item.Texture = source.Slot;
        if (IsUpright && MathF.Abs(area.Width * Scale - source.Width) < 1 && MathF.Abs(area.Height * Scale - source.Height) < 1)
            StandOnPixels(ref item, source);
    }

    /// <summary>A sprite that is drawn as large as it was made is sharp only where its pixels meet the window's.</summary>
    static void StandOnPixels(ref PaintItem item, in SpriteSource source)
    {
        var size = new Vector2(source.Width, source.Height);
        var corner = item.Center - size / 2;
        item.Center = new Vector2(MathF.Round(corner.X), MathF.Round(corner.Y)) + size / 2;
        item.Half = size / 2 / item.AxisX.X;
    }

    /// <summary>A radial fill of a sprite, clockwise from the top.</summary>
    internal void DrawTurn(in SpriteSource source, Area area, Vector4 uv, in Gradient tint, float turn)
    {
        Draw(source, area, uv, tint);
        items[Count - 1].ArcLength = turn;
    }

    /// <summary>
    /// A letter: its corner counted from the text's origin in the pixels that it was drawn for, the axes one such pixel long.
    /// </summary>
    internal void DrawPixels(in SpriteSource source, Vector2 origin, Vector2 axisX, Vector2 axisY, Vector2 corner, uint colour)
    {
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        ref var item = ref items[Count++];
        var half = new Vector2(source.Width, source.Height) / 2;
        var center = corner + half;
        item = default;
        item.Center = origin + axisX * center.X + axisY * center.Y;
        item.AxisX = axisX;
        item.AxisY = axisY;
        item.Half = half;
        item.Source = source.Uv;
        item.ArcLength = 1;
        item.MiddleAt = .5f;
        item.Texture = source.Slot;
        item.Clip = clip;
        item.Top = item.Middle = item.Bottom = colour;
    }

    ref PaintItem AddShape(Area area, float radius, in Gradient colours, float blur, float stroke)
    {
        ref var item = ref Add(area, colours);
        item.Kind = (int)ItemKind.Shape;
        item.Radius = MathF.Min(radius, MathF.Min(area.Width, area.Height) / 2);
        item.Blur = blur;
        item.Stroke = stroke;
        if (stroke > 0)
            item.Hole = Inner(new Area(-area.Width / 2, -area.Height / 2, area.Width, area.Height).Shrunk(stroke), item.Radius - stroke);
        return ref item;
    }

    /// <summary>Tells that an opaque shape covers the last one, so that only what looks out from under it is drawn.</summary>
    internal void HideUnder(Area cover, float radius)
    {
        if (Opacity < 1)
            return;
        ref var item = ref items[Count - 1];
        item.Hole = Inner(cover.Moved(-lastCenter.X, -lastCenter.Y), radius);
    }

    /// <summary>A rectangle within a rounded one.</summary>
    static Vector4 Inner(Area area, float radius)
    {
        const float corner = .3f,
            spare = 2;
        area = area.Shrunk(MathF.Max(0, radius) * corner + spare);
        return area is { Width: > 0, Height: > 0 } ? new Vector4(area.Left, area.Bottom, area.Right, area.Top) : default;
    }

    ref PaintItem Add(Area area, in Gradient colours)
    {
        if (Count == items.Length)
            Array.Resize(ref items, Count * 2);
        ref var item = ref items[Count++];
        item = default;
        lastCenter = area.Center;
        item.Center = Vector2.Transform(lastCenter, place);
        item.AxisX = new Vector2(place.M11, place.M12);
        item.AxisY = new Vector2(place.M21, place.M22);
        item.Half = area.Size / 2;
        item.ArcLength = 1;
        item.MiddleAt = colours.MiddleAt;
        item.Clip = clip;
        item.Top = colours.Top.Premultiplied(Opacity);
        item.Middle = colours.Middle == colours.Top ? item.Top : colours.Middle.Premultiplied(Opacity);
        item.Bottom = colours.Bottom == colours.Top ? item.Top : colours.Bottom.Premultiplied(Opacity);
        return ref item;
    }

    void UseOutsideTexture(Texture texture)
    {
        var last = batches[^1];
        if (last.Outside == texture)
            return;
        if (last.Outside == null)
            batches[^1] = last with { Outside = texture };
        else
            batches.Add(new Batch(Count, texture));
    }

    /// <summary>
    /// Whether the area is so far outside of the clip rectangle (more than its own diagonal) that no scrolling shows it at
    /// once.
    /// </summary>
    internal bool IsFarOutOfView(Area area)
    {
        var (center, reach) = (Vector2.Transform(area.Center, place), area.Size.Length() * Scale * 1.5f);
        return center.X < clip.X - reach || center.Y < clip.Y - reach || center.X > clip.Z + reach || center.Y > clip.W + reach;
    }

    /// <summary>
    /// Clips to the area, at whole pixels, until the next call; returns the clip rectangle that was in force. An edge in the middle of a pixel
    /// would have it in one picture and not in another.
    /// </summary>
    internal Vector4 ClipTo(Area area)
    {
        var before = clip;
        clip = Vector4.Round(Cut(clip, area, place));
        return before;
    }

    /// <summary>What a clip rectangle (left, bottom, right, top) leaves of an area at its place.</summary>
    internal static Vector4 Cut(Vector4 clip, Area area, Matrix3x2 place)
    {
        var a = Vector2.Transform(new Vector2(area.Left, area.Bottom), place);
        var b = Vector2.Transform(new Vector2(area.Right, area.Top), place);
        var (low, high) = (Vector2.Min(a, b), Vector2.Max(a, b));
        return new(MathF.Max(clip.X, low.X), MathF.Max(clip.Y, low.Y), MathF.Min(clip.Z, high.X), MathF.Min(clip.W, high.Y));
    }
}
