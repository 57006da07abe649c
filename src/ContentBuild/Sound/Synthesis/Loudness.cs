/*
 * Measures loudness by filtering each channel to mimic hearing, summing the squares of both, and
 * averaging that power over overlapping windows of 0.4 seconds. Blocks yields the window powers,
 * and Whole and Loudest differ in how far apart the windows start and how they are combined.
 */
namespace Halvik.Content.Sound;

/// <summary>How loud a sound seems, in LUFS (ITU-R BS.1770).</summary>
static class Loudness
{
    const int Rate = Stereo.Rate,
        Window = Rate * 4 / 10;

    /// <summary>The loudness of the whole sound, pauses left out.</summary>
    public static double Whole(Stereo sound)
    {
        // The list matters: Blocks is lazy, and each new pass over it would filter the sound
        // again.
        var blocks = Blocks(sound, Rate / 10).Where(power => ToLufs(power) > -70).ToList();
        if (blocks.Count == 0)
            return -99;
        // The gate lies 10 below the average, so the loudest block passes and the last average is
        // never empty.
        var gate = ToLufs(blocks.Average()) - 10;
        return ToLufs(blocks.Where(power => ToLufs(power) > gate).Average());
    }

    /// <summary>The loudness of the loudest 0.4 seconds, which is the measure for short sounds.</summary>
    public static double Loudest(Stereo sound) => ToLufs(Blocks(sound, Rate / 50).Max());

    /// <summary>
    /// The small addend keeps silence finite, at about -120.7.
    /// </summary>
    static double ToLufs(double power) => -.691 + 10 * Math.Log10(power + 1e-12);

    static IEnumerable<double> Blocks(Stereo sound, int hop)
    {
        // The zeros after the end give even an empty sound one block. A steady sound of 0.1
        // seconds is still divided by the full window and reads about 6 dB lower than one that
        // fills it.
        var energy = new double[sound.Length + Window + 1];
        foreach (var channel in new[] { sound.Left, sound.Right })
            AddEnergy(channel, energy);
        // After this, energy[i] is the sum of the first i samples, so any window costs one
        // subtraction. Both channels must be added before it.
        for (var i = 1; i < energy.Length; i++)
            energy[i] += energy[i - 1];
        for (var i = 0; i + Window < energy.Length; i += hop)
            yield return (energy[i + Window] - energy[i]) / Window;
    }

    /// <summary>The two filters of the standard: a lift of the treble, then a cut of the bass.</summary>
    static void AddEnergy(float[] samples, double[] energy)
    {
        var k = Math.Tan(Math.PI * 1681.974450955533 / Rate);
        var lift = Math.Pow(10, 3.999843853973347 / 20);
        var middle = Math.Pow(lift, .4996667741545416);
        const double q = .7071752369554196;
        var a0 = 1 + k / q + k * k;
        var treble = new Biquad(
            (lift + middle * k / q + k * k) / a0,
            2 * (k * k - lift) / a0,
            (lift - middle * k / q + k * k) / a0,
            2 * (k * k - 1) / a0,
            (1 - k / q + k * k) / a0
        );
        k = Math.Tan(Math.PI * 38.13547087602444 / Rate);
        const double qBass = .5003270373238773;
        a0 = 1 + k / qBass + k * k;
        var bass = new Biquad(1, -2, 1, 2 * (k * k - 1) / a0, (1 - k / qBass + k * k) / a0);
        for (var i = 0; i < samples.Length; i++)
        {
            var heard = bass.Next(treble.Next(samples[i]));
            energy[i + 1] += heard * heard;
        }
    }

    /// <summary>
    /// Next changes the struct's own memory, so keep it in a plain local; a copy or readonly field
    /// would lose the past samples. Each channel needs fresh ones.
    /// </summary>
    struct Biquad(double b0, double b1, double b2, double a1, double a2)
    {
        double x1,
            x2,
            y1,
            y2;

        public double Next(double x)
        {
            var y = b0 * x + b1 * x1 + b2 * x2 - a1 * y1 - a2 * y2;
            (x2, x1, y2, y1) = (x1, x, y1, y);
            return y;
        }
    }
}
