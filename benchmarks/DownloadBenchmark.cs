/*
 * Measures the download of each lake that is not ready when the game starts, by calling World.Step
 * itself in a loop. Run prepares a temporary data folder, connects, waits for the manifest routine
 * and then another four seconds, and only then fetches the lakes one after another.
 * LongestFrameUntil drives each of these waits and reports the slowest step it saw.
 */
using System.Diagnostics;
using Halvik.Desktop;
using Vantor.Engine;
using Vantor.Orvane;
using Vantor.Util;

namespace Halvik.Benchmarks;

/// <summary>
/// How long each far lake takes to come from the inside server, and the longest frame meanwhile, in an otherwise empty game:
/// `dotnet run --project benchmarks -c Release -- lakes`.
/// </summary>
public static class DownloadBenchmark
{
    const int SecondsOfStart = 4;

    public static void Run()
    {
        EngineLog.PrintFrom = LogLevel.Error;
        DataFolder.Path = Directory.CreateTempSubdirectory("halvik").FullName;
        DataFolder.Prepare();
        OutsideWorld.Connect(new Options());
        GameFeatures.Register();
        ReachabilityChecker.Instance.CheckNow();
        RemoteBundleManager.Instance.DefaultBucket = "halvik";
        OrvaneBehaviour.FromSettings().DoInitialization();
        var manifest = (Routine)ThreadingUtil.Instance.RunLater(AssetBundleLoader.LoadAssetBundleManifest());
        LongestFrameUntil(() => manifest.IsDone);
        // The array is filled before the first download, because the filter asks for readiness,
        // which the loop below changes.
        var farLakes = VeveduZoz.Instance.Lakes.Where(lake => !LakeDownloadManager.Instance.IsLevelReady(lake)).ToArray();
        var started = Clock.RealTime + SecondsOfStart;
        LongestFrameUntil(() => Clock.RealTime > started);

        foreach (var lake in farLakes)
        {
            var watch = Stopwatch.StartNew();
            var job = LakeDownloadManager.Instance.EnsureLevelReady(lake, LevelDownloadAllowance.Always)!;
            // The call that starts the job counts as a frame too: if it takes 12 ms and the
            // slowest step 9 ms, 12 is printed.
            var longest = Math.Max(watch.Elapsed.TotalMilliseconds, LongestFrameUntil(() => !job.IsUnderWay));
            Console.WriteLine(
                $"{lake.Name, -20} {job.Status} {job.TotalSizeInBytes, 9:N0} bytes in {watch.ElapsedMilliseconds, 5} ms, longest frame {longest:0.00} ms"
            );
        }
        // The folder may go only when the work queued for quitting is done.
        LongestFrameUntil(() => App.FinishBeforeQuit.TrueForAll(work => work.IsDone));
        Network.Disconnect();
        Directory.Delete(DataFolder.Path, recursive: true);
    }

    static double LongestFrameUntil(Func<bool> isDone)
    {
        double longest = 0;
        while (!isDone())
        {
            // The pause lies outside the timestamps, so only the step is measured.
            Thread.Sleep(16);
            var begun = Stopwatch.GetTimestamp();
            World.Step();
            longest = Math.Max(longest, Stopwatch.GetElapsedTime(begun).TotalMilliseconds);
        }
        return longest;
    }
}
