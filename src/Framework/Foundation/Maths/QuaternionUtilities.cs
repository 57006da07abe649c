using System.Numerics;
using Vantor.Engine;

namespace Vantor.Util;

public static class QuaternionUtilities
{
    /// <summary>Turns towards the target without ever passing it, over the last frame's time.</summary>
    public static Quaternion SmoothDamp(Quaternion current, Quaternion target, ref float velocity, float smoothTime)
    {
        var angle = Maths.Angle(current, target);
        if (angle <= 0)
            return target;
        var left = Maths.SmoothDampAngle(angle, 0, ref velocity, smoothTime, Clock.DeltaTime);
        return Quaternion.Slerp(current, target, 1 - left / angle);
    }
}
