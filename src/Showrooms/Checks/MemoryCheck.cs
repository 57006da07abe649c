using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// The script step `memory`: prints what the game holds after a full collection, and fails when managed heap, GPU objects or
/// living components have grown since the step was first done. The size of the process is only told: allocators keep what they like.
/// </summary>
public static class MemoryCheck
{
    const double Megabyte = 1 << 20;

    /// <summary>How much heap, GPU objects and components may grow, as factors. Pools and caches let the heap swing by a fifth.</summary>
    static readonly double[] AllowedGrowth = [1.25, 1.05, 1.05];

    public static void Register()
    {
        long[]? first = null;
        Script.AddInstantStep(
            "memory",
            (script, _) =>
            {
                var heap = GC.GetTotalMemory(forceFullCollection: true);
                long[] now = [heap, Gpu.Objects, Scenes.FindAll<Component>(includeInactive: true).Count()];
                Console.WriteLine(
                    $"Heap {heap / Megabyte:0.0} MB, {now[1]} GPU objects, {now[2]} components, process {Environment.WorkingSet / Megabyte:0} MB"
                );
                if (now.Zip(first ??= now, AllowedGrowth).Any(static it => it.First > it.Second * it.Third))
                    script.Fail("it has grown");
            }
        );
    }
}
