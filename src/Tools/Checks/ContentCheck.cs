using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Looks for one kind of mistake in the content and tells each in a line. `./tool check` and the tests run them all.</summary>
public sealed record ContentCheck(string Name, Func<IEnumerable<string>> FindMistakes)
{
    /// <summary>All checks. One for a new subject is added here.</summary>
    public static readonly ContentCheck[] All =
    [
        .. CatalogueChecks.All,
        new("effects: all that they name exists, and none blinds", () => EffectLibrary.All.Values.SelectMany(EffectLibrary.FindMistakes)),
        .. LessonChecks.All,
        .. LetterChecks.All,
        .. PlaceChecks.All,
        .. PlatformChecks.All,
        .. TournamentChecks.All,
    ];

    public static int Run(params ContentCheck[] checks)
    {
        // The checks that play do so without the services around the game, which is no mistake in the content.
        EngineLog.PrintFrom = LogLevel.Error;
        var failed = 0;
        foreach (var check in checks)
        {
            var mistakes = check.Try();
            Console.WriteLine($"{(mistakes.Length == 0 ? "ok    " : "WRONG ")}{check.Name}");
            foreach (var mistake in mistakes)
                Console.WriteLine($"      {mistake}");
            failed += mistakes.Length;
        }
        Console.WriteLine(failed == 0 ? $"{checks.Length} checks, no mistakes." : $"{failed} mistake{(failed == 1 ? "" : "s")}.");
        return failed == 0 ? 0 : 1;
    }

    /// <summary>Runs the check. One that plays with the content may throw because of a mistake that another check reports.</summary>
    string[] Try()
    {
        try
        {
            return [.. FindMistakes()];
        }
        catch (Exception e)
        {
            return [$"It broke off, perhaps over a mistake told above: {e.Message}"];
        }
    }
}
