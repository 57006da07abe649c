namespace Halvik.Content.Sound;

/// <summary>Where sounds are put together. It grows as needed; in a loop what passes the end comes in again at the start.</summary>
sealed class Stage
{
    readonly int loop;

    /// <summary>`loop` is its length in samples, or 0 for a sound that ends.</summary>
    public Stage(int loop)
    {
        this.loop = Length = loop;
        Sound = new Stereo(loop);
    }

    public Stereo Sound { get; }
    public int Length { get; private set; }

    public void Add(float[] left, float[] right, int length, int at, double gainLeft, double gainRight)
    {
        if (loop > 0)
            at = (at % loop + loop) % loop;
        else if (at + length > Length)
        {
            Length = at + length;
            if (Length > Sound.Length)
                Sound.Resize(Length * 3 / 2);
        }
        var (l, r) = ((float)gainLeft, (float)gainRight);
        for (var from = Math.Max(0, -at); from < length; )
        {
            var to = at + from;
            var count = loop > 0 ? Math.Min(length - from, loop - to % loop) : length - from;
            if (loop > 0)
                to %= loop;
            Blend(left.AsSpan(from, count), Sound.Left.AsSpan(to, count), l);
            Blend(right.AsSpan(from, count), Sound.Right.AsSpan(to, count), r);
            from += count;
        }
    }

    public void Add(Stage other, double gain) => Add(other.Sound.Left, other.Sound.Right, other.Length, 0, gain, gain);

    /// <summary>The finished sound, without the spare room at its end.</summary>
    public Stereo Finish()
    {
        Sound.Resize(Length);
        return Sound;
    }

    static void Blend(ReadOnlySpan<float> from, Span<float> to, float gain)
    {
        for (var i = 0; i < from.Length; i++)
            to[i] += from[i] * gain;
    }
}
