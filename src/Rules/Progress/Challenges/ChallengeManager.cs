using Vantor.Engine;

namespace Halvik;

/// <summary>The challenge of each lake location: at most one at a time.</summary>
public sealed class ChallengeManager(SaveGame saveGame)
{
    public SaveGame SaveGame { get; } = saveGame;

    Dictionary<string, ChallengeData> Challenges => SaveGame.GameData.Challenges;

    /// <summary>
    /// The challenge of a location; null when there is none. One that no longer suits the player or the place is removed.
    /// </summary>
    public ChallengeData? GetActiveChallenge(LakeLocation location)
    {
        if (Challenges.GetValueOrDefault(location.ID) is { Challenge: { } challenge } active && !challenge.IsInvalid(location, SaveGame))
            return active;
        Challenges.Remove(location.ID);
        return null;
    }

    /// <summary>The challenge of a location. A new one is drawn when there is none, or when the active one is to be ignored.</summary>
    public ChallengeData SelectActiveChallenge(LakeLocation location, bool ignoreActive)
    {
        var active = GetActiveChallenge(location);
        if (active != null && !ignoreActive)
            return active;
        var candidates = VeveduZoz.Instance.Challenges.GetValidChallenges(location, SaveGame, ignore: active?.Challenge);
        return SetActiveChallenge(location, candidates[GlobalRandom.Range(0, candidates.Count)]);
    }

    /// <summary>
    /// Gives a location another challenge. An attempt that is done already, since the catalogue has lowered its goal, is paid and does
    /// not count as skipped.
    /// </summary>
    public ChallengeData SkipChallenge(LakeLocation location)
    {
        if (GetActiveChallenge(location) is { Challenge: { } skipped } attempt && !FinishChallenge(attempt))
            AnalyticsEvents.ChallengeSkipped(skipped);
        return SelectActiveChallenge(location, ignoreActive: true);
    }

    public ChallengeData SetActiveChallenge(LakeLocation location, Challenge challenge) => Challenges[location.ID] = new(challenge);

    public bool IsInProgress(ChallengeData data) =>
        data.Challenge is { } challenge and not AchievementChallenge
        && !data.IsFailed()
        && challenge.GetCurrentDisplayValue(data, SaveGame) > 0;

    /// <summary>
    /// Ends an attempt that is completed or out of time. False while it goes on. The player fetches the award later; an
    /// achievement has its own.
    /// </summary>
    public bool FinishChallenge(ChallengeData data)
    {
        var completed = data.IsCompletedSuccessfully(SaveGame);
        if (completed && data.Challenge is { } challenge and not AchievementChallenge)
        {
            var location = Challenges.FirstOrDefault(active => active.Value == data).Key;
            SaveGame.GameData.UnclaimedAwards.Add(new(challenge, Clock.DeviceNow) { LocationID = location });
            SaveGame.GameData.Player.ChallengesCompleted++;
            SaveGame.Tutorials.Step(TutorialStep.ChallengeCompleted);
        }
        return completed || data.IsFailed();
    }
}
