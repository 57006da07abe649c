namespace Halvik.Content.Sound;

/// <summary>One line of a recipe: what makes the sound, then settings as `key=value`, then perhaps notes after a colon.</summary>
sealed class Layer
{
    static readonly string[] Named = ["use", "play", "comp", "beat"];
    readonly Dictionary<string, Setting> settings = [];

    public Layer(string line)
    {
        Line = line.Trim();
        var (left, notes) = Line.Split(" : ", 2) is [var a, var b] ? (a, b) : (Line, "");
        Notes = notes;
        var words = left.Split(' ', StringSplitOptions.RemoveEmptyEntries);
        Kind = words[0];
        foreach (var word in words[1..])
            if (word.Split('=', 2) is [var key, var value])
            {
                settings[key] = new Setting(value);
                if (Filter.IsFilter(key))
                    Filters.Add((key, [.. value.Split('@').Select(part => new Setting(part))]));
            }
            else if (Name == "" && Named.Contains(Kind))
            {
                Name = word;
            }
            else
            {
                settings[word] = new Setting("1");
            }
    }

    public string Line { get; }
    public string Kind { get; }

    /// <summary>The recipe that this layer plays, or empty.</summary>
    public string Name { get; } = "";
    public string Notes { get; }

    /// <summary>The filters in the order in which they were written, each with cutoff, sharpness and gain.</summary>
    public List<(string Kind, Setting[] Values)> Filters { get; } = [];

    public Setting? this[string key] => settings.GetValueOrDefault(key);

    public bool Has(string key) => settings.ContainsKey(key);

    public IEnumerable<string> Keys => settings.Keys;

    public double Number(string key, in Note note, double otherwise) => this[key]?.Number(note) ?? otherwise;

    public Glide Glide(string key, in Note note, double seconds, double otherwise) =>
        this[key]?.Glide(note, seconds) ?? new Glide(otherwise);
}

/// <summary>A sound as text: a line with its name and what is done to the whole, then its layers, indented.</summary>
sealed record Recipe(Layer Head)
{
    public string Name => Head.Kind;
    public List<Layer> Layers { get; } = [];

    /// <summary>Phrases of notes or chords that layers quote as $name.</summary>
    public Dictionary<string, string> Phrases { get; } = [];

    /// <summary>Recipes with such a name become files; the others are instruments and parts.</summary>
    public bool IsSound => Name.Split('_')[0] is "SFX" or "STING" or "AMB" or "MUS" && Name.Contains('_');
    public bool IsMusic => Name.StartsWith("MUS_");

    public string Unfold(string text)
    {
        while (text.IndexOf('$') is >= 0 and var at)
        {
            var end = at + 1;
            while (end < text.Length && char.IsLetterOrDigit(text[end]))
                end++;
            text = text[..at] + Phrases.GetValueOrDefault(text[(at + 1)..end], $"[{text[at..end]} is not a phrase]") + text[end..];
        }
        return text;
    }
}
