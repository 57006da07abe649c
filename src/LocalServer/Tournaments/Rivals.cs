using Vantor;
using Vantor.Orvane.TeamPlay;
using Vantor.Util;

namespace Halvik.LocalServer;

/// <summary>Somebody's best score in a tournament, and when it came. Of equal scores the earlier one ranks higher.</summary>
public readonly record struct Standing(ulong PlayerID, string Name, long Score, DateTime Time)
{
    /// <summary>What standings show beside the score. Ids on networks are known of house anglers only.</summary>
    public bool DisplaySocialImage { get; init; }
    public string? ScoreData { get; init; }
    public SocialID? Network { get; init; }

    /// <summary>The key to sort by, which puts the best score first.</summary>
    public (long, DateTime, ulong) Order => (-Score, Time, PlayerID);

    public bool Beats(Standing other) => Order.CompareTo(other.Order) < 0;
}

/// <summary>A house angler in one tournament. Each result is better than the one before; who has none has failed.</summary>
public sealed record Rival(HouseAngler Angler, DateTime Entered, Standing[] Results)
{
    public Standing? StandingAt(DateTime now) =>
        Array.FindLastIndex(Results, result => result.Time <= now) is >= 0 and var last ? Results[last] : null;
}

/// <summary>The house anglers in tournaments: a function of tournament, angler and time, the same on every machine.</summary>
public static class Rivals
{
    public const int Fewest = 12,
        Most = 30;

    /// <summary>
    /// How many outings all house anglers of a tournament have together. The best of them is the score to beat.
    /// `./tool tournaments par` tells what a change does to players.
    /// </summary>
    const double FieldStrength = 4.5;
    const double ShareThatFails = .1;

    /// <summary>
    /// The lowest share of the spread of scores in which the weakest rival's best lies, so that it is not always the very
    /// bottom.
    /// </summary>
    const double LuckOfTheWeak = .25;

    /// <summary>How many house anglers are there from the first moment; the others enter during this share of the tournament.</summary>
    const int EarlyBirds = 4;
    const double EnteringShare = .75;
    const int MostOutings = 3;

    /// <summary>The first id of the house anglers, far above the ids of people.</summary>
    const ulong FirstID = 1UL << 48;

    static readonly Lazy<Dictionary<HouseAngler, ulong>> IDs = new(static () =>
        HouseAngler.All.ToDictionary(static angler => angler, static angler => FirstID + (Bits(angler, "id") << 16) + Bits(angler, "id/2"))
    );

    public static ulong IDOf(HouseAngler angler) => IDs.Value[angler];

    public static Rival[] Of(ScheduledTournament tournament)
    {
        // The generator's first numbers follow its seed too closely for ids that are neighbours.
        var random = new JavaRandom(new JavaRandom(unchecked(tournament.ID * 0x2545F4914F6CDD1D)).NextLong());
        var count = Fewest + random.NextInt(Most - Fewest + 1);
        var field = HouseAngler
            .All.OrderBy(angler => Draw() - (angler.FavouriteLake == tournament.Lake.Lake ? .5 : 0))
            .Take(count)
            .ToArray();
        var spread = Array.FindAll(tournament.Lake.SpreadOf(tournament.Kind), static score => score > 0);
        var strengthPerWeight = FieldStrength / (1 - ShareThatFails) / field.Sum(Weight);
        var outing = TimeSpan.FromSeconds((double?)tournament.Kind.TournamentInfo["outingDuration"] ?? 0);
        return [.. field.Select(Play)];

        double Draw() => random.NextInt(1 << 30) / (double)(1 << 30);

        Rival Play(HouseAngler angler, int index)
        {
            var entered = tournament.Start + (tournament.End - tournament.Start) * (index < EarlyBirds ? 0 : Draw() * EnteringShare);
            if (Draw() < ShareThatFails || spread.Length == 0)
                return new(angler, entered, []);
            // The best of n even draws is one draw to the power 1 / n, also for an n below 1.
            var best = Math.Max(Math.Pow(Draw(), 1 / (strengthPerWeight * Weight(angler))), Draw() * LuckOfTheWeak);
            var results = new List<Standing>();
            var time = entered + outing * (.5 + Draw() / 2);
            for (var left = random.NextInt(MostOutings); left >= 0; left--)
            {
                var score = ScoreAt(spread, left == 0 ? best : best * (MostOutings - left - Draw()) / MostOutings);
                if (results.Count == 0 || score > results[^1].Score)
                    results.Add(new(IDOf(angler), angler.MarkedName, score, time) { Network = NetworkOf(angler) });
                time += (tournament.End - time) * (.1 + .9 * Draw());
            }
            return new(angler, entered, [.. results]);
        }
    }

    /// <summary>The card of a house angler, with a career that fits their level.</summary>
    public static ProfileReply ProfileOf(HouseAngler angler, Par par, DateTime now)
    {
        var entered = (int)(angler.Level * (2 + 2 * angler.Draw("entered")));
        var (placed, won) = ((int)(entered * angler.Skill * .5), (int)(entered * angler.Skill * angler.Skill * .12));
        var bestFish = new ObjectDictionary
        {
            ["id"] = angler.BestFish,
            ["level"] = (int)angler.BestSize,
            ["scale"] = angler.BestSize % 1,
            ["name"] = null,
        };
        var profile = new ObjectDictionary
        {
            ["xp"] = par.Reputation[Math.Clamp(angler.Level, 1, par.Reputation.Length) - 1],
            ["entered"] = entered,
            ["placed"] = placed,
            ["won"] = won,
            ["points"] = 15 * placed + 45 * won,
            ["sponsors"] = (1 << Math.Min(angler.Level / 8, 10)) - 1,
            ["fish"] = new List<object?> { bestFish },
            ["character"] = angler.Character,
            ["skin"] = angler.Skin,
            ["fishcount"] = (int)(angler.Level * (angler.Level + 4) * (1 + angler.Draw("fishcount") / 2)),
            ["achievements"] = Math.Min(angler.Level * 4 / 5, 50),
            ["challenges"] = angler.Level * (angler.Level + 4) / 6,
        };
        return new(IDOf(angler), angler.MarkedName, profile.ToJson(), now)
        {
            Networks = [NetworkOf(angler)],
            OverallMVPTrophies = won,
            TournamentsParticipated = entered,
        };
    }

    static SocialID NetworkOf(HouseAngler angler) => new(SocialNetwork.GooglePlus, angler.ID);

    static double Weight(HouseAngler angler) => .2 + angler.Skill * angler.Skill;

    static ulong Bits(HouseAngler angler, string occasion) => (ulong)(angler.Draw(occasion) * 65536);

    /// <summary>The score that this share of outings stays below.</summary>
    static long ScoreAt(long[] spread, double share)
    {
        var place = share * (spread.Length - 1);
        return (long)Math.Round(double.Lerp(spread[(int)place], spread[Math.Min((int)place + 1, spread.Length - 1)], place % 1));
    }
}
