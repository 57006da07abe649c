namespace Halvik.LocalServer;

/// <summary>One call of the server. A path that ends in "/" takes every path that begins with it.</summary>
public sealed record Route(string Method, string Path, Func<ServerRequest, ServerAnswer> Answer, int LargestBody)
{
    public static Route Get(string path, Func<ServerRequest, ServerAnswer> answer) => new("GET", path, answer, 0);

    public static Route Post(string path, Func<ServerRequest, ServerAnswer> answer, int largestBody = 256 << 10) =>
        new("POST", path, answer, largestBody);

    public bool Takes(string path) => Path.EndsWith('/') ? path.StartsWith(Path, StringComparison.Ordinal) : path == Path;
}

/// <summary>
/// Calls that belong together, with their tables. Its constructor does no work: files are read by the first call that needs them.
/// </summary>
public abstract class CallGroup(GameServer server)
{
    public abstract Route[] Routes { get; }

    /// <summary>"CREATE TABLE IF NOT EXISTS ...", run whenever the database is opened.</summary>
    public virtual string Tables => "";

    protected GameServer Server => server;
    protected Database Database => server.Database;

    /// <summary>Everything that the server answers, sorted by name.</summary>
    internal static CallGroup[] All(GameServer server) =>
        [
            new CatalogueCalls(server),
            new ContentCalls(server),
            new HouseAdCalls(server),
            new InboxCalls(server),
            new PictureCalls(server),
            new PrizeCalls(server),
            new ProbeCalls(server),
            new SaveCopyCalls(server),
            new SessionCalls(server),
            new SupportCalls(server),
            new TeamPlayCalls(server),
        ];
}
