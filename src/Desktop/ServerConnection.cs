/*
 * Chooses where the game's requests go, from the value of one option: the built-in server by
 * default, another address, or nowhere. Connect sets the network condition and the address first
 * and then gives Network a function that makes the matching handler. A script step can change the
 * condition later, while the choice of server stays.
 */
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik.Desktop;

/// <summary>Connects the game's HTTP door: to the server inside the game, to another one, or to none.</summary>
public static class ServerConnection
{
    /// <summary>
    /// Neither word parses as an absolute address, so they cannot be confused with a real server.
    /// </summary>
    const string Inside = "inside",
        Off = "off";

    public static readonly Option<string> Server = new(
        "--server",
        "URL|off",
        "use this server, or none, in place of the one inside the game; on another computer it needs https",
        ParseServer,
        Inside
    );
    public static readonly Option<NetworkCondition> Condition = Option.Choice<NetworkCondition>("--network", "how well the network works");
    /// <summary>
    /// Static fields are initialised from top to bottom, so this must stay below the two options it
    /// takes.
    /// </summary>
    public static readonly StandIn StandIn = new(Connect, Server, Condition);

    public static void Connect(Options options)
    {
        Network.Condition = options.Get(Condition);
        SaveDoors.Transfer = GameDataTransfer.Instance;
        Script.AddInstantStep("network", SetCondition);
        // The folder is read once here, so the handler made later uses this value even if the path
        // changes.
        var (server, dataFolder) = (options.Get(Server), DataFolder.Path);
        // The address must be set before a handler is made, since MakeSocketHandler decides on the
        // proxy by it. With "off" it still gets the inside address.
        ServerSettings.Address = server is Inside or Off ? ServerSettings.InsideAddress : server;
        if (server == Off)
            Network.Disconnect();
        else
            Network.Connect(() => server == Inside ? MakeInsideHandler(dataFolder) : MakeSocketHandler());
    }

    /// <summary>Makes the handler for real requests. No proxy is used for a server on this machine, which it could not reach.</summary>
    public static SocketsHttpHandler MakeSocketHandler() =>
        new()
        {
            UseCookies = false,
            AllowAutoRedirect = false,
            UseProxy = !new Uri(ServerSettings.Address).IsLoopback,
        };

    /// <summary>Makes the server inside the game, which goes by the game's clock.</summary>
    public static GameServer MakeInsideServer(string dataFolder) =>
        new(dataFolder)
        {
            TimeSource = static () => TimeUtil.HasServerTime ? TimeUtil.CurrentDate : TimeUtil.DateByDevice,
            IsInsideTheGame = true,
        };

    static HttpMessageHandler MakeInsideHandler(string dataFolder) =>
        new InsideHandler(MakeInsideServer(dataFolder), ServerSettings.InsideAddress) { InnerHandler = MakeSocketHandler() };

    /// <summary>
    /// Returns the text unchanged when it is one of the two words or an absolute address that
    /// Network accepts. A bare host name without a scheme fails with FormatException, a kind that
    /// Run catches around the parsing.
    /// </summary>
    static string ParseServer(string text) =>
        text is Inside or Off || (Uri.TryCreate(text, UriKind.Absolute, out var address) && Network.MaySpeakTo(address))
            ? text
            : throw new FormatException();

    /// <summary>
    /// Takes exactly one word in lower case: "slow" is parsed regardless of case into the enum, but
    /// "Slow" or two words fail the script.
    /// </summary>
    static void SetCondition(Script script, string[] arguments)
    {
        if (arguments is ["ok" or "slow" or "down"])
            Network.Condition = Enum.Parse<NetworkCondition>(arguments[0], ignoreCase: true);
        else
            script.Fail("it takes ok, slow or down");
    }
}
