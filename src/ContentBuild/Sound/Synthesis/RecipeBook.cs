/*
 * Loads recipe files into two dictionaries, recipes and sets of tones, and computes a hash per
 * recipe. `Read` passes each file to `Add`, which walks its lines with the current recipe as
 * state: an unindented line opens a recipe, and the indented lines below it give that recipe
 * layers and phrases. `Fingerprint` follows layer names through the same dictionary, so the files
 * that define them must be added first.
 */
using System.Globalization;
using System.Security.Cryptography;
using System.Text;

namespace Halvik.Content.Sound;

/// <summary>All recipes, and the sets of tones that struck things ring with.</summary>
sealed class RecipeBook
{
    readonly Dictionary<string, Recipe> recipes = [];
    readonly Dictionary<string, double[][]> ringing = [];
    /// <summary>
    /// Holds the text of the `rings` lines in reading order. It goes into each fingerprint, so a
    /// changed set of tones changes the hash of recipes that never use it.
    /// </summary>
    readonly StringBuilder shared = new();

    public static RecipeBook Read(IEnumerable<string> files)
    {
        var book = new RecipeBook();
        foreach (var file in files)
            book.Add(Path.GetFileName(file), File.ReadAllLines(file));
        return book;
    }

    public IEnumerable<Recipe> Sounds => recipes.Values.Where(recipe => recipe.IsSound);

    public Recipe this[string name] =>
        recipes.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no recipe called {name}.");

    /// <summary>The tones that a struck thing rings with, each as ratio, level and decay.</summary>
    public double[][] Ringing(string name) =>
        ringing.GetValueOrDefault(name) ?? throw new KeyNotFoundException($"There is no set of tones called {name}.");

    public void Add(string fileName, IEnumerable<string> lines)
    {
        // Starts empty for each file, so a layer cannot attach itself to the last recipe of the
        // file before.
        Recipe? current = null;
        var number = 0;
        foreach (var raw in lines)
        {
            number++;
            var comment = raw.IndexOf("//", StringComparison.Ordinal);
            // Only the end is trimmed, because a leading space is what tells a layer or phrase
            // from a new recipe.
            var line = (comment < 0 ? raw : raw[..comment]).TrimEnd();
            if (line == "")
                continue;
            try
            {
                // Must be tested before the unindented case, which would otherwise open a recipe
                // called "rings".
                if (line.StartsWith("rings "))
                    AddRinging(line);
                else if (line[0] != ' ')
                    recipes.Add(line.Split(' ')[0], current = new Recipe(new Layer(line)));
                else if (current == null)
                    throw new FormatException("A layer needs a recipe above it.");
                else if (line.TrimStart().StartsWith("let "))
                    AddPhrase(current, line.TrimStart()[4..]);
                else
                    current.Layers.Add(new Layer(line));
            }
            catch (Exception e) when (e is FormatException or ArgumentException)
            {
                // Puts the place in front of the message. A second recipe of the same name also
                // ends here, since `recipes.Add` throws an ArgumentException.
                throw new FormatException($"{fileName}:{number}: {e.Message}");
            }
        }
    }

    void AddRinging(string line)
    {
        var words = line.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        // "rings bell 1,1,2 2.7,.5,1" stores two tones under "bell". A later line with the same
        // name replaces the set, where a repeated recipe would fail.
        ringing[words[1]] =
        [
            .. words[2..].Select(tone => tone.Split(',').Select(part => double.Parse(part, CultureInfo.InvariantCulture)).ToArray()),
        ];
        shared.AppendLine(line);
    }

    static void AddPhrase(Recipe recipe, string text)
    {
        var parts = text.Split(" = ", 2);
        recipe.Phrases[parts[0]] = parts.Length == 2 ? parts[1] : throw new FormatException("A phrase is written: let name = notes");
    }

    /// <summary>A hash that changes when the sound would: of its own text, that of every recipe it uses, and the synthesis code.</summary>
    public string Fingerprint(Recipe recipe, string code)
    {
        var text = new StringBuilder(code).Append(shared);
        var seen = new HashSet<string>();
        Collect(recipe);
        return Convert.ToHexString(SHA256.HashData(Encoding.UTF8.GetBytes(text.ToString())))[..16];

        void Collect(Recipe part)
        {
            // Recipes may use each other in a circle or share a part; each is written once, which
            // also ends the recursion.
            if (!seen.Add(part.Name))
                return;
            text.AppendLine(part.Head.Line);
            foreach (var (name, phrase) in part.Phrases)
                text.AppendLine(name + phrase);
            foreach (var layer in part.Layers)
            {
                text.AppendLine(layer.Line);
                if (layer.Name != "")
                    Collect(this[layer.Name]);
            }
        }
    }
}
