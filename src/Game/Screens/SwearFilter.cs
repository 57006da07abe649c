using Vantor.Util;

namespace Halvik;

/// <summary>Keeps the worst words out of names that other players will read.</summary>
public static class SwearFilter
{
    static readonly Lazy<string[]> Words = new(static () =>
        [
            .. (PrefabLoader.LoadObject<string>("swearfilter") ?? "")
                .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(static word => word.ToLowerInvariant()),
        ]
    );

    /// <summary>The words, one in each line of content/texts/swearfilter.txt.</summary>
    public static IReadOnlyList<string> BadWords => Words.Value;

    /// <summary>Whether a text has none of the words, which also count inside longer ones.</summary>
    public static bool CheckIfAllowed(string text)
    {
        text = text.ToLowerInvariant();
        return !Words.Value.Any(text.Contains);
    }
}
