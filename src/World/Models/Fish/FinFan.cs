using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>The flat shape of a fin: rays from a root line to their tips, in side view. Paired fins have a plane of their own.</summary>
public sealed class FinFan
{
    public FinShape Shape { get; }
    public FinKind Kind { get; }
    public bool IsPaired => Kind >= FinKind.Pectoral;
    public Vector2[] Roots { get; }
    public Vector2[] Tips { get; }
    public float Longest { get; }

    /// <summary>Two or more fans for a row of finlets, one for any other fin.</summary>
    public static IEnumerable<FinFan> Grow(FishForm form, string name, FinShape shape)
    {
        var kind = KindOf(name);
        if (shape.Finlets == 0)
        {
            yield return new FinFan(form, kind, shape);
            yield break;
        }
        var step = (shape.Along.Y - shape.Along.X) / shape.Finlets;
        for (var i = 0; i < shape.Finlets; i++)
        {
            var from = shape.Along.X + i * step;
            yield return new FinFan(form, kind, shape with { Along = new Vector2(from, from + step * .55f), Count = 0 });
        }
    }

    static FinKind KindOf(string name)
    {
        foreach (var kind in Enum.GetValues<FinKind>())
            if (name.StartsWith(kind.ToString(), StringComparison.OrdinalIgnoreCase))
                return kind;
        throw new InvalidDataException($"A fin's name must begin with dorsal, anal, tail, pectoral, pelvic or wing, not be \"{name}\".");
    }

    FinFan(FishForm form, FinKind kind, FinShape shape)
    {
        (Kind, Shape) = (kind, shape);
        var cells = shape.Count > 28 ? shape.Count : Math.Max(shape.Count, 10) * (shape.Spines > 0 ? 4 : 2);
        if (shape.Finlets > 0)
            cells = 4;
        (Roots, Tips) = (new Vector2[cells + 1], new Vector2[cells + 1]);
        for (var i = 0; i <= cells; i++)
        {
            var t = (float)i / cells;
            var length = Sample(shape.Rays, t) / 100;
            Longest = MathF.Max(Longest, length);
            if (shape.Spines > 0)
            {
                var phase = t * (shape.Count - 1);
                phase -= MathF.Floor(phase + 1e-4f);
                length *= 1 - shape.Spines * MathF.Sin(MathF.PI * MathF.Pow(Math.Clamp(phase, 0, 1), .7f));
            }
            var (sin, cos) = MathF.SinCos(float.Lerp(shape.Slant.X, shape.Slant.Y, t) * Maths.ToRadians);
            var way = new Vector2(cos, kind is FinKind.Anal or FinKind.Pelvic or FinKind.Wing ? -sin : sin);
            (Roots[i], var sunk) = Root(form, t);
            // Upright fins grow from inside the body, so that no gap shows when it bends.
            Roots[i] -= way * sunk;
            Tips[i] = Roots[i] + way * (length + sunk);
        }
    }

    (Vector2 Root, float Sunk) Root(FishForm form, float t)
    {
        switch (Kind)
        {
            case FinKind.Dorsal or FinKind.Anal:
                var place = float.Lerp(Shape.Along.X, Shape.Along.Y, t) / 100;
                var height = Kind == FinKind.Dorsal ? form.Back(place) : form.Belly(place);
                return (new Vector2(place, height), MathF.Min(.022f, (form.Back(place) - form.Belly(place)) * .2f));
            case FinKind.Tail:
                var across = t * 2 - 1;
                return (new Vector2(.985f - .03f * across * across, float.Lerp(form.Back(1) * .86f, form.Belly(1) * .86f, t)), .03f);
            case FinKind.Pelvic or FinKind.Wing:
                return (new Vector2(t * Shape.Root / 100, t * Shape.Root / 500), 0);
            default:
                return (new Vector2(t * Shape.Root / 400, -t * Shape.Root / 100), 0);
        }
    }

    /// <summary>
    /// A point of the fin: `across` runs from the first ray to the last, `out` from the root to the tip. Beyond 0..1 it goes on straight.
    /// </summary>
    public Vector2 At(float across, float outwards)
    {
        var cells = Roots.Length - 1;
        var at = across * cells;
        var i = Math.Clamp((int)at, 0, cells - 1);
        return Vector2.Lerp(Vector2.Lerp(Roots[i], Tips[i], outwards), Vector2.Lerp(Roots[i + 1], Tips[i + 1], outwards), at - i);
    }

    /// <summary>A soft line through evenly spread values.</summary>
    static float Sample(float[] values, float t)
    {
        if (values.Length == 1)
            return values[0];
        var at = Math.Clamp(t, 0, 1) * (values.Length - 1);
        var i = Math.Min((int)at, values.Length - 2);
        var f = at - i;
        float a = values[Math.Max(i - 1, 0)],
            b = values[i],
            c = values[i + 1],
            d = values[Math.Min(i + 2, values.Length - 1)];
        var soft = .5f * (2 * b + (c - a) * f + (2 * a - 5 * b + 4 * c - d) * f * f + (3 * b - a - 3 * c + d) * f * f * f);
        return Math.Clamp(soft, MathF.Min(b, c) * .9f, MathF.Max(b, c) * 1.1f);
    }
}
