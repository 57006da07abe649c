using System.Globalization;
using System.Net;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;

namespace Halvik.Tools;

/// <summary>Runs the game's server as a process of its own, asks a server, and encodes the app configuration.</summary>
static class ServerCommand
{
    const int UsualPort = 8470;

    static readonly string Usage = $"""
        ./tool server [--port PORT] [--listen IP] [--public URL] [--data-dir DIR] [--now DATE]
            serves until Ctrl-C, on 127.0.0.1:{UsualPort} unless told otherwise; port 0 takes a free one.
            --public is the address under which players find it, behind a proxy that speaks https
        ./tool server ask PATH [FILE.json] [--server URL | --port PORT | --data-dir DIR] [--now DATE]
            sends one request as the game does and prints the answer as JSON; without an address it asks the inside server
        ./tool server copies [--data-dir DIR]
            lists the spare copies of saves that it keeps: player, date and recovery link
        ./tool server config [FILE.json [OUT]]
            encrypts an app configuration as the game's default file
        """;

    public static int Run(string[] args)
    {
        var words = args.TakeWhile(static word => !word.StartsWith("--", StringComparison.Ordinal)).ToArray();
        var rest = args[words.Length..].ToList();
        if (rest.Contains("--help"))
        {
            Console.WriteLine(Usage);
            return 0;
        }
        var (port, listen, publicAddress) = (Take(rest, "--port"), Take(rest, "--listen"), Take(rest, "--public"));
        var options = Options.Parse([.. rest]);
        if (options.Get(Options.DataFolder) is { } folder)
            DataFolder.Path = folder;
        if (options.Get(Options.Now) is { } now)
            Clock.StartAt(now);
        switch (words)
        {
            case []:
                return Serve(new(listen == null ? IPAddress.Loopback : IPAddress.Parse(listen), ParsePort(port)), publicAddress);
            case ["ask", var path, .. var file] when file.Length <= 1:
                if (port != null)
                    options.With(ServerConnection.Server, $"http://127.0.0.1:{ParsePort(port)}");
                return ServerQuestion.Ask(path, file.FirstOrDefault(), options);
            case ["copies"]:
                return ListCopies();
            case ["config", .. var files] when files.Length <= 2:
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
        using var host = new KestrelHost(server, endPoint, publicAddress);
        Console.WriteLine($"The server listens on {host.Address} and keeps its data in {server.Folder}");
        host.WaitForShutdown();
        return 0;
    }

    static int ListCopies()
    {
        using var server = new GameServer(DataFolder.Path);
        foreach (var copy in SaveCopyCalls.List(server))
            Console.WriteLine($"{copy.Player, -16}  {copy.Stored:yyyy-MM-dd HH:mm}  {copy.RecoveryLink}");
        return 0;
    }

    static int Encode(string source, string target)
    {
        var file = AppConfig.WriteDefaultFile(AppConfig.EncodeFile(source));
        SafeFile.Write(target, file);
        Console.WriteLine($"{Path.GetFullPath(target)}: {file.Length:N0} bytes");
        return 0;
    }

    static int ParsePort(string? text) =>
        text == null ? UsualPort
        : ushort.TryParse(text, NumberStyles.None, CultureInfo.InvariantCulture, out var port) ? port
        : throw new UsageException($"--port cannot be \"{text}\".");

    /// <summary>Takes an option and its value out of the list.</summary>
    static string? Take(List<string> arguments, string name)
    {
        var at = arguments.IndexOf(name);
        if (at < 0)
            return null;
        var value = arguments.ElementAtOrDefault(at + 1) ?? throw new UsageException($"{name} needs a value.");
        arguments.RemoveRange(at, 2);
        return value;
    }
}
