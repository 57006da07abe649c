/*
 * Submits a score to a leaderboard when an action's condition is met, and can then announce the
 * rank it reached. The constructor settles once whether the board takes scores; EvaluateAction
 * checks that and the login before it hands over to the base class. ActivateAction sends the
 * rounded score with a tag, whose running number comes from a counter in the save game. Where a
 * callback is passed, a successful submission loads the weekly board, and LookForHighScore finds
 * the player's row by that tag.
 */
using Vantor;
using Vantor.Config.File;
using Vantor.Engine;
using Vantor.Util;

namespace Halvik;

/// <summary>A leaderboard and the score that a catch or an outing submits to it.</summary>
public sealed class EvaluatedLeaderboard : EvaluatedAction
{
    public const string HighScorePostedNotification = "EvaluatedLeaderboardHighScorePosted";
    /// <summary>
    /// The key under which LookForHighScore puts the row's rank into the notification's dictionary.
    /// </summary>
    public const string RankKey = "rank";
    const string GlobalLocation = "global";

    /// <summary>How far down the board the player is looked for.</summary>
    const int RowsToSearch = 25;
    static readonly TimeSpan CachedBoardLife = TimeSpan.FromMinutes(1);

    public string LeaderboardID { get; }

    /// <summary>Whether scores are submitted; false for boards that are only shown.</summary>
    public bool CanSubmitScores { get; }
    public IEvaluatorExpression<double>? Score { get; }
    public GameLeaderboards.LeaderboardType Type { get; }

    /// <summary>Where the board counts: "global" or a lake's id.</summary>
    public string Location { get; }

    /// <summary>The species of a board for the largest fish.</summary>
    public string Fish { get; } = "";

    public bool Global => Location == GlobalLocation;
    public bool ChecksForHighScores => Type == GameLeaderboards.LeaderboardType.FishWeight && !Global;

    /// <summary>
    /// Settles Enabled and CanSubmitScores together. A missing or constant score disables the
    /// board, and a disabled board cannot submit, so ActivateAction may rely on Score not being
    /// null.
    /// </summary>
    public EvaluatedLeaderboard(ItemSource source, int sortOrder)
        : base(source, sortOrder)
    {
        LeaderboardID = FirstText(source, "leaderboardID-Android", "leaderboardID");
        // Read before the fish, because the type decides whether the fish is kept. A source
        // without a type counts as "topAngler".
        Type = ReadType(source.GetText("leaderboardType", "topAngler"));
        Location = source.GetText("location", GlobalLocation) ?? GlobalLocation;
        var fish = source.GetText("fish", "") ?? "";
        if (Type == GameLeaderboards.LeaderboardType.FishWeight)
            Fish = fish;
        Score = Compile(source.GetExpression("score"));
        if (Score is null or { IsConstant: true })
        {
            EngineLog.Write(LogLevel.Warning, $"Constant score for leaderboard {ID}. Disabling.");
            Enabled = false;
        }
        // A leading "#" marks a board that is only shown: "#abc" becomes "abc", Enabled stays true
        // and CanSubmitScores keeps its default, false. The pattern asks for a second character,
        // so a lone "#" takes the other branch, as does a board disabled above.
        if (Enabled && LeaderboardID is ['#', _, ..])
            LeaderboardID = LeaderboardID[1..];
        else
            CanSubmitScores = Enabled &= IsInUse(LeaderboardID);
    }

    /// <summary>
    /// Text that is not known, null included, is logged and read as FishCount, so it does not stop
    /// the board from being built.
    /// </summary>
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

    public override bool EvaluateAction(SaveGame saveGame, EvaluatorVariables context) =>
        CanSubmitScores && GameServices.IsLoggedIn() && base.EvaluateAction(saveGame, context);

    protected override void ActivateAction(SaveGame saveGame, EvaluatorVariables context)
    {
        // Math.Round takes halves to the even neighbour, so 2.5 gives 2 and 3.5 gives 4.
        var score = (long)Math.Round(Score!.GetValue(context));
        // Built once and captured by the callback, which must look for exactly the text that was
        // submitted. During an outing TagOf raises the saved counter, so a second call would give
        // a different tag.
        var tag = TagOf(saveGame, context).ToRaw();
        LeaderboardsManager.SubmitScore(
            LeaderboardID,
            score,
            tag,
            ChecksForHighScores
                ? null
                : success =>
                {
                    if (success)
                        LeaderboardsManager.LoadScores(
                            LeaderboardID,
                            LeaderboardScope.Weekly,
                            social: false,
                            CachedBoardLife,
                            scores => LookForHighScore(tag, scores),
                            RowsToSearch
                        );
                }
        );
    }

    /// <summary>Looks at a board behind a curtain, because the first time takes several times as long as later ones.</summary>
    public static void Rehearse() =>
        LeaderboardsManager.LoadScores(
            VeveduZoz.Instance.AllActions.GetItems<EvaluatedLeaderboard>().First(static board => board.CanSubmitScores).LeaderboardID,
            LeaderboardScope.Weekly,
            social: false,
            CachedBoardLife,
            static _ => { },
            RowsToSearch
        );

    /// <summary>The tag of a score, which is empty outside of an outing.</summary>
    static GameLeaderboards.ScoreMetadata TagOf(SaveGame saveGame, EvaluatorVariables context) =>
        Game.GameFromContext(context) is { Player: var player }
            ? new(player.FinalLure, player.SelectedLine, ++saveGame.GameData.Player.TotalLeaderboardScoresSubmitted)
            : new(null, null, 0);

    /// <summary>Finds the score that was just submitted by its tag, and tells the rank.</summary>
    void LookForHighScore(string tag, IReadOnlyList<LeaderboardScore?>? scores)
    {
        // A null list is read as an empty one, and no notification follows.
        foreach (var score in scores ?? [])
        {
            if (score == null)
                Log.CrashlyticsLog("Null score row found; skipping");
            else if (score.Metadata == null)
                Log.CrashlyticsLog($"Score metadata not set. scoreRow: {score.Metadata}, raw: {tag}");
            else if (score is { Rank: > 0 } && score.Metadata == tag && score.PlayerID == GameServices.PlayerID)
            {
                // The player is compared as well as the tag, since the tag's number wraps after
                // 512 submissions and two players can have equal tags. Returning at the first
                // match limits a submission to one notification.
                NotificationCenter.DefaultCenter.PostNotification(HighScorePostedNotification, this, new() { [RankKey] = score.Rank });
                return;
            }
        }
    }

    /// <summary>
    /// Lists the plain key before the Android one, the reverse of the order used for LeaderboardID.
    /// </summary>
    protected override string GetDefaultID(ItemSource source) =>
        FirstText(source, "leaderboardID", "leaderboardID-Android", "leaderboardID-iOS");
}
