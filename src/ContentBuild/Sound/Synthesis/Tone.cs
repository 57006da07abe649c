/*
 * Adds an oscillator to a buffer, voice after voice. A phase between 0 and 1 advances by `speed`
 * each sample and is shaped into a wave, or bent by a second sine when `fm` is set, in which case
 * `wave` is not used. Pitch, vibrato, drift and modulation depth are refreshed only every `Step`
 * samples to save work.
 */
namespace Halvik.Content.Sound;

/// <summary>A steady tone: wave=sine, saw, square or tri; several detuned voices; vibrato; a hand that is never quite steady.</summary>
static class Tone
{
    /// <summary>
    /// `Step` must stay a power of two, because the loop below tests it with a bit mask.
    /// </summary>
    const int Rate = Stereo.Rate,
        Step = 16;

    public static void Fill(float[] samples, Layer layer, in Note note, Glide pitch, Dice dice)
    {
        var wave = layer["wave"]?.Text ?? "sine";
        var voices = (int)layer.Number("voices", note, 1);
        var detune = layer.Number("detune", note, 8);
        // Three numbers are needed: turns per second, depth in cents and the seconds until full
        // depth.
        var vibrato = layer["vib"]?.List(note);
        var drift = layer["drift"]?.List(note);
        // First the modulator's frequency as a multiple of the tone's, then the depth, which may
        // glide as in "2,3>0".
        var modulation = layer["fm"]?.Text.Split(',');
        var modulator = modulation == null ? 0 : Amount.Parse(modulation[0]).For(note);
        var depth = modulation == null ? default : new Setting(modulation[1]).Glide(note, samples.Length / (double)Rate);

        for (var voice = 0; voice < voices; voice++)
        {
            // Spreads the voices evenly from -1 to 1: three voices with detune 8 lie at -8, 0 and
            // 8 cents. A single voice stays in tune.
            var offset = voices == 1 ? 0 : voice / (voices - 1.0) * 2 - 1;
            var bend = Math.Pow(2, offset * detune / 1200);
            // Voices out of step add up in power, so dividing by the root keeps the level about
            // equal for any number of them.
            var level = 1 / Math.Sqrt(voices);
            // Random starts keep several voices from beginning as one loud pulse.
            var phase = voices == 1 ? 0 : dice.Next();
            var vibratoPhase = dice.Next();
            var vibratoRate = vibrato == null ? 0 : vibrato[0] * (1 + .06 * dice.Swing());
            var unsteady = drift == null ? null : Wander.Curve(samples.Length, drift.Length > 1 ? drift[1] : 4, dice);
            double speed = 0,
                index = 0,
                second = 0;
            for (var i = 0; i < samples.Length; i++)
            {
                if ((i & (Step - 1)) == 0)
                {
                    var time = i / (double)Rate;
                    var cents = 0.0;
                    if (vibrato != null)
                    {
                        // Squared below, so the vibrato creeps in: halfway through it has a
                        // quarter of its depth.
                        var onset = Math.Min(1, time / vibrato[2]);
                        cents = vibrato[1] * onset * onset * Math.Sin(2 * Math.PI * vibratoPhase);
                        // Moves on by a whole `Step`, as this block is skipped for the samples
                        // between.
                        vibratoPhase += vibratoRate * Step / Rate;
                    }
                    if (unsteady != null)
                        cents += drift![0] * unsteady[i];
                    speed = pitch.At(time) * bend / Rate;
                    // 1200 cents are an octave, so 100 cents raise the speed by about 6 percent.
                    if (cents != 0)
                        speed *= Math.Pow(2, cents / 1200);
                    if (modulation != null)
                        index = depth.At(time);
                }
                phase += speed;
                phase -= Math.Floor(phase);
                double value;
                if (modulation != null)
                {
                    // Built on `speed`, so the modulator follows each bend of the pitch and the
                    // colour of the tone holds.
                    second += speed * modulator;
                    second -= Math.Floor(second);
                    value = Math.Sin(2 * Math.PI * phase + index * Math.Sin(2 * Math.PI * second));
                }
                else
                {
                    // A saw jumps once per turn. A square jumps up at 0 and down at .5, hence two
                    // corners of opposite sign. A triangle has no jump and needs none.
                    value = wave switch
                    {
                        "sine" => Math.Sin(2 * Math.PI * phase),
                        "saw" => 2 * phase - 1 - Corner(phase, speed),
                        "square" => (phase < .5 ? 1 : -1) + Corner(phase, speed) - Corner((phase + .5) % 1, speed),
                        "tri" => 1 - 4 * Math.Abs(phase - .5),
                        _ => throw new FormatException($"{wave} is not a wave."),
                    };
                }
                samples[i] += (float)(value * level);
            }
        }
    }

    /// <summary>Rounds the jump of a wave just enough to keep false tones away.</summary>
    static double Corner(double phase, double speed)
    {
        // Just after the jump the correction climbs from -1 to 0. A saw at phase 0 becomes -1 + 1
        // = 0, the middle of its jump.
        if (phase < speed)
        {
            phase /= speed;
            return phase + phase - phase * phase - 1;
        }
        // The last step before the jump mirrors this, climbing from 0 to 1; further away the wave
        // is left as it is.
        if (phase > 1 - speed)
        {
            phase = (phase - 1) / speed;
            return phase * phase + phase + phase + 1;
        }
        return 0;
    }
}
