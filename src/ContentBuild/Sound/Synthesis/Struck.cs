/*
 * Adds a set of decaying sines to a buffer, one for each tone, then ramps up the start. The ramp
 * scales whatever the buffer holds there, including sound from before the call.
 */
namespace Halvik.Content.Sound;

/// <summary>Something hard is hit and rings in its own set of tones: wood, bells, drum skins, coins.</summary>
static class Struck
{
    const int Rate = Stereo.Rate;

    public static void Fill(float[] samples, Layer layer, in Note note, double pitch, double decay, double[][] ringing, Dice dice)
    {
        var hard = layer.Number("hard", note, 8000);
        var attack = layer.Number("attack", note, .0006) * Rate;
        var uneven = layer.Number("rough", note, 0);
        foreach (var tone in ringing)
        {
            var frequency = pitch * tone[0] * (1 + dice.Swing() * .5 * uneven);
            // Skipped only after the dice were used, so later tones keep their random values.
            if (frequency > 18000)
                continue;
            var seconds = decay * tone[2];
            // Shrinks the level to a thousandth after `seconds`.
            var radius = Math.Pow(10, -3 / (seconds * Rate));
            var turn = 2 * radius * Math.Cos(2 * Math.PI * frequency / Rate);
            var loss = radius * radius;
            // A soft beater wakes the high tones less.
            var now = Math.Sin(2 * Math.PI * frequency / Rate) * tone[1] / (1 + frequency * frequency / hard / hard);
            var before = 0.0;
            var end = Math.Min(samples.Length, (int)(seconds * 1.15 * Rate));
            for (var i = 1; i < end; i++)
            {
                // Each sample follows from the two before it, which saves a sine per sample.
                samples[i] += (float)now;
                (before, now) = (now, turn * now - loss * before);
            }
        }
        for (var i = 0; i < Math.Min(samples.Length, attack); i++)
            samples[i] *= (float)(i / attack);
    }
}
