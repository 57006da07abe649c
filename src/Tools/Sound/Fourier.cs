using Halvik.Content.Sound;

namespace Halvik.Tools.Sound;

/// <summary>Takes a piece of sound apart into its frequencies.</summary>
static class Fourier
{
    /// <summary>
    /// The power of each frequency in `size` samples around a place; `size` is a power of two. Outside the sound is silence.
    /// </summary>
    public static double[] Power(Stereo sound, int start, int size)
    {
        var re = new double[size];
        var im = new double[size];
        for (var i = 0; i < size; i++)
            if (start + i >= 0 && start + i < sound.Length)
                re[i] = (sound.Left[start + i] + sound.Right[start + i]) * (.5 - .5 * Math.Cos(2 * Math.PI * i / size));
        Transform(re, im);
        var power = new double[size / 2];
        for (var i = 0; i < power.Length; i++)
            power[i] = re[i] * re[i] + im[i] * im[i];
        return power;
    }

    static void Transform(double[] re, double[] im)
    {
        var n = re.Length;
        for (int i = 1, j = 0; i < n; i++)
        {
            var bit = n >> 1;
            for (; (j & bit) != 0; bit >>= 1)
                j ^= bit;
            j ^= bit;
            if (i < j)
                (re[i], re[j], im[i], im[j]) = (re[j], re[i], im[j], im[i]);
        }
        for (var length = 2; length <= n; length <<= 1)
        for (var k = 0; k < length / 2; k++)
        {
            var (sin, cos) = Math.SinCos(-2 * Math.PI * k / length);
            for (var i = k; i < n; i += length)
            {
                var j = i + length / 2;
                var (x, y) = (re[j] * cos - im[j] * sin, re[j] * sin + im[j] * cos);
                (re[j], im[j]) = (re[i] - x, im[i] - y);
                (re[i], im[i]) = (re[i] + x, im[i] + y);
            }
        }
    }
}
