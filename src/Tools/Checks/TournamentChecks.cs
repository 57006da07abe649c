/*
 * Tests the tournament kinds in two ways and yields a sentence for each mistake. Mistakes reads
 * the data: it compares kinds with each other, then series with the calendar, and then describes
 * each kind at each accessible lake as JSON for RuleMistakes and PrizeMistakes. FindUnfairRivals
 * plays instead: it simulates outings and judges how often a sensible player wins. Both work on
 * SourceCatalogue.Load, which also makes that catalogue the current one for the whole process.
 * PrizeGroups and GroupOf turn a described tournament into the prize that a place wins.
 */
using Halvik.LocalServer;
using Vantor.Config;
using Vantor.Util;

namespace Halvik.Tools;

/// <summary>Whether every kind of tournament, as each lake would send it, can be played, won and paid.</summary>
public static class TournamentChecks
{
    /// <summary>The highest fee, as a share of the purse's limit at the lake's level.</summary>
    const double DearestFee = .1,
        RichestPrize = .5;
    /// <summary>
    /// The limit itself is allowed: a prize of 10 passes and one of 11 is reported.
    /// </summary>
    const int MostPearls = 10;

    /// <summary>
    /// Nothing is loaded when this array is made. The first check reads its data when its lambda is
    /// called, the second only when its result is enumerated, because FindUnfairRivals is an
    /// iterator.
    /// </summary>
    public static readonly ContentCheck[] All =
    [
        new(
            "tournaments: rules, fees and prizes are sound at every lake",
            static () => Mistakes(SourceCatalogue.Load(), TournamentSeries.ReadAll(), Par.Read())
        ),
        new("tournaments: whoever fishes a lake's last place has fair rivals", FindUnfairRivals),
    ];

    /// <summary>
    /// Fishes where lakes open last. There it shows first when the rivals' scores no longer fit what bites. So few casts tell little
    /// of a single lake, and enough of all.
    /// </summary>
    static IEnumerable<string> FindUnfairRivals()
    {
        // The casts size the pool that is made once for a lake; the outings are played anew for
        // each kind there.
        const int casts = 40,
            outings = 50;
        var catalogue = SourceCatalogue.Load();
        var series = TournamentSeries.ReadAll();
        var par = Par.Read();
        var placings = new List<Placing>();
        foreach (var lake in catalogue.Lakes.Where(static lake => !lake.Inaccessible))
        {
            // The last place is fished at the level that unlocks it, so lure and pool fit a player
            // who has only just got there.
            var (place, own) = (lake.GetLocations()[^1], par.Of(lake.TournamentScheduleID));
            var lure = Shopper.BestLure(place, place.UnlockLevel);
            var pool = new CastPool(place, place.UnlockLevel, lure, AnglerSkill.Find("sensible")!, casts);
            // Only kinds that suit the lake's par are played. Those that demand one lure are left
            // out, because the pool was made with the best lure for the place, which need not be
            // the one they ask for.
            foreach (var one in series)
            foreach (var kind in one.Kinds.Where(own.Suits))
                if (new TournamentTrial(one, kind, own) is { Rule.OnlyLure: null } trial)
                    placings.AddRange(trial.Place(trial.Play(pool, outings)));
        }
        // Shares over the placings of all lakes and kinds together. Average throws on an empty
        // list, so at least one kind must have been played somewhere.
        var (wins, prizes) = (placings.Average(static one => one.First ? 1 : 0), placings.Average(static one => one.Prize ? 1 : 0));
        // The bounds themselves pass. With 30 wins and 60 prizes in 100 placings the shares are
        // .30 and .60 and nothing is reported; 33 wins would be too many.
        if (wins is < .14 or > .32 || prizes is < .5 or > .8)
            yield return $"a sensible player wins {wins:0%} of them and a prize in {prizes:0%}; ./tool tournaments par measures anew.";
    }

    /// <summary>
    /// Takes its data as arguments and loads nothing itself. It goes on after a mistake, so one run
    /// can report several.
    /// </summary>
    public static IEnumerable<string> Mistakes(VeveduZoz catalogue, TournamentSeries[] series, Par par)
    {
        // The kinds of all series in one array, since numbers and rules must differ across series
        // and not only within one.
        var kinds = series.SelectMany(static one => one.Kinds).ToArray();
        foreach (var kind in kinds)
        {
            // The count includes the kind itself, so more than 1 means that another has the same
            // number. Two kinds with number 4 are both reported.
            if (kind.Number is < 1 or >= TournamentCalendar.MostKinds || kinds.Count(other => other.Number == kind.Number) > 1)
                yield return $"kind {kind.Number}: it needs a number of its own, from 1 to {TournamentCalendar.MostKinds - 1}.";
            // Looks only at lower numbers, so that a pair is told once, at the higher one.
            if (kinds.FirstOrDefault(other => other.Number < kind.Number && Rule(other) == Rule(kind)) is { } twin)
                yield return $"kind {kind.Number}: it has the same rule as kind {twin.Number}.";
        }
        foreach (
            var one in series.Where(static one =>
                one.Minutes < 30
                || one.Minutes % TournamentCalendar.StepMinutes != 0
                || one.OffsetMinutes % TournamentCalendar.StepMinutes != 0
            )
        )
            yield return $"series of {one.Minutes} minutes: it lasts 30 at least, and its times are multiples of {TournamentCalendar.StepMinutes}.";

        // The names that an expression may use; ExpressionLint asks this set about the names it
        // meets.
        var known = RuleVocabulary.ContextVariables(catalogue).ToHashSet();
        foreach (var lake in catalogue.Lakes.Where(static lake => !lake.Inaccessible))
        {
            var own = par.Of(lake.TournamentScheduleID);
            // The par must belong to this very lake, name a fish that the catalogue still has, and
            // hold a spread for every kind, even for one that does not suit the lake. Adding a
            // kind therefore makes each par out of date until it is measured again.
            if (own.Lake != lake.ID || catalogue.Fish.Get(own.Fish) == null || !kinds.All(kind => own.Spreads.ContainsKey(kind.Number)))
                yield return $"{lake.ID}: its par is missing or out of date; run ./tool tournaments par.";
            foreach (var one in series.Where(one => !one.Kinds.Any(own.Suits)))
                yield return $"{lake.ID}: no kind of {one.Minutes} minutes can be played there.";
            // The limit of the basic purse at the level of the lake's par. PrizeMistakes measures
            // fees and prizes as shares of it.
            var jar = catalogue.GetIntValue("Currency.Basic.Max", new() { [RuleVocabulary.PlayerLevel] = own.Level }, int.MaxValue);
            foreach (var one in series)
            foreach (var kind in one.Kinds)
            foreach (
                var mistake in RuleMistakes(Json.ParseObject(one.Describe(kind, own))!, known).Concat(PrizeMistakes(one, kind, own, jar))
            )
                yield return $"kind {kind.Number} at {lake.ID}: {mistake}";
        }

        // Rules are compared as text, so two that mean the same but are written differently count
        // as different. Other keys, such as "sort", do not matter here.
        static string Rule(TournamentKind kind) =>
            $"{kind.Completion["expression"]} {kind.Completion["relevancy"]} {kind.Completion["score"]}";
    }

    static IEnumerable<string> RuleMistakes(ObjectDictionary data, HashSet<string> known)
    {
        var (info, completion) = (data.GetChildDictionary("tournamentInfo"), data.GetChildDictionary("completion"));
        if (info.Get("title", "") == "" || info.Get("condition", "") == "")
            yield return "it needs a \"title\" and a \"condition\".";
        // A missing duration is read as 0 and so is reported like one that is too short.
        if (info.Get("outingDuration", 0) is < 1 or > ScheduledTournament.LongestOutingSeconds)
            yield return $"\"outingDuration\" is 1 to {ScheduledTournament.LongestOutingSeconds} seconds.";
        if (!Enum.TryParse<WeatherType>(data.GetChildDictionary("locationInfo").Get("weather", ""), ignoreCase: true, out _))
            yield return "it names no \"weather\" that exists.";
        var rule = new EvaluatedTournament(completion);
        if (!rule.Enabled)
            yield return "\"completion\" needs an \"expression\" and a \"score\" that is not constant.";
        // A score of 1 serves as a sample. A brace left in the result shows a placeholder that was
        // not filled in.
        if (rule.ScoreFormatter(1).Contains('{'))
            yield return "in a \"customFormat\" {0} stands for the score.";
        // Here the relevancy mentions the lure, yet the rule gave no single lure that it requires.
        if (rule.OnlyLure == null && $"{completion.GetValueOrDefault("relevancy")}".Contains("Lure."))
            yield return "a \"relevancy\" that asks for a lure is \"Lure.ID\" and no more, or nobody is warned who takes another one.";
        // Only the keys that are present are checked, so leaving one out is no mistake at this
        // step.
        foreach (var key in ((string[])["expression", "score", "relevancy", "sort"]).Where(completion.ContainsKey))
        foreach (var mistake in ExpressionLint.FindMistakes($"{completion[key]}", known.Contains))
            yield return $"\"{key}\": {mistake}";
    }

    static IEnumerable<string> PrizeMistakes(TournamentSeries series, TournamentKind kind, LakePar lake, int jar)
    {
        // A missing fee counts as 0, a free tournament.
        var fee = Json.ParseObject(series.Describe(kind, lake)).GetChildDictionary("tournamentInfo").Get("fee", 0);
        var groups = PrizeGroups(series, kind, lake);
        // A group without basic currency counts as 0 here. It then fails the comparison with the
        // fee below, so each group needs some silver, even one that gives pearls.
        var silver = groups.Select(static group => (int)(group.Prizes.GetBasicCurrency()?.Amount ?? 0)).ToArray();
        // The group that each place wins in a full field, from first place down to the first that
        // wins nothing. A group behind such a gap counts as won by nobody.
        var won = Enumerable
            .Range(1, Rivals.Most)
            .Select(place => GroupOf(groups, place, Rivals.Most))
            .TakeWhile(static group => group >= 0)
            .ToArray();
        if (GroupOf(groups, 0, Rivals.Most) >= 0)
            yield return "place 0, which is a player without a score, wins a prize.";
        // With three groups, places that win 0, 1, 1, 2 reduce to 0, 1, 2 and pass; 0, 2 would
        // fail. Silver may stay equal from one group to the next but must not rise.
        if (
            groups.Length == 0
            || !won.Distinct().SequenceEqual(Enumerable.Range(0, groups.Length))
            || !silver.SequenceEqual(silver.OrderDescending())
        )
            yield return "the prize groups go from the first place down, and each is won by somebody.";
        // In a jar of 1000 the fee is at most 100, and each prize is above the fee and at most
        // 500. A fee of 50 thus allows prizes from 51 to 500.
        if (fee < 0 || fee > jar * DearestFee || silver.Any(amount => amount <= fee || amount > jar * RichestPrize))
            yield return $"a fee of {fee} and prizes of {string.Join(", ", silver)} do not fit each other and a jar of {jar}.";
        // A group without pearls gives null, and a comparison with null is false, so it passes.
        if (groups.Any(static group => group.Prizes.GetPremiumCurrency()?.Amount > MostPearls))
            yield return $"no prize is more than {MostPearls} pearls.";
    }

    /// <summary>
    /// Keeps the order of "winnings"; the index in this array is the number that GroupOf returns.
    /// </summary>
    public static TeamPlayPrizeGroup[] PrizeGroups(TournamentSeries series, TournamentKind kind, LakePar lake) =>
        [
            .. Json.ParseObject(series.Describe(kind, lake))
                .GetList("winnings")!
                .OfType<ObjectDictionary>()
                .Select(static group => new TeamPlayPrizeGroup(group)),
        ];

    /// <summary>The group of prizes that a place wins; -1 when it wins nothing.</summary>
    public static int GroupOf(TeamPlayPrizeGroup[] groups, int place, int players)
    {
        // The conditions of the groups are evaluated against the place and the number of players.
        // When several apply, the first in the array wins, so their order matters.
        var context = new EvaluatorVariables();
        TournamentResult.AddPlaceToContext(context, place, players);
        return Array.FindIndex(groups, group => group.Applies(context));
    }
}
