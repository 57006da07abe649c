/*
 * Fills the left 19% of the strip below the side view with columns of eye, mouth, whisker and
 * tooth colour. Paint walks the pixels and picks a column by the share of the width; Eye and
 * Inside turn a position within theirs into a colour. The canvas must be as large as the layout,
 * since pixels are indexed by the one and placed by the other.
 */
using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>The strip under the side view: eye, inside of the mouth, whiskers, teeth.</summary>
public static class PatchPainter
{
    static readonly Vector3 Black = new(.043f, .047f, .055f),
        Gum = new(.95f, .80f, .70f),
        Throat = new(.90f, .61f, .53f),
        Ivory = new(.96f, .94f, .86f);

    public static void Paint(SkinCanvas canvas, FishBody body, SkinLayout layout)
    {
        var skin = body.Skin;
        // The side of a flatfish that never sees light is white.
        var whisker = body.Flat ? new Vector3(.93f, .92f, .87f) : Vector3.Lerp(skin.Back, skin.Flank, .35f);
        for (var y = layout.StripTop; y < layout.Height; y++)
        for (var x = 0; x < layout.Width * .19f; x++)
        {
            var u = (float)x / layout.Width;
            var at = y * canvas.Width + x;
            canvas.Heights[at] = .25f;
            canvas.Solid[at] = 1;
            // The borders have to agree with the points in SkinLayout: eye centre .055, mouth from
            // .1135 over .028, whisker .158, tooth .178.
            canvas.Colours[at] = u switch
            {
                < .110f => Eye(body.Eye, (new Vector2(x + .5f, y + .5f) - layout.EyeCenter) / layout.EyeRadius),
                < .145f => Inside(skin, (u - .1135f) / .028f),
                < .170f => whisker,
                _ => Ivory,
            };
        }
    }

    /// <summary>
    /// Depth runs a little outside 0..1, from -.125 to 1.125, and the ramps hold the end colours
    /// there.
    /// </summary>
    static Vector3 Inside(SkinColours skin, float depth)
    {
        var lip = Vector3.Lerp(
            Vector3.Lerp(skin.Flank, skin.Belly, .45f),
            Vector3.Lerp(skin.Flank, skin.Belly, .75f),
            Maths.SmoothRamp(0, .12f, depth)
        );
        return Vector3.Lerp(Vector3.Lerp(lip, Gum, Maths.SmoothRamp(.08f, .30f, depth)), Throat, Maths.SmoothRamp(.3f, 1, depth));
    }

    /// <summary>A wet eye that looks up and forward, on both sides.</summary>
    static Vector3 Eye(EyeShape eye, Vector2 at)
    {
        // Distances are in eye radii, with y pointing down. Layers cover the ones before, so the
        // pupil hides the threads, and the highlights come last so that nothing dims them.
        var away = at.Length();
        var bright = Vector3.Lerp(eye.Iris, new Vector3(1, .94f, .69f), .55f);
        var dark = Vector3.Lerp(eye.Iris, new Vector3(.125f, .08f, .04f), .55f);
        var colour = Vector3.Lerp(bright, eye.Iris, Maths.SmoothRamp(eye.Pupil + .04f, .70f, away));
        colour = Vector3.Lerp(colour, dark, Maths.SmoothRamp(.70f, .90f, away));
        // From .98 outward the rim colour is all that is left, so the corners beyond the circle
        // match the eye's edge.
        colour = Vector3.Lerp(colour, new Vector3(.09f, .07f, .05f), Maths.SmoothRamp(.88f, .98f, away));
        // The iris has fine threads.
        var angle = MathF.Atan2(at.Y, at.X);
        colour *= 1 + .24f * (Grain.At(angle * 7 + 40, away * 3, 5) - .5f) * Maths.SmoothRamp(.9f, .7f, away);
        var pupil = new Vector2((at.X + .06f) / (eye.Pupil * 1.05f), at.Y / (eye.Pupil * .97f)).Length();
        colour = Vector3.Lerp(colour, Black, Maths.SmoothRamp(1.06f, .94f, pupil));
        colour = Vector3.Lerp(
            colour,
            Vector3.One,
            Maths.SmoothRamp(1.15f, .85f, new Vector2((at.X + .30f) / .20f, (at.Y + .34f) / .17f).Length())
        );
        return Vector3.Lerp(
            colour,
            Vector3.One,
            .35f * Maths.SmoothRamp(1.2f, .7f, new Vector2((at.X - .26f) / .13f, (at.Y - .36f) / .09f).Length())
        );
    }
}
