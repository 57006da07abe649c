using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

public enum Cloth
{
    Skin,
    Lips,
    Hair,
    Shirt,
    Vest,
    Trim,
    Trousers,
    Boots,
    Soles,
    Hat,
    HatShade,
    Band,
    Belt,
    Wood,
    Mesh,
    Metal,
    Feather,
    Cuff,
}

/// <summary>The one picture that dresses an angler: the torso unrolled at the top, the face, and a patch for each plain cloth.</summary>
public static class Wardrobe
{
    const int Size = 1024;
    public const float TorsoLow = .84f,
        TorsoHigh = 1.50f,
        TorsoShare = .45f;

    /// <summary>The face's middle and half its size, in metres of the mesh.</summary>
    public static readonly Vector2 FaceCenter = new(0, 1.565f),
        FaceHalf = new(.155f, .155f);
    static readonly Vector2 FaceAt = new(.16f, .62f),
        LaughAt = new(.56f, .86f);
    const float FaceShare = .15f;

    /// <summary>The way in the picture from the usual face to the laughing one.</summary>
    public static readonly Vector2 ToLaugh = LaughAt - FaceAt;

    public static Vector2 Patch(Cloth cloth) => new(.40f + ((int)cloth % 8 + .5f) * .07f, .50f + ((int)cloth / 8 + .5f) * .07f);

    /// <summary>
    /// Where a point of the torso lies in the picture. Its x runs around the body, with the middle of the chest at a half.
    /// </summary>
    public static Vector2 Torso(Vector3 point) =>
        new(MathF.Atan2(point.X, point.Z) / MathF.Tau + .5f, (point.Y - TorsoLow) / (TorsoHigh - TorsoLow) * TorsoShare);

    public static Vector2 Face(Vector3 point) => FaceAt + (new Vector2(point.X, point.Y) - FaceCenter) / FaceHalf * FaceShare;

    public static bool IsFace(Vector2 uv) => InFace(uv, FaceAt);

    static bool InFace(Vector2 uv, Vector2 face) => MathF.Max(MathF.Abs(uv.X - face.X), MathF.Abs(uv.Y - face.Y)) <= FaceShare;

    /// <summary>`badges` are drawn art, worn as `ShirtBadges` lays them out. Any thread.</summary>
    public static Texture Paint(AnglerBody body, int outfit, IReadOnlyList<string> badges)
    {
        var pixels = new byte[Size * Size * 4];
        var clothes = body.Outfits[Math.Clamp(outfit, 0, body.Outfits.Length - 1)];
        body = body with { Skin = clothes.Skin ?? body.Skin, Hair = clothes.Hair ?? body.Hair, Eyes = clothes.Eyes ?? body.Eyes };
        for (var y = 0; y < Size; y++)
        for (var x = 0; x < Size; x++)
        {
            Vector2 at = new((x + .5f) / Size, (y + .5f) / Size);
            var colour =
                at.Y < TorsoShare + .01f ? TorsoPainter.Colour(clothes, body, at.X, at.Y / TorsoShare)
                : at.X < .34f ? FacePainter.Colour(body, (at - FaceAt) / FaceShare, laughs: false)
                : InFace(at, LaughAt) ? FacePainter.Colour(body, (at - LaughAt) / FaceShare, laughs: true)
                : Plain(body, clothes, at);
            var to = (y * Size + x) * 4;
            (pixels[to], pixels[to + 1], pixels[to + 2], pixels[to + 3]) = (Byte(colour.X), Byte(colour.Y), Byte(colour.Z), 255);
        }
        ShirtBadges.Sew(pixels, Size, body, badges);
        return new Texture(Size, Size, pixels, new TextureUse(Repeat: true, Mipmaps: true));

        static byte Byte(float value) => (byte)Math.Clamp(value * 255, 0, 255);
    }

    static Vector3 Plain(AnglerBody body, Outfit clothes, Vector2 at)
    {
        var column = (int)MathF.Floor((at.X - .40f) / .07f);
        var row = (int)MathF.Floor((at.Y - .50f) / .07f);
        if (column is < 0 or > 7 || row < 0)
            return body.Skin;
        return (Cloth)(row * 8 + column) switch
        {
            Cloth.Skin => body.Skin,
            Cloth.Lips => body.Skin * new Vector3(.92f, .66f, .62f),
            Cloth.Hair => body.Hair,
            Cloth.Shirt => clothes.Shirt,
            Cloth.Cuff => clothes.Shirt * .88f,
            Cloth.Vest => clothes.Vest,
            Cloth.Trim => clothes.Trim,
            Cloth.Trousers => clothes.Trousers,
            Cloth.Boots => new Vector3(.35f, .27f, .19f),
            Cloth.Soles => new Vector3(.20f, .15f, .11f),
            Cloth.Hat => clothes.Hat,
            Cloth.HatShade => clothes.Hat * .80f,
            Cloth.Band => clothes.Band,
            Cloth.Belt => new Vector3(.30f, .20f, .13f),
            Cloth.Wood => new Vector3(.62f, .36f, .18f),
            Cloth.Mesh => new Vector3(.94f, .91f, .82f),
            Cloth.Metal => new Vector3(.95f, .82f, .42f),
            Cloth.Feather => new Vector3(.88f, .38f, .18f),
            _ => body.Skin,
        };
    }
}

/// <summary>A fishing vest over a shirt, unrolled: `around` has the chest in the middle, `up` runs from the hips to the neck.</summary>
static class TorsoPainter
{
    public static Vector3 Colour(Outfit clothes, AnglerBody body, float around, float up)
    {
        var side = MathF.Abs(around - .5f);
        var weave = 1 + .05f * (Grain.At(around * 90, up * 60, 2) - .5f) + .02f * MathF.Sin(up * 900);
        var folds = 1 + .12f * (Grain.At(around * 7, up * 2.2f, 5) - .5f);

        // The vest opens in front, wider towards the collar.
        var opening = .045f + .060f * Maths.SmoothRamp(.45f, .95f, up);
        if (up > .93f)
            return Collar(clothes, side, up) * weave;
        if (side < opening)
            return Front(clothes, body, side, up) * weave * folds * (1 - .35f * Maths.SmoothRamp(opening - .012f, opening, side));

        var colour = clothes.Vest * weave * folds;
        // Hemmed edges with a seam beside them.
        colour = Vector3.Lerp(colour, clothes.Trim, Maths.SmoothRamp(opening + .012f, opening + .009f, side));
        colour *= 1 - .18f * Seam(side - opening - .020f);
        // Armholes and shoulder seams.
        colour *= 1 - .16f * Seam((up - .80f) * .4f + MathF.Abs(side - .25f) * .3f - .03f);
        // A darker yoke across the back.
        if (side > .30f)
            colour = Vector3.Lerp(colour, clothes.Trim, .75f * Maths.SmoothRamp(.835f, .845f, up));
        return colour * (1 - .22f * Maths.SmoothRamp(.20f, .04f, up));
    }

    static float Seam(float away) => Maths.SmoothRamp(.0030f, .0010f, MathF.Abs(away));

    static Vector3 Front(Outfit clothes, AnglerBody body, float side, float up)
    {
        // Skin shows in the open collar.
        var neck = (up - .83f) * .42f;
        if (side < neck)
            return body.Skin * .95f;
        var colour = Vector3.Lerp(clothes.Shirt, clothes.Shirt * .80f, Maths.SmoothRamp(neck + .009f, neck + .004f, side));
        colour *= 1 - .14f * Seam(side - .011f);
        var button = new Vector2(side / .0052f, (up * 9 - MathF.Floor(up * 9) - .5f) / .11f).Length();
        return Vector3.Lerp(colour, new Vector3(.98f, .96f, .90f), up < .8f ? Maths.SmoothRamp(1.1f, .8f, button) : 0);
    }

    static Vector3 Collar(Outfit clothes, float side, float up) => clothes.Shirt * (up > .97f ? .82f : .95f) * (side > .47f ? .9f : 1);
}

/// <summary>A friendly face; x and y run from -1 to 1.</summary>
static class FacePainter
{
    public static Vector3 Colour(AnglerBody body, Vector2 at, bool laughs)
    {
        var side = MathF.Abs(at.X);
        var skin = body.Skin;
        var colour = skin;
        var warm = skin * new Vector3(1.02f, .76f, .70f);
        colour = Vector3.Lerp(colour, warm, .55f * Disc(side - .40f, at.Y + .14f, .22f, .17f, .9f));
        colour = Vector3.Lerp(colour, warm, .45f * Disc(side, at.Y + .06f, .13f, .13f, .8f));
        // Stubble follows jaw and lip.
        var jaw = Maths.SmoothRamp(-.18f, -.38f, at.Y + side * side * -.45f) * Maths.SmoothRamp(.86f, .6f, side);
        var lipLine = Disc(side, at.Y + .27f, .24f, .055f, .5f);
        colour = Vector3.Lerp(
            colour,
            Vector3.Lerp(skin, body.Hair, .75f),
            body.Beard * MathF.Max(jaw * (.75f + .5f * Grain.At(at.X * 60, at.Y * 60, 4)), lipLine * .9f)
        );

        Eye(body, side, at, ref colour);

        // The brows are lifted a little, which looks friendly.
        var brow = MathF.Abs(at.Y - (laughs ? .365f : .335f) + (side - .30f) * (side - .30f) * 1.1f);
        colour = Vector3.Lerp(
            colour,
            body.Hair * .8f,
            .92f * Maths.SmoothRamp(.042f, .022f, brow) * Maths.SmoothRamp(.13f, .17f, side) * Maths.SmoothRamp(.47f, .42f, side)
        );

        if (laughs)
            return OpenMouth(body, side, at, colour);

        // The mouth smiles.
        var smile = at.Y + .415f - side * side * .85f;
        var mouth = Maths.SmoothRamp(.31f, .27f, side);
        colour = Vector3.Lerp(colour, skin * new Vector3(.90f, .58f, .55f), .75f * mouth * Disc(side, at.Y + .455f, .20f, .050f, .5f));
        colour = Vector3.Lerp(colour, skin * new Vector3(.42f, .22f, .20f), mouth * Maths.SmoothRamp(.020f, .009f, MathF.Abs(smile)));
        colour = Vector3.Lerp(colour, skin * .72f, .55f * Disc(side - .325f, at.Y + .330f, .026f, .038f, .6f));
        return colour;
    }

    /// <summary>A wide laugh, with the upper teeth and the tongue.</summary>
    static Vector3 OpenMouth(AnglerBody body, float side, Vector2 at, Vector3 colour)
    {
        const float width = .33f;
        var curve = MathF.Min(side * side / (width * width), 1.4f);
        var (top, bottom) = (-.372f + .075f * curve, -.297f - .275f * (1 - curve));
        var depth = MathF.Min(top - at.Y, at.Y - bottom);
        colour = Vector3.Lerp(colour, body.Skin * new Vector3(.80f, .46f, .43f), Maths.SmoothRamp(-.040f, -.012f, depth));
        var inside = Vector3.Lerp(new(.30f, .07f, .08f), new(.86f, .36f, .36f), Disc(side, at.Y + .575f, .17f, .095f, .3f));
        inside = Vector3.Lerp(inside, new Vector3(.99f, .98f, .95f), Maths.SmoothRamp(.078f, .066f, top - at.Y));
        colour = Vector3.Lerp(colour, inside, Maths.SmoothRamp(-.008f, .008f, depth));
        // The folds that a laugh draws beside the mouth.
        return Vector3.Lerp(colour, body.Skin * .70f, .5f * Disc(side - .375f, at.Y + .275f, .024f, .060f, .6f));
    }

    static void Eye(AnglerBody body, float side, Vector2 at, ref Vector3 colour)
    {
        var (x, y) = (side - .295f, at.Y - .125f);
        var lidded = Disc(x, y, .118f, .088f, .14f);
        colour = Vector3.Lerp(colour, body.Skin * .74f, .6f * Disc(x, y + .004f, .150f, .120f, .4f));
        colour = Vector3.Lerp(colour, new Vector3(.98f, .98f, .96f), lidded);
        // Both eyes look the same way, so the iris is not mirrored.
        var look = x;
        colour = Vector3.Lerp(colour, body.Eyes, lidded * Disc(look, y - .006f, .064f, .074f, .12f));
        colour = Vector3.Lerp(colour, new Vector3(.05f, .04f, .05f), lidded * Disc(look, y - .006f, .034f, .040f, .2f));
        colour = Vector3.Lerp(colour, Vector3.One, Disc(at.X > 0 ? look - .020f : look + .020f, y - .030f, .017f, .017f, .3f));
        // The lashes of the upper lid.
        var lash = MathF.Abs(new Vector2(x / .120f, (y + .005f) / .094f).Length() - 1);
        colour = Vector3.Lerp(colour, new Vector3(.16f, .10f, .07f), Maths.SmoothRamp(.20f, .08f, lash) * Maths.SmoothRamp(-.02f, .03f, y));
    }

    /// <summary>1 inside an ellipse, soft at its rim.</summary>
    static float Disc(float x, float y, float width, float height, float soft) =>
        1 - Maths.SmoothRamp(1 - soft, 1 + soft * .3f, new Vector2(x / width, y / height).Length());
}
