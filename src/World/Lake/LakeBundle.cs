using System.Collections;
using System.Text.Json.Nodes;
using Vantor.Engine;
using Vantor.Engine.Interface;
using Vantor.Util;

namespace Halvik;

/// <summary>
/// What belongs to one lake: its places, each of which is a scene, their pictures, and its map. All is read and checked
/// when the bundle is opened, on a worker: one that is made can be fished at.
/// </summary>
public sealed class LakeBundle : AssetBundle
{
    public const string Folder = "lakes/";
    const string MapEnding = ".map",
        PictureSuffix = "Picture";

    readonly Dictionary<string, LakePlace> places;
    readonly Dictionary<string, LakeMap> maps;
    readonly Dictionary<string, Sprite> pictures = [];

    LakeBundle(FileBundle files)
        : base(files.Name)
    {
        (places, maps) = (Read<LakePlace>(files, FileBundle.SceneEnding), Read<LakeMap>(files, MapEnding));
        foreach (var id in places.Keys)
            if (files.Load(id + PictureSuffix, typeof(byte[])) is byte[] jpeg)
                pictures[id] = Sprite.OfEncoded(id, jpeg, new(PlacePictures.Width, PlacePictures.Height));
    }

    public override bool IsSceneBundle => true;
    public override IEnumerable<string> ScenePaths => places.Keys.Select(static id => id + FileBundle.SceneEnding);

    /// <summary>The lake that comes with the game. Its places go into the program's own table of scenes, and so stay for good.</summary>
    public static void RegisterHome()
    {
        const string Home = LakeDatabase.TutorialLakeBundleName;
        try
        {
            var files = new FileBundle(Home, new Uri(AssetBundleLoader.GetAssetBundleURL(Home)).LocalPath);
            foreach (var id in Ids(files, FileBundle.SceneEnding))
                LakePlaces.RegisterScene(id, new(() => Record<LakePlace>(files, id)));
        }
        catch (Exception e) when (e is IOException or InvalidDataException or UnauthorizedAccessException)
        {
            EngineLog.Write(LogLevel.Error, $"The home lake cannot be read: {e.Message}");
        }
    }

    /// <summary>
    /// Reads a lake's bundle; a mistake in it throws an `InvalidDataException`. Bundles of other kinds are returned unchanged.
    /// </summary>
    public static AssetBundle Interpret(FileBundle files)
    {
        if (!files.Name.StartsWith(Folder, StringComparison.Ordinal))
            return files;
        var bundle = new LakeBundle(files);
        return bundle.FindMistakes().FirstOrDefault() is { } mistake ? throw new InvalidDataException(mistake) : bundle;
    }

    /// <summary>The map of a lake, from its bundle. Until it has come, the game's own copy lets the player choose a spot.</summary>
    public static LakeMap? FindMap(string id) => Find(bundle => bundle.maps.GetValueOrDefault(id)) ?? LakeMap.All.GetValueOrDefault(id);

    public static Sprite? FindPicture(string place) => Find(bundle => bundle.pictures.GetValueOrDefault(place));

    public override Func<Scene, IEnumerator?>? FindScene(string sceneName) =>
        places.TryGetValue(sceneName, out var place) ? scene => LakeWorld.Build(scene, place) : null;

    public override bool Contains(string assetName) => false;

    public override object? Load(string assetName, Type type) => null;

    static T? Find<T>(Func<LakeBundle, T?> find)
        where T : class => PrefabLoader.GetSceneBundles().OfType<LakeBundle>().Select(find).FirstOrDefault(static found => found != null);

    static Dictionary<string, T> Read<T>(FileBundle files, string ending) =>
        Ids(files, ending).ToDictionary(static id => id, id => Record<T>(files, id));

    static IEnumerable<string> Ids(FileBundle files, string ending) =>
        files
            .AssetNames.Where(file => file.EndsWith(ending, StringComparison.Ordinal))
            .Select(static file => Path.GetFileNameWithoutExtension(file));

    static T Record<T>(FileBundle files, string id) =>
        ModelRecords.Build<T>(id, () => JsonNode.Parse((byte[])files.Load(id, typeof(byte[]))!));

    IEnumerable<string> FindMistakes()
    {
        var lake = VeveduZoz.Current?.Lakes.FirstOrDefault(lake => NameOf(lake) == Name);
        var first = lake?.GetLocations().FirstOrDefault()?.LocationScene;
        string[] lacking = first == null || places.ContainsKey(first) ? [] : [$"{Name} lacks {first}"];
        return
        [
            .. lacking,
            .. places.Values.SelectMany(PlaceRules.FindUnknownNames),
            .. maps.Values.SelectMany(static map => map.FindMistakes()),
        ];
    }

    /// <summary>The name of a lake's bundle. The pond of the lessons is a corner of the home lake, and comes with it.</summary>
    public static string NameOf(Lake lake) =>
        lake.ID.Equals(LakeDatabase.TutorialLakeID, StringComparison.OrdinalIgnoreCase)
            ? LakeDatabase.TutorialLakeBundleName
            : Folder + lake.ID.ToLowerInvariant();
}
