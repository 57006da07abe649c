using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>
/// Photographs of the places, by the names of their scenes. `./play --open PlacePictures` takes the missing ones from the places.
/// </summary>
public static class PlacePictures
{
    public const int Width = 960,
        Height = 540;
    static readonly Dictionary<string, Sprite?> Known = [];

    static PlacePictures() => FreshStart.Add(Known.Clear);

    public static string FileOf(string place) => ContentFolder.File(LakeMap.Folder, "pictures", place + ".jpg");

    /// <summary>
    /// The photograph of a place, or null; the file is read when it is first drawn. The game has its own copies for lakes whose
    /// bundle has not come yet.
    /// </summary>
    public static Sprite? Find(string place)
    {
        if (LakeBundle.FindPicture(place) is { } fetched)
            return fetched;
        if (!Known.TryGetValue(place, out var sprite))
            Known[place] = sprite = File.Exists(FileOf(place)) ? Sprite.OfFile(FileOf(place), new(Width, Height)) : null;
        return sprite;
    }
}
