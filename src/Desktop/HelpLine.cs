namespace Halvik.Desktop;

public static class HelpLine
{
    /// <summary>One entry of a `--help` list. The summary of an entry that is wider than its column goes on the next line.</summary>
    public static string Format(string entry, string summary, int width) =>
        entry.Length <= width ? $"  {entry.PadRight(width)} {summary}" : $"  {entry}\n  {new string(' ', width)} {summary}";
}
