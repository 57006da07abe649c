/*
 * Adds the features of a head to a fish's skin, one point at a time, with places and heights in
 * body lengths. The constructor works out the colours and positions that hold for the whole fish,
 * and no method changes them later. Cover shades the gill cover or the slits and returns a share
 * for the scales; Draw lays plate, lips, eye socket and nostril. Both change the caller's colour
 * and relief in place, so whatever is painted later lies on top.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Draws a fish's face: lips, gill cover, cheek, nostril and the socket of the eye.</summary>
public readonly struct HeadPainter
{
    readonly FishForm form;
    readonly FishBody body;
    readonly Vector3 ink,
        lip,
        plate;
    readonly Vector2 eye,
        nostril;
    readonly float eyeRadius,
        gill,
        cheek,
        mouthFrom,
        mouthTo,
        plateScale;

    public HeadPainter(FishForm form)
    {
        (this.form, body) = (form, form.Body);
        var skin = body.Skin;
        ink = Vector3.Lerp(skin.Back, new Vector3(.05f, .06f, .04f), .72f);
        lip = body.Mouth.Lip ?? Vector3.Lerp(skin.Flank, skin.Belly, .6f);
        plate = body.Mouth.Lip ?? Vector3.Lerp(skin.Flank, skin.Belly, .3f);
        // Draw compares these heights with the point's own, so eye, nostril and mouth line all
        // pass through form.Painted.
        eye = form.Eye with { Y = form.Painted(form.Eye.X, form.Eye.Y) };
        eyeRadius = form.EyeRadius;
        gill = form.Gill;
        cheek = float.Lerp(eye.X + eyeRadius, gill, .52f);
        (mouthFrom, mouthTo) = (form.MouthStart, form.Corner.X);
        // A mouth .185 long gives the plate its full height, and one half as long gives half of
        // it.
        plateScale = (mouthTo - mouthFrom) / .185f;
        var nose = float.Lerp(mouthFrom > 0 ? form.MouthStart * .5f : 0, eye.X, .52f);
        nostril = new Vector2(nose, form.Painted(nose, float.Lerp(form.MouthLine(nose), form.Back(nose), .62f)));
    }

    /// <summary>Paints the gill cover and the cheek, and returns how much of the scales shows there.</summary>
    public float Cover(float place, float up, float height, ref Vector3 colour, ref float relief)
    {
        // The edge below bows back to gill + .050 at most; .04 behind that its shadow has faded to
        // under 3%.
        if (place > gill + .09f)
            return 1;
        if (body.Gill.Slits > 0)
            return Slits(place, height, ref colour, ref relief);
        var bow = (up - .44f) / .46f;
        // The edge lies furthest back at up .44, where bow is 0, and comes forward to gill - .012
        // at up .90, where bow is 1. Abs is needed because Pow gives NaN for a negative base with
        // a broken exponent.
        var edge = gill - .012f + .052f * (1 - MathF.Pow(MathF.Abs(bow), 1.7f)) + .010f * MathF.Exp(-bow * bow * 30);
        var behind = place - edge;
        var share = Maths.SmoothRamp(.02f, .14f, up) * (1 - Maths.SmoothRamp(.80f, .92f, up));
        if (behind > 0)
            colour *= 1 - .50f * share * MathF.Exp(-behind / .011f);
        else
            colour = Vector3.Lerp(colour, colour * 1.18f + new Vector3(.03f), share * MathF.Exp(behind / .008f) * .8f);
        relief += .16f * share * Maths.SmoothRamp(.002f, -.010f, behind);

        var bend = (up - .40f) / .42f;
        if (MathF.Abs(bend) < 1)
        {
            var part = 1 - bend * bend;
            var before = place - cheek - .030f * part;
            colour *=
                1
                - .26f * part * MathF.Exp(-MathF.Abs(before) / .0035f)
                - .10f * part * Maths.SmoothRamp(.03f, 0, before) * Maths.SmoothRamp(-.001f, .002f, before);
            relief += .10f * part * Maths.SmoothRamp(.004f, -.006f, before);
        }
        var onHead = 1 - Maths.SmoothRamp(-.002f, .004f, behind);
        // A tenth of the scales is left on the cover, and towards the snout that fades to nothing.
        return (1 - onHead * .90f) * Maths.SmoothRamp(0, gill, place);
    }

    float Slits(float place, float height, ref Vector3 colour, ref float relief)
    {
        var middle = (form.Back(gill) + form.Belly(gill)) / 2 - .012f;
        var half = (form.Back(gill) - form.Belly(gill)) * .17f;
        for (var i = 0; i < body.Gill.Slits; i++)
        {
            var y = (height - middle) / (half * (1 - .05f * i));
            if (MathF.Abs(y) >= 1)
                continue;
            // Slits stand .0165 apart and bow back by .010 at mid-height. With five of them the
            // last has its ends at gill + .001.
            var away = place - (gill - .065f + i * .0165f) - .010f * (1 - y * y);
            colour = Vector3.Lerp(colour, ink, .85f * Maths.SmoothRamp(.0034f, .0012f, MathF.Abs(away)) * (1 - y * y * y * y));
            colour *= 1 + .12f * Maths.SmoothRamp(.010f, .004f, away) * Maths.SmoothRamp(.002f, .004f, away);
            relief -= .12f * Maths.SmoothRamp(.004f, .001f, MathF.Abs(away));
        }
        return 1;
    }

    /// <summary>Lines that lie over everything else.</summary>
    public void Draw(float place, float height, ref Vector3 colour, ref float relief)
    {
        if (place > MathF.Max(mouthTo, eye.X) + .06f)
            return;
        // The plate comes before the lips, so that the lips stay visible where the two overlap.
        if (body.Mouth.Plate)
            Plate(place, height, ref colour, ref relief);
        if (form.Opens && place > mouthFrom - .01f && place < mouthTo + .01f)
            Lips(place, height, ref colour, ref relief);

        var socket = Vector2.Distance(new Vector2(place, height), eye) / eyeRadius;
        if (socket < 2)
        {
            colour = Vector3.Lerp(colour, ink, .62f * Maths.SmoothRamp(1.38f, 1.02f, socket));
            relief += .22f * Maths.SmoothRamp(.35f, .05f, MathF.Abs(socket - 1.25f));
        }
        if (!form.Opens)
            return;
        float dx = (place - nostril.X) / .0052f,
            dy = (height - nostril.Y) / .0036f;
        colour = Vector3.Lerp(colour, ink, .75f * Maths.SmoothRamp(1.3f, .6f, MathF.Sqrt(dx * dx + dy * dy)));
    }

    void Lips(float place, float height, ref Vector3 colour, ref float relief)
    {
        var line = form.Painted(place, form.MouthLine(place));
        var away = height - line;
        // Lips thin out on slender heads: a body .10 deep at the corner gives .0035, and from
        // about .143 the full .0050 holds.
        var thick = .0050f * MathF.Min(1, (form.Back(mouthTo) - form.Belly(mouthTo)) * 7);
        var inside = Maths.SmoothRamp(mouthTo + .006f, mouthTo - .002f, place);
        colour = Vector3.Lerp(colour, lip, .40f * inside * Maths.SmoothRamp(thick * 3.6f, thick, MathF.Abs(away + thick * .8f)));
        relief += .18f * inside * Maths.SmoothRamp(thick * 3.4f, thick, MathF.Abs(away));
        var dark = inside * Maths.SmoothRamp(thick * .85f, thick * .35f, MathF.Abs(away));
        colour = Vector3.Lerp(colour, ink, .92f * dark);
        // The ridge above added up to .18, so taking .3 here leaves a groove of .12 along the
        // mouth line.
        relief -= .3f * dark;
    }

    /// <summary>The loose bone above the lip, widest near the corner.</summary>
    void Plate(float place, float height, ref Vector3 colour, ref float relief)
    {
        // t starts at 15% of the mouth's length and reaches 1 at 110%, so the plate ends a little
        // behind the corner.
        var t = ((place - mouthFrom) / (mouthTo - mouthFrom) - .15f) / .95f;
        if (t is < 0 or > 1.05f)
            return;
        var above = height - form.Painted(place, form.MouthLine(MathF.Min(place, mouthTo)));
        // Height stays full up to t .72, then rounds off like a quarter ellipse: .87 at t .86 and
        // 0 at 1. The outer Max keeps the root from going negative past 1.
        var blunt = MathF.Sqrt(MathF.Max(0, 1 - MathF.Pow(MathF.Max(0, (t - .72f) / .28f), 2)));
        var top = .030f * plateScale * Maths.SmoothRamp(0, .75f, t) * blunt;
        var bottom = -.014f * plateScale * Maths.SmoothRamp(.62f, .88f, t) * blunt;
        var inside = MathF.Min(top - above, above - bottom);
        if (inside < -.006f || blunt <= 0)
            return;
        colour = Vector3.Lerp(colour, plate, .55f * Maths.SmoothRamp(0, .002f, inside));
        colour = Vector3.Lerp(colour, ink, .50f * Maths.SmoothRamp(.0022f, .0004f, MathF.Abs(inside)) * Maths.SmoothRamp(.05f, .3f, t));
        relief += .16f * Maths.SmoothRamp(-.002f, .004f, inside);
    }
}
