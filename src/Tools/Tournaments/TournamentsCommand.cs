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
        foreach (var summary in Summaries(placings))
            Console.WriteLine($"all places: {summary}");
        return 0;
    }

    /// <summary>
    /// Measures a lake. Half of the outings that the rivals draw from are at the place that opens first, and half where the kind brings
    /// most, so that a later place helps and wins nothing by itself. Each is played with what is sold when the place opens.
    /// </summary>
    static LakePar Measure(Lake lake, TournamentSeries[] series, int casts, List<Placing> placings)
    {
        var places = lake.GetLocations();
        var lures = VeveduZoz.Instance.Inventory.GetItems<Lure>();
        var pools = new Dictionary<(LakeLocation, Lure, AnglerSkill), CastPool>();
        var fish =
            Pool(places[0], BestLure(places[0]), Skills[0]).MostLanded
            ?? throw new InvalidDataException($"Nothing was landed at {places[0].ID}.");
        var par = new LakePar(lake.TournamentScheduleID, lake.ID, LevelAt(places[0]), fish.ID, fish.Name ?? fish.ID, HeaviestOf(lake), []);
        var placed = new List<(LakeLocation Place, Placing Placing)>();
        foreach (var one in series)
        foreach (var kind in one.Kinds)
        {
            var data = Json.ParseObject(one.Describe(kind, par))!;
            var rule = new EvaluatedTournament(data.GetChildDictionary("completion"));
            var seconds = data.GetChildDictionary("tournamentInfo").Get("outingDuration", 0f);
            var chance = new Random(kind.Number);
            var chosen = places.ConvertAll(place => (Place: place, Lure: LureFor(place)));
            var scores = chosen.ConvertAll(one => Play(one.Place, one.Lure, Skills[0]));
            par.Spreads[kind.Number] = Spread([.. scores[0], .. scores.MaxBy(static scores => scores.Sum())!]);
            if (!par.Suits(kind))
                continue;
            foreach (var (place, lure) in chosen)
            foreach (var skill in Skills)
                placed.AddRange(Place(skill, Play(place, lure, skill), one, kind, par).Select(placing => (place, placing)));

            // The lure that gets most bites does not always bring the largest fish.
            Lure LureFor(LakeLocation place) =>
                lures.FirstOrDefault(lure => lure.ID == rule.OnlyLure)
                ?? new[] { BestLure(place), VeveduZoz.Instance.Inventory.GetDefaultLure() }.MaxBy(lure =>
                    Play(place, lure, Skills[0]).Sum()
                )!;

            long[] Play(LakeLocation place, Lure lure, AnglerSkill skill) =>
                [.. Enumerable.Range(0, Outings).Select(_ => Pool(place, lure, skill).PlayOuting(rule, seconds, chance))];
        }
        foreach (var place in placed.GroupBy(static one => one.Place, static one => one.Placing))
            Console.Error.WriteLine($"{place.Key.ID}, level {LevelAt(place.Key)}: {string.Join(", ", Summaries(place))}");
        placings.AddRange(placed.Select(static one => one.Placing));
        return par;

        static int LevelAt(LakeLocation place) => Math.Max(place.UnlockLevel, TournamentSeries.FirstLevel);
        static Lure BestLure(LakeLocation place) => Shopper.BestLure(place, LevelAt(place));
        CastPool Pool(LakeLocation place, Lure lure, AnglerSkill skill) =>
            pools.GetValueOrDefault((place, lure, skill)) ?? (pools[(place, lure, skill)] = new(place, LevelAt(place), lure, skill, casts));
    }

    static IEnumerable<string> Summaries(IEnumerable<Placing> placings) =>
        placings
            .GroupBy(static one => one.Skill)
            .Select(static skill =>
                $"{skill.Key} first {100 * skill.Count(static one => one.First) / skill.Count()} %, prize {100 * skill.Count(static one => one.Prize) / skill.Count()} %"
            );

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
