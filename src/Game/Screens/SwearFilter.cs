using Vantor.Util;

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

    /// <summary>One a line in content/texts/swearfilter.txt.</summary>
    public static IReadOnlyList<string> BadWords => Words.Value;

    /// <summary>A word also counts inside a longer one.</summary>
    public static bool CheckIfAllowed(string text)
    {
        text = text.ToLowerInvariant();
        return !Words.Value.Any(text.Contains);
    }
}
