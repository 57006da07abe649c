/*
 * Produces finished audio from a recipe. `Make` turns errors into one kind of exception around
 * `MakeChecked`, which mixes the layers, adds the room, cuts, filters, sets the loudness and trims
 * the ends, in that order because each step changes what the next one measures. `Mix` and
 * `MeasureLayers` both get their layers from `Perform`. A loop length in samples runs through it
 * all, with 0 for a sound that ends.
 */
namespace Halvik.Content.Sound;

/// <summary>A sound ready for the game. `Limited` tells by how many decibels peaks had to be held down.</summary>
sealed record FinishedSound(string Name, Stereo Sound, bool Loops, double Lufs, double Limited);

/// <summary>Turns a recipe into a sound: all layers, the room around them, colour, loudness and clean ends.</summary>
sealed class SoundMaker(RecipeBook book)
{
    const int Rate = Stereo.Rate;
    static readonly Note None = Note.Middle;

    public FinishedSound Make(Recipe recipe)
    {
        try
        {
            return MakeChecked(recipe);
        }
        catch (Exception e) when (e is FormatException or KeyNotFoundException or AggregateException)
        {
            // Layers are played in parallel, which wraps their errors in an AggregateException;
            // the innermost message is the one that helps.
            throw new InvalidDataException($"{recipe.Name}: {(e as AggregateException)?.GetBaseException().Message ?? e.Message}");
        }
    }

    FinishedSound MakeChecked(Recipe recipe)
    {
        var head = recipe.Head;
        var loop = LoopLength(head);
        var room = head["room"]?.Text.Split(',');
        var (dry, sent) = Mix(recipe, new Performer(book, loop), loop);
        if (room != null)
        {
            var space = Room.All[room[0]];
            if (loop == 0)
            {
                // The room rings on after the last note, so both sounds get space for its tail,
                // and equal lengths, since `Answer` uses one index for both. A loop keeps its
                // length because its tail comes round again.
                dry.Resize(dry.Length + (int)(space.Seconds * Rate));
                sent.Resize(dry.Length);
            }
            space.Answer(sent, dry, Amount.Parse(room[1]).For(None), loop > 0);
        }
        // A sound with "cut" is followed at once by another one, so its end is not faded.
        var cut = head.Has("cut");
        if (cut)
            dry.Resize((int)Math.Round(head.Number("cut", None, 0) * Rate));

        foreach (var channel in new[] { dry.Left, dry.Right })
        {
            Filter.Apply(channel, "hp", new Glide(35), .707, 0, loop > 0);
            // The first value of a filter may glide: "400>900" reaches 900 after one second and
            // stays there. The other two fall back to .707 and 0.
            foreach (var (kind, values) in head.Filters)
                Filter.Apply(
                    channel,
                    kind,
                    values[0].Glide(None, 1),
                    values.Length > 1 ? values[1].Number(None) : .707,
                    values.Length > 2 ? values[2].Number(None) : 0,
                    loop > 0
                );
        }
        var limited = Level(dry, head, recipe.IsMusic || loop > 0, loop > 0);
        // Comes after `Level` because silence is judged against a fixed threshold. Fading a loop
        // would leave a gap at its seam.
        if (loop == 0 && !cut)
            CleanEnds(dry, head);
        // Measured again, since limiting and trimming may have moved the loudness away from the
        // wanted value.
        return new FinishedSound(recipe.Name, dry, loop > 0, Measure(dry, recipe.IsMusic || loop > 0), limited);
    }

    /// <summary>How loud each layer is on its own.</summary>
    public IEnumerable<(string Layer, double Lufs)> MeasureLayers(Recipe recipe)
    {
        var loop = LoopLength(recipe.Head);
        var performer = new Performer(book, loop);
        foreach (var layer in recipe.Layers)
            yield return (layer.Line, Measure(Perform(performer, recipe, layer, loop).Finish(), loop > 0 || recipe.IsMusic));
    }

    static int LoopLength(Layer head)
    {
        if (!head.Has("loop"))
            return 0;
        // With a tempo, `loop` counts bars of four beats, otherwise seconds: loop=8 at 120 bpm is
        // 8 * 2 = 16 seconds.
        var unit = head.Has("bpm") ? 4 * 60 / head.Number("bpm", None, 60) : 1;
        return (int)Math.Round(head.Number("loop", None, 0) * unit * Rate);
    }

    static (Stereo Dry, Stereo Sent) Mix(Recipe recipe, Performer performer, int loop)
    {
        var (dry, sent) = (new Stage(loop), new Stage(loop));
        // The layers share one performer across threads, but are added here one by one in recipe
        // order. Sums of floats depend on their order, so adding them as they finish could change
        // the result between runs.
        foreach (
            var (layer, stage) in recipe
                .Layers.AsParallel()
                .AsOrdered()
                .WithMergeOptions(ParallelMergeOptions.NotBuffered)
                .Select(layer => (layer, Perform(performer, recipe, layer, loop)))
        )
        {
            dry.Add(stage, 1);
            // `wet` scales only what the room hears, never the direct sound.
            sent.Add(stage, layer.Number("wet", None, 1));
        }
        return (dry.Finish(), sent.Finish());
    }

    /// <summary>
    /// Plays a layer at its loudness. `loud` sets how loud it is while it sounds, since guessed gains are easily 30 decibels
    /// wrong.
    /// </summary>
    static Stage Perform(Performer performer, Recipe recipe, Layer layer, int loop)
    {
        var stage = performer.Play(recipe, layer);
        if (layer["loud"]?.Number(None) is { } wanted)
        {
            var sound = stage.Finish();
            // `Finish` returns the stage's own samples, so this changes the stage itself. A layer
            // measured at -30 with loud=-18 is raised by 12 decibels, about four times the
            // amplitude.
            sound.Amplify(Stereo.FromDecibels(wanted - Measure(sound, loop > 0 || layer.Kind != "use")));
        }
        return stage;
    }

    static double Measure(Stereo sound, bool whole) => whole ? Loudness.Whole(sound) : Loudness.Loudest(sound);

    /// <summary>Brings the sound to its loudness. A fixed `gain` keeps sounds that follow each other equal.</summary>
    static double Level(Stereo sound, Layer head, bool whole, bool loop)
    {
        if (head.Has("gain"))
        {
            sound.Amplify(Stereo.FromDecibels(head.Number("gain", None, 0)));
            return 0;
        }
        var wanted = head.Number("lufs", None, -20);
        var limited = 0.0;
        // Holding peaks down also costs loudness, so the sound is raised and limited again, up to
        // three times. Once 6 decibels or more were held down it stops, rather than squash the
        // sound further. `limited` keeps the lowest value of the passes.
        for (var pass = 0; pass < 3 && limited > -6; pass++)
        {
            sound.Amplify(Stereo.FromDecibels(wanted - Measure(sound, whole)));
            limited = Math.Min(limited, Limiter.Apply(sound, Stereo.FromDecibels(-1.6), loop));
        }
        return limited;
    }

    static void CleanEnds(Stereo sound, Layer head)
    {
        var quiet = Stereo.FromDecibels(-62);
        var end = sound.Length;
        // Drops the tail while both channels are below about .0008, but leaves at least 100
        // samples.
        while (end > 100 && Math.Abs(sound.Left[end - 1]) < quiet && Math.Abs(sound.Right[end - 1]) < quiet)
            end--;
        end = Math.Min(end, (int)(head.Number("end", None, double.MaxValue / Rate) * Rate));
        sound.Resize(end);
        // Runs backwards from the last sample, which becomes 0. Each fade takes at most a fifth of
        // the sound, so a short one keeps its middle; the fade at the start is 24 samples, enough
        // against a click.
        Fade(Math.Min(end / 5, (int)(head.Number("fade", None, .03) * Rate)), i => end - 1 - i, soft: true);
        Fade(Math.Min(end / 5, 24), i => i, soft: false);

        void Fade(int length, Func<int, int> place, bool soft)
        {
            for (var i = 0; i < length; i++)
            {
                var t = i / (float)length;
                // The soft curve is flat at both ends, so the fade sets in without a bend.
                var level = soft ? t * t * (3 - 2 * t) : t;
                sound.Left[place(i)] *= level;
                sound.Right[place(i)] *= level;
            }
        }
    }
}
