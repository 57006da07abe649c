using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Graphics;
using Vantor.Engine.Interface;

/// Head and shoulders of each look, taken of the model when somebody first looks at it.
public static class AnglerPortraits
{
    const int Size = 256;

    /// In metres, for a height of 1.75: the middle of the picture above the soles, and half of what it shows.
    const float Middle = 1.57f,
        Reach = .27f;

    static readonly Dictionary<(string, int), Sprite> Known = [];

    static AnglerPortraits() => FreshStart.Add(Known.Clear);

    public static Sprite Of(PlayerData.PlayerCharacterType character, PlayerData.PlayerSkinColor skin)
    {
        var (template, outfit) = (PlayerLook.Template(character), Math.Max(0, (int)skin));
        if (!Known.TryGetValue((template, outfit), out var portrait))
            Known[(template, outfit)] = portrait = Sprite.Of(
                $"{template}{outfit}",
                new Vector2(Size),
                () => Prepare(AnglerModel.Bodies[template], outfit)
            );
        return portrait;
    }

    static Func<Bitmap> Prepare(AnglerBody body, int outfit)
    {
        var (model, clothes, scale) = (new AnglerModel(body), Wardrobe.Paint(body, outfit, []), body.Height / 1.75f);
        return () =>
        {
            using (clothes)
                return Portrait.Take(
                    model.Place(clothes),
                    Size,
                    Size,
                    Maths.Euler(9, 0, 0) * Maths.Yaw(196),
                    detail: (new Vector2(0, Middle) * scale, new Vector2(Reach) * scale)
                );
        };
    }
}
