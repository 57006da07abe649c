using System.Collections.Concurrent;

namespace Vantor.Engine;

/// <summary>The state of the global generator: save it, draw something that must not disturb the game, put it back.</summary>
public readonly record struct RandomState(uint A, uint B, uint C, uint D);

/// <summary>The generator that all of the game shares. Main thread only. Our own, so that results never change with the runtime.</summary>
public static class GlobalRandom
{
    static uint a,
        b,
        c,
        d;
    static int? runSeed;
    static readonly ConcurrentDictionary<string, Random> Seeds = [];

    static GlobalRandom() => Reset();

    public static RandomState State
    {
        get => new(a, b, c, d);
        set => (a, b, c, d) = (value.A, value.B, value.C, value.D);
    }

    public static void Seed(int seed)
    {
        // Four words by the usual multiplicative filling; never all zero.
        a = (uint)seed;
        b = a * 1812433253 + 1;
        c = b * 1812433253 + 1;
        d = c * 1812433253 + 1;
    }

    /// <summary>0 to 1, both included.</summary>
    public static float Value => (Next() & 0x7FFFFF) / (float)0x7FFFFF;

    /// <summary>A random number from `min` to `max`, both included.</summary>
    public static float Range(float min, float max) => min + (max - min) * Value;

    /// <summary>A random number from `min` up to but not including `max`; `min` when the range is empty.</summary>
    public static int Range(int min, int max) => max > min ? (int)(min + Next() % (uint)((long)max - min)) : min;

    /// <summary>
    /// Seeds for generators that stand alone. They repeat when the run was started with a seed, and those of one family do so whatever
    /// is drawn elsewhere.
    /// </summary>
    public static int NewSeed(string family = "") =>
        Seeds
            .GetOrAdd(
                family,
#pragma warning disable RS0030 // Without a seed no run is like another.
                static family => runSeed is { } seed ? new Random(family.Aggregate(seed, static (sum, letter) => sum * 31 + letter)) : new()
#pragma warning restore RS0030
            )
            .Next();

    /// <summary>Makes the whole run repeatable: this generator and all that take their seed here.</summary>
    public static void SeedEverything(int seed)
    {
        Seed(seed);
        runSeed = seed;
        Seeds.Clear();
    }

    static uint Next()
    {
        App.RequireMainThread("The shared generator");
        var t = a ^ (a << 11);
        (a, b, c) = (b, c, d);
        return d = d ^ (d >> 19) ^ t ^ (t >> 8);
    }

    internal static void Reset()
    {
        runSeed = null;
        Seeds.Clear();
        Seed(Environment.TickCount);
    }
}
