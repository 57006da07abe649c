namespace Halvik.Content.Sound;

/// <summary>Random numbers that are the same on every machine and in every year. Each is seeded with a text.</summary>
sealed class Dice
{
    ulong state;

    public Dice(ulong seed) => state = seed * 0x9E3779B97F4A7C15 + 0x1234567;

    public Dice(string text)
        : this(Hash(text)) { }

    /// <summary>A number from 0 up to 1.</summary>
    public double Next() => (Roll() >> 11) * (1.0 / (1ul << 53));

    /// <summary>A number from -1 up to 1.</summary>
    public double Swing() => Next() * 2 - 1;

    public int Next(int sides) => (int)(Next() * sides);

    ulong Roll()
    {
        var z = state += 0x9E3779B97F4A7C15;
        z = (z ^ (z >> 30)) * 0xBF58476D1CE4E5B9;
        z = (z ^ (z >> 27)) * 0x94D049BB133111EB;
        return z ^ (z >> 31);
    }

    public static ulong Hash(string text)
    {
        var hash = 14695981039346656037ul;
        foreach (var c in text)
            hash = (hash ^ c) * 1099511628211;
        return hash;
    }
}
