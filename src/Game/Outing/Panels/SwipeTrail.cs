/*
 * Keeps the last 24 points of a stroke, in shares of the picture, and paints them as circles that
 * grow and grow more opaque towards the finger. Begin starts a trail, Follow adds a point, and
 * Fade only raises a flag, after which OnUpdate lowers the opacity until Paint draws nothing.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik;

/// <summary>
/// A trail that follows the finger through a cast, and tells by its colour where the lure would land: yellow short, green on target,
/// red too far, orange beside the line.
/// </summary>
public sealed class SwipeTrail : Graphic
{
    const int Length = 24;
    const float FadeTime = .75f;

    readonly Queue<Vector2> points = new(Length);
    float opacity;
    bool fades;

    public SwipeTrail() => At = Place.Fill();

    public void Begin(Vector2 viewport)
    {
        points.Clear();
        (opacity, fades, Colour) = (1, false, Palette.Cream);
        Follow(viewport, null);
    }

    public void Follow(Vector2 viewport, CastResult? result)
    {
        if (points.Count == Length)
            points.Dequeue();
        points.Enqueue(viewport);
        // A null result keeps the colour already shown, so a stroke without a landing place yet
        // stays cream.
        Colour = ColourOf(result) ?? Colour;
    }

    public void Fade(CastResult? result = null)
    {
        fades = true;
        Colour = ColourOf(result) ?? Colour;
    }

    /// <summary>
    /// Direction is tested before distance: a cast that is both short and beside the line is
    /// orange, not yellow.
    /// </summary>
    static Colour? ColourOf(CastResult? result) =>
        result switch
        {
            null => (Colour?)null,
            { AngleAccuracy: not CastDirection.OnLine } => Palette.Orange,
            { SpeedAccuracy: CastDistance.Short } => Palette.Gold,
            { SpeedAccuracy: CastDistance.OnTarget } => (Colour)"#7BE04F",
            _ => Palette.Red,
        };

    protected override void OnUpdate()
    {
        if (fades)
            opacity = MathF.Max(0, opacity - Clock.UnscaledDeltaTime / FadeTime);
    }

    protected override void Paint(Painter painter, Area area)
    {
        if (opacity <= 0)
            return;
        var i = 0;
        Vector2? before = null;
        foreach (var point in points)
        {
            var at = new Vector2(area.Left + area.Width * point.X, area.Bottom + area.Height * point.Y);
            var share = ++i / (float)points.Count;
            // Fills the gap to the previous point with a circle about every 7 units: a gap of 70
            // takes 10, and 40 is the limit. The first point has no predecessor and gets one.
            var steps = before is { } last ? Math.Clamp((int)(Vector2.Distance(last, at) / 7), 1, 40) : 1;
            for (var k = 1; k <= steps; k++)
                painter.Circle(Vector2.Lerp(before ?? at, at, k / (float)steps), 4 + 15 * share, Colour.WithAlpha(opacity * share * .55f));
            before = at;
        }
    }
}
