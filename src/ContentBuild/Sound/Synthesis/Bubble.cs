namespace Halvik.Content.Sound;

/// <summary>An air bubble in water. Its size sets its pitch and how soon it is quiet; the pitch rises as it nears the surface.</summary>
static class Bubble
{
    const int Rate = Stereo.Rate;

    public static double Seconds(double pitch) => Math.Min(.3, 8 / Damping(pitch));

    /// <summary>Adds a bubble to the samples. With a `decay` of 0 it dies away naturally.</summary>
    public static void Fill(float[] samples, double pitch, double decay, double rise)
    {
        var damping = decay > 0 ? 6.9 / decay : Damping(pitch);
        var phase = 0.0;
        for (var i = 0; i < samples.Length; i++)
        {
            var time = i / (double)Rate;
            phase += 2 * Math.PI * pitch * (1 + rise * damping * time) / Rate;
            samples[i] = (float)(Math.Sin(phase) * Math.Exp(-damping * time) * Math.Min(1, time * pitch * .7));
        }
    }

    static double Damping(double pitch) => .043 * pitch + .0014 * Math.Pow(pitch, 1.5);
}
