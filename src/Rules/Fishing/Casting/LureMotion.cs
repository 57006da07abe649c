using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>How a lure moves in the water: jerked by a jig, reeled in, or drifting to the depth it likes. Metres and seconds.</summary>
public sealed class LureMotion
{
    /// <summary>
    /// How far a jig moves the lure. Were it longer, quick swipes would bring the lure to the boat before a fish can bite; were it shorter,
    /// a cast that nothing bites would last much longer than a minute.
    /// </summary>
    const float JigLength = .12f;
    const float JigDuration = .25f;

    /// <summary>The speed that the lure has left when the jerk of a jig is over.</summary>
    const float JigVelocity = .12f;
    const float ReelVelocity = .25f;
    const float VelocityBuild = 1.5f;
    const float VelocityDecay = .5f;
    const float LureCeiling = -1;

    Vector3 jigDirection;
    float jigTime = JigDuration;

    public Vector3 Velocity { get; private set; }

    /// <summary>Whether the jerk of a jig is under way.</summary>
    public bool MidJig => jigTime < JigDuration;

    public void Jig(Vector3 direction) => (jigDirection, jigTime) = (Vector3.Normalize(direction), 0);

    public void Stop() => (Velocity, jigTime) = (Vector3.Zero, JigDuration);

    /// <summary>The place after `dt` seconds. `reelTowards` is the way to the boat while the player reels.</summary>
    public Vector3 Step(Vector3 from, float buoyantDepth, Vector3? reelTowards, float dt)
    {
        Vector3 to;
        if (MidJig)
        {
            // The jerk adds to where the lure is, since one that has just been cast is still sinking.
            var before = JigWay(jigTime);
            jigTime += dt;
            to = from + jigDirection * (JigWay(jigTime) - before);
            Velocity = jigDirection * JigVelocity;
        }
        else
        {
            Velocity = reelTowards is { } way
                ? Maths.MoveTowards(Velocity, way * ReelVelocity, VelocityBuild * dt)
                : Maths.MoveTowards(Velocity, new Vector3(0, -(from.Y + buoyantDepth), 0), VelocityDecay * dt);
            to = from + Velocity * dt;
        }
        return to with { Y = MathF.Min(to.Y, LureCeiling) };
    }

    /// <summary>How far a jerk has moved the lure after that time.</summary>
    static float JigWay(float time)
    {
        var left = 1 - MathF.Min(1, time / JigDuration);
        return JigLength - JigVelocity * JigDuration * left - (JigLength - JigVelocity * JigDuration) * left * left;
    }

    /// <summary>
    /// The direction in which a swipe moves the lure: 0 is away from the boat, 180 towards it, clockwise seen from above.
    /// A deep lure is pulled up a little as it comes.
    /// </summary>
    public static Vector3 Direction(Vector3 lure, Vector3 boat, float buoyantDepth, float angle)
    {
        var away = (lure - boat) with { Y = 0 };
        away = away.LengthSquared() < 1e-6f ? Vector3.UnitZ : Vector3.Normalize(away);
        var ahead = Maths.LookRotation(away with { Y = Maths.Lerp(-.2f, 0, (lure.Y + buoyantDepth) * 2) });
        return Vector3.Transform(Vector3.UnitZ, ahead * Maths.Yaw(angle));
    }

    /// <summary>
    /// Whatever its angle, a swipe jerks the lure towards the boat, at most 15 degrees to one side. One upwards does not move it.
    /// </summary>
    public static float? JigAngle(float swipe) => MathF.Abs(swipe) <= 45 ? null : MathF.CopySign(MathF.Max(165, MathF.Abs(swipe)), swipe);
}
