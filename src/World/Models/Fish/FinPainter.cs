using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Paints a fin: skin between rays that fork towards the rim.</summary>
public sealed class FinPainter(SkinCanvas canvas, FishForm form)
{
    public void Paint(FinFan fin, Func<Vector2, Vector2> toPixel)
    {
        const int depth = 6;
        var cells = fin.Roots.Length - 1;
        // The picture goes on a little beyond the rim, so that smaller copies of it do not fade there.
        for (var i = -1; i <= cells; i++)
        for (var k = 0; k <= depth; k++)
        {
            float a = (float)Math.Max(i, -.6f) / cells,
                b = MathF.Min(i + 1, cells + .6f) / cells,
                c = (float)k / depth,
                d = k == depth ? 1.12f : (k + 1f) / depth;
            Fill(fin, toPixel, new(a, c), new(b, c), new(b, d));
            Fill(fin, toPixel, new(a, c), new(b, d), new(a, d));
        }
    }

    void Fill(FinFan fin, Func<Vector2, Vector2> toPixel, Vector2 a, Vector2 b, Vector2 c)
    {
        var (p, q, r) = (toPixel(fin.At(a.X, a.Y)), toPixel(fin.At(b.X, b.Y)), toPixel(fin.At(c.X, c.Y)));
        var area = Cross(q - p, r - p);
        if (MathF.Abs(area) < 1e-6f)
            return;
        var low = Vector2.Max(Vector2.Min(p, Vector2.Min(q, r)) - new Vector2(.5f), Vector2.Zero);
        var high = Vector2.Min(Vector2.Max(p, Vector2.Max(q, r)) + new Vector2(.5f), new Vector2(canvas.Width - 1, canvas.Height - 1));
        const float margin = -.02f;
        for (var y = (int)low.Y; y <= (int)high.Y; y++)
        for (var x = (int)low.X; x <= (int)high.X; x++)
        {
            var at = new Vector2(x + .5f, y + .5f) - p;
            float v = Cross(at, r - p) / area,
                w = Cross(q - p, at) / area,
                u = 1 - v - w;
            if (u < margin || v < margin || w < margin)
                continue;
            var spot = a * u + b * v + c * w;
            Shade(
                fin,
                spot.X,
                spot.Y,
                ref canvas.Colours[y * canvas.Width + x],
                ref canvas.Heights[y * canvas.Width + x],
                ref canvas.Solid[y * canvas.Width + x]
            );
        }
    }

    static float Cross(Vector2 a, Vector2 b) => a.X * b.Y - a.Y * b.X;

    void Shade(FinFan fin, float across, float outwards, ref Vector3 colour, ref float height, ref float solid)
    {
        var shape = fin.Shape;
        var root = shape.Colour ?? form.Body.Skin.Fins;
        var rim = shape.Edge ?? (shape.Colour ?? form.Body.Skin.FinEdge);
        colour = Vector3.Lerp(root, rim, Maths.SmoothRamp(.15f, 1, outwards));
        (height, solid) = (.3f, 1);
        if (shape.Count > 0)
            AddRays(shape, across, outwards, ref colour, ref height, ref solid);
        else
            colour *= 1 - .25f * Maths.SmoothRamp(.5f, 1, outwards);
        if (shape.Spots > 0 && outwards < .96f)
            AddSpots(shape, across, outwards, ref colour);
        if (shape.Blotch is { } blotch)
        {
            float dx = (across - .84f) / .15f,
                dy = (outwards - .45f) / .34f;
            colour = Vector3.Lerp(colour, blotch, .92f * (1 - Maths.SmoothRamp(.5f, 1.15f, MathF.Sqrt(dx * dx + dy * dy))));
        }
        if (shape.Lead is { } lead)
            colour = Vector3.Lerp(colour, lead, 1 - Maths.SmoothRamp(.10f, .16f, across));
        if (shape.Margin is { } margin)
            colour = Vector3.Lerp(colour, margin, Maths.SmoothRamp(.80f, .92f, outwards));
        if (shape.Tip is { } tip)
            colour = Vector3.Lerp(colour, tip, Maths.SmoothRamp(.74f, .88f, across) * Maths.SmoothRamp(.60f, .76f, outwards));
    }

    static void AddRays(FinShape shape, float across, float outwards, ref Vector3 colour, ref float height, ref float solid)
    {
        var spiny = shape.Spines > 0;
        var phase = spiny ? across * (shape.Count - 1) + .5f : across * shape.Count;
        var away = MathF.Abs(phase - MathF.Floor(phase) - .5f);
        // Soft rays fork half-way out.
        var fork = spiny ? 0 : Maths.SmoothRamp(.45f, .95f, outwards) * .22f;
        var distance = MathF.Abs(away - fork);
        var width = spiny ? .15f * (1 - .5f * outwards) : .17f - .07f * outwards;
        var ray = 1 - Maths.SmoothRamp(width * .5f, width * 1.5f, distance);
        var shadow = Maths.SmoothRamp(width * 2.6f, width * 1.2f, distance) * (1 - ray);
        colour = colour * (1 - .16f * shadow) + (new Vector3(.96f, .94f, .82f) - colour) * (.26f * ray);
        // Joints of the rays.
        if (!spiny && ray > .2f)
            colour *= 1 - .10f * Maths.SmoothRamp(.35f, .5f, MathF.Abs(outwards * 26 - MathF.Floor(outwards * 26) - .5f));
        height = .25f + .4f * ray;
        solid = float.Lerp(1 - .30f * Maths.SmoothRamp(.1f, .8f, outwards), 1, ray);
        colour *= 1 - .14f * Maths.SmoothRamp(.86f, 1, outwards);
    }

    static void AddSpots(FinShape shape, float across, float outwards, ref Vector3 colour)
    {
        var rays = Math.Max(6, shape.Count > 0 ? shape.Count : 10);
        var u = across * rays;
        var column = (int)MathF.Floor(u);
        var v = outwards * 7 + (column & 1) * .5f;
        var row = (int)MathF.Floor(v);
        var luck = Grain.Hash(column, row, 5);
        if (luck < .34f)
            return;
        float dx = u - column - .5f,
            dy = v - row - .5f;
        var radius = .30f + .18f * luck;
        colour = Vector3.Lerp(
            colour,
            shape.SpotColour,
            shape.Spots * (1 - Maths.SmoothRamp(radius * .7f, radius * 1.25f, MathF.Sqrt(dx * dx + dy * dy)))
        );
    }
}
