namespace Vantor.Engine.Interface;

/// <summary>Signs in texts that are shown as pictures: currencies, and what the fonts lack.</summary>
public static class TextIcons
{
    static readonly Dictionary<int, Sprite> BySign = [];
    static readonly Dictionary<string, Sprite> Named = new(StringComparer.OrdinalIgnoreCase);

    /// <summary>`&lt;icon=name>` and, where given, the sign itself show the picture.</summary>
    public static void Set(string name, Sprite icon, params ReadOnlySpan<string> signs)
    {
        Named[name] = icon;
        foreach (var sign in signs)
            BySign[char.ConvertToUtf32(sign, 0)] = icon;
    }

    internal static Sprite? Find(int character) => character < 0x60 ? null : BySign.GetValueOrDefault(character);

    internal static Sprite? ByName(string name) => Named.GetValueOrDefault(name) ?? (Art.Exists(name) ? Art.Get(name) : null);
}
