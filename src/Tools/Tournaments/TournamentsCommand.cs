using System.Globalization;
using System.Text.Json;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Finds out what players score in tournaments, for the rivals to draw from, and how they would place against those.</summary>
static class TournamentsCommand
{
    public const string Usage = """
        ./tool tournaments par [--casts 150] [--lake ID]
            plays so many casts with each lure and skill at every lake, puts outings together from them, scores those by each
            kind's rule and writes content/tournaments/par.json; then tells how players place. With --lake nothing is written
        """;

    static readonly Option<int> Casts = new("--casts", "N", "", static text => int.Parse(text, CultureInfo.InvariantCulture), 150);
    static readonly Option<string?> OneLake = Option.Text("--lake", "ID");

    const int Outings = 200,
        SpreadSteps = 40;

    static readonly AnglerSkill Sensible = AnglerSkill.Find("sensible")!,
        Clumsy = AnglerSkill.Find("clumsy")!;

    readonly record struct Outcome(LakeLocation Place, AnglerSkill Skill, Placing Placing);

    public static int Run(string[] args)
    {
        var words = new SaveSession(args, Casts, OneLake);
        var casts = words.Get(Casts);
        if (words.Arguments is not ["par"] || casts < 1)
            throw new UsageException(Usage);
        var (series, only) = (TournamentSeries.ReadAll(), words.Get(OneLake));
        string[] lakes = [.. VeveduZoz.Instance.Lakes.Where(static lake => !lake.Inaccessible).Select(static lake => lake.ID)];
        if (only != null && !lakes.Contains(only))
            throw new UsageException($"The catalogue has no lake \"{only}\".");
        var (pars, all) = (new List<LakePar>(), new List<Outcome>());
        Console.WriteLine($"{"", -34}{Sensible.Name, -16}{Clumsy.Name}\n{"place", -26}level   first  prize    first  prize");
        foreach (var id in only != null ? [only] : lakes)
        {
            EngineLog.PrintFrom = LogLevel.Error;
            var (par, outcomes) = Measure(VeveduZoz.Instance.Lakes.Get(id)!, series, casts);
            pars.Add(par);
            all.AddRange(outcomes);
            foreach (var place in outcomes.GroupBy(static one => one.Place))
                Console.WriteLine($"{place.Key.ID, -26}{LevelAt(place.Key), 5}{Shares(place)}");
            // Each lake begins alike, so its numbers do not depend on what was measured before it.
            FreshStart.Now();
        }
        Console.WriteLine($"{"all", -31}{Shares(all)}");
        if (only == null)
            Write([.. pars]);
        return 0;

        static string Shares(IEnumerable<Outcome> outcomes) =>
            string.Concat(
                from one in outcomes
                group one.Placing by one.Skill into skill
                select $"{skill.Average(static one => one.First ? 1 : 0), 8:0%}{skill.Average(static one => one.Prize ? 1 : 0), 7:0%}  "
            );
    }

    /// <summary>
    /// Half of the outings that the rivals draw from are at the place that opens first, and half where the kind brings most. So a later
    /// place helps, and wins nothing by itself. Each place is fished with what is sold when it opens.
    /// </summary>
    static (LakePar Par, List<Outcome> Outcomes) Measure(Lake lake, TournamentSeries[] series, int casts)
    {
        var (places, outcomes) = (lake.GetLocations(), new List<Outcome>());
        var pools = new Dictionary<(LakeLocation, Lure, AnglerSkill), CastPool>();
        var first = places[0];
        // Where several fish bite alike chance would pick another one each time, and players have entered for the one that is written.
        var written = Array.Find(Par.Read().Lakes, par => par.Lake == lake.ID && first.ContainsFish(par.Fish))?.Fish;
        var fish =
            (written != null ? VeveduZoz.Instance.Fish.Get(written) : Pool(first, BestLure(first), Sensible).MostLanded)
            ?? throw new InvalidDataException($"Nothing was landed at {first.ID}.");
        var par = new LakePar(lake.TournamentScheduleID, lake.ID, LevelAt(first), fish.ID, fish.Name ?? fish.ID, HeaviestOf(lake), []);
        foreach (var one in series)
        foreach (var kind in one.Kinds)
        {
            var trial = new TournamentTrial(one, kind, par);
            var trips = places.ConvertAll(place =>
                LuresFor(place, trial.Rule)
                    .Select(lure => (Place: place, Lure: lure, Scores: trial.Play(Pool(place, lure, Sensible), Outings)))
                    .MaxBy(static trip => trip.Scores.Sum())
            );
            par.Spreads[kind.Number] = Spread([.. trips[0].Scores, .. trips.MaxBy(static trip => trip.Scores.Sum()).Scores]);
            if (!par.Suits(kind))
                continue;
            foreach (var (place, lure, scores) in trips)
            {
                outcomes.AddRange(trial.Place(scores).Select(placing => new Outcome(place, Sensible, placing)));
                var clumsy = trial.Play(Pool(place, lure, Clumsy), Outings);
                outcomes.AddRange(trial.Place(clumsy).Select(placing => new Outcome(place, Clumsy, placing)));
            }
        }
        return (par, outcomes);

        CastPool Pool(LakeLocation place, Lure lure, AnglerSkill skill) =>
            pools.GetValueOrDefault((place, lure, skill)) ?? (pools[(place, lure, skill)] = new(place, LevelAt(place), lure, skill, casts));
    }

    static int LevelAt(LakeLocation place) => Math.Max(place.UnlockLevel, TournamentSeries.FirstLevel);

    static Lure BestLure(LakeLocation place) => Shopper.BestLure(place, LevelAt(place));

    /// <summary>The lures worth trying: the one that gets most bites does not always bring the largest fish.</summary>
    static Lure[] LuresFor(LakeLocation place, EvaluatedTournament rule)
    {
        var inventory = VeveduZoz.Instance.Inventory;
        return rule.OnlyLure is { } only ? [inventory.Get<Lure>(only)!] : [BestLure(place), inventory.GetDefaultLure()];
    }

    static long HeaviestOf(Lake lake) =>
        (long)(
            100
            * lake.GetLocations()
                .SelectMany(static location => location.GetFishInLocation())
                .Max(static id => VeveduZoz.Instance.Fish.Get(id)!.Weight[new FishSize(FishSize.Level.Legendary, 1)])
        );

    static long[] Spread(long[] scores)
    {
        Array.Sort(scores);
        return [.. Enumerable.Range(0, SpreadSteps + 1).Select(step => scores[step * (scores.Length - 1) / SpreadSteps])];
    }

    /// <summary>Writes the numbers with one line for each spread, so that a change is easy to read.</summary>
    static void Write(LakePar[] lakes)
    {
        var reputation = Enumerable.Range(1, PrestorCalculator.MaxLevel).Select(PrestorCalculator.TotalPrestorForLevel);
        var text = JsonSerializer
            .Serialize(new Par([.. reputation], lakes), JsonSerializerOptions.Web)
            .Replace("],\"", "],\n  \"")
            .Replace("{\"schedule", "\n{\"schedule")
            .Replace(":{\"", ":{\n  \"");
        File.WriteAllText(ContentFolder.File("tournaments", Par.FileName), $"// Written by ./tool tournaments par.\n{text}\n");
    }
}
