/*
 * Compares the main thread's cost of starting with the server "off" and "inside", and of one
 * exchange with the latter. Run first fills the inside server's database, then repeats the three
 * measurements and prints the median and the 95 % mark of each. Start and Exchange both hand over
 * to FrameOfTheAnswer, which steps the world until the session response is announced.
 */
using System.Diagnostics;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>
/// What the backend costs the main thread: `dotnet run --project benchmarks -c Release -- backend`.
/// It keeps its own stopwatch, which stands still while the server works on its thread.
/// </summary>
public static class ExchangeBenchmark
{
    const int Players = 1000,
        Rounds = 200;

    public static void Run()
    {
        var root = Directory.CreateTempSubdirectory("halvik").FullName;
        // Sum makes the lazy range run its inserts. The server is disposed before the first Start
        // uses the same folder.
        using (var server = new GameServer(Path.Combine(root, "inside")))
            server.Transact(() =>
                Enumerable.Range(1, Players).Sum(id => server.Database.Execute($"INSERT INTO players VALUES ({id}, 0, 0)"))
            );

        List<double> inside = [],
            off = [],
            exchanges = [];
        for (var i = 0; i < Rounds; i++)
        {
            // "off" goes first, so that Exchange finds the game connected to the inside server.
            off.Add(Start(root, "off"));
            inside.Add(Start(root, "inside"));
            exchanges.Add(Exchange());
        }
        FreshStart.Now();
        Directory.Delete(root, recursive: true);
        Print($"An exchange, {Players:N0} players", exchanges);
        Print("Start with the inside server", inside);
        Print("Start with --server off", off);
    }

    static double Start(string root, string server)
    {
        Preferences.Save();
        FreshStart.Now();
        EngineLog.PrintFrom = LogLevel.Error;
        DataFolder.Path = Path.Combine(root, server);
        DataFolder.Prepare();
        var watch = Stopwatch.StartNew();
        OutsideWorld.Connect(new Options().WithText(ServerConnection.Server, server));
        ReachabilityChecker.Instance.CheckNow();
        OrvaneBehaviour.FromSettings().DoInitialization();
        watch.Stop();
        // The answer is awaited but not counted, since the watch has stopped; it must not spill
        // over into the next measurement.
        FrameOfTheAnswer();
        return watch.Elapsed.TotalMilliseconds;
    }

    static double Exchange()
    {
        var begun = Stopwatch.GetTimestamp();
        Orvane.Instance!.Send();
        return Stopwatch.GetElapsedTime(begun).TotalMilliseconds + FrameOfTheAnswer();
    }

    static double FrameOfTheAnswer()
    {
        var isAnswered = false;
        var observer = NotificationCenter.DefaultCenter.AddObserver(_ => isAnswered = true, Orvane.SessionControlResponseNotification);
        var watch = new Stopwatch();
        while (!isAnswered)
        {
            Thread.Sleep(1);
            // Restarting for each step leaves only the time of the last one, in which the answer
            // arrived.
            watch.Restart();
            World.Step();
            watch.Stop();
        }
        NotificationCenter.DefaultCenter.RemoveObserver(observer);
        return watch.Elapsed.TotalMilliseconds;
    }

    static void Print(string what, List<double> milliseconds)
    {
        milliseconds.Sort();
        // With 200 sorted values these are the ones at index 100 and 190.
        Console.WriteLine($"{what, -32} median {milliseconds[Rounds / 2]:0.000} ms, 95 % under {milliseconds[Rounds * 95 / 100]:0.000} ms");
    }
}
