using System.Numerics;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// Pictures of fish and tackle by the ids of their records, each taken of the model when somebody first looks at it, and
/// the drawn pictures of everything else.
/// </summary>
public static class ItemPictures
{
    static readonly Dictionary<string, Sprite?> Known = [];

    static ItemPictures() => FreshStart.Add(Known.Clear);

    /// <summary>The picture of an id, or null. Main thread only.</summary>
    public static Sprite? Find(string id) => Known.TryGetValue(id, out var known) ? known : Known[id] = Make(id);

    static Sprite? Make(string id)
    {
        if (GearRecords.Lures.TryGetValue(id, out var lure))
            return Sprite.Of(id, new Vector2(640, 400), () => ModelPictures.OfLure(lure, 640, 400));
        if (GearRecords.Rods.TryGetValue(id, out var rod))
            return Sprite.Of(id, new Vector2(512), () => ModelPictures.OfRod(rod));
        if (GearRecords.Reels.TryGetValue(id, out var reel))
            return Sprite.Of(id, new Vector2(512), () => ModelPictures.OfReel(reel));
        if (GearRecords.Lines.TryGetValue(id, out var line))
            return Sprite.Of(id, new Vector2(512), () => ModelPictures.OfLine(line));
        if (FishBodies.All.TryGetValue(id, out var fish))
            return Sprite.Of(id, new Vector2(640, 360), () => ModelPictures.OfFish(fish));
        return Art.Exists(id) ? Art.Get(id) : null;
    }
}
