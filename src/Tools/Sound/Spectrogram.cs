/*
 * Draws sounds as panels of one PNG. Draw lays out the grid and gives each sound a box, DrawOne
 * splits the box into title, spectrum and waveform, and Paint fills the spectrum with one
 * Fourier.Power call per pixel column, coloured by Heat. Paint and the guide lines in DrawOne each
 * work out the same logarithmic pitch axis from Lowest and Highest, so the two formulas must
 * change together. A spectrum is scaled to its own loudest point, so colours do not compare
 * between panels, while the waveforms share one fixed scale.
 */
using Halvik.Content.Sound;
using SkiaSharp;
using Vantor.Engine.Interface;

namespace Halvik.Tools.Sound;

/// <summary>Pictures of sounds: time to the right, pitch upwards from 40 Hz to 18 kHz, the waveform below.</summary>
static class Spectrogram
{
    const int Rate = Stereo.Rate,
        TextHeight = 18;
    const double Lowest = 40,
        Highest = 18000;

    /// <summary>
    /// Read from the resources of the assembly that holds Font, so labels do not depend on the
    /// fonts installed on the machine.
    /// </summary>
    static readonly SKTypeface Letters = SKTypeface.FromStream(typeof(Font).Assembly.GetManifestResourceStream("OpenSans.Body.ttf"));

    public static void Draw(string path, IReadOnlyList<(string Name, Stereo Sound)> sounds)
    {
        var columns = sounds.Count == 1 ? 1 : Math.Min(4, sounds.Count);
        var (width, height) = sounds.Count == 1 ? (1400, 620) : (380, 280);
        // Rounds up: 5 sounds in 4 columns give (5 + 3) / 4 = 2 rows. The list must hold at least
        // one sound, because columns is the divisor.
        var rows = (sounds.Count + columns - 1) / columns;
        using var bitmap = new SKBitmap(columns * width, rows * height);
        using var canvas = new SKCanvas(bitmap);
        canvas.Clear(new SKColor(24, 24, 24));
        for (var i = 0; i < sounds.Count; i++)
            DrawOne(
                canvas,
                SKRectI.Create(i % columns * width, i / columns * height, width - 8, height - 8),
                sounds[i].Name,
                sounds[i].Sound
            );
        using var file = File.Create(path);
        bitmap.Encode(file, SKEncodedImageFormat.Png, 100);
    }

    static void DrawOne(SKCanvas canvas, SKRectI box, string name, Stereo sound)
    {
        var wave = box.Height / 5;
        var height = box.Height - wave - TextHeight;
        using var picture = Paint(sound, box.Width, height);
        canvas.DrawBitmap(picture, box.Left, box.Top + TextHeight, SKSamplingOptions.Default);

        using var faint = new SKPaint { Color = new SKColor(255, 255, 255, 70) };
        using var light = new SKPaint { Color = new SKColor(255, 230, 160), IsAntialias = true };
        using var font = new SKFont(Letters, 13);
        canvas.DrawText($"{name}  {sound.Seconds:0.00} s", box.Left + 2, box.Top + 13, SKTextAlign.Left, font, light);
        foreach (var frequency in new[] { 100, 200, 500, 1000, 2000, 5000, 10000 })
        {
            // 40 Hz falls on the bottom row and 18 kHz on the top one. In a spectrum 472 pixels
            // high, 1000 Hz lies at 471 * (1 - 0.527), about 223 pixels down.
            var y = box.Top + TextHeight + (float)((height - 1) * (1 - Math.Log(frequency / Lowest) / Math.Log(Highest / Lowest)));
            canvas.DrawLine(box.Left, y, box.Right, y, faint);
            // A single sound has a spectrum 472 pixels high and gets numbers; a grid panel has
            // only 200, so its lines stay bare.
            if (height > 300)
                canvas.DrawText(frequency.ToString(), box.Left + 2, y - 2, SKTextAlign.Left, font, faint);
        }

        using var blue = new SKPaint { Color = new SKColor(120, 200, 210) };
        var middle = box.Bottom - wave / 2f;
        for (var x = 0; x < box.Width; x++)
        {
            // Neighbouring columns share a boundary, so each sample of the left channel falls into
            // exactly one. The long product keeps a long sound from overflowing int. With fewer
            // samples than pixels some pieces are empty and draw as silence.
            var piece = sound.Left.AsSpan((int)((long)sound.Length * x / box.Width)..(int)((long)sound.Length * (x + 1) / box.Width));
            float low = 0,
                high = 0;
            foreach (var sample in piece)
                (low, high) = (Math.Min(low, sample), Math.Max(high, sample));
            // The extra pixel keeps silence visible as a thin line.
            canvas.DrawLine(box.Left + x, middle - high * wave / 2, box.Left + x, middle - low * wave / 2 + 1, blue);
        }
    }

    static SKBitmap Paint(Stereo sound, int width, int height)
    {
        // A short window places events more exactly in time, a long one separates pitches better.
        var size = sound.Seconds < 3 ? 2048 : 4096;
        var columns = new double[width][];
        Parallel.For(
            0,
            width,
            x =>
            {
                // The window is centred on the column's moment, so it reaches past both ends of
                // the sound, where Power reads silence. Each x writes only its own slot of
                // columns, so the parallel loop needs no lock.
                var power = Fourier.Power(sound, (int)((long)sound.Length * x / width) - size / 2, size);
                var column = new double[height];
                for (var y = 0; y < height; y++)
                {
                    var frequency = Lowest * Math.Pow(Highest / Lowest, (height - 1 - y) / (height - 1.0));
                    var from = Math.Max(1, (int)(frequency * size / Rate));
                    // Low rows are narrower than one frequency bin, so at least one is read and
                    // neighbouring rows may repeat it. High rows cover several and keep the
                    // strongest, so a thin tone is not lost.
                    var to = Math.Max(from + 1, (int)(frequency * Math.Pow(Highest / Lowest, 1.0 / height) * size / Rate));
                    for (var i = from; i < Math.Min(to, power.Length); i++)
                        column[y] = Math.Max(column[y], power[i]);
                    // High tones carry less power for the same loudness.
                    column[y] *= Math.Sqrt(frequency / 300);
                }
                columns[x] = column;
            }
        );
        // The floor keeps a silent sound from dividing by zero; it comes out black.
        var top = Math.Max(1e-9, columns.Max(column => column.Max()));
        var bitmap = new SKBitmap(width, height);
        // Level 1 is the loudest point and 0 lies 75 dB below: a power ratio of 0.001 is -30 dB,
        // so 1 - 30 / 75 = 0.6. The 1e-12 keeps the logarithm of zero finite.
        for (var x = 0; x < width; x++)
        for (var y = 0; y < height; y++)
            bitmap.SetPixel(x, y, Heat(Math.Clamp(1 + 10 * Math.Log10(columns[x][y] / top + 1e-12) / 75, 0, 1)));
        return bitmap;
    }

    /// <summary>Black, violet, red, yellow, white over 75 decibels.</summary>
    static SKColor Heat(double level)
    {
        var red = Math.Clamp(level * 2.2 - .6, 0, 1);
        var green = Math.Clamp(level * level * 1.3 - .1, 0, 1);
        // Both branches give 0.65 at level 0.5, so no edge shows there. The last term brings blue
        // back above 0.85, which turns yellow towards white.
        var blue = level < .5 ? level * 1.3 : Math.Clamp(1.2 - level * 1.1 + Math.Max(0, level - .85) * 3, 0, 1);
        return new SKColor((byte)(red * 255), (byte)(green * 255), (byte)(blue * 255));
    }
}
