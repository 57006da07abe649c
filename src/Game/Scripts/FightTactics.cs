using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>
/// Plays a fight like a player of some skill. The hand goes by what ring and fish showed a reaction ago, so it also goes on for a moment
/// with what is over: it still pulls when the line is tight, and still lies aside when a dart has ended.
/// </summary>
public sealed class FightTactics(AnglerSkill skill, Random chance)
{
    /// <summary>Seconds of a blind player's rhythm.</summary>
    const float BlindHold = 1,
        BlindRest = .25f;

    /// <summary>How far the player pulls down and aside while the fish fights, in units of strokes.</summary>
    const float SteadyPull = 2.5f,
        Steering = 3.5f;

    /// <summary>What there is to see at a moment. `IsWarned` tells that the ring says to let go, `HasEased` that the gauge is low again.</summary>
    readonly record struct Sight(int DartSide, bool IsWarned, bool HasEased, FishPull Pull, bool IsFighting);

    /// <summary>What the player has not taken in yet, and when that will be.</summary>
    readonly Queue<(Sight Sight, float Time)> coming = [];

    Sight shown,
        seen;
    Vector2 drag;
    float time,
        lastReaction;
    bool letsGo;

    /// <summary>What the player does now. `isWarned` tells that the ring says to let go; the time is that of the player's clock.</summary>
    public FightInput Decide(LineFight fight, bool isWarned, float dt)
    {
        time += dt;
        if (skill.IsBlind)
            return time % (BlindHold + BlindRest) < BlindHold ? Pull(new(0, SteadyPull), dt) : LetGo();
        Watch(new(fight.Ring.DartSide, isWarned, fight.TensionPercent < skill.PullsAgainAt, fight.Pull, fight.Fish.Fighting));
        if (seen.DartSide != 0)
            return Pull(new(-seen.DartSide * LineFight.MaxRadialDistance / 2, 1), dt);
        letsGo = seen.IsWarned || letsGo && seen is { HasEased: false, IsFighting: true };
        if (letsGo)
            return LetGo();
        var aside = seen.Pull switch
        {
            FishPull.Left when skill.Steers => -Steering,
            FishPull.Right when skill.Steers => Steering,
            _ => 0,
        };
        return Pull(new(aside, seen.IsFighting ? SteadyPull : LineFight.MaxRadialDistance), dt);
    }

    /// <summary>Takes in what is shown, each change after a reaction of its own, and in their order.</summary>
    void Watch(Sight now)
    {
        if (now != shown)
        {
            shown = now;
            lastReaction = MathF.Max(lastReaction, time + skill.DrawReaction(chance));
            coming.Enqueue((now, lastReaction));
        }
        while (coming.TryPeek(out var next) && next.Time <= time)
            seen = coming.Dequeue().Sight;
    }

    FightInput Pull(Vector2 to, float dt) => new(true, drag = Maths.MoveTowards(drag, to, skill.HandSpeed * dt));

    FightInput LetGo() => new(false, drag = default);
}
