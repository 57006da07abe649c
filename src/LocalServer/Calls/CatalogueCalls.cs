/*
 * Answers requests for a catalogue file of a given revision. `Catalogue` takes the revision from
 * the path, and `Find` looks in the server's folder before it turns to the built-in file, which is
 * read once and then held in memory.
 */
using System.Globalization;
using System.Text.RegularExpressions;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>
/// The signed catalogue by revision: the files in the server's folder "configuration", and the one that the build has made.
/// </summary>
sealed partial class CatalogueCalls(GameServer server) : CallGroup(server)
{
    const string BuiltInName = "veveduzoz.json.gz";

    (byte[]? File, int Revision)? builtIn;

    public override Route[] Routes => [Route.Get("/configuration/", Catalogue)];

    ServerAnswer Catalogue(ServerRequest request)
    {
        var match = Address().Match(request.Path);
        // At most nine digits match, so the number fits an `int`.
        var file = match.Success ? Find(int.Parse(match.Groups[1].ValueSpan, CultureInfo.InvariantCulture)) : null;
        return new(file ?? throw new RefusedException(404, "There is no such catalogue."));
    }

    byte[]? Find(int revision)
    {
        var published = Path.Combine(Server.Folder, "configuration", $"veveduzoz+{revision}.json.gz");
        if (File.Exists(published))
            return File.ReadAllBytes(published);
        builtIn ??= ReadBuiltIn();
        return builtIn.Value.Revision == revision ? builtIn.Value.File : null;
    }

    static (byte[]?, int) ReadBuiltIn()
    {
        var reader = new GZippedConfigurationFileReader(new JSONConfigurationFileReader());
        var file = BuiltInFiles.Read(BuiltInName);
        // The file is kept still compressed, as it is sent. Unreadable data gets revision -1,
        // which no request can name because the pattern allows no sign; data without a revision
        // counts as 0.
        return (file, reader.GetData(file) is { } data ? reader.ReadDictionary(data).Get("revision", 0) : -1);
    }

    [GeneratedRegex(@"^/configuration/veveduzoz\+([0-9]{1,9})\.json\.gz\z")]
    private static partial Regex Address();
}
