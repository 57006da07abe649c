/*
 * Turns the words after "sound" into one of five jobs by matching the argument array against list
 * patterns, so a wrong word or a wrong count ends in the usage error. Rendering, measuring and
 * drawing by name go through Make, which picks recipes from the book and hands back sounds that
 * are made only as they are enumerated. Listing and layers read the book directly, and a layer
 * lookup indexes it by the name as typed.
 */
using Halvik.Content.Sound;
using Halvik.Tools.Sound;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Makes sounds and describes them in numbers and pictures.</summary>
static class SoundCommand
{
    public const string Usage = "./tool sound list | render NAME OUT.wav | measure [NAME] | layers NAME | spectrogram NAME OUT.png";

    public static int Run(string[] args)
    {
        switch (args)
        {
            case ["list"]:
                foreach (var recipe in SoundBuild.ReadBook(ContentFolder.File("sound")).Sounds)
                    Console.WriteLine(recipe.Name);
                return 0;
            case ["render", var name, var path]:
                // Single demands that the name leads to exactly one sound. It throws when a
                // fragment matches several, and since arguments are evaluated first, nothing is
                // written then.
                WaveFile.Write(path, Make(name).Single().Sound);
                return 0;
            case ["measure"]:
                return Measure("");
            case ["measure", var name]:
                return Measure(name);
            case ["layers", var name]:
                var book = SoundBuild.ReadBook(ContentFolder.File("sound"));
                foreach (var (layer, lufs) in new SoundMaker(book).MeasureLayers(book[name]))
                    Console.WriteLine($"{lufs, 6:0.0}  {layer}");
                return 0;
            case ["spectrogram", var name, var path]:
                // A name ending in ".wav" is read from disk as a single entry. Any other name may
                // match several recipes, and all of them go into the one picture.
                Spectrogram.Draw(
                    path,
                    name.EndsWith(".wav")
                        ? [(Path.GetFileName(name), WaveFile.Read(name))]
                        : [.. Make(name).Select(sound => (sound.Name, sound.Sound))]
                );
                return 0;
            default:
                throw new UsageException(Usage);
        }
    }

    /// <summary>Makes the sound of that name, or all whose names contain it.</summary>
    static IEnumerable<FinishedSound> Make(string name)
    {
        var book = SoundBuild.ReadBook(ContentFolder.File("sound"));
        // An exact name wins over a partial one: with "bell" and "bell_far" in the book, "bell"
        // picks only itself, while "BELL" picks both.
        var chosen = book.Sounds.Where(recipe => recipe.Name == name).ToList();
        if (chosen.Count == 0)
            chosen = [.. book.Sounds.Where(recipe => recipe.Name.Contains(name, StringComparison.OrdinalIgnoreCase))];
        if (chosen.Count == 0)
            throw new UsageException($"No sound is called {name}; ./tool sound list shows them all.");
        var maker = new SoundMaker(book);
        // Select is lazy, so an unknown name fails at the call but each sound is made only when
        // the caller reaches it. Enumerating the result twice would make the sounds twice.
        return chosen.Select(maker.Make);
    }

    static int Measure(string name)
    {
        // The widths here must equal those of the row below, or the columns drift apart.
        Console.WriteLine(
            $"{"", -42} {"sec", 6} {"LUFS", 6} {"peak", 6} {"limit", 6} {"Hz", 6} {"2-5k%", 6} {"<120%", 6} {"seam", 5} {"ends", 6} {"small", 6}"
        );
        foreach (var sound in Make(name))
        {
            var m = Measurement.Of(sound);
            Console.WriteLine(
                $"{sound.Name, -42} {m.Seconds, 6:0.00} {m.Lufs, 6:0.0} {m.Peak, 6:0.0} {sound.Limited, 6:0.0} {m.Brightness, 6:0} {m.Sharp * 100, 6:0.0} {m.Deep * 100, 6:0.0} {m.Seam, 5:0.00} {m.Ends, 6:0.0000} {m.SmallSpeakers, 6:0.0}"
            );
        }
        return 0;
    }
}
