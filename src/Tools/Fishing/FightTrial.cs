/*
 * Plays a fight inside the engine's frame loop: each update the tactics choose an action and the
 * line fight advances, and each late update the hooked fish has its turn. Either may end the
 * fight, and the first outcome other than None stays, as both steps then stop.
 */
using Vantor.Engine;

namespace Halvik.Tools;

/// <summary>Fights one fish the way that a player of that skill would.</summary>
[LateOrder(LateStep.Hands)]
sealed class FightTrial(LineFight fight, FishOnLine hooked, AnglerSkill skill, int seed) : Component
{
    /// <summary>
    /// Its own seeded source keeps the player's choices repeatable.
    /// </summary>
    readonly FightTactics tactics = new(skill, new Random(seed));

    public FightOutcome Outcome { get; private set; }

    protected override void OnUpdate()
    {
        if (Outcome == FightOutcome.None)
            Outcome = fight.Update(tactics.Decide(fight, fight.IsTight, Clock.DeltaTime));
    }

    protected override void OnLateUpdate()
    {
        if (Outcome == FightOutcome.None)
            Outcome = hooked.LateUpdate();
    }
}
