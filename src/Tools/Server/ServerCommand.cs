/*
 * Serves the game, asks a server one question, lists spare saves or encodes a configuration,
 * depending on the words left after the options. Run first applies the data folder and the clock,
 * which are shared by the whole process, and only then starts the chosen job. Serving puts a
 * GameServer behind a KestrelHost; listing opens a GameServer without a socket; asking is left to
 * ServerQuestion.
 */
using System.Globalization;
using System.Net;
using System.Text;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Saving;
using TeamPlayer = Vantor.Orvane.TeamPlay.Player;

namespace Halvik.Tools;

/// <summary>Runs the game's server as a process of its own, asks a server, and encodes the app configuration.</summary>
static class ServerCommand
{
    const int UsualPort = 8470;

    public static readonly string Usage = $"""
        ./tool server [--port PORT] [--listen IP] [--public URL] [--data-dir DIR] [--now DATE]
            serves until Ctrl-C, on 127.0.0.1:{UsualPort} unless told otherwise; port 0 takes a free one.
            --public is the address under which players find it, behind a proxy that speaks https
        ./tool server ask PATH [FILE.json] [--server URL | --port PORT | --data-dir DIR] [--now DATE]
            sends one request as the game does and prints the answer as JSON; without an address it asks the inside server
        ./tool server copies [--data-dir DIR]
            lists the spare copies of saves that it keeps: player, date, recovery link, and who played at which level
        ./tool server config [FILE.json [OUT]]
            encrypts an app configuration as the game's default file
        """;

    /// <summary>
    /// Takes bare digits only: "+80" and "-1" fail to parse, and 70000 overflows a ushort. Null
    /// means that no port was given, which Run must tell apart from 0, the request for a free port.
    /// </summary>
    static readonly Option<ushort?> Port = new(
        "--port",
        "PORT",
        "",
        static text => ushort.Parse(text, NumberStyles.None, CultureInfo.InvariantCulture)
    );
    static readonly Option<IPAddress> Listen = new("--listen", "IP", "", IPAddress.Parse, IPAddress.Loopback);
    static readonly Option<string?> Public = Option.Text("--public", "URL");

    public static int Run(string[] args)
    {
        var options = Options.Parse(args, [Port, Listen, Public, Options.DataFolder, Options.Now, ServerConnection.Server]);
        // Must come before the switch, because Serve and ListCopies hand DataFolder.Path to the
        // GameServer they construct.
        if (options.Get(Options.DataFolder) is { } folder)
            DataFolder.Path = folder;
        if (options.Get(Options.Now) is { } now)
            Clock.StartAt(now);
        switch (options.Words.ToArray())
        {
            case []:
                return Serve(new(options.Get(Listen), options.Get(Port) ?? UsualPort), options.Get(Public));
            case ["ask", var path, .. var file] when file.Length <= 1:
                if (options.Get(Port) is { } port)
                    options.With(ServerConnection.Server, $"http://127.0.0.1:{port}");
                return ServerQuestion.Ask(path, file.FirstOrDefault(), options);
            case ["copies"]:
                return ListCopies();
            case ["config", .. var files] when files.Length <= 2:
                // No file encodes the shipped source into the built-in folder; one file replaces
                // the source but keeps that target; a second file replaces the target too.
                return Encode(
                    files.FirstOrDefault(AppConfig.ShippedSource),
                    files.ElementAtOrDefault(1) ?? Path.Combine(BuiltInFiles.Folder, AppConfig.DefaultFileName)
                );
            default:
                throw new UsageException(Usage);
        }
    }

    static int Serve(IPEndPoint endPoint, string? publicAddress)
    {
        using var server = new GameServer(DataFolder.Path);
        // Disposal runs in reverse order, so the host stops listening before the server that
        // answers its requests is disposed.
        using var host = new KestrelHost(server, endPoint, publicAddress);
        // The host already listens here, so with port 0 the address shows the port that was really
        // taken.
        Console.WriteLine($"The server listens on {host.Address} and keeps its data in {server.Folder}");
        host.WaitForShutdown();
        return 0;
    }

    static int ListCopies()
    {
        using var server = new GameServer(DataFolder.Path);
        foreach (var copy in SaveCopyCalls.List(server))
            Console.WriteLine($"{copy.Player, -31}  {copy.Stored:yyyy-MM-dd HH:mm}  {copy.RecoveryLink}  {WhoPlayed(copy.Save)}");
        return 0;

        // A save that reads with an error code gets a placeholder, so its row still shows the
        // player, date and recovery link.
        static string WhoPlayed(byte[] save) =>
            SaveRecords.Read(Encoding.UTF8.GetString(save), out SaveGame? game).Code == ErrorCode.NoError
                ? $"{TeamPlayer.PlainName(game!.GameData.Player.PlayerName)}, level {game.GameData.Player.Level}"
                : "(cannot be read)";
    }

    static int Encode(string source, string target)
    {
        // Encoding comes before the write, so a source that fails to encode leaves the target as
        // it was.
        var file = AppConfig.WriteDefaultFile(AppConfig.EncodeFile(source));
        SafeFile.Write(target, file);
        Console.WriteLine($"{Path.GetFullPath(target)}: {file.Length:N0} bytes");
        return 0;
    }
}
