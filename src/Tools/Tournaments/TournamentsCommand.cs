using System.Globalization;
using System.Text.Json;
using Halvik.Desktop;
using Halvik.LocalServer;
using Vantor.Engine;
using Vantor.Util;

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

    static readonly DateTime FirstDay = new(2026, 6, 1, 0, 0, 0, DateTimeKind.Utc);
    static readonly AnglerSkill[] Skills = [AnglerSkill.Find("sensible")!, AnglerSkill.Find("clumsy")!];

    readonly record struct Placing(string Skill, bool First, bool Prize);

    public static int Run(string[] args)
    {
        var words = new SaveSession(args, Casts, OneLake);
        var casts = words.Get(Casts);
        if (words.Arguments is not ["par"] || casts < 1)
            throw new UsageException(Usage);
        EngineLog.PrintFrom = LogLevel.Error;
        var (series, only) = (TournamentSeries.ReadAll(), words.Get(OneLake));
        var lakes = VeveduZoz.Instance.Lakes.Where(lake => !lake.Inaccessible && (only == null || lake.ID == only)).ToArray();
        if (lakes.Length == 0)
            throw new UsageException($"The catalogue has no lake \"{only}\".");
        var placings = new List<Placing>();
        LakePar[] pars = [.. lakes.Select(lake => Measure(lake, series, casts, placings))];
        if (only == null)
            Write(pars);
        foreach (var skill in placings.GroupBy(static placing => placing.Skill))
            Console.WriteLine(
                $"{skill.Key} first {skill.Count(static one => one.First)} prize {skill.Count(static one => one.Prize)} of {skill.Count()}"
            );
        return 0;
    }

    /// <summary>Measures a lake at the place that opens first, with a player of the level at which it does.</summary>
    static LakePar Measure(Lake lake, TournamentSeries[] series, int casts, List<Placing> placings)
    {
        var (catalogue, location, level) = (
            VeveduZoz.Instance,
            lake.GetLocations()[0],
            Math.Max(lake.UnlockLevel, TournamentSeries.FirstLevel)
        );
        var lures = catalogue.Inventory.GetItems<Lure>();
        var bestLure = Shopper.BestLure(location, level);
        var pools = new Dictionary<(Lure, AnglerSkill), CastPool>();
        var fish = Pool(bestLure, Skills[0]).MostLanded ?? throw new InvalidDataException($"Nothing was landed at {location.ID}.");
        var par = new LakePar(lake.TournamentScheduleID, lake.ID, level, fish.ID, fish.Name ?? fish.ID, HeaviestOf(lake), []);
        var before = placings.Count;
        foreach (var one in series)
        foreach (var kind in one.Kinds)
        {
            var data = Json.ParseObject(one.Describe(kind, par))!;
            var rule = new EvaluatedTournament(data.GetChildDictionary("completion"));
            var seconds = data.GetChildDictionary("tournamentInfo").Get("outingDuration", 0f);
            var chance = new Random(kind.Number);
            // The lure that gets most bites does not always bring the largest fish.
            var lure =
                lures.FirstOrDefault(lure => lure.ID == rule.OnlyLure)
                ?? new[] { bestLure, catalogue.Inventory.GetDefaultLure() }.MaxBy(lure => Play(lure, Skills[0]).Sum())!;
            par.Spreads[kind.Number] = Spread(Play(lure, Skills[0]));
            if (par.Suits(kind))
                placings.AddRange(Skills.SelectMany(skill => Place(skill, Play(lure, skill), one, kind, par)));

            long[] Play(Lure lure, AnglerSkill skill) =>
                [.. Enumerable.Range(0, Outings).Select(_ => Pool(lure, skill).PlayOuting(rule, seconds, chance))];
        }
        var prizes = placings[before..]
            .GroupBy(static one => one.Skill, static (skill, all) => $"{skill} {100 * all.Count(static one => one.Prize) / all.Count()} %");
        Console.Error.WriteLine(
            $"{lake.ID}: {series.SelectMany(static one => one.Kinds).Count(par.Suits)} kinds, prizes: {string.Join(", ", prizes)}"
        );
        return par;

        CastPool Pool(Lure lure, AnglerSkill skill) =>
            pools.GetValueOrDefault((lure, skill)) ?? (pools[(lure, skill)] = new(location, level, lure, skill, casts));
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

    /// <summary>Places each score in the final standings of another tournament of the kind. A tie goes to the rival.</summary>
    static IEnumerable<Placing> Place(AnglerSkill skill, long[] scores, TournamentSeries series, TournamentKind kind, LakePar par)
    {
        var groups = TournamentChecks.PrizeGroups(series, kind, par);
        return scores.Select(
            (score, turn) =>
            {
                var id = (par.Schedule * TournamentCalendar.MostKinds + kind.Number) * Outings + turn;
                var rivals = Rivals.Of(new(id, par.Schedule, series, kind, par, FirstDay));
                var place = score == 0 ? 0 : 1 + rivals.Count(rival => rival.Results is [.., var last] && last.Score >= score);
                return new Placing(skill.Name, place == 1, TournamentChecks.GroupOf(groups, place, rivals.Length + 1) >= 0);
            }
        );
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
