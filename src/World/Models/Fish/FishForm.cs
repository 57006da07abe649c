using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// A body record as geometry: where skin, lips and fins lie. Everything in body lengths; "place" runs from the snout (0)
/// to the tail root (1), heights are measured from the body's axis.
/// </summary>
public sealed class FishForm
{
    const int Samples = 768;

    /// <summary>The model's origin along the body.</summary>
    public const float Middle = .46f;

    readonly float[] back = new float[Samples + 2],
        belly = new float[Samples + 2],
        width = new float[Samples + 2];

    public FishForm(FishBody body)
    {
        Body = body;
        for (var i = 0; i <= Samples + 1; i++)
        {
            var place = MathF.Min(1, (float)i / Samples);
            place *= place;
            back[i] = body.Back[place] * body.Deep;
            belly[i] = body.Belly[place] * body.Deep;
            width[i] = (body.Width[place] * body.Thick * (1 - .8f * Maths.SmoothRamp(.8f, 1, place))) + .0005f;
        }
        MouthStart = body.Mouth.Start / 100;
        Corner = body.Mouth.Corner / 100;
        Underbite = body.Mouth.Underbite / 100;
        Eye = body.Eye.At / 100;
        EyeRadius = body.Eye.Size / 100;
        Gill = body.Gill.At / 100;
        Fins = [.. body.Fins.SelectMany(fin => FinFan.Grow(this, fin.Key, fin.Value))];
    }

    public FishBody Body { get; }
    public float MouthStart { get; }
    public Vector2 Corner { get; }
    public float Underbite { get; }
    public Vector2 Eye { get; }
    public float EyeRadius { get; }
    public float Gill { get; }
    public IReadOnlyList<FinFan> Fins { get; }
    public bool Opens => Corner.X - MouthStart > .02f;

    public float Back(float place) => Read(back, place);

    public float Belly(float place) => Read(belly, place);

    /// <summary>Half the thickness at a place, where `sine` runs from -1 at the belly's middle to 1 on the back's.</summary>
    public float HalfWidth(float place, float sine) => Read(width, place) * MathF.Pow(MathF.Max(0, 1 - sine * sine), .46f);

    public float HalfWidthAt(float place, float height) => HalfWidth(place, Sine(place, height));

    public float Sine(float place, float height)
    {
        var (top, bottom) = (Back(place), Belly(place));
        return Math.Clamp((2 * height - top - bottom) / MathF.Max(top - bottom, 1e-5f), -1, 1);
    }

    /// <summary>The line between the lips, from where they meet in front to the corner.</summary>
    public float MouthLine(float place)
    {
        var t = Maths.Clamp01((place - MouthStart) / MathF.Max(Corner.X - MouthStart, 1e-4f));
        var front = MouthStart > 0 ? Belly(MouthStart) : Body.Mouth.Height / 100 * Body.Deep;
        // Mouths under a snout curve up quickly and frown, others sag to their corner.
        return float.Lerp(front, Corner.Y, MouthStart > 0 ? 1 - (1 - t) * (1 - t) : t * t * .55f + t * .45f);
    }

    /// <summary>How much a place on the lower side follows the lower jaw.</summary>
    public float JawShare(float place)
    {
        var length = Corner.X - MouthStart;
        return Opens && place >= MouthStart - 1e-5f ? 1 - Maths.SmoothRamp(MouthStart + length * .55f, Corner.X + length * .45f, place) : 0;
    }

    /// <summary>Skin is painted in side view, a little unrolled, so that back and belly get their share of the picture.</summary>
    public static float Unroll(float sine) => (sine + MathF.Asin(Math.Clamp(sine, -1, 1)) * (2 / MathF.PI)) / 2;

    /// <summary>The height in the picture for a height on the body.</summary>
    public float Painted(float place, float height)
    {
        var (top, bottom) = (Back(place), Belly(place));
        return (top + bottom) / 2 + (top - bottom) / 2 * Unroll(Sine(place, height));
    }

    static float Read(float[] line, float place)
    {
        var at = MathF.Sqrt(Math.Clamp(place, 0, 1)) * Samples;
        var i = (int)at;
        return line[i] + (line[i + 1] - line[i]) * (at - i);
    }
}
