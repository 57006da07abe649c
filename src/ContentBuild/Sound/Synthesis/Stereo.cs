/*
 * Keeps a left and a right array of equal length, with the resizing, gain and conversions that the
 * synthesis needs. `Length` looks only at `Left`, so both must be replaced together, as `Resize`
 * does.
 */
namespace Halvik.Content.Sound;

/// <summary>Two channels of samples at the rate that the game plays.</summary>
sealed class Stereo(int length)
{
    public const int Rate = Vantor.Engine.Audio.AudioOutput.SampleRate;

    public float[] Left = new float[length],
        Right = new float[length];

    public int Length => Left.Length;
    public double Seconds => Length / (double)Rate;

    public void Resize(int length)
    {
        // A new length means a new array: references taken earlier keep the old samples. Added
        // samples are 0.
        Array.Resize(ref Left, length);
        Array.Resize(ref Right, length);
    }

    public void Amplify(double gain)
    {
        for (var i = 0; i < Length; i++)
            (Left[i], Right[i]) = ((float)(Left[i] * gain), (float)(Right[i] * gain));
    }

    /// <summary>The samples as whole numbers: left, right, left, right …</summary>
    public short[] ToSamples()
    {
        var samples = new short[Length * 2];
        for (var i = 0; i < Length; i++)
            (samples[i * 2], samples[i * 2 + 1]) = (Round(Left[i]), Round(Right[i]));
        return samples;
        // Peaks beyond full level are clipped; without the clamp 1.2 would wrap round to a
        // negative number.
        static short Round(float value) => (short)Math.Clamp(MathF.Round(value * 32767), short.MinValue, short.MaxValue);
    }

    public static double FromDecibels(double decibels) => Math.Pow(10, decibels / 20);

    /// <summary>
    /// The floor gives silence -180 instead of minus infinity.
    /// </summary>
    public static double ToDecibels(double level) => 20 * Math.Log10(Math.Max(level, 1e-9));
}
