/*
 * Writes a Stereo as an uncompressed 16-bit WAV file and reads such files back. Write puts a fixed
 * header of 44 bytes before the samples. Read walks the chunks until it has met the format and
 * then the data, and Convert brings those samples to two channels at Stereo.Rate.
 */
using System.Buffers.Binary;
using System.Runtime.InteropServices;
using Halvik.Content.Sound;

namespace Halvik.Tools.Sound;

/// <summary>WAV files of 16 bits, for other programs to open and to compare with recordings.</summary>
static class WaveFile
{
    public static void Write(string path, Stereo sound)
    {
        var data = MemoryMarshal.AsBytes<short>(sound.ToSamples());
        using var file = new BinaryWriter(File.Create(path));
        file.Write("RIFF"u8);
        // Counts all bytes after this field: the remaining 36 of the header and the samples.
        file.Write(36 + data.Length);
        file.Write("WAVEfmt "u8);
        file.Write(16);
        file.Write((short)1);
        file.Write((short)2);
        file.Write(Stereo.Rate);
        // Bytes per second: two channels of two bytes make 4 per frame.
        file.Write(Stereo.Rate * 4);
        file.Write((short)4);
        file.Write((short)16);
        file.Write("data"u8);
        file.Write(data.Length);
        file.Write(data);
    }

    /// <summary>Reads a file. Another sample rate is converted by taking the nearest samples, which is good enough to look at.</summary>
    public static Stereo Read(string path)
    {
        var file = File.ReadAllBytes(path);
        var (channels, rate, bits) = (0, 0, 0);
        for (var at = 12; at + 8 <= file.Length; )
        {
            var size = BinaryPrimitives.ReadInt32LittleEndian(file.AsSpan(at + 4));
            // A size that runs past the end is cut to what the file holds, so a truncated
            // recording still loads.
            var chunk = file.AsSpan(at + 8, Math.Min(size, file.Length - at - 8));
            if (file.AsSpan(at, 4).SequenceEqual("fmt "u8))
                (channels, rate, bits) = (chunk[2], BinaryPrimitives.ReadInt32LittleEndian(chunk[4..]), chunk[14]);
            else if (file.AsSpan(at, 4).SequenceEqual("data"u8) && channels > 0 && bits == 16)
                return Convert(MemoryMarshal.Cast<byte, short>(chunk), channels, rate);
            // Chunks are padded to an even length: one of 5 bytes advances by 8 + 5 + 1 = 14.
            at += 8 + size + (size & 1);
        }
        throw new InvalidDataException($"{path} is not a WAV file of 16 bits.");
    }

    static Stereo Convert(ReadOnlySpan<short> data, int channels, int rate)
    {
        var sound = new Stereo((int)((long)data.Length / channels * Stereo.Rate / rate));
        for (var i = 0; i < sound.Length; i++)
        {
            // Takes the frame at or just before the wanted moment; at half of Stereo.Rate the
            // frames go 0, 0, 1, 1. Multiplying by channels last keeps the index at the start of a
            // frame.
            var from = (int)((long)i * rate / Stereo.Rate) * channels;
            sound.Left[i] = data[from] / 32768f;
            // The last channel of the frame: for mono that is the same sample as on the left.
            sound.Right[i] = data[from + channels - 1] / 32768f;
        }
        return sound;
    }
}
