using System.Globalization;
using Vantor.Util;

namespace Vantor.Ui;

/// <summary>Plays an action, or a whole group, along a curve of time: to start or to end slowly.</summary>
public sealed class DistortTimeAction(IAction action, DistortTimeAction.EaseFunction easeFunction) : DurationAction(action.Duration)
{
    /// <summary>
    /// A curve of time: from the share of the time that has passed to the share of the action that has been played, both 0..1.
    /// </summary>
    public delegate float EaseFunction(float time);

    public override bool Update(float dt)
    {
        var isOver = base.Update(dt);
        var ahead = Duration * easeFunction(Duration == 0 ? 1 : Elapsed / Duration) - action.Elapsed;
        if (ahead > 0)
            action.Update(ahead);
        if (isOver)
            action.Finish();
        return isOver;
    }

    public override void Finish()
    {
        action.Finish();
        base.Finish();
    }

    public override void Rewind()
    {
        base.Rewind();
        action.Rewind();
    }

    public static EaseFunction BezierEaseFunction(params float[] controlPoints)
    {
        if (controlPoints.Length < 2)
            throw new ArgumentException("A distort time action must have an order of at least 2");
        if (controlPoints[0] != 0)
            throw new ArgumentException("The first element in a distort time action's control points must be 0");
        if (controlPoints[^1] != 1)
            throw new ArgumentException("The last element in a distort time action's control points must be 1");
        for (var i = 1; i < controlPoints.Length; i++)
            if (controlPoints[i - 1] > controlPoints[i])
                throw new ArgumentException("The elements in a distort time action's control points must be monotonically increasing");
        return time => BezierAction.Evaluate(controlPoints, time);
    }

    public static EaseFunction PolynomialEaseFunction(float power) =>
        power > 0
            ? time => MathUtilities.TweenTime(time, power)
            : throw new ArgumentException($"Bad power {power.ToString(CultureInfo.InvariantCulture)}; powers must be positive");
}

public static class DistortTimeExtensions
{
    public static DistortTimeAction Ease(this DurationAction action, DistortTimeAction.EaseFunction function) => new(action, function);

    public static DistortTimeAction EaseIn(this DurationAction action) => action.EaseAlong(0, .1f, .15f, 1);

    public static DistortTimeAction EaseOut(this DurationAction action) => action.EaseAlong(0, .85f, .9f, 1);

    public static DistortTimeAction EaseInEaseOut(this DurationAction action) => action.EaseAlong(0, .1f, .9f, 1);

    /// <summary>Plays the action slowly at both ends; the greater the power, the slower.</summary>
    public static DistortTimeAction EasePolynomial(this DurationAction action, float power) =>
        new(action, DistortTimeAction.PolynomialEaseFunction(power));

    static DistortTimeAction EaseAlong(this DurationAction action, params float[] points) =>
        new(action, DistortTimeAction.BezierEaseFunction(points));
}
