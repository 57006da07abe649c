/*
 * Reads a leaderboard from its item source and settles in the constructor whether it is enabled
 * and whether it takes scores. The base constructor runs first, and from then on `Enabled` can
 * only go from true to false. The score must be able to vary, and after that the form of the ID
 * decides.
 */
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

/// A leaderboard and the score that a catch or an outing submits to it.
public sealed class EvaluatedLeaderboard : EvaluatedAction
{
    const string GlobalLocation = "global";

    public string LeaderboardID { get; }

    /// False for boards that are only shown.
    public bool CanSubmitScores { get; }
    public IEvaluatorExpression<double>? Score { get; }
    public GameLeaderboards.LeaderboardType Type { get; }

    /// "global" or a lake's id.
    public string Location { get; }

    /// The species of a board for the largest fish.
    public string Fish { get; } = "";

    public bool Global => Location == GlobalLocation;
    public bool ChecksForHighScores => Type == GameLeaderboards.LeaderboardType.FishWeight && !Global;

    public EvaluatedLeaderboard(ItemSource source, int sortOrder) : base(source, sortOrder)
    {
        LeaderboardID = FirstText(source, "leaderboardID-Android", "leaderboardID");
        // A missing type falls back to topAngler, while an unknown one is logged and becomes
        // FishCount.
        Type = ReadType(source.GetText("leaderboardType", "topAngler"));
        Location = source.GetText("location", GlobalLocation) ?? GlobalLocation;
        var fish = source.GetText("fish", "") ?? "";
        if (Type == GameLeaderboards.LeaderboardType.FishWeight)
            Fish = fish;
        Score = Compile(source.GetExpression("score"));
        // No score at all counts like a constant one: either disables the board.
        if (Score is null or { IsConstant: true })
        {
            EngineLog.Write(LogLevel.Warning, $"Constant score for leaderboard {ID}. Disabling.");
            Enabled = false;
        }
        // An enabled board with "#abc" gets the ID "abc" and stays enabled, but `CanSubmitScores`
        // stays false. A lone "#" does not match, since a character must follow, and is left to
        // IsInUse.
        if (Enabled && LeaderboardID is ['#', _, ..])
            LeaderboardID = LeaderboardID[1..];
        else
            CanSubmitScores = Enabled &= IsInUse(LeaderboardID);
    }

    static GameLeaderboards.LeaderboardType ReadType(string? text)
    {
        switch (text)
        {
            case "topAngler":
                return GameLeaderboards.LeaderboardType.TournamentPoints;
            case "largestFish":
                return GameLeaderboards.LeaderboardType.FishWeight;
            case "fishCaught":
                return GameLeaderboards.LeaderboardType.FishCount;
            default:
                EngineLog.Write(LogLevel.Warning, $"Unknown leaderboard type: {text}");
                return GameLeaderboards.LeaderboardType.FishCount;
        }
    }

    protected override string GetDefaultID(ItemSource source) => FirstText(source, "leaderboardID", "leaderboardID-Android", "leaderboardID-iOS");
}
