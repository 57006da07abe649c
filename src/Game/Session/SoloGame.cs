/*
 * Outings without a clock, whose weather and water are asked of the lake for the reference time;
 * the tutorial adds nothing but its own type.
 */
using Vantor.Util;

/// An ordinary outing, with a challenge that belongs to the place.
public class SoloGame(SaveGame? saveGame, Lake lake, LakeLocation location, DateTime referenceTime)
    : Game(saveGame, lake, location, referenceTime, lake.GetWeather(referenceTime), lake.GetWaterCondition(referenceTime))
{
    public bool ChallengeSeen { get; set; }

    public override bool TimedGame => false;
    public override float TimeRemaining => 0;
    /// <summary>
    /// The loadout is offered until something sets ChallengeSeen.
    /// </summary>
    public override bool ShouldShowLoadout => !ChallengeSeen;

    protected override void AddToContext(EvaluatorVariables context)
    {
        // The base goes first, so the mode written here is the one that stands.
        base.AddToContext(context);
        context["Game.Mode"] = 1;
    }
}

/// An outing that teaches.
public sealed class TutorialGame(SaveGame? saveGame, Lake lake, LakeLocation location, DateTime referenceTime)
    : SoloGame(saveGame, lake, location, referenceTime);
