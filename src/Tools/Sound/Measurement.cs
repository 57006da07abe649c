using Halvik.Content.Sound;

namespace Halvik.Tools.Sound;

/// <summary>Numbers that describe a sound.</summary>
sealed record Measurement
{
    const int Rate = Stereo.Rate,
        Size = 4096;

    public double Seconds { get; init; }
    public double Lufs { get; init; }

    /// <summary>The loudest sample, in decibels below full scale.</summary>
    public double Peak { get; init; }

    /// <summary>The middle of the spectrum in Hz: higher is brighter.</summary>
    public double Brightness { get; init; }

    /// <summary>The share of the energy from 2 to 5 kHz, which tires the ear.</summary>
    public double Sharp { get; init; }
    public double Deep { get; init; }

    /// <summary>
    /// How a loop's seam is heard: the step from the end of a loop to its start, against the largest step nearby. Above 1 it
    /// clicks.
    /// </summary>
    public double Seam { get; init; }

    /// <summary>The first and last sample of a sound that ends.</summary>
    public double Ends { get; init; }

    /// <summary>How much quieter the sound is on small speakers, without everything below 250 Hz, in decibels.</summary>
    public double SmallSpeakers { get; init; }

    public static Measurement Of(FinishedSound finished)
    {
        var (sound, loops) = (finished.Sound, finished.Loops);
        double sum = 0,
            weighted = 0,
            sharp = 0,
            deep = 0;
        for (var start = 0; start < sound.Length; start += Math.Max(Size / 2, sound.Length / 300))
        {
            var power = Fourier.Power(sound, start, Size);
            for (var i = 1; i < power.Length; i++)
            {
                var frequency = i * (double)Rate / Size;
                sum += power[i];
                weighted += power[i] * frequency;
                sharp += frequency is > 2000 and < 5000 ? power[i] : 0;
                deep += frequency < 120 ? power[i] : 0;
            }
        }
        return new Measurement
        {
            Seconds = sound.Seconds,
            Lufs = finished.Lufs,
            Peak = Stereo.ToDecibels(sound.Left.Concat(sound.Right).Max(Math.Abs)),
            Brightness = weighted / sum,
            Sharp = sharp / sum,
            Deep = deep / sum,
            Seam = loops ? Math.Max(SeamOf(sound.Left), SeamOf(sound.Right)) : 0,
            Ends = loops ? 0 : new[] { sound.Left[0], sound.Right[0], sound.Left[^1], sound.Right[^1] }.Max(Math.Abs),
            SmallSpeakers = LossOnSmallSpeakers(finished),
        };
    }

    /// <summary>Measures steps and bends across the seam, each against the largest within 20 ms.</summary>
    static double SeamOf(float[] x)
    {
        double step = 1e-9,
            bend = 1e-9;
        for (var i = 3; i < Rate / 50; i++)
        {
            step = Math.Max(step, Math.Max(Step(i), Step(-i)));
            bend = Math.Max(bend, Math.Max(Bend(i), Bend(-i)));
        }
        return Math.Max(Step(0) / step, Math.Max(Bend(0), Bend(-1)) / bend);

        float At(int i) => x[(i % x.Length + x.Length) % x.Length];
        double Step(int i) => Math.Abs(At(i) - At(i - 1));
        double Bend(int i) => Math.Abs(At(i + 1) - 2 * At(i) + At(i - 1));
    }

    static double LossOnSmallSpeakers(FinishedSound finished)
    {
        var small = new Stereo(0) { Left = [.. finished.Sound.Left], Right = [.. finished.Sound.Right] };
        foreach (var channel in new[] { small.Left, small.Right })
        {
            Filter.Apply(channel, "hp", new Glide(250), .6, 0, finished.Loops);
            Filter.Apply(channel, "hp", new Glide(250), 1.2, 0, finished.Loops);
        }
        return finished.Loops
            ? Loudness.Whole(small) - Loudness.Whole(finished.Sound)
            : Loudness.Loudest(small) - Loudness.Loudest(finished.Sound);
    }
}
