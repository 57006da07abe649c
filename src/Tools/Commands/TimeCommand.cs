/*
 * Asks the servers one after another, either the game's own list or the one given, and stops at
 * the first that answers. If none does, the command ends in an IOException that carries the last
 * failure only.
 */
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Asks the time servers how wrong this device's clock is.</summary>
static class TimeCommand
{
    public static int Run(string[] args)
    {
        var client = new SNTPClient(
            args switch
            {
                [] => TimeManager.TimeServers,
                ["--server", var server] => [server],
                _ => throw new UsageException("Usage: ./tool time [--server HOST:PORT]"),
            }
        );
        var failure = "";
        // The loop runs over a copy of the list while SkipServer moves the client on, so each
        // failure must skip exactly once to keep the printed server the one that was asked.
        foreach (var server in client.Servers.ToArray())
        {
            var result = client.QueryServer();
            if (result is { Succeeded: true, Data: { } answer })
            {
                Console.WriteLine($"offset {answer.LocalClockOffset:+0.000;-0.000} s, round trip {answer.RoundTripDelay:0.000} s");
                Console.WriteLine($"source {server}, stratum {answer.StratumText}");
                return 0;
            }
            failure = $"{server}: {result.ErrorData.ErrorText}";
            client.SkipServer();
        }
        throw new IOException($"No time server answered. {failure}");
    }
}
