/*
 * Paints a house film as a function of time. On each Paint the stage notes the painter and the
 * origin, then hands itself to the film's Play, which calls back into the drawing methods here
 * with positions in stage units; Point and Rectangle turn those into screen positions. Later calls
 * cover earlier ones, so a film paints from back to front and starts with Scenery, which also sets
 * the tint for the art. Movement is computed from the seconds and from Scatter, not carried over
 * from the last frame.
 */
using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Engine.Interface.Painting;

namespace Halvik.Desktop;

/// <summary>The light of a scene. `Tint` falls on everything that is drawn art.</summary>
sealed record Daylight(Gradient Sky, Gradient Water, Colour Tint, float Sunshine)
{
    /// <summary>
    /// Sunshine runs from 0 to 1 and scales the sun's glow and the beams. At Dusk's 0 both vanish;
    /// at Rainy's .15 a faint glow stays, but the sun's disc, which fades in from .15 to .5, does
    /// not show.
    /// </summary>
    public static readonly Daylight Noon =
            new(new("#3F9BB8", "#8FCBC8", "#F6EBC4"), new("#56B5B4", "#237F94", "#103F58", .4f), Colour.White, 1),
        Evening = new(new("#2C7F9E", "#F6DDA6", "#FFB468", .6f), new("#7DB3A0", "#23748F", "#0D3145", .35f), "#FFEED8", .8f),
        Dusk = new(new("#14284A", "#5A4478", "#E8804E", .6f), new("#4A5478", "#16405E", "#071E2C", .3f), "#B4B4D2", 0),
        Rainy = new(new("#4A6372", "#7C929C", "#C4D3CE"), new("#5E9EA0", "#276C80", "#0D3145", .4f), "#D5E2E4", .15f);
}

/// <summary>
/// The picture of a house film: a slice through the lake, painted anew for each moment. Films count in stage units from its
/// lower left corner, whatever its size on the screen.
/// </summary>
sealed class FilmStage : Graphic
{
    public const float StageWidth = 1500,
        StageHeight = 660,
        WaterLevel = 470;

    static readonly Sprite Shore = "films/shore",
        Bed = "films/bed",
        Weed = "films/weed",
        Cloud = "films/cloud";

    readonly HouseFilm film;
    readonly float zoom;
    /// <summary>
    /// The painter and origin are set at the start of Paint and the tint by Scenery, so the drawing
    /// methods work only when called from a film's Play.
    /// </summary>
    Painter painter = null!;
    Vector2 origin;
    Colour tint;

    public FilmStage(HouseFilm film, float zoom = 1)
    {
        (this.film, this.zoom) = (film, zoom);
        At = Place.Fill();
    }

    /// <summary>The stage in a box of its size, which cuts off what the film paints beyond it.</summary>
    public Mask InBox() => new() { Size = new Vector2(StageWidth, StageHeight) * zoom, Children = { this } };

    public float Seconds { get; set; }

    /// <summary>The color around the picture, which rounds its corners.</summary>
    public Colour Frame { get; set; } = Palette.Cream;

    protected override void Paint(Painter painter, Area area)
    {
        const float radius = 20;
        (this.painter, origin) = (painter, new(area.Left, area.Bottom));
        film.Play(this, Seconds);
        // The frame comes last because it rounds the corners by covering what the film painted
        // there. Its radius is not multiplied by the zoom, so the corners keep their size at any
        // zoom.
        painter.Ring(area.Shrunk(-radius), radius * 2, radius + 1, Frame);
    }

    /// <summary>A random number in 0..1, always the same for the same index and kind.</summary>
    public static float Scatter(int index, int kind) =>
        (uint)((index * 7919 + kind * 104729 + 13) * (index + kind * 31 + 7) * 2654435761L) % 1000 / 1000f;

    /// <summary>0 before `from`, 1 after `to`, and eased in between.</summary>
    public static float Ramp(float from, float to, float time) => Maths.SmoothStep(0, 1, Maths.Clamp01((time - from) / (to - from)));

    public void Scenery(Daylight light, float sunHeight = 590, float wind = 0) => Scenery(light, light, 0, sunHeight, wind);

    /// <summary>Paints sky, shore, water and bed, in a light between the two.</summary>
    public void Scenery(Daylight from, Daylight to, float change, float sunHeight, float wind = 0)
    {
        var (sunshine, water) = (Maths.Lerp(from.Sunshine, to.Sunshine, change), Mix(from.Water, to.Water, change));
        tint = Colour.Lerp(from.Tint, to.Tint, change);
        painter.Fill(Rectangle(0, WaterLevel - 20, StageWidth, StageHeight), 0, Mix(from.Sky, to.Sky, change));
        Glow(new(1130, sunHeight), 110, Palette.Cream.WithAlpha(.7f * sunshine));
        Dot(new(1130, sunHeight), 34, Palette.Cream.WithAlpha(Ramp(.15f, .5f, sunshine)));
        for (var i = 0; i < 4; i++)
        {
            // Clouds wrap from 1700 back to -200. With a width of 260 they lie wholly outside the
            // stage at both ends, so the jump is not seen. Odd ones are smaller, lower and 1.4
            // times as fast.
            var x = (i * 470 + 330 + Seconds * (6 + 70 * wind) * (1 + i % 2 * .4f)) % 1900 - 200;
            Draw(Cloud, new(x, 622 - i % 2 * 34), 260, scale: new(1 - i % 2 * .3f), opacity: .8f);
        }
        Draw(Shore, new(StageWidth / 2, WaterLevel + 50), StageWidth, scale: new(1, .6f));
        painter.Fill(Rectangle(0, 0, StageWidth, WaterLevel), 0, water);
        Waves(water.Top, wind);
        for (var i = 0; i < 6; i++)
        {
            var top = new Vector2(300 + i * 240 + 30 * MathF.Sin(Seconds * .5f + i * 2), WaterLevel - 20);
            var beam = Palette.Cream.WithAlpha(sunshine * (.13f + .06f * MathF.Sin(Seconds * .9f + i * 1.7f)));
            painter.Line(
                Point(top),
                Point(top + new Vector2(-150, -400)),
                (36 + i % 3 * 26) * zoom,
                new(beam, beam.WithAlpha(0)),
                12 * zoom
            );
        }
        Draw(Bed, new(StageWidth / 2, 64), StageWidth);
        for (var i = 0; i < 34; i++)
        {
            var x = (Scatter(i, 1) * StageWidth + Seconds * (5 + 9 * Scatter(i, 2))) % StageWidth;
            Dot(
                new(x, 60 + Scatter(i, 3) * 380 + 8 * MathF.Sin(Seconds * .7f + i)),
                1.5f + 2 * Scatter(i, 4),
                Palette.Mist.WithAlpha(.25f)
            );
        }
    }

    void Waves(Colour water, float wind)
    {
        const float step = 20;
        // The first pass lays a band of water under the wave line, the second draws the crests, so
        // that no band covers a neighbour's crest. At wind 1 the line swings between 471 and 489;
        // the band, 22 deep, then ends between 449 and 467, below the top of the flat water at
        // 470, and leaves no gap.
        for (var pass = 0; pass < 2; pass++)
        for (float x = 0; x < StageWidth; x += step)
        {
            var (from, to) = (new Vector2(x, WaveAt(x, wind)), new Vector2(x + step, WaveAt(x + step, wind)));
            if (pass == 0)
                Line(from - new Vector2(0, 11), to - new Vector2(0, 11), 22, water);
            else
                Line(from, to, 4, Colour.Lerp(water, Palette.Cream * tint, .7f));
        }
    }

    /// <summary>
    /// The height swings around 480, by 3 in calm and by 9 at wind 1, and the waves run to the
    /// right. Whatever floats in a windy scene must be given the same wind as Scenery, or it leaves
    /// the painted surface.
    /// </summary>
    public float WaveAt(float x, float wind = 0) =>
        WaterLevel + 10 + (3 + 6 * wind) * MathF.Sin(x / (50 - 22 * wind) - Seconds * (1.6f + 4 * wind));

    /// <summary>A clump of plants on the bed.</summary>
    public void Weeds(float x, int count, float height = 1, float lean = 0)
    {
        const float length = 340;
        for (var i = 0; i < count; i++)
        {
            var (size, degrees) = (height * (.6f + .4f * Scatter(i, (int)x)), lean + (i - count / 2f) * 4);
            var (sin, cos) = MathF.SinCos(degrees * Maths.ToRadians);
            // The center lies half a length from the root along the plant's own direction, which
            // keeps the roots at -6, just below the stage, whatever the lean. A count of 4 fans
            // out at -8, -4, 0 and 4 degrees. Draw bends the sprite's left end, and turning by -90
            // brings that end to the top.
            var center = new Vector2(x + (i - count / 2f) * 38, -6) + new Vector2(sin, cos) * (length * size / 2);
            Draw(Weed, center, length, -90 - degrees, new(size), sway: 26, phase: Seconds * 1.3f + i * 1.9f + x);
        }
    }

    /// <summary>Paints a fish on its route and returns where it is. It beats its tail harder the faster it goes.</summary>
    public Vector2 Swim(Sprite fish, float length, Route route, float time, Vector2 aside = default, float opacity = 1)
    {
        var (velocity, facing) = (route.VelocityAt(time), route.FacingAt(time));
        var at = route.At(time) + aside + new Vector2(0, 4 * MathF.Sin(time * 1.5f + aside.X));
        // The added 90 damps the pitch of a slow fish: rising at 90 with no sideways speed gives
        // 45 degrees, not 90. The pitch is multiplied by the facing because a mirrored fish must
        // tilt the other way.
        var pitch = MathF.Atan2(velocity.Y, MathF.Abs(velocity.X) + 90) * Maths.ToDegrees * facing;
        // Effort is full from a speed of 260, where the tail swings by .052 of the length instead
        // of .012. Short fish beat faster, and `aside` shifts the phase so that a shoal does not
        // move in step.
        var effort = Maths.Clamp01(velocity.Length() / 260);
        Draw(fish, at, length, pitch, new(facing, 1), opacity, length * (.012f + .04f * effort), time * (5 + 900 / length) + aside.Y);
        return at;
    }

    /// <summary>Paints a sprite. Degrees are counter-clockwise; `sway` and `phase` bend its left end as in `Painter.DrawBent`.</summary>
    public void Draw(
        Sprite art,
        Vector2 center,
        float width,
        float degrees = 0,
        Vector2? scale = null,
        float opacity = 1,
        float sway = 0,
        float phase = 0
    ) => painter.DrawBent(art, Point(center), width * zoom, scale ?? Vector2.One, degrees, tint.WithAlpha(opacity), sway * zoom, phase);

    public void Line(Vector2 from, Vector2 to, float width, Colour colour) => painter.Line(Point(from), Point(to), width * zoom, colour);

    public void Dot(Vector2 center, float radius, Colour colour) => painter.Circle(Point(center), radius * zoom, colour);

    public void Glow(Vector2 center, float radius, Colour colour) =>
        painter.Shadow(Area.Around(Point(center), new(radius * 2 * zoom)), radius * zoom, radius * .55f * zoom, colour);

    /// <summary>Drops that fly up from the surface and fall back; `age` is the seconds since then.</summary>
    public void Splash(float x, float age, float force, int drops)
    {
        for (var i = 0; i < drops && age > 0; i++)
        {
            var thrown = new Vector2((Scatter(i, 5) - .5f) * 1.1f, .5f + .5f * Scatter(i, 6)) * force;
            // A drop thrown up at 460 is back at the surface after 460 / 520, or about .88
            // seconds, and is then no longer painted. A negative age paints nothing, so films can
            // pass the time minus the start unchecked.
            var height = thrown.Y * age - 520 * age * age;
            if (height > 0)
                Dot(new(x + thrown.X * age, WaterLevel + 10 + height), 2 + force / 110 * Scatter(i, 7), Palette.Mist);
        }
    }

    /// <summary>A puff of bubbles that rise and fade.</summary>
    public void Bubbles(Vector2 from, float age)
    {
        const float life = 2;
        for (var i = 0; i < 14 && age is > 0 and < life; i++)
        {
            var at =
                from
                + new Vector2(
                    (Scatter(i, 8) - .5f) * 220 + 6 * MathF.Sin(age * 6 + i),
                    (Scatter(i, 9) - .5f) * 70 + age * (40 + 60 * Scatter(i, 10))
                );
            // The radius is in screen units already, so it is not scaled again below.
            var radius = (4 + 8 * Scatter(i, 11)) * zoom * Ramp(0, .15f, age);
            if (at.Y < WaterLevel)
                painter.Ring(Area.Around(Point(at), new(radius * 2)), radius, 2 * zoom, Palette.Mist.WithAlpha(.8f * (1 - age / life)));
        }
    }

    Vector2 Point(Vector2 onStage) => origin + onStage * zoom;

    Area Rectangle(float left, float bottom, float right, float top) =>
        new(origin.X + left * zoom, origin.Y + bottom * zoom, (right - left) * zoom, (top - bottom) * zoom);

    /// <summary>
    /// The place of the middle colour is taken from `a` and does not move with the share.
    /// </summary>
    static Gradient Mix(in Gradient a, in Gradient b, float share) =>
        new(Colour.Lerp(a.Top, b.Top, share), Colour.Lerp(a.Middle, b.Middle, share), Colour.Lerp(a.Bottom, b.Bottom, share), a.MiddleAt);
}
