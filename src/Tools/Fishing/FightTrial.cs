using System.Numerics;
using Vantor.Engine;

namespace Halvik.Tools;

/// Fights one fish the way that a player of that skill would.
[LateOrder(-35)]
sealed class FightTrial(LineFight fight, Skill skill, int seed) : Component
{
    readonly Random chance = new(seed);
    Vector2 drag;
    FishPull seenPull;
    float sinceSeen,
        sinceDart,
        sinceTight,
        surprise;
    bool letsGo;

    public FightOutcome Outcome { get; private set; }

    protected override void OnUpdate()
    {
        if (Outcome == FightOutcome.None)
            Outcome = fight.Update(Decide(Clock.DeltaTime));
    }

    protected override void OnLateUpdate()
    {
        if (Outcome == FightOutcome.None)
            Outcome = fight.LateUpdate();
    }

    FightInput Decide(float dt)
    {
        if (!fight.DartActive)
            (sinceDart, surprise) = (0, skill.Reaction * (1 + skill.ReactionSpread * (chance.NextSingle() * 2 - 1)));
        sinceDart += dt;
        if (fight.Pull != seenPull)
            (seenPull, sinceSeen) = (fight.Pull, 0);
        sinceSeen += dt;

        // Eyes on the line: let go near its limit, pull again when it has eased.
        sinceTight = fight.TensionPercent > skill.LetsGoAt ? sinceTight + dt : 0;
        if (sinceTight > skill.Reaction)
            letsGo = true;
        else if (fight.TensionPercent < skill.PullsAgainAt)
            letsGo = false;
        if (fight.DartActive && sinceDart > surprise)
            return Pull(new(-fight.Ring.DartSide * LineFight.MaxRadialDistance / 2, 1), dt);
        if (letsGo && !fight.DartActive)
        {
            drag = default;
            return default;
        }
        var aside =
            sinceSeen < skill.Reaction || !skill.Steers
                ? 0
                : seenPull switch
                {
                    FishPull.Left => -1,
                    FishPull.Right => 1,
                    _ => 0,
                };
        return Pull(new(aside * 3.5f, fight.Fish.Fighting ? 2.5f : LineFight.MaxRadialDistance), dt);
    }

    FightInput Pull(Vector2 to, float dt)
    {
        drag = Maths.MoveTowards(drag, to, skill.HandSpeed * dt);
        return new(true, drag);
    }
}
