namespace Halvik.Content.Sound;

/// <summary>Holds peaks below a ceiling. It looks three milliseconds ahead, so the gain is down before the peak comes.</summary>
static class Limiter
{
    const int Window = Stereo.Rate * 3 / 1000;

    /// <summary>Returns how far the gain had to go down, in decibels.</summary>
    public static double Apply(Stereo sound, double ceiling, bool loop)
    {
        var n = sound.Length;
        var needed = new float[n];
        var least = 1f;
        for (var i = 0; i < n; i++)
        {
            var peak = Math.Max(Math.Abs(sound.Left[i]), Math.Abs(sound.Right[i]));
            needed[i] = peak > ceiling ? (float)(ceiling / peak) : 1;
            least = Math.Min(least, needed[i]);
        }
        if (least == 1)
            return 0;

        var smallest = SmallestAround(needed, loop);
        double sum = 0;
        for (var i = -Window; i <= Window; i++)
            sum += smallest[Inside(i)];
        for (var i = 0; i < n; i++)
        {
            var gain = (float)(sum / (2 * Window + 1));
            sound.Left[i] *= gain;
            sound.Right[i] *= gain;
            sum += smallest[Inside(i + Window + 1)] - smallest[Inside(i - Window)];
        }
        return Stereo.ToDecibels(least);

        int Inside(int i) => loop ? (i % n + n) % n : Math.Clamp(i, 0, n - 1);
    }

    /// <summary>
    /// The smallest value within the window around each place. `line` holds the places that may still become the smallest.
    /// </summary>
    static float[] SmallestAround(float[] values, bool loop)
    {
        var n = values.Length;
        var result = new float[n];
        var line = new int[n + 4 * Window + 2];
        int first = 0,
            last = -1;
        for (var i = -Window; i < n + Window; i++)
        {
            while (last >= first && At(line[last]) >= At(i))
                last--;
            line[++last] = i;
            while (line[first] < i - 2 * Window)
                first++;
            if (i - Window >= 0 && i - Window < n)
                result[i - Window] = At(line[first]);
        }
        return result;

        float At(int i) => values[loop ? (i % n + n) % n : Math.Clamp(i, 0, n - 1)];
    }
}
