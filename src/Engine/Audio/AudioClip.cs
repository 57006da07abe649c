namespace Vantor.Engine.Audio;

/// <summary>A finished sound: 48 kHz, stereo. It stays packed in memory; each playback unpacks the tenth of a second it needs.</summary>
public sealed class AudioClip
{
    internal const int BlockFrames = PackedSound.FrameLength;
    readonly byte[]? packed;
    readonly short[]? plain;

    /// <summary>Packs samples that run left, right, left, right …</summary>
    public AudioClip(string name, short[] samples)
    {
        (Name, plain, Frames) = (name, samples, samples.Length / 2);
    }

    /// <summary>Takes the bytes of a finished sound file.</summary>
    public AudioClip(string name, byte[] file)
    {
        (Name, packed, Frames) = (name, file, PackedSound.CountFrames(file));
    }

    public string Name { get; }

    /// <summary>The clip's length in pairs of samples, one left and one right.</summary>
    public int Frames { get; }

    /// <summary>The clip's length in seconds.</summary>
    public float Length => Frames / (float)AudioOutput.SampleRate;

    public static AudioClip Load(string path) => new(Path.GetFileNameWithoutExtension(path), File.ReadAllBytes(path));

    /// <summary>Fills the buffer with the block's samples.</summary>
    internal void ReadBlock(int number, Span<short> samples)
    {
        if (packed != null)
            PackedSound.UnpackFrame(packed, number, samples);
        else
            plain.AsSpan(number * BlockFrames * 2, Math.Min(BlockFrames, Frames - number * BlockFrames) * 2).CopyTo(samples);
    }

    public override string ToString() => Name;
}
