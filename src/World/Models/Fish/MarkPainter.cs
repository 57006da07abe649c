/*
 * Answers, for a point on the skin, how much of one mark's colour lies there. At picks the shape
 * by kind: eye spots and streaks are measured whole, while the others are multiplied by a soft
 * fade at both ends of the mark's stretch. Irregular edges come from Grain with fixed seeds, so
 * the same mark gives the same picture each time. The halo flag that At hands out chooses the
 * colour in Colour, and Strength stands apart because At leaves it out of its result.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Patterns of the skin. Each answers how much of a mark's colour lies at a point: `place` along the body,
/// `height` in side view, `up` from belly (0) to back (1).
/// </summary>
public readonly struct MarkPainter
{
    readonly Mark mark;
    readonly float from,
        to,
        low,
        high,
        size;

    /// <summary>
    /// Along, Size and Lean are hundredths of the body's length, while Height is already a share
    /// from belly to back.
    /// </summary>
    public MarkPainter(Mark mark)
    {
        this.mark = mark;
        (from, to) = (mark.Along.X / 100, mark.Along.Y / 100);
        (low, high) = (mark.Height.X, mark.Height.Y);
        size = mark.Size / 100;
    }

    /// <summary>
    /// The range is .05 wider than the mark at either end, because a halo spills over: an eye spot
    /// from .80 to .90 has its ring fade out at .93.
    /// </summary>
    public float From => from - .05f;
    public float To => to + .05f;

    public float At(float place, float height, float up, out bool halo)
    {
        halo = false;
        // Eye spots and streaks use the stretch as their own axes or end points, so the fade below
        // would cut into them.
        if (mark.Kind == MarkKind.EyeSpot)
            return EyeSpot(place, up, out halo);
        if (mark.Kind == MarkKind.Streak)
            return Streak(place, up);
        var along = Maths.SmoothRamp(from - .01f, from + .03f, place) * (1 - Maths.SmoothRamp(to - .03f, to + .01f, place));
        if (along <= 0)
            return 0;
        return along
            * mark.Kind switch
            {
                MarkKind.Band => Band(place, up),
                MarkKind.Blotches => Blotches(place, up),
                MarkKind.Bars => Bars(place, up),
                MarkKind.Lines => Lines(place, up),
                MarkKind.Spots => Spots(place, height, out halo) * Between(up, .04f, .05f),
                MarkKind.Ovals => Ovals(place, height) * Between(up, .04f, .05f),
                MarkKind.Mottle => Maths.SmoothRamp(
                    .5f - mark.Soft * .4f,
                    .58f + mark.Soft * .4f,
                    Grain.At(place / size, height / size * 1.25f, mark.Seed)
                ) * Between(up, .1f, .1f),
                MarkKind.Worms => (
                    1 - Maths.SmoothRamp(.018f, .045f, MathF.Abs(Grain.At(place / size, height / size * 1.8f, mark.Seed) - .5f))
                ) * Between(up, .06f, .06f),
                MarkKind.Plates => Plates(place, up),
                _ => Between(up, .08f, .1f) * (.55f + .45f * Maths.SmoothRamp(.4f, .6f, Grain.At(place * 30, height * 60, 3))),
            };
    }

    /// <summary>
    /// Full between low and high, with a soft edge around each: low .30 and below .04 rise from 0
    /// at .26 to 1 at .34.
    /// </summary>
    float Between(float up, float below, float above) =>
        Maths.SmoothRamp(low - below, low + below, up) * (1 - Maths.SmoothRamp(high - above, high + above, up));

    float Band(float place, float up)
    {
        up += (Grain.At(place * 9, 1, mark.Seed) - .5f) * .06f;
        var soft = mark.Soft;
        return Maths.SmoothRamp(low - soft, low + soft * .6f, up) * (1 - Maths.SmoothRamp(high - soft * .6f, high + soft, up));
    }

    /// <summary>A row of diamonds that run together into a ragged stripe.</summary>
    float Blotches(float place, float up)
    {
        float middle = (low + high) / 2 + .015f * MathF.Sin(place * 11),
            half = (high - low) / 2;
        // Count is diamonds per body length here, not per mark as in Bars.
        var phase = place * mark.Count + .5f * Grain.At(place * 12, 2, mark.Seed);
        // A triangle wave: 0 where two diamonds meet, 1 in the middle of each; phase 2.25 gives
        // .5.
        var tooth = 1 - MathF.Abs(2 * (phase - MathF.Floor(phase)) - 1);
        // Before the noise, reach runs from .46 to 1.18 of the half height, so neighbours stay
        // joined.
        var reach = half * (.46f + .72f * tooth) + (Grain.At(place * 42, up * 16, mark.Seed + 2) - .5f) * half * 1.25f;
        return 1 - Maths.SmoothRamp(reach * .82f, reach * 1.16f, MathF.Abs(up - middle));
    }

    /// <summary>Upright bars, widest at the back, that end in a point below.</summary>
    float Bars(float place, float up)
    {
        place -= mark.Lean / 100 * up;
        var phase = (place - from) / (to - from) * mark.Count + (Grain.At(place * 7, up * 3, mark.Seed) - .5f) * .35f;
        // The whole number serves as the bar's identity: its points hash to the same foot and the
        // same width.
        var bar = (int)MathF.Floor(phase);
        var bottom = low + .14f * Grain.Hash(bar, 4, mark.Seed);
        var taper = MathF.Pow(Math.Clamp((up - bottom) / (1 - bottom), 0, 1), .55f);
        // Width is a share of the spacing, to match away, which is 0 at a bar's middle and 1
        // halfway to the next. Size .02 and 8 bars over .64 give .25 before taper and noise.
        var width =
            size * mark.Count / (to - from) * taper * (.8f + .4f * Grain.Hash(bar, 1, mark.Seed))
            + (Grain.At(place * 50, up * 14, mark.Seed + 4) - .5f) * .22f;
        var away = MathF.Abs(phase - bar - .5f) * 2;
        return (1 - Maths.SmoothRamp(width - mark.Soft, width + mark.Soft, away))
            * Maths.SmoothRamp(bottom, bottom + .12f, up)
            * (1 - Maths.SmoothRamp(high, high + .06f, up));
    }

    /// <summary>A row of bony diamonds.</summary>
    float Plates(float place, float up)
    {
        var phase = (place - from) / (to - from) * mark.Count;
        var across = MathF.Abs(phase - MathF.Floor(phase) - .5f) * 2;
        var away = across * .95f + MathF.Abs(up - (low + high) / 2) / (high - low) * 2;
        return 1 - Maths.SmoothRamp(.72f, 1.02f, away);
    }

    /// <summary>Fine lines from head to tail, here and there broken.</summary>
    float Lines(float place, float up)
    {
        var phase = (up - low) / (high - low) * mark.Count;
        if (phase < 0 || phase > mark.Count)
            return 0;
        var line = (int)phase;
        var wobble = (Grain.At(place * 14, line * 3.1f, mark.Seed) - .5f) * mark.Soft * 4;
        var away = MathF.Abs(phase - line - .5f + wobble);
        var width = size * mark.Count / (high - low);
        // A lower Soft lifts the noise and so closes gaps: at Soft 0 a line is whole where the
        // grain is above .2, at Soft 1 where it is above .4.
        var gap = Maths.SmoothRamp(.30f, .40f, Grain.At(place * 22, line * 5.7f, mark.Seed + 1) + (1 - mark.Soft) * .2f);
        return (1 - Maths.SmoothRamp(width * .7f, width * 1.3f, away)) * gap;
    }

    float Spots(float place, float height, out bool halo)
    {
        halo = false;
        // best is a squared distance in spot radii; 9 stands for nothing near, as its root 3 lies
        // beyond the last fade at 1.9.
        float cellWidth = size * 1.5f,
            cellHeight = size * 1.4f,
            best = 9;
        var row = (int)MathF.Floor(height / cellHeight);
        // Centres wander up to .35 of a cell, so a spot can reach in from a neighbouring cell.
        for (var j = row - 1; j <= row + 1; j++)
        {
            var shift = (j & 1) * .5f;
            var column = (int)MathF.Floor(place / cellWidth - shift);
            for (var i = column - 1; i <= column + 1; i++)
            {
                var luck = Grain.Hash(i, j, mark.Seed + 2);
                // About 28% of the cells stay empty. The same luck sizes the rest, from about .85
                // to 1.35 times the base radius.
                if (luck < .28f)
                    continue;
                var dx = place - (i + shift + .5f + (Grain.Hash(i, j, mark.Seed) - .5f) * .7f) * cellWidth;
                var dy = height - (j + .5f + (Grain.Hash(i, j, mark.Seed + 1) - .5f) * .7f) * cellHeight;
                best = MathF.Min(best, (dx * dx + dy * dy) / (size * size * .053f * (.65f + .7f * luck) * (.65f + .7f * luck)));
            }
        }
        best = MathF.Sqrt(best);
        if (mark.Halo == null || best < 1.0f)
            return 1 - Maths.SmoothRamp(.72f, 1.12f, best);
        halo = true;
        return (1 - Maths.SmoothRamp(1.5f, 1.9f, best)) * .8f;
    }

    float Ovals(float place, float height)
    {
        float cellWidth = size * 1.55f,
            cellHeight = size * .78f,
            best = 9;
        var row = (int)MathF.Floor(height / cellHeight);
        for (var j = row - 1; j <= row + 1; j++)
        {
            var shift = (j & 1) * .5f;
            var column = (int)MathF.Floor(place / cellWidth - shift);
            for (var i = column - 1; i <= column + 1; i++)
            {
                var radius = size * .30f * (.65f + .7f * Grain.Hash(i, j, mark.Seed + 2));
                // Shrinking the distance along the body makes an oval about 1.6 times as long as
                // it is high.
                var dx = (place - (i + shift + .5f + (Grain.Hash(i, j, mark.Seed) - .5f) * .3f) * cellWidth) * .62f;
                var dy = height - (j + .5f + (Grain.Hash(i, j, mark.Seed + 1) - .5f) * .25f) * cellHeight;
                best = MathF.Min(best, (dx * dx + dy * dy) / (radius * radius));
            }
        }
        return 1 - Maths.SmoothRamp(.72f, 1.12f, MathF.Sqrt(best));
    }

    float EyeSpot(float place, float up, out bool halo)
    {
        // Both distances are in half axes, so away is 1 on the ellipse that fills the mark's box.
        float dx = (place - (from + to) / 2) / (to - from) * 2,
            dy = (up - (low + high) / 2) / (high - low) * 2;
        var away = MathF.Sqrt(dx * dx + dy * dy);
        halo = mark.Halo != null && away > 1;
        return halo ? 1 - Maths.SmoothRamp(1.35f, 1.6f, away) : 1 - Maths.SmoothRamp(1 - mark.Soft * 1.5f, 1.05f, away);
    }

    /// <summary>A straight stroke between two points.</summary>
    float Streak(float place, float up)
    {
        // A height on the body is worth about a quarter of its length.
        var way = new Vector2(to - from, (high - low) * .25f);
        var at = new Vector2(place - from, (up - low) * .25f);
        // Clamping t to the two ends gives the stroke round caps, and the width tapers to 55% at
        // the far one.
        var t = Math.Clamp(Vector2.Dot(at, way) / way.LengthSquared(), 0, 1);
        var half = size / 2 * (1 - .45f * t);
        return 1 - Maths.SmoothRamp(half * (1 - mark.Soft), half * (1.15f + mark.Soft), Vector2.Distance(at, way * t));
    }

    /// <summary>
    /// Spots and EyeSpot raise the flag where mark.Halo has a value, so Value holds for a flag that
    /// comes from this mark's At.
    /// </summary>
    public Vector3 Colour(bool halo) => halo ? mark.Halo!.Value : mark.Colour;

    public float Strength => mark.Strength;
}
