using System.IO.Compression;
using System.IO.Hashing;
using System.Text;
using System.Text.Json.Nodes;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.Content;

/// <summary>
/// Makes one bundle of each lake, their manifest, and the names under which the server keeps them. The first lake goes to
/// "Bundles" and ships with the game; the others go to the server's folder.
/// </summary>
public static class LakeBundles
{
    const string Prefix = "v1/",
        TutorialLakeID = "lakeTutorial";

    /// <summary>The date of all files in a bundle, so that the same content makes the same bytes whenever it is built.</summary>
    static readonly DateTimeOffset Undated = new(2000, 1, 1, 0, 0, 0, TimeSpan.Zero);

    public static void Build(string output)
    {
        var (manifest, configuration) = (new JsonObject(), new JsonObject());
        var made = new Dictionary<string, byte[]>();
        foreach (var (name, files) in CollectLakes())
        {
            var shipsWithGame = manifest.Count == 0;
            var hash = Hash(files);
            manifest[name] = new JsonObject { ["hash"] = hash };
            made[$"{(shipsWithGame ? AssetBundleLoader.FolderName : RemoteBundleConfigurationFile.ServedFolder)}/{name}"] = Zip(
                name,
                files
            );
            if (!shipsWithGame)
                configuration[name] = new JsonObject
                {
                    [RemoteBundleConfigurationFile.PrefixKey] = Prefix,
                    [RemoteBundleConfigurationFile.HashKey] = hash,
                };
        }
        made[$"{AssetBundleLoader.FolderName}/Bundles0"] = Zip("Bundles0", new() { ["AssetBundleManifest.json"] = Bytes(manifest) });
        made[RemoteBundleConfigurationFile.FileName + ".json"] = Bytes(configuration);
        Write(output, made);
    }

    /// <summary>
    /// Collects the files of each lake, in the catalogue's order. The pond of the lessons ships in the first lake's bundle, and
    /// so has none of its own.
    /// </summary>
    static IEnumerable<(string Name, SortedList<string, byte[]> Files)> CollectLakes()
    {
        var catalogue = CatalogueSources.Merge(ContentFolder.Path);
        var scenes = catalogue["locations"]!.AsArray().ToDictionary(spot => (string)spot!["id"]!, spot => (string)spot!["scene"]!);
        var (places, maps) = (RecordFiles.Read("places"), RecordFiles.Read("maps"));
        var lakes = catalogue["lakes"]!.AsArray();
        var pond = lakes.FirstOrDefault(lake => (string?)lake!["id"] == TutorialLakeID);
        foreach (var lake in lakes)
        {
            var locations = Locations(lake).Concat(Locations(lake == lakes[0] ? pond : null));
            var files = new SortedList<string, byte[]>(StringComparer.Ordinal);
            foreach (var scene in locations.Select(id => scenes.GetValueOrDefault(id, "")))
            {
                if (!places.Remove(scene, out var place))
                    continue;
                files[scene + FileBundle.SceneEnding] = Bytes(place);
                if (ContentFolder.File("maps", "pictures", scene + ".jpg") is var picture && File.Exists(picture))
                    files[scene + "Picture.jpg"] = File.ReadAllBytes(picture);
            }
            if (files.Count == 0)
                continue;
            if ((string)lake!["scene"]! is var mapScene && maps.TryGetValue(mapScene, out var map))
                files[mapScene + ".map"] = Bytes(map);
            yield return ("lakes/" + ((string)lake["id"]!).ToLowerInvariant(), files);
        }
    }

    static IEnumerable<string> Locations(JsonNode? lake) => (lake?["locations"] as JsonArray ?? []).Select(id => (string)id!);

    static byte[] Bytes(JsonObject record) => Encoding.UTF8.GetBytes(record.ToJsonString());

    /// <summary>The hash of the content, not of the archive, which another machine may pack in other bytes.</summary>
    static string Hash(SortedList<string, byte[]> files)
    {
        var hash = new XxHash128();
        foreach (var (name, content) in files)
        {
            hash.Append(Encoding.UTF8.GetBytes($"{name} {content.Length}\n"));
            hash.Append(content);
        }
        return $"{hash.GetCurrentHashAsUInt128():x32}";
    }

    static byte[] Zip(string bundleName, SortedList<string, byte[]> files)
    {
        var level = AssetBundleBuildInfo.AssetBundleCompressionSettings.GetValueOrDefault(bundleName) switch
        {
            AssetBundleCompression.LZMA => CompressionLevel.SmallestSize,
            AssetBundleCompression.LZ4 => CompressionLevel.Fastest,
            _ => CompressionLevel.NoCompression,
        };
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
            foreach (var (name, content) in files)
            {
                var entry = zip.CreateEntry(name, level);
                entry.LastWriteTime = Undated;
                using var stream = entry.Open();
                stream.Write(content);
            }
        return bytes.ToArray();
    }

    /// <summary>
    /// Writes the bundles. A file that has not changed keeps its date, so that the build does not copy it again; that of a lake
    /// that has gone is deleted.
    /// </summary>
    static void Write(string output, Dictionary<string, byte[]> made)
    {
        foreach (var file in Directory.CreateDirectory(output).GetFiles("*", SearchOption.AllDirectories))
            if (!made.ContainsKey(Path.GetRelativePath(output, file.FullName).Replace('\\', '/')))
                file.Delete();
        foreach (var (name, content) in made)
        {
            var path = Path.Combine(output, name);
            if (File.Exists(path) && File.ReadAllBytes(path).SequenceEqual(content))
                continue;
            Directory.CreateDirectory(Path.GetDirectoryName(path)!);
            SafeFile.Write(path, content);
        }
    }
}
