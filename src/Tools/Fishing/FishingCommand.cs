/*
 * Runs one report on the fishing, chosen by the first argument. Run strips that word and wraps the
 * rest as FishingChoices for BiteReports, FightReports or the cast table here; ModelTimes takes no
 * options. Handlers return the exit code, and unknown words end in a UsageException that carries
 * the usage text.
 */
namespace Halvik.Tools;

/// <summary>Plays parts of the fishing many times over and tells how they went.</summary>
static class FishingCommand
{
    public const string Usage = """
        Usage: ./tool fish cast  [--location ID] [--rod ID]
               ./tool fish bites [--lake ID | --location ID] [--lure ID] [--line ID] [--rod ID] [--plain] [--now 2026-06-01] [--beat SECONDS] [--aim beside|hotspot] [--casts 200] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish places [--casts 200] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish lures [--casts 30] [--seconds 90] [--player sensible|clumsy|eager] [--seed 1]
               ./tool fish fights [--species ID] [--size medium|large|monster|legendary] [--line ID] [--reel ID] [--location ID] [--company place|none] [--count 200] [--player sensible|clumsy|eager|blind] [--seed 1]
               ./tool fish reels [--species ID] [--size …] [--line ID] [--location ID] [--count 200] [--player sensible|clumsy|eager|blind] [--seed 1]
               ./tool fish hands [--species ID,… | --lake ID] [--size …] [--gear first|second|fitting] [--line ID] [--reel ID] [--rod ID] [--count 40] [--seed 1]
               ./tool fish models
        """;

    const string Plain = "--plain";

    /// <summary>
    /// The patterns look at the whole array: "models" matches only when it stands alone, so "models
    /// --seed 1" and an empty array both get the usage text. "--plain" may stand anywhere after
    /// "bites"; it is filtered out before the choices are built and passed as a bool.
    /// </summary>
    public static int Run(string[] args) =>
        args switch
        {
            ["models"] => ModelTimes.Print(),
            ["cast", .. var options] => Cast(new(options)),
            ["bites", .. var options] => BiteReports.Bites(new([.. options.Where(option => option != Plain)]), options.Contains(Plain)),
            ["places", .. var options] => BiteReports.Places(new(options)),
            ["lures", .. var options] => BiteReports.Lures(new(options)),
            ["reels", .. var options] => FightReports.Reels(new(options)),
            ["fights", .. var options] => FightReports.Fights(new(options)),
            ["hands", .. var options] => FightReports.Hands(new(options)),
            _ => throw new UsageException(Usage),
        };

    /// <summary>
    /// Takes the upper of the two middle values when the count is even: 1, 2, 3, 4 gives index 2,
    /// so 3. An empty sequence throws, so callers need at least one value.
    /// </summary>
    public static float Median(IEnumerable<float> values)
    {
        var sorted = values.Order().ToList();
        return sorted[sorted.Count / 2];
    }

    static int Cast(FishingChoices choices)
    {
        var water = choices.Water();
        Console.WriteLine($"{"degrees", 8}{"power", 8}{"metres", 8}{"accuracy", 10}  result");
        // Prints 35 rows, seven angles by five powers, with 0 and 0 as the perfect flick. Power
        // errors multiply: a target at 80% of the rod's reach with +40% asks for 112%, which Flick
        // clamps to 100%.
        foreach (var angle in new float[] { -40, -20, -8, 0, 8, 20, 40 })
        foreach (var power in new[] { -.4f, -.1f, 0, .1f, .4f })
        {
            var cast = water.Flick(angle, power);
            Console.WriteLine(
                $"{angle, 8:0}{power, 8:+0%;-0%;0%}{cast.Distance, 8:0.0}{cast.Accuracy, 10:0.00}  {cast.SpeedAccuracy}, {cast.AngleAccuracy}, {cast.Hotspot}"
            );
        }
        return 0;
    }
}
