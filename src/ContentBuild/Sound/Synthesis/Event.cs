/*
 * Renders one layer for one note into a mono array. Make settles the length first, because the
 * size of the array sets the time scale for glides, tremolo and loop rounding. A source then fills
 * the array, Shape changes it in place, and Envelope or FadeEnd closes it unless it is endless. No
 * state is kept here, but the dice move on with each draw, so adding or reordering draws changes
 * the sound.
 */
namespace Halvik.Content.Sound;

/// <summary>One sounding of a layer: its source, then filters in the order written, then how its loudness runs.</summary>
static class Event
{
    const int Rate = Stereo.Rate;

    /// <summary>Makes the samples. `loop` is the length of a loop that the layer fills without a break, or 0.</summary>
    public static float[] Make(Layer layer, in Note note, RecipeBook book, Dice dice, int loop)
    {
        var envelope = layer["env"]?.List(note);
        // An endless layer fills the whole loop and gets no fade, since its last sample runs on
        // into its first.
        var endless = loop > 0 && envelope == null && !layer.Has("rate") && layer.Kind is ("tone" or "noise");
        var decay = layer.Number("decay", note, layer.Kind == "bubble" ? 0 : 1);
        // `vary` is in octaves: .5 gives a factor between about .71 and 1.41. The draw is made
        // even when it is 0.
        var vary = Math.Pow(2, dice.Swing() * layer.Number("vary", note, 0));
        var basePitch = (layer["pitch"]?.Glide(note, 1) ?? new Glide(note.Frequency)).At(0);
        // With `track` at 1, a note an octave above middle C rings half as long.
        if (layer["track"] is { } track)
            decay *= Math.Pow(Pitch.MiddleC / basePitch, track.Number(note));
        // With `rate`, `for` is the length of the whole run in Performer.Repeat, so a single event
        // passes over it and uses its decay.
        var seconds =
            envelope?.Sum()
            ?? (layer.Has("rate") ? null : layer["for"]?.Number(note))
            ?? (
                layer.Kind != "bubble" ? decay
                : decay > 0 ? decay * 1.1
                : Bubble.Seconds(basePitch * vary)
            );
        var samples = new float[endless ? loop : Math.Max(8, (int)(seconds * Rate))];
        // Taken again from the real sample count, since whole waves must fit the array and not the
        // length asked for.
        seconds = samples.Length / (double)Rate;

        switch (layer.Kind)
        {
            // A 2 second loop at 110.3 Hz would hold 220.6 waves, so 221 are made, at 110.5 Hz.
            case "tone":
                // Whole waves must fit into an endless layer, so its pitch is rounded.
                var pitch = endless
                    ? new Glide(Math.Round(basePitch * seconds) / seconds)
                    : Scale(layer.Glide("pitch", note, seconds, note.Frequency), vary, seconds);
                Tone.Fill(samples, layer, note, pitch, dice);
                break;
            case "noise":
                Noise.Fill(samples, layer["colour"]?.Text ?? "white", dice, endless);
                break;
            case "struck":
                Struck.Fill(samples, layer, note, basePitch * vary, decay, book.Ringing(layer["set"]?.Text ?? "wood"), dice);
                break;
            case "pluck":
                Plucked.Fill(samples, layer, note, basePitch * vary, decay, dice);
                break;
            case "bubble":
                Bubble.Fill(samples, basePitch * vary, decay, layer.Number("rise", note, .1));
                break;
            default:
                throw new FormatException($"{layer.Kind} makes no sound.");
        }
        // Noise has no pitch to vary, so its factor moves the filter cutoffs instead.
        Shape(samples, layer, note, dice, endless, layer.Kind == "noise" ? vary : 1);
        if (envelope != null)
            Envelope(samples, envelope);
        else if (!endless)
            FadeEnd(samples);
        return samples;
    }

    static Glide Scale(Glide glide, double factor, double seconds)
    {
        if (factor == 1)
            return glide;
        if (glide.IsSteady)
            return new Glide(glide.At(0) * factor);
        // A moving glide is read at 33 even points, both ends included, and rebuilt from the
        // scaled values.
        var times = new double[33];
        var values = new double[33];
        for (var i = 0; i < times.Length; i++)
            (times[i], values[i]) = (seconds * i / 32, glide.At(seconds * i / 32) * factor);
        return new Glide(times, values);
    }

    static void Shape(float[] samples, Layer layer, in Note note, Dice dice, bool endless, double vary)
    {
        var seconds = samples.Length / (double)Rate;
        var gusts = layer["gusts"]?.List(note);
        var curve = gusts == null ? null : Wander.Curve(samples.Length, gusts[0], dice);
        foreach (var (kind, values) in layer.Filters)
        {
            var cutoff = Scale(values[0].Glide(note, seconds), vary, seconds);
            var sharpness = values.Length > 1 ? values[1].Number(note) : .707;
            var gain = values.Length > 2 ? values[2].Number(note) : 0;
            // `sway` has no effect without `gusts`, which supplies the curve; a high-pass stays
            // put either way.
            Filter.Apply(samples, kind, cutoff, sharpness, gain, endless, curve, kind == "hp" ? 0 : layer.Number("sway", note, 0));
        }
        if (layer["drive"] is { } drive)
        {
            // Dividing by tanh(amount) keeps full scale at 1 while quiet parts rise: with 3, a
            // sample of .1 becomes about .29.
            var amount = drive.Number(note);
            for (var i = 0; i < samples.Length; i++)
                samples[i] = (float)(Math.Tanh(samples[i] * amount) / Math.Tanh(amount));
        }
        // Where the curve is 1 nothing changes; with a depth of 6, a curve value of .5 lowers the
        // level by 3 dB.
        if (curve != null)
            for (var i = 0; i < samples.Length; i++)
                samples[i] *= (float)Stereo.FromDecibels(gusts![1] * (curve[i] - 1));
        if (layer["trem"]?.List(note) is [var rate, var depth])
        {
            // Whole cycles must fit the loop: .33 Hz over 10 seconds becomes .3 Hz.
            if (endless)
                rate = Math.Round(rate * seconds) / seconds;
            for (var i = 0; i < samples.Length; i++)
                samples[i] *= (float)(1 - depth * (.5 - .5 * Math.Cos(2 * Math.PI * rate * i / Rate)));
        }
        if (layer["level"]?.Glide(note, seconds) is { } level)
            for (var i = 0; i < samples.Length; i++)
                samples[i] *= (float)level.At(i / (double)Rate);
    }

    /// <summary>Shapes the loudness: "attack,decay" for what is hit, "attack,hold,release" for what is blown or bowed.</summary>
    static void Envelope(float[] samples, double[] parts)
    {
        for (var i = 0; i < samples.Length; i++)
        {
            var time = i / (double)Rate;
            var level = time < parts[0] ? .5 - .5 * Math.Cos(Math.PI * time / parts[0]) : 1;
            if (parts.Length == 2)
            {
                var t = (time - parts[0]) / parts[1];
                // The exponential is still at .002 when t reaches 1, so a straight ramp over the
                // last eighth takes it to zero.
                if (t > 0)
                    level *= Math.Exp(-6.2 * t) * Math.Min(1, (1 - t) * 8);
            }
            else
            {
                var t = (time - parts[0] - parts[1]) / parts[2];
                // This curve is level at both ends and passes .5 halfway, so the release starts
                // and stops without a corner.
                if (t > 0)
                    level *= (1 - t) * (1 - t) * (1 + 2 * t);
            }
            // Past the end of a two-part envelope the ramp turns negative, which the 8 sample
            // minimum can bring about.
            samples[i] *= (float)Math.Max(0, level);
        }
    }

    static void FadeEnd(float[] samples)
    {
        // At most a quarter of the sound is faded: of 8 samples, the last becomes 0 and the one
        // before it is halved.
        var length = Math.Min(samples.Length / 4, 220);
        for (var i = 0; i < length; i++)
            samples[^(i + 1)] *= i / (float)length;
    }
}
