using Vantor.Engine;

namespace Halvik.LocalServer;

/// <summary>
/// All that the server knows of the game's rules, written by `./tool tournaments par`.
/// `Reputation` has the total at which each level begins, from level 1 on.
/// </summary>
public sealed record Par(int[] Reputation, LakePar[] Lakes)
{
    public const string FileName = "par.json";

    public static Par Read() => ContentJson.Read<Par>("tournaments", FileName);

    /// <summary>The numbers of a schedule's lake. A schedule that no lake has borrows those of another one.</summary>
    public LakePar Of(long scheduleID) => Array.Find(Lakes, lake => lake.Schedule == scheduleID) ?? Lakes[scheduleID % Lakes.Length];
}

/// <summary>
/// `Spreads` has for each kind's number what a sensible player scores in one outing: the worst first, in equal steps of likelihood.
/// `Heaviest` is the weight of the lake's largest legendary fish, in hundredths of a pound.
/// </summary>
public sealed record LakePar(
    long Schedule,
    string Lake,
    int Level,
    string Fish,
    string FishName,
    long Heaviest,
    Dictionary<int, long[]> Spreads
)
{
    /// <summary>
    /// A score is refused when it is more than so many times the best of a sensible player, unless the catches hold as many
    /// legendary fish.
    /// </summary>
    const int MostTimesTheBest = 10,
        MostLegends = 2;

    /// <summary>
    /// A kind of tournament is not held at a lake where more than this share of a sensible player's outings end without a
    /// score.
    /// </summary>
    const double MostBlanks = .25;

    public long[] SpreadOf(TournamentKind kind) => Spreads.GetValueOrDefault(kind.Number, []);

    public long LargestScore(TournamentKind kind) =>
        Math.Max(
            MostTimesTheBest * SpreadOf(kind).LastOrDefault(),
            (string?)kind.Completion["unitType"] == "weight" ? MostLegends * Heaviest : 0
        );

    public bool Suits(TournamentKind kind) => SpreadOf(kind) is [_, ..] spread && spread[(int)(spread.Length * MostBlanks)] > 0;
}
