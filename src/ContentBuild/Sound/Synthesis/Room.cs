/*
 * Computes the reverberation of a sound and adds it to a mix. For each sample `Answer` takes the
 * delayed input, smears it through four `Blur` lines, feeds it to eight delay lines that mix into
 * each other, and reads the output from them. Buffers belong to one call, so the rooms in `All`
 * hold settings only.
 */
namespace Halvik.Content.Sound;

/// <summary>The space around a sound: eight echoes that feed each other, behind four that blur the start.</summary>
sealed record Room(double Seconds, double Damping, double Size, double Delay)
{
    const int Rate = Stereo.Rate;
    static readonly int[] Echoes = [1559, 1743, 2031, 2234, 2450, 2611, 2848, 3044],
        Blurs = [262, 378, 554, 743];

    public static readonly IReadOnlyDictionary<string, Room> All = new Dictionary<string, Room>
    {
        ["wood"] = new(.45, .45, .4, .004),
        ["lake"] = new(1.5, .55, 1.3, .05),
        ["hall"] = new(1.9, .38, 1, .018),
        ["deep"] = new(1.6, .85, 1.1, .01),
    };

    /// <summary>Adds what the room answers to `sent`.</summary>
    public void Answer(Stereo sent, Stereo into, double amount, bool loop)
    {
        var lines = new double[8][];
        var gains = new double[8];
        Span<double> heard = stackalloc double[8],
            damped = stackalloc double[8];
        Span<int> at = stackalloc int[8],
            blurAt = stackalloc int[4];
        for (var i = 0; i < 8; i++)
        {
            // `| 1` makes each length odd and at least 1: at size .4, 2031 becomes 812 and then
            // 813.
            lines[i] = new double[(int)(Echoes[i] * Size) | 1];
            // A sound passes this line Seconds * Rate / length times in `Seconds`, so these gains
            // multiply to 10^-3, a fall of 60 decibels.
            gains[i] = Math.Pow(10, -3.0 * lines[i].Length / (Seconds * Rate));
        }
        var blurs = Blurs.Select(length => new double[(int)(length * Math.Sqrt(Size)) | 1]).ToArray();
        var delay = (int)(Delay * Rate);
        var n = sent.Length;
        double rumbleLeft = 0,
            rumbleRight = 0;
        // A loop is started early, by at most one round, so that the tail of its end already
        // sounds at sample 0. Output before 0 is dropped below.
        for (var i = loop ? -Math.Min(n, (int)(Seconds * 1.5 * Rate)) : 0; i < n; i++)
        {
            var from = i - delay;
            if (loop && from < 0)
                from = (from % n + n) % n;
            double left = 0,
                right = 0,
                sum = 0;
            if (from >= 0)
                (left, right) = (sent.Left[from], sent.Right[from]);
            Blur(blurs[0], ref blurAt[0], ref left);
            Blur(blurs[1], ref blurAt[1], ref right);
            Blur(blurs[2], ref blurAt[2], ref left);
            Blur(blurs[3], ref blurAt[3], ref right);
            for (var e = 0; e < 8; e++)
            {
                // A low-pass in each line: the higher `Damping` is, the faster the high tones die.
                damped[e] += (1 - Damping) * (lines[e][at[e]] - damped[e]);
                heard[e] = damped[e] * gains[e];
                sum += heard[e];
            }
            for (var e = 0; e < 8; e++)
            {
                // Taking away a quarter of the sum keeps the total energy of eight lines
                // unchanged, so only gains and damping make the echoes fade. The divisor is half
                // the number of lines and must change with it.
                lines[e][at[e]] = heard[e] - sum / 4 + ((e & 1) == 0 ? left : right);
                if (++at[e] == lines[e].Length)
                    at[e] = 0;
            }
            left = heard[0] + heard[2] - heard[4] + heard[6];
            right = heard[1] + heard[3] - heard[5] + heard[7];
            // Follows only the slow part of the signal; subtracting it below removes the deep
            // rumble.
            rumbleLeft += .02 * (left - rumbleLeft);
            rumbleRight += .02 * (right - rumbleRight);
            if (i < 0)
                continue;
            into.Left[i] += (float)(amount * (left - rumbleLeft));
            into.Right[i] += (float)(amount * (right - rumbleRight));
        }
    }

    static void Blur(double[] line, ref int at, ref double sample)
    {
        // An all-pass: it spreads a sound in time but leaves the strength of its tones alone. A
        // single 1 comes out as -.6 at once, then .64 one line length later.
        var old = line[at];
        var now = sample + .6 * old;
        sample = old - .6 * now;
        line[at] = now;
        if (++at == line.Length)
            at = 0;
    }
}
