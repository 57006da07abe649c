using System.Text.Json;
using System.Text.Json.Nodes;
using Vantor.Engine;

namespace Halvik.LocalServer;

/// <summary>A title and a rule. Its number is part of the tournaments' ids.</summary>
public sealed record TournamentKind(int Number, JsonObject TournamentInfo, JsonObject LocationInfo, JsonObject Completion);

/// <summary>
/// Tournaments of one length, back to back, with one fee and one list of prizes.
/// `OffsetMinutes` moves their starts off the full hour, so that the series never close all at once.
/// </summary>
public sealed record TournamentSeries(
    int Minutes,
    int OffsetMinutes,
    int Fee,
    JsonArray Winnings,
    TournamentKind[] Kinds,
    int MinLevel = TournamentSeries.FirstLevel
)
{
    /// <summary>
    /// The level at which fees and prizes are as written. Each level above adds a share, more slowly than the purse grows.
    /// </summary>
    public const int FirstLevel = 3;
    const double SilverPerLevel = .1;
    const int RoundSilverTo = 5;

    public static TournamentSeries[] ReadAll() => ContentJson.Read<TournamentSeries[]>("tournaments", "series.json");

    /// <summary>A kind of tournament at a lake as the JSON that the game gets.</summary>
    public string Describe(TournamentKind kind, LakePar lake)
    {
        var (info, winnings) = (kind.TournamentInfo.DeepClone(), Winnings.DeepClone().AsArray());
        (info["fee"], info["minLevel"]) = (Silver(Fee), MinLevel);
        foreach (var prizes in winnings.Select(static group => group?["prizes"]))
            if (prizes?["Basic"] is { } silver)
                prizes["Basic"] = Silver((int)silver);
        return new JsonObject
        {
            ["tournamentInfo"] = info,
            ["locationInfo"] = kind.LocationInfo.DeepClone(),
            ["completion"] = kind.Completion.DeepClone(),
            ["winnings"] = winnings,
        }
            .ToJsonString(new() { Encoder = System.Text.Encodings.Web.JavaScriptEncoder.UnsafeRelaxedJsonEscaping })
            .Replace("{fish}", lake.Fish)
            .Replace("{fishName}", JsonEncodedText.Encode(lake.FishName).Value);

        int Silver(int amount) =>
            (int)Math.Round(amount * (1 + SilverPerLevel * (lake.Level - FirstLevel)) / RoundSilverTo) * RoundSilverTo;
    }
}
