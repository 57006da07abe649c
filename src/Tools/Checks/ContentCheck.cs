namespace Halvik.Tools;

/// Looks for one kind of mistake in the content and tells each in a line. `./tool check` and the tests run them all.
public sealed record ContentCheck(string Name, Func<IEnumerable<string>> FindMistakes)
{
    /// Every check there is; another subject adds its own here.
    public static readonly ContentCheck[] All =
    [
        .. CatalogueChecks.All,
        .. PlaceChecks.All,
    ];

    public static int Run(params ContentCheck[] checks)
    {
        var failed = 0;
        foreach (var check in checks)
        {
            var mistakes = check.FindMistakes().ToArray();
            Console.WriteLine($"{(mistakes.Length == 0 ? "ok    " : "WRONG ")}{check.Name}");
            foreach (var mistake in mistakes)
                Console.WriteLine($"      {mistake}");
            failed += mistakes.Length;
        }
        Console.WriteLine(failed == 0 ? $"{checks.Length} checks, no mistakes." : $"{failed} mistakes.");
        return failed == 0 ? 0 : 1;
    }
}
