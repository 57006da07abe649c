using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Joins the rules of a fight to the scene. The hooked fish takes the lure along, and with it the water whose fish may come
/// and bite it in its turn.
/// </summary>
public sealed class FishOnLine(LineFight fight, LureBehavior lure, LakeCastArea water)
{
    /// <summary>The power of a jig that has the same effect on other fish as a hooked one that turns.</summary>
    const float StruggleJig = JigSequence.MaxJigPower;

    Vector3 fromFishToArea;
    FishPull lastPull;

    public FishFightBehavior Fish { get; private set; } = null!;

    /// <summary>Hooks the first fish, or a larger one that took it. The seed decides how it fights.</summary>
    public void Hook(FishSwimBehavior fish, int seed, bool mayJump = true)
    {
        var (eaten, area) = (Fish, water.PopulationArea!);
        Fish = fish.Object.Require<FishFightBehavior>();
        fight.Hook(Fish.StartFight(lure, water, seed, mayJump));
        lure.HookedFish = Fish;
        if (eaten != null)
            eaten.Object.Destroy();
        else
        {
            area.Center = area.Center with { Y = 0 };
            fromFishToArea = (area.Center - Fish.Transform.Position) with { Y = 0 };
        }
    }

    /// <summary>Takes what follows from the fish's move: the lure and the water around it go along.</summary>
    public FightOutcome LateUpdate()
    {
        if (Clock.DeltaTime <= 0)
            return FightOutcome.None;
        var outcome = fight.LateUpdate(Fish.Nose);
        lure.UpdateAttractionRadius();
        if (fight.Pull != lastPull)
            lure.Jigged(StruggleJig);
        lastPull = fight.Pull;
        if (outcome == FightOutcome.None)
        {
            lure.Transform.Position = fight.Lure;
            var area = water.PopulationArea!;
            area.Center = (fromFishToArea + Fish.Transform.Position) with { Y = area.Center.Y };
        }
        return outcome;
    }
}
