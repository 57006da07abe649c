/*
 * Times a frame of a crowded screen, consisting of a World.Step and a Gather of the interface
 * layer. Fill builds eighty cards and a separate text on one canvas and runs one such frame
 * unmeasured. Still leaves the screen alone, while Ticking changes the text first, so the
 * difference between them is the price of one change.
 */
using BenchmarkDotNet.Attributes;
using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik.Benchmarks;

/// <summary>A screen of 400 visible widgets, and the same while one text changes every frame.</summary>
[MemoryDiagnoser]
public class InterfaceBenchmark
{
    readonly InterfaceLayer layer = new();
    readonly Text clock = new("0");
    int frames;

    [GlobalSetup]
    public void Fill()
    {
        FreshStart.Now();
        Clock.IsStepped = true;
        EngineLog.PrintFrom = LogLevel.Warning;
        var grid = new Grid(10, 6) { At = Place.Fill(20) };
        for (var i = 0; i < 80; i++)
            grid.Add(
                new Card(4)
                {
                    Padding = 8,
                    Children =
                    {
                        new Picture(Icons.Lure, 40),
                        new Text($"Lure {i}", 26),
                        new Button($"Buy {i}") { LabelSize = 20 },
                    },
                }
            );
        Scenes.Persistent.Add(new Canvas { Children = { grid, clock } });
        World.Step();
        layer.Gather();
        Console.WriteLine($"// {Scenes.FindAll<Graphic>().Count()} widgets");
    }

    [Benchmark]
    public void Still()
    {
        World.Step();
        layer.Gather();
    }

    [Benchmark]
    public void Ticking()
    {
        // The text differs from the last one in every frame but stays within three digits: after
        // 999 comes 0.
        clock.Value = (++frames % 1000).ToString();
        World.Step();
        layer.Gather();
    }
}
