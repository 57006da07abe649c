using Vantor.Util;

namespace Halvik;

/// <summary>An ordinary outing, with a challenge that belongs to the place.</summary>
public class SoloGame : Game
{
    public SoloGame(SaveGame? saveGame, Lake lake, LakeLocation location, DateTime referenceTime)
        : base(saveGame, lake, location, referenceTime, lake.GetWeather(referenceTime), lake.GetWaterCondition(referenceTime))
    {
        if (saveGame != null)
            ChooseChallenge(saveGame.Challenges, forceNew: false);
    }

    /// <summary>Whether the choice of gear has shown the current challenge.</summary>
    public bool ChallengeSeen { get; set; }

    /// <summary>The challenge that has just ended, until a screen has told the player.</summary>
    public ChallengeData? FinishedChallenge { get; private set; }

    public void ConsumeFinishedChallenge() => FinishedChallenge = null;

    public bool LastFishCaughtCountsTowardChallenge { get; private set; }

    public override bool TimedGame => false;
    public override float TimeRemaining => 0;
    public override bool ShouldShowLoadout => !ChallengeSeen;

    /// <summary>The current challenge; null only without a save game.</summary>
    public ChallengeData? CurrentChallenge =>
        SaveGame is { Challenges: var challenges }
            ? challenges.GetActiveChallenge(Location) ?? ChooseChallenge(challenges, forceNew: true)
            : null;

    /// <summary>Chooses the challenge: the attempt of the last outing goes on, if there is anything left to do.</summary>
    ChallengeData ChooseChallenge(ChallengeManager challenges, bool forceNew)
    {
        var challenge = challenges.GetActiveChallenge(Location);
        // An attempt that was left under way is done when the catalogue has lowered its goal since.
        if (challenge == null || forceNew || challenges.FinishChallenge(challenge))
        {
            challenge = challenges.SelectActiveChallenge(Location, ignoreActive: true);
            ChallengeSeen = false;
        }
        challenge.StartChallengeAttempt(TimeElapsed);
        return challenge;
    }

    public override void CaughtFish(FishEntry fish)
    {
        // The challenge is read first. The rules of the catch may complete an achievement, and then its challenge is no longer
        // the current one.
        var attempt = CurrentChallenge;
        base.CaughtFish(fish);
        if (attempt == null)
            return;
        var first = attempt.StartDate == default;
        LastFishCaughtCountsTowardChallenge = attempt.CaughtFish(fish, GenerateContext());
        if (first && LastFishCaughtCountsTowardChallenge)
            AnalyticsEvents.ChallengeStarted(attempt.Challenge!);
        TryFinishChallenge(attempt);
    }

    public override void EndFishing(GameFishingEndReason reason)
    {
        CountTime();
        base.EndFishing(reason);
    }

    public override void EndOuting()
    {
        CountTime();
        base.EndOuting();
    }

    void CountTime()
    {
        if (CurrentChallenge is not { } attempt)
            return;
        attempt.ContinueOrEndChallengeAttempt(TimeElapsed);
        TryFinishChallenge(attempt);
    }

    /// <summary>Ends a challenge if it is done; the next one begins at once.</summary>
    protected virtual void TryFinishChallenge(ChallengeData attempt)
    {
        if (
            SaveGame is not { Challenges: var challenges }
            || attempt.Challenge is not { } challenge
            || !challenges.FinishChallenge(attempt)
        )
            return;
        FinishedChallenge = attempt;
        if (attempt.IsCompletedSuccessfully(SaveGame))
            AnalyticsEvents.ChallengeSucceeded(challenge);
        else
            AnalyticsEvents.ChallengeFailed(challenge);
        ChooseChallenge(challenges, forceNew: true);
    }

    protected override void AddToContext(EvaluatorVariables context)
    {
        base.AddToContext(context);
        context["Game.Mode"] = 1;
    }
}
