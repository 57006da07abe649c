/*
 * Times a frame in which a lure is jigged among sixteen fish. The constructor joins the lure to
 * its scene object, and Fill builds the game, the water, the boat, the line and the fish around
 * it. The lure and the fish area share one position, so the fish start close to the lure.
 */
using System.Numerics;
using BenchmarkDotNet.Attributes;
using Vantor.Engine;

namespace Halvik.Benchmarks;

/// <summary>A frame with a lure in the water that keeps 16 fish interested.</summary>
[MemoryDiagnoser]
public class FishingBenchmark
{
    readonly LureBehavior lure = new();
    readonly SceneObject hook;

    /// <summary>
    /// Made in the constructor because a field initialiser may not use another instance field, here
    /// the lure.
    /// </summary>
    public FishingBenchmark() => hook = new SceneObject("Lure", lure) { Transform = { Position = new(0, -4.5f, 20) } };

    [GlobalSetup]
    public void Fill()
    {
        FreshStart.Now();
        Clock.IsStepped = true;
        var location = VeveduZoz.Instance.LakeLocations.Get(LakeLocationDatabase.FirstLocationID)!;
        var game = new SoloGame(null, location.Lake!, location, new DateTime(2026, 6, 1));
        var area = new FishPopulationArea { Size = new(8, 5, 8) };
        var water = LakeCastArea.At(LakePlaces.All.Values.First());
        water.PopulationArea = area;
        var boat = new SceneObject("Boat", water);
        var line = new FishingLineBehavior
        {
            Boat = boat,
            Rod = boat,
            AttatchedTo = hook,
        };
        (lure.CurrentGame, lure.AttachedLine) = (game, line);
        lure.CastResult = new(default, 1, CastDistance.OnTarget, CastDirection.OnLine, HotspotType.Normal, 20);
        Scenes.Persistent.Add(boat).Add(line);
        Scenes.Persistent.Add(hook);
        Scenes.Persistent.Add(new SceneObject("Fish", area) { Transform = { Position = new(0, -4.5f, 20) } });
        var species = VeveduZoz.Instance.Fish.Get("largemouthbass");
        for (var i = 0; i < 16; i++)
        {
            var fish = new FishSwimBehavior();
            var thing = new SceneObject("Fish", fish);
            // The sixteen fish differ only in this fraction, from 0 to 15/16.
            fish.SetFishEntry(new(species, new FishSize(FishSize.Level.Medium, i / 16f)));
            fish.SetActiveLure(lure);
            fish.SetLake(water, game);
            // Integer division spreads them over a 4 by 2 by 4 block: fish 13 stands at (-1, 0,
            // 1).
            thing.Transform.LocalPosition = new Vector3(i % 4 - 2, i / 8 - 1, i / 4 - 2);
            area.Object.Add(thing);
        }
        // Runs the scene on before the first measurement, so that the frames measured are not its
        // very first.
        World.Step(60 * 5);
    }

    [Benchmark]
    public void Frame()
    {
        lure.Jigged(.2f);
        World.Step();
    }
}
