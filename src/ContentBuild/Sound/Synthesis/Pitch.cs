using System.Globalization;

namespace Halvik.Content.Sound;

/// <summary>Names of notes and chords. Notes are numbered in half tones; C4, the middle C, is 60.</summary>
static class Pitch
{
    public const double MiddleC = 261.6256;

    static readonly Dictionary<string, int[]> Qualities = new()
    {
        [""] = [0, 4, 7],
        ["m"] = [0, 3, 7],
        ["7"] = [0, 4, 7, 10],
        ["m7"] = [0, 3, 7, 10],
        ["maj7"] = [0, 4, 7, 11],
        ["6"] = [0, 4, 7, 9],
        ["add9"] = [0, 2, 4, 7],
        ["sus2"] = [0, 2, 7],
        ["sus4"] = [0, 5, 7],
        ["5"] = [0, 7],
    };

    public static double Hertz(double number) => 440 * Math.Pow(2, (number - 69) / 12);

    public static double Hertz(string name) => Hertz(Number(name));

    /// <summary>The number of a note; "F#4" is 66.</summary>
    public static int Number(string name)
    {
        var (tone, length) = Tone(name);
        if (length == 0 || !int.TryParse(name.AsSpan(length), CultureInfo.InvariantCulture, out var octave))
            throw new FormatException($"{name} is not a note.");
        return tone + 12 * (octave + 1);
    }

    /// <summary>The notes of a chord: its bass note from `lowest` up, then seven notes of the chord from `middle` up.</summary>
    public static int[] Chord(string name, int lowest, int middle)
    {
        var parts = name.Split('/');
        var (root, length) = Tone(parts[0]);
        if (length == 0 || !Qualities.TryGetValue(parts[0][length..], out var quality))
            throw new FormatException($"{name} is not a chord.");
        var bass = parts.Length > 1 ? Tone(parts[1]).Tone : root;
        var notes = new int[8];
        notes[0] = lowest + ((bass - lowest) % 12 + 12) % 12;
        var count = 1;
        for (var note = middle; count < notes.Length; note++)
            if (note > notes[0] && Array.IndexOf(quality, ((note - root) % 12 + 12) % 12) >= 0)
                notes[count++] = note;
        return notes;
    }

    static (int Tone, int Length) Tone(string name)
    {
        var tone = name.Length == 0 ? -1 : "C D EF G A B".IndexOf(name[0]);
        if (tone < 0 || name[0] == ' ')
            return (0, 0);
        return name.Length < 2
            ? (tone, 1)
            : name[1] switch
            {
                '#' => (tone + 1, 2),
                'b' => (tone - 1, 2),
                _ => (tone, 1),
            };
    }
}
