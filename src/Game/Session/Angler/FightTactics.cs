using System.Numerics;
using Vantor.Engine;

/// What a player of some skill does in a fight, going by what the ring and the fish show.
public sealed class FightTactics(AnglerSkill skill, Random chance)
{
    /// Seconds of a blind player's rhythm.
    const float BlindHold = 1,
        BlindRest = .25f;

    /// Strokes down and aside while the fish fights.
    const float SteadyPull = 2.5f,
        Steering = 3.5f;

    Vector2 drag;
    FishPull seenPull;
    float time,
        sinceSeen,
        sinceDart,
        sinceTight,
        surprise;
    bool letsGo;

    public FightInput Decide(LineFight fight, float dt)
    {
        time += dt;
        if (skill.IsBlind)
            return time % (BlindHold + BlindRest) < BlindHold ? Pull(new(0, SteadyPull), dt) : LetGo();
        if (!fight.DartActive)
            (sinceDart, surprise) = (0, skill.DrawReaction(chance));
        sinceDart += dt;
        if (fight.Pull != seenPull)
            (seenPull, sinceSeen) = (fight.Pull, 0);
        sinceSeen += dt;

        // Let go near the line's limit, pull again when it has eased.
        // The ring shows a dart's time running out: what a miss does to the line is no surprise, and answered in half the time.
        sinceTight =
            fight.TensionPercent > skill.LetsGoAt ? sinceTight + dt
            : fight.DartActive ? skill.Reaction / 2
            : 0;
        if (sinceTight > skill.Reaction)
            letsGo = true;
        else if (fight.TensionPercent < skill.PullsAgainAt)
            letsGo = false;
        if (fight.DartActive && sinceDart > surprise)
            return Pull(new(-fight.Ring.DartSide * LineFight.MaxRadialDistance / 2, 1), dt);
        if (letsGo && !fight.DartActive)
            return LetGo();
        // Against the run would be the wrong side of a dart.
        var steers = skill.Steers && !fight.DartActive && sinceSeen >= skill.Reaction;
        var aside = seenPull switch
        {
            FishPull.Left when steers => -Steering,
            FishPull.Right when steers => Steering,
            _ => 0,
        };
        return Pull(new(aside, fight.Fish.Fighting ? SteadyPull : LineFight.MaxRadialDistance), dt);
    }

    FightInput Pull(Vector2 to, float dt) => new(true, drag = Maths.MoveTowards(drag, to, skill.HandSpeed * dt));

    FightInput LetGo() => new(false, drag = default);
}
