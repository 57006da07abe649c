using System.Globalization;
using System.IO.Compression;
using System.Text;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>The lists of house ads. The ad after the one that a player saw last comes first, so that all take their turn.</summary>
sealed class HouseAdCalls(GameServer server) : CallGroup(server)
{
    public override Route[] Routes => [Route.Post(MortvaleAd.Path, List, largestBody: 64 << 10)];

    static ObjectDictionary Settings => ServerSettings.ReadFile(ContentFolder.File("server", "house-ads.json"));

    static ServerAnswer List(ServerRequest request)
    {
        var asked = OrvaneWire.ReadRequest(request.Body).ReadPairs();
        var ads = Settings.GetChildDictionary("lists").GetList(asked.GetValueOrDefault(MortvaleAd.AdPointKey, "")) ?? [];
        var lastID = asked.GetValueOrDefault(MortvaleAd.LastAdIDKey);
        var next =
            1
            + ads.FindIndex(ad =>
                (ad as ObjectDictionary).Get(MortvaleAdContent.IDKey, 0).ToString(CultureInfo.InvariantCulture) == lastID
            );
        return ServerAnswer.Json(new() { [MortvaleAd.ContentTag] = ads.Skip(next).Concat(ads.Take(next)).ToList() });
    }

    /// <summary>The bundle around an ad's template, the same bytes each time; null for a name that is no ad's.</summary>
    public static byte[]? Bundle(string contentName)
    {
        if (Settings.GetChildDictionary("templates").GetValueOrDefault(contentName) is not ObjectDictionary template)
            return null;
        using var bytes = new MemoryStream();
        using (var zip = new ZipArchive(bytes, ZipArchiveMode.Create))
        {
            var entry = zip.CreateEntry(contentName + ".prefab");
            entry.LastWriteTime = new(2020, 1, 1, 0, 0, 0, TimeSpan.Zero);
            using var file = entry.Open();
            file.Write(Encoding.UTF8.GetBytes(template.ToJson()));
        }
        return bytes.ToArray();
    }
}
