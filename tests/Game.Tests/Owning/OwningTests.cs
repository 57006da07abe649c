/*
 * Plays lives of sixty random events against a Household and fails when one of them throws. The
 * seed alone settles both the events and the copied mode, so a reported seed can be played again.
 * Play imagines the events and tries them; after a failure it shortens the list and reports the
 * text and diary of the shorter run.
 */
using System.Globalization;

namespace Halvik.Tests.Owning;

/// <summary>What a player owns stays theirs, whatever happens between two starts.</summary>
public sealed class OwningTests(Xunit.Abstractions.ITestOutputHelper output)
{
    const int EventsOfALife = 60;

    [Theory]
    [InlineData(1), InlineData(2), InlineData(3), InlineData(4)]
    public void Nothing_that_was_won_is_lost_or_paid_twice(int seed) => Play(seed);

    /// <summary>Plays new lives for so many minutes. The seeds begin with the one that is given.</summary>
    [Fact]
    public void New_lives()
    {
        // Without a whole number in MINUTES the test returns at once and passes.
        if (Number("MINUTES") is not { } minutes)
            return;
        var (seed, until) = (Number("SEED") ?? Environment.TickCount, DateTime.UtcNow.AddMinutes(minutes));
        // The check comes after the play, so even zero minutes play one life. A failing life
        // throws out of the loop, so the next seed is told only when all went well.
        do Play(seed++);
        while (DateTime.UtcNow < until);
        output.WriteLine($"The next seed is {seed}.");
    }

    static int? Number(string variable) =>
        int.TryParse(Environment.GetEnvironmentVariable(variable), CultureInfo.InvariantCulture, out var number) ? number : null;

    static void Play(int seed)
    {
        var (events, isCopied) = (Imagine(seed), seed % 2 == 0);
        if (Try(events, isCopied) is not { } trouble)
            return;
        var road = Shorten(events, isCopied);
        // Falls back to the first trouble if the shortened road does not fail again.
        Assert.Fail($"Seed {seed}: {(Try(road, isCopied) ?? trouble).Text}\n{(Try(road, isCopied) ?? trouble).Diary}");
    }

    static List<Event> Imagine(int seed)
    {
        var luck = new Random(seed);
        // A name stands in the array as often as its weight says, so weight 3 is drawn three times
        // as often as weight 1.
        var names = Household.Chances.SelectMany(static chance => Enumerable.Repeat(chance.Name, chance.Weight)).ToArray();
        return [.. Enumerable.Range(0, EventsOfALife).Select(_ => new Event(luck.GetItems(names, 1)[0], luck.Next(1_000_000)))];
    }

    static (string Text, string Diary)? Try(IEnumerable<Event> events, bool isCopied)
    {
        using var household = new Household(isCopied);
        try
        {
            foreach (var one in events)
                household.Live(one);
            return null;
        }
        catch (Exception e)
        {
            // The diary is read here, before the using disposes of the household.
            return (e is LossException ? e.Message : e.ToString(), household.Diary);
        }
    }

    /// <summary>Leaves out whatever the trouble comes without.</summary>
    static List<Event> Shorten(List<Event> events, bool isCopied)
    {
        // Cuts pieces of 30, 15, 7, 3 and 1 out of sixty events, from the end to the beginning,
        // and keeps a cut only if the rest still fails in some way.
        for (var size = events.Count / 2; size > 0; size /= 2)
        for (var start = events.Count - size; start >= 0; start -= size)
        {
            List<Event> rest = [.. events[..start], .. events[(start + size)..]];
            if (Try(rest, isCopied) != null)
                (events, start) = (rest, Math.Min(start, rest.Count));
        }
        return events;
    }
}
