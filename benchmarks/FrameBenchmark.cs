/*
 * Times a World.Step over 2,000 objects, each with one component whose update only raises a
 * counter.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Engine;

namespace Halvik.Benchmarks;

/// <summary>A frame of 2,000 components with an update each.</summary>
[MemoryDiagnoser]
public class FrameBenchmark
{
    sealed class Busy : Component
    {
        int frames;

        protected override void OnUpdate() => frames++;
    }

    [GlobalSetup]
    public void Fill()
    {
        FreshStart.Now();
        Clock.IsStepped = true;
        for (var i = 0; i < 2000; i++)
            Scenes.Persistent.Add(new SceneObject("Busy", new Busy()));
        // The first step after adding the objects stays out of the measurement.
        World.Step();
    }

    [Benchmark]
    public void Frame() => World.Step();
}
