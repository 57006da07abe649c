using System.Numerics;

namespace Halvik;

/// <summary>
/// The retrieve: how a hand works a lure from where it sank, by jerks and by reeling, until a fish bites or the lure is back at the boat.
/// Places are in world metres, times in game seconds.
/// </summary>
public sealed class Retrieve(LureInWater lure, Vector3 boat)
{
    const float MinJigDelay = .25f;

    /// <summary>The distance from the boat at which the lure counts as reeled in.</summary>
    const float ReeledInDistance = 1;

    readonly LureMotion motion = new();
    float lastJigTime = float.NegativeInfinity;

    /// <summary>The power of a jerk that is under way. Fish notice it when the lure comes to rest.</summary>
    float pendingPower;

    public JigSequence Sequence { get; } = new(lure.ReferenceLure.Pattern);

    /// <summary>Whether all swipes count the same, as for a player who has not heard of patterns.</summary>
    public bool IsPlain { get; set; }

    public bool MidJig => motion.MidJig;

    /// <summary>Whether the hand can jerk the lure again.</summary>
    public bool CanJig(float time) => !MidJig && time > lastJigTime + MinJigDelay;

    /// <summary>
    /// Takes a swipe, with its angle in degrees from straight up. `Jerk` is the way on which it sends the lure, or null for a swipe that
    /// does not move it.
    /// </summary>
    public (JigSwipe Swipe, Vector3? Jerk) Jig(Vector3 place, float angle, float time)
    {
        lastJigTime = time;
        var swipe = IsPlain
            ? new JigSwipe(JigStep.Plain, JigSequence.DirectionOf(angle), JigSequence.MaxJigPower)
            : Sequence.Swipe(angle, time);
        if (LureMotion.JigAngle(angle) is not { } way)
        {
            // A pattern may end with a swipe that does not move the lure, and fish notice that at once.
            if (swipe.Step == JigStep.Finished)
                lure.Jigged(swipe.Power);
            return (swipe, null);
        }
        var jerk = Towards(place, way);
        motion.Jig(jerk);
        pendingPower = swipe.Power;
        return (swipe, jerk);
    }

    Vector3 Towards(Vector3 place, float angle) => LureMotion.Direction(place, boat, lure.ReferenceLure.BuoyantDepth, angle);

    /// <summary>Where the lure is after `dt` seconds.</summary>
    public Vector3 Step(Vector3 place, bool reels, float dt)
    {
        var to = motion.Step(place, lure.ReferenceLure.BuoyantDepth, reels ? Towards(place, 180) : null, dt);
        if (pendingPower > 0 && !MidJig)
        {
            lure.Jigged(pendingPower);
            pendingPower = 0;
        }
        return to;
    }

    public bool IsReeledIn(Vector3 place) => ((place - boat) with { Y = 0 }).Length() < ReeledInDistance;

    /// <summary>Ends a jerk that is under way.</summary>
    public void Stop()
    {
        motion.Stop();
        pendingPower = 0;
    }
}
