using BenchmarkDotNet.Attributes;
using Halvik.Desktop;
using Vantor;
using Vantor.Analytics;
using Vantor.Engine;

namespace Halvik.Benchmarks;

/// <summary>
/// What a catch costs the frame on its way through the facade to all four services. The worker writes the files meanwhile.
/// </summary>
[MemoryDiagnoser]
[InvocationCount(4096)]
public class AnalyticsBenchmark
{
    SoloGame outing = null!;
    FishEntry fish = null!;

    [GlobalSetup]
    public void Start()
    {
        FreshStart.Now();
        DataFolder.Path = Directory.CreateTempSubdirectory("halvik").FullName;
        OutsideWorld.Connect(new Options());
        GameServices.Platform = LocalGamePlatform.WithGuest();
        ConsentManager.Instance.FetchConsentInfo();
        AnalyticsManager.AnalyticsInstance = new CompoundAnalytics();
        var place = VeveduZoz.Instance.LakeLocations.First();
        outing = new(SaveGame.CreateNew(), place.Lake!, place, DateTime.UtcNow);
        fish = new(VeveduZoz.Instance.Fish.First(), new(FishSize.Level.Large, .5f));
    }

    [GlobalCleanup]
    public void End()
    {
        FreshStart.Now();
        Directory.Delete(DataFolder.Path, recursive: true);
    }

    [Benchmark]
    public void FishCaught() => AnalyticsEvents.CaughtFish(outing, fish);
}
