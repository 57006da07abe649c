/*
 * Runs a SoloGame on the tutorial lake, where the index given to the constructor picks the
 * location and, through the overrides, the rules. Catches and the time of each cast still reach
 * the challenge attempt by way of SoloGame, but only the challenge lesson passes a finished one on
 * to be replaced.
 */
namespace Halvik;

/// <summary>An outing that teaches, on the guide's pond: fish are eager, nothing can fail and nothing is spent.</summary>
public sealed class TutorialGame : SoloGame
{
    public const int FishingTutorialIndex = 0,
        ChallengeTutorialIndex = 1,
        AimingTutorialIndex = 2;
    const float FirstTutorialTextureSizeMultiplier = 30,
        SecondTutorialTextureSizeMultiplier = 10,
        FirstTutorialWaitAtLureTimeMultiplier = 2;

    /// <summary>
    /// Indexed by lesson: 0 and 2 share the first location, while 1 has the second, so their
    /// challenges stay apart.
    /// </summary>
    static readonly int[] LocationIndices = [0, 1, 0];

    /// <summary>The day of every lesson, so that all have the same weather.</summary>
    static readonly DateTime Day = new(2015, 1, 1);

    public TutorialGame(SaveGame? saveGame, int tutorialIndex)
        : base(saveGame, TutorialLake, TutorialLake.GetLocations()[LocationIndices[tutorialIndex]], Day)
    {
        Player.HasFishFinder = true;
        // Still 0 while the base constructor runs, so an override called from there answers as in
        // the first lesson.
        TutorialIndex = tutorialIndex;
        CurrentChallenge?.Reset();
    }

    public static Lake TutorialLake => VeveduZoz.Instance.Lakes.Get(LakeDatabase.TutorialLakeID)!;

    public int TutorialIndex { get; }
    public bool IsFirstLesson => TutorialIndex == FishingTutorialIndex;

    public override bool CanFail => false;
    public override bool ShouldShowLoadout => false;
    public override bool ShouldShowRewards => false;
    public override bool IsGearLent => true;
    public override bool CanLeave => false;
    public override AfterCatch AfterCatch => AfterCatch.Leave;
    public override bool MayKeepCatch => !IsFirstLesson;
    public override bool HasGreatFish => false;
    public override float WaitAtLureTimeModifier => IsFirstLesson ? FirstTutorialWaitAtLureTimeMultiplier : 1;

    /// <summary>
    /// A base value of 2 becomes 60 in the first lesson and 20 in the others.
    /// </summary>
    public override float TextureSizeAdjust(float baseValue) =>
        baseValue * (IsFirstLesson ? FirstTutorialTextureSizeMultiplier : SecondTutorialTextureSizeMultiplier);

    public override void StartFishing(CastResult castResult)
    {
        TakeLineIntoUse();
        base.StartFishing(castResult);
    }

    /// <summary>Does nothing, since a lesson does not count as an outing.</summary>
    public override void EndOuting()
    {
        StopListening();
        // Lessons 0 and 2 drop the entry of their shared location, so neither inherits the other's
        // attempt.
        if (TutorialIndex != ChallengeTutorialIndex)
            SaveGame?.GameData.Challenges.Remove(Location.ID);
    }

    protected override void TryFinishChallenge(ChallengeData attempt)
    {
        if (TutorialIndex == ChallengeTutorialIndex)
            base.TryFinishChallenge(attempt);
    }
}
