/*
 * Paints a species' colours and relief into a shared canvas and packs them as textures. `Paint`
 * sets the order: fins first, then the body over them, then the patches, and last the canvas gives
 * up its arrays. The constructor works out what depends on the column alone; `PaintBody` picks the
 * pixels within the outline and hands them to `PaintPoint`. That method mixes ground colour,
 * marks, head and scales in local variables and blends the outcome into the canvas once, so that
 * each step works on what the steps before it left.
 */
using System.Numerics;
using System.Runtime.CompilerServices;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>The pictures that cover a fish: colours, and the relief that makes scales and rays glint.</summary>
public sealed record FishSkin(int Width, int Height, byte[] Colours, byte[] Relief)
{
    /// <summary>
    /// The caller owns both textures; `FishModel` keeps them and disposes of them with its meshes.
    /// </summary>
    public (Texture Colours, Texture Relief) ToTextures()
    {
        var use = new TextureUse(Mipmaps: true);
        return (new Texture(Width, Height, Colours, use), new Texture(Width, Height, Relief, use));
    }
}

/// <summary>Paints a fish from its record, on one core in a few dozen milliseconds.</summary>
public sealed class FishPainter
{
    readonly FishForm form;
    readonly FishBody body;
    readonly SkinLayout layout;
    readonly SkinCanvas canvas;

    /// <summary>
    /// For each column of the picture: its place on the body, the skin's edges in side view, and the rows of scales from the
    /// snout to there.
    /// </summary>
    readonly float[] places,
        tops,
        bottoms,
        scales;
    readonly int columns;

    /// <summary>The colour of the tail fin, into which that of the body fades.</summary>
    readonly Vector3 tail;

    FishPainter(FishForm form, SkinLayout layout, SkinCanvas canvas)
    {
        this.form = form;
        body = form.Body;
        this.layout = layout;
        this.canvas = canvas;
        tail = form.Fins.FirstOrDefault(static fin => fin.Kind == FinKind.Tail)?.Shape.Colour ?? body.Skin.Fins;
        columns = Math.Min(layout.Width, (int)layout.Pixel(new Vector2(1.07f, 0)).X);
        places = new float[columns];
        tops = new float[columns];
        bottoms = new float[columns];
        scales = new float[columns];
        var deepest = form.Back(.42f) - form.Belly(.42f);
        // A running sum, so columns must be visited from the snout on. With 40 rows, a depth of
        // .25 and a layout scale of 1000, each column adds 40 / .25 / 1000 * .62, about .1, so a
        // scale is some ten columns long. The floor of .22 of the depth at .42 keeps thin places
        // from getting ever smaller scales.
        var passed = 0f;
        for (var x = 0; x < columns; x++)
        {
            places[x] = layout.Side(x + .5f, 0).X;
            (tops[x], bottoms[x]) = (form.Back(places[x]), form.Belly(places[x]));
            // Scales get smaller towards the tail, as the body does.
            passed += body.Scales.Rows / MathF.Max(tops[x] - bottoms[x], deepest * .22f) / layout.Scale * .62f;
            scales[x] = passed;
        }
    }

    public static FishSkin Paint(FishForm form, SkinLayout layout)
    {
        using var canvas = new SkinCanvas(layout.Width, layout.Height, form.Body.Skin.Fins);
        var fins = new FinPainter(canvas, form);
        // A fin without a patch of its own is painted straight into the side view, where the body
        // then covers its root.
        for (var i = 0; i < form.Fins.Count; i++)
            fins.Paint(form.Fins[i], layout.Fins[i] is { } patch ? patch.Pixel : layout.Pixel);
        new FishPainter(form, layout, canvas).PaintBody();
        PatchPainter.Paint(canvas, form.Body, layout);
        return new FishSkin(layout.Width, layout.Height, canvas.TakeColours(), canvas.TakeRelief());
    }

    void PaintBody()
    {
        var head = new HeadPainter(form);
        // Marks of layer 0 go beneath the head's cover and the scales, all others on top of both.
        var under = body.Marks.Values.Where(mark => mark.Layer == 0).Select(mark => new MarkPainter(mark)).ToArray();
        var over = body.Marks.Values.Where(mark => mark.Layer != 0).Select(mark => new MarkPainter(mark)).ToArray();
        // Three pixels beyond the outline are painted too, so that filtering and mipmaps don't
        // draw the background into the skin's edge. `PaintPoint` clamps `up`, which gives these
        // pixels the shade of the edge.
        var margin = 3 / layout.Scale;
        for (var y = 0; y < layout.StripTop; y++)
        {
            var height = layout.Side(0, y + .5f).Y;
            for (var x = 0; x < columns; x++)
                if (height <= tops[x] + margin && height >= bottoms[x] - margin && places[x] >= -.02f)
                    PaintPoint(x, y, height, head, under, over);
        }
    }

    [MethodImpl(MethodImplOptions.AggressiveOptimization)]
    void PaintPoint(int x, int y, float height, HeadPainter head, MarkPainter[] under, MarkPainter[] over)
    {
        var place = places[x];
        var depth = tops[x] - bottoms[x];
        var up = Math.Clamp((height - bottoms[x]) / MathF.Max(depth, 1e-4f), 0, 1);
        // The colours fade into those of the tail fin, so that no line shows where it begins.
        var fade = place < .95f ? 1 : 1 - Maths.SmoothRamp(.975f, 1.065f, place + .04f * (Grain.At(height * 90, 3, 2) - .5f));
        if (fade <= 0)
            return;

        var skin = body.Skin;
        var grain = Grain.At(place * 14, height * 22, 11) - .5f;
        var wobbly = up + grain * .10f;
        // The grain shifts the height before the ramps, which makes the borders between belly,
        // flank and back uneven. With `BellyTo` .3 and `Soft` .1, belly turns into flank between
        // .14 and .37.
        var colour = Vector3.Lerp(
            skin.Belly,
            skin.Flank,
            Maths.SmoothRamp(skin.BellyTo - skin.Soft * 1.6f, skin.BellyTo + skin.Soft * .7f, wobbly)
        );
        colour = Vector3.Lerp(colour, skin.Back, Maths.SmoothRamp(skin.BackFrom - skin.Soft * 1.4f, skin.BackFrom + skin.Soft, wobbly));
        if (place > .90f)
            colour = Vector3.Lerp(colour, Vector3.Lerp(skin.Flank, tail, .55f), Maths.SmoothRamp(.90f, 1.02f, place) * .8f);
        colour *= 1 + grain * .16f;
        var silver = skin.Silver * Maths.SmoothRamp(.02f, .3f, up) * Maths.SmoothRamp(skin.BackFrom + .22f, skin.BackFrom - .12f, up);

        AddMarks(under, place, height, up, ref colour, ref silver);
        var relief = .25f;
        var covered = head.Cover(place, up, height, ref colour, ref relief);
        if (body.Scales.Rows > 0)
            AddScales(x, up, covered, ref colour, ref relief, ref silver);
        AddMarks(over, place, height, up, ref colour, ref silver);
        head.Draw(place, height, ref colour, ref relief);

        var at = y * canvas.Width + x;
        canvas.Colours[at] = Vector3.Lerp(canvas.Colours[at], colour, fade);
        // Relief starts from the level .25 at the very snout and has its full shape from .03 on.
        canvas.Heights[at] = float.Lerp(canvas.Heights[at], float.Lerp(.25f, relief, Maths.SmoothRamp(.004f, .03f, place)), fade);
        canvas.Solid[at] = float.Lerp(canvas.Solid[at], 1, fade);
        // Silver replaces what the canvas held, whereas the three values above are blended with
        // it.
        canvas.Silver[at] = silver * fade;
    }

    static void AddMarks(MarkPainter[] marks, float place, float height, float up, ref Vector3 colour, ref float silver)
    {
        foreach (ref readonly var mark in marks.AsSpan())
        {
            if (place < mark.From || place > mark.To)
                continue;
            var much = mark.At(place, height, up, out var halo) * mark.Strength;
            if (much <= 0)
                continue;
            // Later marks cover earlier ones. A mark at full strength leaves 40 % of the silver.
            colour = Vector3.Lerp(colour, mark.Colour(halo), much);
            silver *= 1 - much * .6f;
        }
    }

    /// <summary>Rows of scales that follow the body; each laps over the one behind it.</summary>
    void AddScales(int x, float up, float covered, ref Vector3 colour, ref float relief, ref float silver)
    {
        // Scales are discs of radius √.5 in rows half a unit apart, every other row shifted by
        // half a scale. `v` is negative below the middle; `j & 1` still gives 1 for odd negative
        // rows.
        float u = scales[x],
            v = (up - .5f) * body.Scales.Rows;
        float foremost = 1e9f,
            along = 0,
            across = 0;
        int column = 0,
            row = 0;
        var from = (int)MathF.Floor(v * 2);
        // Only these four rows can reach the point, as a disc spans less than 1.27 rows each way.
        // For `u` 10.2 and `v` 3.3, rows 5 and 8 are out of reach; row 6 offers a centre at 10 and
        // row 7 one at 10.5. The smaller wins, being nearer the snout: `along` is .2 and `across`
        // .336.
        for (var j = from - 1; j <= from + 2; j++)
        {
            var shift = (j & 1) * .5f;
            var dv = (v - j * .5f) * 1.12f;
            var reach = .5f - dv * dv;
            if (reach <= 0)
                continue;
            // The first scale in this row whose rim lies behind the point.
            var i = (int)MathF.Ceiling(u - shift - MathF.Sqrt(reach));
            if (i + shift < foremost)
            {
                foremost = i + shift;
                along = u - shift - i;
                across = dv;
                column = i;
                row = j;
            }
        }
        // The picked disc may still miss the point, since near its upper or lower end it is
        // narrow: at `dv` .7 it is only .2 wide.
        if (foremost > 1e8f || along * along + across * across > .5f)
            return;
        // From 0 at the scale's centre to 1 at its edge.
        var away = MathF.Sqrt((along * along + across * across) * 2);
        var strength = body.Scales.Strength * covered * Maths.SmoothRamp(0, .07f, up) * Maths.SmoothRamp(1, .94f, up);
        // Only the edge towards the tail counts as rim, because the front of a scale lies under
        // its neighbour.
        var rim = Maths.SmoothRamp(.70f, .98f, away) * Maths.SmoothRamp(-.15f, .45f, along);
        var luck = Grain.Hash(column, row, 3) - .5f;
        colour *= 1 + strength * (.10f * luck + .13f * along * (1 - rim) - .26f * rim);
        // `RimFrom` is a percentage of the place along the body: at 50, the rim's colour comes in
        // between .42 and .64.
        if (body.Scales.Rim is { } red)
            colour = Vector3.Lerp(
                colour,
                red,
                rim * Maths.SmoothRamp(body.Scales.RimFrom / 100 - .08f, body.Scales.RimFrom / 100 + .14f, places[x])
            );
        colour +=
            new Vector3(.10f, .095f, .07f) * (strength * Maths.SmoothRamp(.35f, .66f, away) * (1 - rim) * Maths.SmoothRamp(0, .5f, along));
        relief += strength * (.13f * (along + .5f) - .05f * away * away);
        silver *= 1 + strength * (luck * .7f - .5f * rim);
    }
}
