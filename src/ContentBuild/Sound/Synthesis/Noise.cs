/*
 * Fills the array with white noise, then colours it in place with one-pole filters that run over
 * the samples in order. One number is drawn per sample whatever the colour, so changing the colour
 * leaves later draws as they were.
 */
namespace Halvik.Content.Sound;

/// <summary>Noise in white, pink (as loud in every octave, like water) or brown (a deep rumble).</summary>
static class Noise
{
    public static void Fill(float[] samples, string colour, Dice dice, bool loop)
    {
        for (var i = 0; i < samples.Length; i++)
            samples[i] = (float)dice.Swing();
        if (colour == "white")
            return;
        double a = 0,
            b = 0,
            c = 0;
        // For a loop the filters first run over the tail without writing, so their memory at
        // sample 0 fits the end that comes before it.
        for (var i = loop ? -Math.Min(samples.Length, Stereo.Rate / 2) : 0; i < samples.Length; i++)
        {
            double white = samples[i < 0 ? i + samples.Length : i],
                result;
            if (colour == "pink")
            {
                a = .99785 * a + white * .0946;
                b = .966 * b + white * .285;
                c = .604 * c + white * 1.007;
                result = (a + b + c + white * .1848) * .3;
            }
            else if (colour == "brown")
            {
                a = .9954 * a + white * .0954;
                result = a * 1.7;
            }
            else
            {
                throw new FormatException($"{colour} is not a colour of noise.");
            }
            if (i >= 0)
                samples[i] = (float)result;
        }
    }
}
