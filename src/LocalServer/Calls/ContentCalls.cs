using System.IO.Hashing;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>The bundles that the build has made for the server: a token for a content name, and the file at the token's address.</summary>
sealed class ContentCalls(GameServer server) : CallGroup(server)
{
    const string Bucket = "halvik",
        FilePath = TokenRequest.Path + "/";

    public override Route[] Routes => [Route.Post(TokenRequest.Path, Token, largestBody: 4 << 10), Route.Get(FilePath, Download)];

    public override string Tables =>
        "CREATE TABLE IF NOT EXISTS contents (name TEXT PRIMARY KEY, crc INTEGER NOT NULL, version INTEGER NOT NULL)";

    ServerAnswer Token(ServerRequest request)
    {
        var (bucket, name) = TokenRequest.Read(request.Text);
        if (bucket != Bucket || Find(name) is not { } file)
            return ServerAnswer.Json(new() { [RemoteContentToken.ErrorKey] = "There is no such content." });
        long crc = Crc32.HashToUInt32(file);
        Database.Execute(
            $"INSERT INTO contents VALUES ({name}, {crc}, 1) ON CONFLICT DO UPDATE SET crc = {crc}, version = version + 1 WHERE crc != {crc}"
        );
        return ServerAnswer.Json(
            new()
            {
                [RemoteContentToken.URLKey] = request.BaseAddress + FilePath + name,
                [RemoteContentToken.VersionKey] = Database.Number($"SELECT version FROM contents WHERE name = {name}"),
                [RemoteContentToken.CRCKey] = crc,
                [RemoteContentToken.SizeKey] = file.Length,
            }
        );
    }

    static ServerAnswer Download(ServerRequest request) =>
        new(Find(request.Path[FilePath.Length..]) ?? throw new RefusedException(404, "There is no such content."), "application/zip");

    /// <summary>The file of a content name. The name is only looked up and never becomes part of a path.</summary>
    static byte[]? Find(string contentName) =>
        RemoteBundleConfigurationFile.RemoteBundleConfiguration?.Keys.FirstOrDefault(bundle =>
            RemoteBundleConfigurationFile.ContentName(bundle) == contentName
        )
            is { } found
            ? BuiltInFiles.Read(Path.Combine(RemoteBundleConfigurationFile.ServedFolder, found))
            : HouseAdCalls.Bundle(contentName);
}
