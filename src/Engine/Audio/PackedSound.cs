/*
 * Turns 16-bit stereo samples into packed bytes and back. Both directions run the same Predictor:
 * its guess is corrected by one of eight steps, and the clamped result, not the true sample, is
 * what it learns from, so packing and unpacking must keep identical arithmetic. Pack writes a file
 * header and then the frames, and leaves the choice of bits for every 20 samples of a channel to
 * PackSlice. AudioClip calls CountFrames once to check a file and learn its length, then
 * UnpackFrame for one frame at a time.
 */
using System.Buffers.Binary;

namespace Vantor.Engine.Audio;

/// <summary>
/// The "Quite OK Audio" format: 3.2 bits a sample, exact to the sample at both ends, so loops stay clean.
/// A file is a row of frames of 5,120 samples that can be unpacked on their own. Only stereo is written and read here.
/// </summary>
public static class PackedSound
{
    public const int FrameLength = SlicesInFrame * SliceLength;
    const int SliceLength = 20,
        SlicesInFrame = 256,
        HeaderSize = 8,
        StateSize = 16,
        Channels = 2;
    /// <summary>
    /// 8 + 2 * (16 + 256 * 8) = 4,136 bytes. Only the last frame of a file may be smaller, which
    /// lets a frame be found by multiplication.
    /// </summary>
    static readonly int FullFrameSize = SizeOf(FrameLength);

    /// <summary>
    /// Runs 1, 7, 21, 45 … up to 2,048. Reciprocals and Steps are built from it, so it must stay
    /// above them: static fields are set in the order of the text.
    /// </summary>
    static readonly int[] Scales = [.. Enumerable.Range(1, 16).Select(i => (int)Math.Round(Math.Pow(i, 2.75)))];
    /// <summary>
    /// 65,536 / scale, rounded up, so that Divide can multiply and shift: scale 7 gives 9,363.
    /// </summary>
    static readonly int[] Reciprocals = [.. Scales.Select(scale => ((1 << 16) + scale - 1) / scale)];
    /// <summary>
    /// Sixteen rows of eight, one row for each scale; even codes go up, odd codes down. Scale 7
    /// gives 5, -5, 18, -18, 32, -32, 49, -49.
    /// </summary>
    static readonly int[] Steps =
    [
        .. Scales.SelectMany(scale =>
            new[] { .75, -.75, 2.5, -2.5, 4.5, -4.5, 7, -7 }.Select(step => (int)Math.Round(scale * step, MidpointRounding.AwayFromZero))
        ),
    ];

    /// <summary>The step for a scaled difference of -8 to 8.</summary>
    static readonly byte[] StepFor = [7, 7, 7, 5, 5, 3, 3, 1, 0, 0, 2, 2, 4, 4, 6, 6, 6];

    /// <summary>Guesses the next sample from the last four and learns from the error.</summary>
    struct Predictor
    {
        int h0,
            h1,
            h2,
            h3,
            w0,
            w1,
            w2,
            w3;

        /// <summary>
        /// With weights of -1 and 2 (in units of 1 &lt;&lt; 13) the first guesses continue a
        /// straight line: after 100 and 110 comes 2 * 110 - 100 = 120.
        /// </summary>
        public static Predictor New => new() { w2 = -(1 << 13), w3 = 1 << 14 };

        public readonly int Guess => (h0 * w0 + h1 * w1 + h2 * w2 + h3 * w3) >> 13;

        /// <summary>The predictor's weights squared and summed up; large weights make the noise worse later.</summary>
        public readonly long Unrest => Math.Max(0, (((long)w0 * w0 + (long)w1 * w1 + (long)w2 * w2 + (long)w3 * w3) >> 18) - 0x8FF);

        /// <summary>
        /// Nudges each weight by a sixteenth of the step, up or down by the sign of the sample it
        /// was applied to. The weights must change before the history moves on, since they are
        /// judged by the samples that made the guess. The shift rounds down, so 49 gives 3 but -49
        /// gives -4; a plain division would break the match with packed files.
        /// </summary>
        public void Learn(int sample, int step)
        {
            var delta = step >> 4;
            w0 += h0 < 0 ? -delta : delta;
            w1 += h1 < 0 ? -delta : delta;
            w2 += h2 < 0 ? -delta : delta;
            w3 += h3 < 0 ? -delta : delta;
            (h0, h1, h2, h3) = (h1, h2, h3, sample);
        }

        public static Predictor Read(ReadOnlySpan<byte> from)
        {
            return new()
            {
                h0 = At(from, 0),
                h1 = At(from, 1),
                h2 = At(from, 2),
                h3 = At(from, 3),
                w0 = At(from, 4),
                w1 = At(from, 5),
                w2 = At(from, 6),
                w3 = At(from, 7),
            };
            static int At(ReadOnlySpan<byte> bytes, int i) => BinaryPrimitives.ReadInt16BigEndian(bytes[(i * 2)..]);
        }

        /// <summary>
        /// Sixteen bytes: the history from oldest to newest, then the weights, in the order that
        /// Read expects.
        /// </summary>
        public readonly void Write(Span<byte> to)
        {
            ReadOnlySpan<int> all = [h0, h1, h2, h3, w0, w1, w2, w3];
            for (var i = 0; i < 8; i++)
                BinaryPrimitives.WriteInt16BigEndian(to[(i * 2)..], (short)all[i]);
        }
    }

    public static int CountFrames(ReadOnlySpan<byte> file)
    {
        // The byte after the file header is the first of a frame header, which holds the channel
        // count.
        if (file.Length < HeaderSize || !file.StartsWith("qoaf"u8) || file[HeaderSize] != Channels)
            throw new InvalidDataException("This is not a packed stereo sound.");
        var frames = BinaryPrimitives.ReadInt32BigEndian(file[4..]);
        var (whole, rest) = Math.DivRem(frames, FrameLength);
        // Adds up the bytes that this many sample pairs need. For 6,000 pairs: one whole frame of
        // 4,136, a rest of 880 pairs in 744 bytes, and the file header make 4,888. The cast to
        // long keeps a huge count from overflowing.
        if (frames < 0 || file.Length < HeaderSize + (long)whole * FullFrameSize + (rest == 0 ? 0 : SizeOf(rest)))
            throw new InvalidDataException("The end of a packed sound is missing.");
        return frames;
    }

    /// <summary>Unpacks one frame: up to 5,120 pairs of samples.</summary>
    public static void UnpackFrame(ReadOnlySpan<byte> file, int number, Span<short> samples)
    {
        var at = file[(HeaderSize + number * FullFrameSize)..];
        // The last frame may hold fewer pairs than the others; the buffer beyond them is left as
        // it was.
        var length = BinaryPrimitives.ReadUInt16BigEndian(at[4..]);
        at = at[HeaderSize..];
        for (var channel = 0; channel < Channels; channel++)
        {
            var predictor = Predictor.Read(at[(channel * StateSize)..]);
            var slices = at[(Channels * StateSize)..];
            for (var start = 0; start < length; start += SliceLength)
            {
                // The channels take turns slice by slice: left 0, right 0, left 1, right 1 …
                var slice = BinaryPrimitives.ReadUInt64BigEndian(slices[((start / SliceLength * Channels + channel) * 8)..]);
                // The top four bits pick the row of steps for the whole slice; the other 60 are
                // twenty codes of three bits, the first one highest.
                var steps = Steps.AsSpan((int)(slice >> 60) * 8, 8);
                var end = Math.Min(start + SliceLength, length);
                for (var i = start; i < end; i++)
                {
                    // Reads the three bits just below the top four. Shifting the slice by three
                    // afterwards brings the next code to the same place.
                    var step = steps[(int)(slice >> 57) & 7];
                    slice <<= 3;
                    var sample = Math.Clamp(predictor.Guess + step, short.MinValue, short.MaxValue);
                    predictor.Learn(sample, step);
                    samples[i * 2 + channel] = (short)sample;
                }
            }
        }
    }

    public static byte[] Pack(ReadOnlySpan<short> samples)
    {
        // An odd sample at the end has no partner and is dropped.
        var frames = samples.Length / Channels;
        var blocks = (frames + FrameLength - 1) / FrameLength;
        var file = new MemoryStream(HeaderSize + blocks * FullFrameSize);
        Span<byte> header = stackalloc byte[HeaderSize];
        "qoaf"u8.CopyTo(header);
        BinaryPrimitives.WriteInt32BigEndian(header[4..], frames);
        file.Write(header);

        // Predictors and scales carry on from frame to frame. Each frame stores the predictors as
        // they stand at its start, which is why it can be unpacked without the ones before it.
        var predictors = new[] { Predictor.New, Predictor.New };
        var scales = new int[Channels];
        var block = new byte[FullFrameSize];
        for (var start = 0; start < frames; start += FrameLength)
        {
            var length = Math.Min(FrameLength, frames - start);
            var slices = (length + SliceLength - 1) / SliceLength;
            var size = SizeOf(length);
            // The channel count fills the top byte, the sample rate the lower three.
            BinaryPrimitives.WriteUInt32BigEndian(block, (Channels << 24) | AudioOutput.SampleRate);
            BinaryPrimitives.WriteUInt16BigEndian(block.AsSpan(4), (ushort)length);
            BinaryPrimitives.WriteUInt16BigEndian(block.AsSpan(6), (ushort)size);
            for (var channel = 0; channel < Channels; channel++)
            {
                predictors[channel].Write(block.AsSpan(HeaderSize + channel * StateSize));
                for (var slice = 0; slice < slices; slice++)
                {
                    var from = samples[((start + slice * SliceLength) * Channels + channel)..];
                    var count = Math.Min(SliceLength, length - slice * SliceLength);
                    var bits = PackSlice(from, count, ref predictors[channel], ref scales[channel]);
                    BinaryPrimitives.WriteUInt64BigEndian(
                        block.AsSpan(HeaderSize + Channels * StateSize + (slice * Channels + channel) * 8),
                        bits
                    );
                }
            }
            // The buffer is reused, so after a short last frame it still holds old bytes past this
            // size.
            file.Write(block, 0, size);
        }
        return file.ToArray();
    }

    static int SizeOf(int frameLength) => HeaderSize + Channels * (StateSize + (frameLength + SliceLength - 1) / SliceLength * 8);

    /// <summary>Tries all sixteen step sizes and keeps the one with the smallest error.</summary>
    static ulong PackSlice(ReadOnlySpan<short> samples, int count, ref Predictor predictor, ref int scale)
    {
        var best = long.MaxValue;
        var bestBits = 0ul;
        var bestScale = 0;
        // Predictor is a struct, so each assignment copies it: every attempt starts from the same
        // state, and only the winner's state goes back to the caller.
        var after = predictor;
        for (var attempt = 0; attempt < 16; attempt++)
        {
            // The last slice's size is the likeliest: trying it first ends the others early.
            var s = (attempt + scale) & 15;
            var trial = predictor;
            var bits = (ulong)s;
            var error = 0L;
            // Gives up once the error reaches the best so far; such an attempt also fails the
            // check below, so its unfinished bits are never used. On a tie the earlier attempt
            // stays.
            for (var i = 0; i < count && error < best; i++)
            {
                var sample = samples[i * Channels];
                var guess = trial.Guess;
                // For a sample of 120, a guess of 100 and scale 7: the difference 20 divides to 3,
                // which has code 2 and step 18. The result is 118, and the error grows by 2 * 2
                // plus the penalty for unrest.
                var code = StepFor[Math.Clamp(Divide(sample - guess, Reciprocals[s]), -8, 8) + 8];
                var step = Steps[s * 8 + code];
                var result = Math.Clamp(guess + step, short.MinValue, short.MaxValue);
                long off = sample - result,
                    unrest = trial.Unrest;
                error += off * off + unrest * unrest;
                trial.Learn(result, step);
                bits = (bits << 3) | code;
            }
            if (error < best)
            {
                best = error;
                bestBits = bits;
                bestScale = s;
                after = trial;
            }
        }
        predictor = after;
        scale = bestScale;
        // Moves a short slice up so that the scale lands in the top four bits: 5 samples use 19
        // bits and shift by 45. The zeros below are never read, as unpacking stops at the frame's
        // length.
        return bestBits << ((SliceLength - count) * 3);
    }

    /// <summary>Rounds away from zero, so that small differences are not lost.</summary>
    static int Divide(int value, int reciprocal)
    {
        // Rounds to the nearest whole number; the next line then only changes a zero that came
        // from a non-zero value. With scale 7, 20 gives 3 and stays, while 2 gives 0 and becomes
        // 1, and -2 becomes -1.
        var n = (int)(((long)value * reciprocal + (1 << 15)) >> 16);
        return n + Math.Sign(value) - Math.Sign(n);
    }
}
