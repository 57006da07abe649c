using Vantor.Util;

/// Keeps the worst words out of names that other players will read.
public static class SwearFilter
{
    static readonly Lazy<string[]> Words = new(static () =>
        [
            .. (PrefabLoader.LoadObject<string>("swearfilter") ?? "")
                .Split('\n', StringSplitOptions.TrimEntries | StringSplitOptions.RemoveEmptyEntries)
                .Select(static word => word.ToLowerInvariant()),
        ]
    );

    /// One a line in content/texts/swearfilter.txt.
    public static IReadOnlyList<string> BadWords => Words.Value;

    /// A word also counts inside a longer one.
    public static bool CheckIfAllowed(string text)
    {
        text = text.ToLowerInvariant();
        return !Words.Value.Any(text.Contains);
    }
}
