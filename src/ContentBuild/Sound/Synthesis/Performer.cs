/*
 * Places the events of a layer on a stage in time, level and pan. Play sends a layer to Score,
 * Repeat or PlayOnce; Repeat calls PlayOnce for each beat, and PlayOnce either renders an event
 * or, for `use`, plays another recipe through PlayNote, which comes back to Play for each of its
 * layers. Finished notes are shared through `played`. Dice are seeded from names and layer text,
 * so the same recipe gives the same sound in any order of playing.
 */
using System.Collections.Concurrent;

namespace Halvik.Content.Sound;

/// <summary>Plays the layers of recipes. Notes that come again are kept, so a song needs each only once or twice.</summary>
sealed class Performer(RecipeBook book, int loop)
{
    const int Rate = Stereo.Rate;
    readonly ConcurrentDictionary<(string, double, double, double, int), Lazy<Stage>> played = [];

    /// <summary>Plays one layer of a sound.</summary>
    public Stage Play(Recipe recipe, Layer layer)
    {
        var stage = new Stage(loop);
        // The seed holds the layer's own line, so editing one layer leaves the random choices of
        // its neighbours alone.
        Play(recipe, layer, Note.Middle, stage, loop, new Dice(recipe.Name + layer.Line));
        return stage;
    }

    /// <summary>
    /// Plays one note with a recipe as the instrument. Lengths and strengths are rounded, so that most notes can be used again.
    /// </summary>
    public Stage PlayNote(string name, double frequency, double length, double strength, int variant)
    {
        // A length of .503 and a strength of .62 share the entry for .5 and .6. The note is
        // rendered from these rounded values, so it does not matter which caller came first.
        var key = (name, Math.Round(frequency, 3), Math.Max(.05, Math.Round(length, 2)), Math.Max(.1, Math.Round(strength, 1)), variant);
        // GetOrAdd may build two Lazy objects when threads race, but only the stored one is run.
        // Callers share the resulting stage and must not change it.
        return played
            .GetOrAdd(
                key,
                key => new Lazy<Stage>(() =>
                {
                    var recipe = book[name];
                    var stage = new Stage(0);
                    foreach (var layer in recipe.Layers)
                        Play(
                            recipe,
                            layer,
                            new Note(key.Item2, key.Item3, key.Item4),
                            stage,
                            0,
                            new Dice($"{name}{key.Item2}{variant}{layer.Line}")
                        );
                    return stage;
                })
            )
            .Value;
    }

    void Play(Recipe recipe, Layer layer, in Note note, Stage stage, int loop, Dice dice)
    {
        if (layer.Kind is "play" or "comp" or "beat")
            new Score(this, recipe, layer, stage, loop, dice).Play();
        else if (layer.Has("rate"))
            Repeat(layer, note, stage, loop, dice);
        else
            PlayOnce(
                layer,
                note,
                stage,
                loop,
                dice,
                layer.Number("at", note, 0) + layer.Number("late", note, 0) * dice.Next(),
                0,
                layer.Number("pan", note, 0)
            );
    }

    void PlayOnce(Layer layer, in Note note, Stage stage, int loop, Dice dice, double at, double decibels, double pan)
    {
        var gain = Stereo.FromDecibels(layer.Number("gain", note, 0) + decibels);
        // The squares of the two gains add up to the same power at any pan, with both at `gain` in
        // the centre. `pan` must stay within -1 and 1, or a root becomes NaN.
        var (left, right) = (gain * Math.Sqrt(1 - pan), gain * Math.Sqrt(1 + pan));
        var place = (int)Math.Round(at * Rate);
        if (layer.Kind == "use")
        {
            // `vary` spans octaves as in Event.Make, but in 25 steps at most, so that the cache
            // finds the same frequencies again.
            var halfTones = Math.Round(dice.Swing() * 12) * layer.Number("vary", note, 0);
            var frequency = layer.Glide("pitch", note, 1, note.Frequency).At(0) * Math.Pow(2, halfTones / 12);
            var part = PlayNote(
                layer.Name,
                frequency,
                layer.Number("for", note, note.Length),
                note.Strength,
                dice.Next(layer.Has("rate") ? 4 : 1)
            );
            stage.Add(part.Sound.Left, part.Sound.Right, part.Length, place, left, right);
            return;
        }
        var one = Event.Make(layer, note, book, dice, loop);
        // The dice have moved on, so the second rendering differs from the first and the two sides
        // sound apart. Their lengths may differ too, hence the shorter one below.
        var other = layer.Has("wide") ? Event.Make(layer, note, book, dice, loop) : one;
        stage.Add(one, other, Math.Min(one.Length, other.Length), place, left, right);
    }

    /// <summary>Plays the layer again and again, `rate` times a second.</summary>
    void Repeat(Layer layer, in Note note, Stage stage, int loop, Dice dice)
    {
        // Without `for`, the run lasts the whole loop.
        var seconds = layer.Number("for", note, loop / (double)Rate);
        var rate = layer.Glide("rate", note, seconds, 1);
        var swell = layer.Glide("swell", note, seconds, 0);
        var climb = layer.Glide("climb", note, seconds, 1);
        var notes = layer["notes"]?.List(note);
        var accent = layer["accent"]?.List(note);
        var gusts = layer["flurries"]?.List(note);
        var curve = gusts == null ? null : Wander.Curve((int)(seconds * Rate), gusts[0], dice);
        var at = layer.Number("at", note, 0);
        var uneven = layer.Number("uneven", note, 0);
        var pan = layer.Number("pan", note, 0);
        var spread = layer.Number("spread", note, 0);
        var count = 0;
        // Times is lazy and draws from the same dice as this body, so its draws fall between those
        // of the events. Gathering the times into a list first would change irregular layers.
        foreach (var time in Times(layer, note, rate, seconds, dice))
        {
            var decibels = swell.At(time) + dice.Swing() * uneven;
            // An accent of 4,3 adds 3, 0, -3 and 0 dB over four beats.
            if (accent != null)
                decibels += accent[1] * Math.Cos(2 * Math.PI * count / accent[0]);
            // The clamp is needed for the beat from `before`, whose time is negative.
            if (curve != null)
                decibels += gusts![1] * (curve[Math.Clamp((int)(time * Rate), 0, curve.Length - 1)] - 1);
            var frequency = notes == null ? note.Frequency * climb.At(time) : notes[count % notes.Length];
            PlayOnce(
                layer,
                note with
                {
                    Frequency = frequency,
                },
                stage,
                loop,
                dice,
                at + time,
                decibels,
                Math.Clamp(pan + spread * dice.Swing(), -.95, .95)
            );
            count++;
        }
    }

    /// <summary>
    /// The note is passed by value because an iterator cannot take an `in` parameter.
    /// </summary>
    static IEnumerable<double> Times(Layer layer, Note note, Glide rate, double seconds, Dice dice)
    {
        const double step = .0005;
        if (layer.Has("irregular"))
        {
            var passed = 0.0;
            var next = dice.Next() * .5;
            for (var time = 0.0; time < seconds; time += step)
            {
                passed += rate.At(time) * step;
                if (passed <= next)
                    continue;
                yield return time;
                // Gaps run from .25 to 1.75 beats and average 1, so the rate holds over time: at 4
                // a second they last .0625 to .4375 seconds.
                next += .25 + 1.5 * dice.Next();
            }
            yield break;
        }
        // `phase` is how long before the first beat the sound begins, in beats; `before` adds the beat that came earlier.
        var phase = layer.Number("phase", note, 0);
        // With a phase of .5 and a rate of 2, this beat falls at -.25 seconds and the next at .25.
        // It counts as the first for `notes` and `accent`.
        if (layer.Has("before"))
            yield return (phase - 1) / rate.At(0);
        var beat = -phase;
        var end = (int)Math.Round(seconds * Rate);
        for (var i = 0; i < end; i++)
        {
            // The small tolerance stops rounding errors in the running sum from pushing a beat one
            // sample late. Taking off 1 rather than resetting to 0 keeps the remainder, so the
            // beats do not drift.
            if (beat >= -1e-7)
            {
                yield return i / (double)Rate;
                beat--;
            }
            beat += rate.At(i / (double)Rate) / Rate;
        }
    }
}
