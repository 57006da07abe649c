/*
 * Turns the written notes of one layer into sounds on a stage. `Play` has the recipe unfold the
 * text and picks the melody or the pattern reader; both work out positions in beats and end in
 * `Sound`, which converts them to seconds, adds swing and chance, and mixes in the note that the
 * performer returns. Notes draw from one `dice` and advance one `count`, so the order in which
 * they are played affects the result.
 */
namespace Halvik.Content.Sound;

/// <summary>Plays written notes: `play` a melody, `comp` chords in a pattern, `beat` a drum.</summary>
sealed class Score(Performer performer, Recipe recipe, Layer layer, Stage stage, int loop, Dice dice)
{
    const double BeatsInBar = 4;
    static readonly Note None = Note.Middle;
    /// <summary>
    /// Seconds in one beat: .5 at 120 bpm, and 1 if no tempo is given.
    /// </summary>
    readonly double beat = 60 / recipe.Head.Number("bpm", None, 60);
    readonly double swing = recipe.Head.Number("swing", None, 0);
    readonly double human = layer.Number("human", None, recipe.Head.Number("human", None, 0));
    readonly double shorten = layer.Number("gate", None, 1);
    readonly double transpose = layer.Number("up", None, 0);
    readonly double gain = Stereo.FromDecibels(layer.Number("gain", None, 0));
    readonly double pan = layer.Number("pan", None, 0);
    int count;

    /// <summary>
    /// In beats from the start of the sound. `bar` counts from 1 and `at` is in seconds, so bar 3
    /// with at=.5 at 120 bpm gives 8 + 1 = 9.
    /// </summary>
    double Start => (layer.Number("bar", None, 1) - 1) * BeatsInBar + layer.Number("at", None, 0) / beat;

    public void Play()
    {
        var text = recipe.Unfold(layer.Notes);
        if (layer.Kind == "play")
            PlayMelody(text);
        else
            PlayPattern(text);
    }

    /// <summary>Plays notes written as "A4:1 r:.5 D4+F#4:2:.9 |": pitch, beats, strength. A bar line must stand where a bar ends.</summary>
    void PlayMelody(string text)
    {
        var at = Start;
        foreach (var word in text.Split(' ', StringSplitOptions.RemoveEmptyEntries))
        {
            if (word == "|")
            {
                // The shift by half a bar lets rounding errors fall on either side of the bar
                // line: 3.9999999 beats gives -.0000001 here, where a bare remainder would give
                // almost 4.
                if (Math.Abs((at - Start + BeatsInBar / 2) % BeatsInBar - BeatsInBar / 2) > 1e-6)
                    throw new FormatException($"{recipe.Name}, {layer.Name}: the bar line after {at - Start} beats is in the wrong place.");
                continue;
            }
            var parts = word.Split(':');
            var beats = Amount.Parse(parts[1]).For(None);
            var strength = parts.Length > 2 ? Amount.Parse(parts[2]).For(None) : Accent(at);
            // The notes of a chord start .02 beats after one another, yet share the accent of the
            // beat they belong to. A rest, "r", only moves the time on.
            var late = 0.0;
            if (parts[0] != "r")
                foreach (var name in parts[0].Split('+'))
                {
                    Sound(at + late, Pitch.Hertz(Pitch.Number(name) + transpose), beats, strength);
                    late += .02;
                }
            at += beats;
        }
    }

    /// <summary>
    /// Plays a pattern, one bar after another between "|". A digit is a note of the chord (0 the bass) or a drum's strength,
    /// `-` holds, `.` rests, `*` strums down, `^` up.
    /// </summary>
    void PlayPattern(string text)
    {
        // Spaces are only for the eye. The signs of a pattern share the bar evenly, so eight signs
        // are half a beat each, and an empty pattern is a silent bar.
        var patterns = text.Split('|').Select(pattern => pattern.Replace(" ", "")).ToArray();
        var chords =
            layer.Kind == "comp"
                ? recipe.Unfold("$" + (layer["chords"]?.Text ?? "chords")).Split(' ', StringSplitOptions.RemoveEmptyEntries)
                : [];
        var (lowest, middle) = (Pitch.Number(layer["low"]?.Text ?? "E2"), Pitch.Number(layer["middle"]?.Text ?? "B2"));
        // Chords are chosen by the bar of the whole piece, patterns by the bar of this layer: a
        // layer that starts in bar 3 begins with the third chord but its first pattern.
        var firstBar = (int)(Start / BeatsInBar);
        for (var bar = 0; bar < (int)layer.Number("bars", None, 1); bar++)
        {
            var pattern = patterns[bar % patterns.Length];
            var step = BeatsInBar / pattern.Length;
            for (var i = 0; i < pattern.Length; i++)
            {
                if (pattern[i] is '.' or '-')
                    continue;
                var at = Start + bar * BeatsInBar + i * step;
                var length = step;
                // Each `-` adds a step, so "3--." holds its note for three beats. A hold stops at
                // the end of the bar.
                for (var next = i + 1; next < pattern.Length && pattern[next] == '-'; next++)
                    length += step;
                if (layer.Kind == "beat")
                {
                    // 9 is full strength and 3 a third. `Sound` lifts anything below .1, so a 0 is
                    // still heard.
                    Sound(at, layer.Number("pitch", None, 100), length, (pattern[i] - '0') / 9.0);
                    continue;
                }
                // "Em7,A7" is two chords in one bar.
                var names = chords[(firstBar + bar) % chords.Length].Split(',');
                // Whole-number division spreads the chords over the bar: with two chords and eight
                // signs, signs 0 to 3 take the first and 4 to 7 the second.
                PlayChord(pattern[i], Pitch.Chord(names[i * names.Length / pattern.Length], lowest, middle), at, length);
            }
        }
    }

    void PlayChord(char sign, int[] notes, double at, double length)
    {
        // In beats between one string and the next. A down strum plays the first `strings` notes
        // upwards; an up strum plays notes 4 to 1, so it needs at least five notes in the chord.
        var strum = layer.Number("strum", None, .02);
        var strength = Accent(at);
        if (sign == '*')
            for (var i = 0; i < (int)layer.Number("strings", None, 5); i++)
                Sound(at + i * strum, Pitch.Hertz(notes[i] + transpose), length, strength);
        else if (sign == '^')
            for (var i = 0; i < 4; i++)
                Sound(at + i * strum, Pitch.Hertz(notes[4 - i] + transpose), length, strength * .75);
        else
            Sound(at, Pitch.Hertz(notes[sign - '0'] + transpose), length, strength);
    }

    /// <summary>
    /// Beats 0 and 2 of a bar are strongest, 1 and 3 a little weaker, and all between them weakest.
    /// </summary>
    static double Accent(double at) =>
        at % 2 == 0 ? .9
        : at % 1 == 0 ? .82
        : .72;

    void Sound(double at, double frequency, double beats, double strength)
    {
        // Only notes halfway between two beats are delayed, by `swing` beats.
        if (Math.Abs(at % 1 - .5) < .01)
            at += swing;
        // `human` is in seconds and joins after the conversion, so the looseness does not depend
        // on the tempo.
        var time = at * beat + dice.Swing() * .5 * human;
        // A loop may keep a negative time, because the stage wraps it round to the end.
        if (loop == 0)
            time = Math.Max(0, time);
        strength = Math.Clamp(strength * (1 + dice.Swing() * .08), .1, 1);
        var note = performer.PlayNote(layer.Name, frequency, beats * shorten * beat, strength, count++ % 3);
        // The squares of the two pan gains add up to 2, so a sound keeps its power as it moves;
        // `pan` has to stay between -1 and 1 for the roots to exist.
        stage.Add(
            note.Sound.Left,
            note.Sound.Right,
            note.Length,
            (int)Math.Round(time * Stereo.Rate),
            gain * strength * Math.Sqrt(1 - pan),
            gain * strength * Math.Sqrt(1 + pan)
        );
    }
}
