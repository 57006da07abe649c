namespace Halvik.Desktop;

/// <summary>An option of the command line, declared beside whatever reads it. `valueName` is null for a switch.</summary>
public abstract class Option(string name, string? valueName, string help)
{
    public string Name => name;
    public string? ValueName => valueName;
    public string Help => help;

    public static Option<bool> Switch(string name, string help) => new(name, null, help, static _ => true);

    public static Option<string?> Text(string name, string valueName, string help = "") => new(name, valueName, help, static text => text);

    /// <summary>An option whose value is one of an enumeration's names, in small letters.</summary>
    public static Option<T> Choice<T>(string name, string help, T usual = default)
        where T : struct, Enum
    {
        var choices = Enum.GetValues<T>().ToDictionary(static choice => choice.ToString().ToLowerInvariant());
        return new(
            name,
            string.Join('|', choices.Keys),
            help,
            text => choices.TryGetValue(text, out var choice) ? choice : throw new FormatException(),
            usual
        );
    }

    /// <summary>Reads a value. Throws `FormatException` or `OverflowException` for a text that is none.</summary>
    internal abstract object? Parse(string text);
}

public sealed class Option<T>(string name, string? valueName, string help, Func<string, T> parse, T usual = default!)
    : Option(name, valueName, help)
{
    /// <summary>The value when the option is not given.</summary>
    public T Usual => usual;

    internal override object? Parse(string text) => parse(text);
}
