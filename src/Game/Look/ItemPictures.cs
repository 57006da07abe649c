using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

/// Pictures of fish and tackle by the ids of their records, each taken of the model when somebody first looks at it, and
/// the drawn pictures of everything else.
public static class ItemPictures
{
    static readonly Dictionary<string, Sprite?> Known = [];

    static ItemPictures() => FreshStart.Add(Known.Clear);

    /// Null when nothing has that id. Main thread only.
    public static Sprite? Find(string id) => Known.TryGetValue(id, out var known) ? known : Known[id] = Make(id);

    static Sprite? Make(string id)
    {
        if (GearRecords.Lures.TryGetValue(id, out var lure))
            return Wide(id, 640, 400, (width, height) => ModelPictures.TakeLure(lure, width, height));
        if (GearRecords.Rods.TryGetValue(id, out var rod))
            return Square(id, () => ModelPictures.TakeRod(rod));
        if (GearRecords.Reels.TryGetValue(id, out var reel))
            return Square(id, () => ModelPictures.TakeReel(reel));
        if (GearRecords.Lines.TryGetValue(id, out var line))
            return Square(id, () => ModelPictures.TakeLine(line));
        if (FishBodies.All.TryGetValue(id, out var fish))
            return Wide(id, 640, 360, (width, height) => ModelPictures.TakeFish(fish, width, height));
        return Art.Exists(id) ? Art.Get(id) : null;
    }

    static Sprite Wide(string id, int width, int height, Func<int, int, Vantor.Engine.Graphics.Picture> take) =>
        Sprite.Of(id, new Vector2(width, height), () => take(width, height));

    static Sprite Square(string id, Func<Vantor.Engine.Graphics.Picture> take) => Sprite.Of(id, new Vector2(512), take);
}
