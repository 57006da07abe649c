using System.Numerics;
using Vantor.Engine;

/// <summary>Plays a fight like a player of some skill, who goes by what the ring and the fish show.</summary>
public sealed class FightTactics(AnglerSkill skill, Random chance)
{
    /// <summary>Seconds of a blind player's rhythm.</summary>
    const float BlindHold = 1,
        BlindRest = .25f;

    /// <summary>How far the player pulls down and aside while the fish fights, in units of strokes.</summary>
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

        // The player lets go when the ring warns, and pulls again when the tension has fallen. The ring shows that the time of a dart
        // runs out, so the tension after a miss is no surprise, and the reaction takes half the time.
        sinceTight =
            fight.IsTight ? sinceTight + dt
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
        // During a dart, pulling against the run would be the wrong side.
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
