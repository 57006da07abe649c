/*
 * Times one World.Step over a grid of twenty columns, to which Fill has attached fifty effects,
 * switched on.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Benchmarks;

/// <summary>A frame with fifty factors on twenty objects.</summary>
[MemoryDiagnoser]
public class EffectsBenchmark
{
    [GlobalSetup]
    public void Fill()
    {
        FreshStart.Now();
        Clock.IsStepped = true;
        var grid = new Grid(5, 4);
        Scenes.Persistent.Add(new Canvas { grid });
        for (var i = 0; i < 20; i++)
            grid.Add(new Column(0) { Size = new(100) });
        string[] effects = ["SampleShake", "SamplePulse", "SampleMove"];
        // The remainders deal the effects out: columns 0 to 9 get three each, 10 to 19 two.
        for (var i = 0; i < 50; i++)
            EffectLibrary.AddTo(grid.Object.Children[i % 20], effects[i % 3]).ToggleAll(true);
    }

    [Benchmark]
    public void Frame() => World.Step();
}
