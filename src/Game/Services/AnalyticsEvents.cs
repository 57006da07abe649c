/*
 * Turns game milestones into Info lines in the engine log. Each public method fixes the event name
 * and picks the one detail worth logging, such as an ID, and Write gives them all the same shape,
 * so callers never format text.
 */
using Vantor.Engine;

/// What the game tells about how it is played. Nothing leaves this device: it goes to the log.
public static class AnalyticsEvents
{
    public static void LevelUp(int level) => Write("Level Up", level);

    public static void ReachedLevelTen() => Write("Level Ten Reached", 10);

    public static void UnlockedAchievement(string achievementID) => Write("Achievement Unlocked", achievementID);

    public static void StartGame(Game game) => Write("Outing Started", game.Location.ID);

    public static void EndGame(Game game) => Write("Outing Ended", game.Location.ID);

    public static void CaughtFish(Game game, FishEntry fish) => Write("Fish Caught", $"{fish} at {game.Location.ID}");

    public static void ChallengeStarted(Challenge challenge) => Write("Challenge Started", challenge.ID);

    public static void ChallengeSucceeded(Challenge challenge) => Write("Challenge Succeeded", challenge.ID);

    public static void ChallengeFailed(Challenge challenge) => Write("Challenge Failed", challenge.ID);

    public static void ChallengeSkipped(Challenge challenge) => Write("Challenge Skipped", challenge.ID);

    /// <summary>
    /// The detail is formatted through its own ToString, so LevelUp(7) logs "Analytics: Level Up:
    /// 7".
    /// </summary>
    static void Write(string name, object what) => EngineLog.Write(LogLevel.Info, $"Analytics: {name}: {what}");
}
