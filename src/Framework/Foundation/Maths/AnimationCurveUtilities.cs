using Vantor.Engine;

namespace Vantor.Util;

public static class AnimationCurveUtilities
{
    /// <summary>The curve with its values multiplied; with an amplitude of 1 it is the same one.</summary>
    public static Curve MultipliedCurve(this Curve inputCurve, float amplitude) =>
        MathF.Abs(amplitude - 1) < 0.001f
            ? inputCurve
            : new Curve(
                inputCurve.Keys.Select(key => new CurveKey(
                    key.Time,
                    key.Value * amplitude,
                    key.InTangent * amplitude,
                    key.OutTangent * amplitude
                ))
            );

    public static CurveKey FirstKey(this Curve curve) => curve.Keys[0];

    public static CurveKey LastKey(this Curve curve) => curve.Keys[^1];
}

public static class TweenUtil
{
    /// <summary>A curve that leaves at once and arrives gently.</summary>
    public static Curve StandardCurve(float inTime, float inValue, float outTime, float outValue)
    {
        var (time, value) = (outTime - inTime, outValue - inValue);
        var slope = 2.2f * value / time;
        return new Curve(new(inTime, inValue), new(inTime + 0.15f * time, inValue + 0.15f * value, slope, slope), new(outTime, outValue));
    }
}
