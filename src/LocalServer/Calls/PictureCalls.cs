using Vantor.Engine;

namespace Halvik.LocalServer;

/// <summary>The pictures that letters and tournaments can name in their settings.</summary>
sealed class PictureCalls(GameServer server) : CallGroup(server)
{
    const string FilePath = "/pictures/";

    public override Route[] Routes => [Route.Get(FilePath, Download)];

    /// <summary>Sends a picture. Its name is only looked up and never becomes part of a path.</summary>
    static ServerAnswer Download(ServerRequest request) =>
        Array.Find(
            ContentFolder.Files(Path.Combine("server", "pictures"), "*.png"),
            file => FilePath + Path.GetFileName(file) == request.Path
        )
            is { } found
            ? new(File.ReadAllBytes(found), "image/png")
            : throw new RefusedException(404, "There is no such picture.");
}
