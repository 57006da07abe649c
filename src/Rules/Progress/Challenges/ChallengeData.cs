using Vantor.Engine;
using Vantor.Saving;
using Vantor.Util;

namespace Halvik;

/// <summary>An attempt at the challenge of a lake location.</summary>
[SerializationInclusionStrategy(InclusionStrategyLevel.None, InclusionStrategyLevel.All)]
public sealed class ChallengeData : ReflectionSerializable
{
    public string ChallengeID = "";

    /// <summary>When the first and the latest fish of the attempt were caught, by the device's clock.</summary>
    public DateTime StartDate;
    public DateTime UpdatedDate;

    /// <summary>How long the player has worked on it, in seconds of outing time.</summary>
    public float ElapsedTime;

    /// <summary>The outing's time up to which `ElapsedTime` has counted.</summary>
    [DoNotSerialize]
    public float LastGameTime;

    /// <summary>The fish that count, in the order in which they were caught.</summary>
    public List<SavableFishEntry> FishCaught = [];

    public ChallengeData() { }

    public ChallengeData(Challenge? challenge) => Challenge = challenge;

    /// <summary>The challenge; null when the catalogue no longer has it.</summary>
    public Challenge? Challenge
    {
        get => Challenge.Find(ChallengeID);
        set => ChallengeID = value?.ID ?? "";
    }

    public string Title => Challenge is AchievementChallenge ? "Achievement" : "Current Challenge";

    public IEnumerable<FishEntry> GetFishCaught() => FishCaught.Select(fish => fish.ToFishEntry());

    public int CountFishCaught() => FishCaught.Count;

    public void StartChallengeAttempt(float gameTime) => LastGameTime = gameTime;

    public void Reset()
    {
        FishCaught.Clear();
        LastGameTime = 0;
    }

    /// <summary>Counts the outing's time since the last call.</summary>
    public void ContinueOrEndChallengeAttempt(float gameTime)
    {
        if (gameTime < LastGameTime)
            EngineLog.Write(LogLevel.Warning, "Decreased game time when updating game time. Did the challenge attempt not get started?");
        else
            ElapsedTime += gameTime - LastGameTime;
        LastGameTime = gameTime;
    }

    /// <summary>The seconds that are left, for a challenge with a limit.</summary>
    public float TimeLeft(float gameTime) => MathF.Max(0, (Challenge?.TimeAllowed ?? 0) - ElapsedTime - (gameTime - LastGameTime));

    /// <summary>Takes a caught fish and tells whether it counts.</summary>
    public bool CaughtFish(FishEntry fish, EvaluatorVariables context)
    {
        if (Challenge?.DoesFishCount(fish, context) != true)
            return false;
        FishCaught.Add(new(fish));
        UpdatedDate = Clock.DeviceNow;
        if (FishCaught.Count == 1)
            StartDate = UpdatedDate;
        return true;
    }

    public bool IsCompletedSuccessfully(SaveGame? saveGame) => Challenge?.IsChallengeCompletedSuccessfully(this, saveGame) ?? false;

    public bool IsFailed() => Challenge?.IsChallengeFailed(this) ?? false;

    public string GetGoalText(SaveGame? saveGame) => Challenge?.GetGoalText(this, saveGame) ?? "";

    public string GetRemainingText(SaveGame? saveGame) => Challenge?.GetRemainingText(this, saveGame) ?? "";

    public override bool Validate()
    {
        FishCaught ??= [];
        return !string.IsNullOrEmpty(ChallengeID);
    }

    public override bool HasNontrivialData() => !string.IsNullOrEmpty(ChallengeID) || FishCaught.Count > 0;

    public override bool DiffersFrom(ReflectionSerializable? other) =>
        other is not ChallengeData data
        || ChallengeID != data.ChallengeID
        || StartDate != data.StartDate
        || UpdatedDate != data.UpdatedDate
        || !FishCaught.SequenceEqual(data.FishCaught);

    public override string ToString() =>
        $"[ChallengeData: Challenge={Challenge}, Fish={{{string.Join(", ", FishCaught)}}}, StartDate={StartDate}, UpdatedDate={UpdatedDate}]";
}
