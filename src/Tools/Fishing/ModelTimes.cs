/*
 * Takes each species through form, skin layout, mesh and paint, one after another, and prints a
 * row for each before the median and the maximum.
 */
using System.Diagnostics;

namespace Halvik.Tools;

/// <summary>Builds every fish and tells how long it took on one core.</summary>
static class ModelTimes
{
    public static int Print()
    {
        var times = new List<double>();
        Console.WriteLine($"{"id", -22}{"name", -26}{"triangles", 10}{"mesh ms", 9}{"paint ms", 10}");
        foreach (var body in FishBodies.All.Values)
        {
            var begun = Stopwatch.GetTimestamp();
            var form = new FishForm(body);
            var layout = new SkinLayout(form, 1024);
            var mesh = FishMesher.Build(form, layout);
            // Both readings start from the same timestamp, so "mesh ms" includes form and layout,
            // and paint is the difference: 40 meshed and 100 in all leaves 60.
            var meshed = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
            FishPainter.Paint(form, layout);
            var all = Stopwatch.GetElapsedTime(begun).TotalMilliseconds;
            times.Add(all);
            Console.WriteLine($"{body.Id, -22}{body.Name, -26}{mesh.TriangleCount, 10}{meshed, 9:0.0}{all - meshed, 10:0.0}");
        }
        // The summary reads the median and the maximum by position, which needs ascending order.
        times.Sort();
        Console.WriteLine($"{times.Count} species; a fish takes {times[times.Count / 2]:0} ms in the median, {times[^1]:0} ms at most.");
        return 0;
    }
}
