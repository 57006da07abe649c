using Vantor.Engine;
using Vantor.Engine.Audio;

namespace Halvik.Content.Sound;

/// <summary>Makes the game's sound files out of the recipes. Only sounds whose recipe or code changed are made again.</summary>
static class SoundBuild
{
    const string ListName = "fingerprints.txt";

    public static RecipeBook ReadBook(string recipes) =>
        RecipeBook.Read(Directory.GetFiles(recipes, "*.txt").Order(StringComparer.Ordinal));

    /// <summary>`codeFolder` holds the synthesis code.</summary>
    public static void Run(string recipes, string folder, string codeFolder)
    {
        var book = ReadBook(recipes);
        var code = string.Concat(Directory.GetFiles(codeFolder, "*.cs").Order(StringComparer.Ordinal).Select(File.ReadAllText));
        Directory.CreateDirectory(folder);
        var list = Path.Combine(folder, ListName);
        var before = File.Exists(list) ? File.ReadAllLines(list).ToHashSet() : [];
        var wanted = book.Sounds.ToDictionary(recipe => recipe, recipe => $"{recipe.Name} {book.Fingerprint(recipe, code)}");
        foreach (var file in Directory.GetFiles(folder, "*.qoa"))
            if (!wanted.Keys.Any(recipe => recipe.Name == Path.GetFileNameWithoutExtension(file)))
                File.Delete(file);

        // The longest sounds are made first, so that no core is left with a long one at the end.
        var due = wanted
            .Keys.Where(recipe => !before.Contains(wanted[recipe]) || !File.Exists(PathOf(recipe)))
            .OrderByDescending(recipe => recipe.IsMusic)
            .ThenByDescending(recipe => recipe.Head.Has("loop"))
            .ToList();
        var maker = new SoundMaker(book);
        Parallel.ForEach(
            System.Collections.Concurrent.Partitioner.Create(due, System.Collections.Concurrent.EnumerablePartitionerOptions.NoBuffering),
            recipe => SafeFile.Write(PathOf(recipe), PackedSound.Pack(maker.Make(recipe).Sound.ToSamples()))
        );
        SafeFile.Write(list, string.Join('\n', wanted.Values));

        string PathOf(Recipe recipe) => Path.Combine(folder, recipe.Name + ".qoa");
    }
}
