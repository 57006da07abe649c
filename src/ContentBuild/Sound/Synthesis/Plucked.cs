namespace Halvik.Content.Sound;

/// <summary>A plucked string: a burst of noise runs round in a line as long as the string and loses its edges on the way.</summary>
static class Plucked
{
    const int Rate = Stereo.Rate;

    public static void Fill(float[] samples, Layer layer, in Note note, double pitch, double decay, Dice dice)
    {
        var damping = layer.Number("damp", note, .3);
        var turn = 2 * Math.PI * pitch / Rate;
        var loss = Math.Pow(10, -3 / (pitch * decay));
        // The damping delays the wave a little; the rest of the string's length is a whole number of samples and a fraction.
        var length = Rate / pitch - Math.Atan2(damping * Math.Sin(turn), 1 - damping + damping * Math.Cos(turn)) / turn;
        var whole = (int)(length - .3);
        var fraction = length - whole;
        var tuning = Math.Sin((1 - fraction) * turn / 2) / Math.Sin((1 + fraction) * turn / 2);

        var line = Burst(whole, layer.Number("bright", note, 3000), layer.Number("place", note, .18), dice);
        double last = 0,
            tunedIn = 0,
            tunedOut = 0;
        for (int i = 0, at = 0; i < samples.Length; i++)
        {
            var now = line[at];
            samples[i] = (float)(now * Math.Min(1, i / 44.0));
            var damped = loss * ((1 - damping) * now + damping * last);
            last = now;
            tunedOut = tuning * damped + tunedIn - tuning * tunedOut;
            tunedIn = damped;
            line[at] = tunedOut;
            if (++at == whole)
                at = 0;
        }
    }

    /// <summary>
    /// The noise with which a finger plucks the string: a hard one sounds bright, and the place where it plucks takes some
    /// overtones away.
    /// </summary>
    static double[] Burst(int length, double bright, double place, Dice dice)
    {
        var noise = new float[length];
        for (var i = 0; i < length; i++)
            noise[i] = (float)dice.Swing();
        Filter.Apply(noise, "lp", new Glide(bright), .6, 0, loop: true);
        var back = Math.Max(1, (int)(length * place));
        var burst = new double[length];
        for (var i = 0; i < length; i++)
            burst[i] = noise[i] - noise[(i - back + length) % length];
        var mean = burst.Average();
        var level = Math.Sqrt(burst.Sum(x => (x - mean) * (x - mean)) / length) + 1e-9;
        for (var i = 0; i < length; i++)
            burst[i] = (burst[i] - mean) / level * .35;
        return burst;
    }
}
