using Vantor.Util;

namespace Vantor.Ui;

/// <summary>
/// Moves one or more values along curves. A curve is an array: the value at the start, the value at the end, and between
/// them values that pull it towards themselves.
/// </summary>
public abstract class BezierAction : DurationAction
{
    /// <summary>How given points relate to what the object shows when the action begins.</summary>
    public enum OffsetType
    {
        Absolute,

        /// <summary>The first point is replaced by the present value.</summary>
        FirstPointUnknown,

        /// <summary>The present value is added to all points.</summary>
        Relative,

        /// <summary>The last point is replaced by the present value.</summary>
        LastPointUnknown,
    }

    readonly float[] outputValues;
    bool firstUpdate = true;

    protected BezierAction(float duration, params float[][] controlPoints)
        : base(duration)
    {
        if (controlPoints.Length == 0)
            throw new ArgumentException("Bezier actions must have at least one array to animate over.");
        if (Array.Exists(controlPoints, static points => points.Length == 0))
            throw new ArgumentException("Bezier action control arrays must have at least one value.");
        ControlPoints = controlPoints;
        outputValues = new float[controlPoints.Length];
    }

    /// <summary>The curves, one for each value.</summary>
    protected float[][] ControlPoints { get; set; }

    /// <summary>Called before the first step, to read the object's present state.</summary>
    protected virtual void PrepareForFirstUpdate() { }

    /// <summary>Applies the values. It gets the same array every time.</summary>
    protected abstract void Update(float[] values);

    public sealed override bool Update(float dt)
    {
        var isOver = base.Update(dt);
        if (firstUpdate)
        {
            firstUpdate = false;
            PrepareForFirstUpdate();
        }
        var t = Duration == 0 ? 1 : Elapsed / Duration;
        for (var i = 0; i < outputValues.Length; i++)
            outputValues[i] = Evaluate(ControlPoints[i], t);
        Update(outputValues);
        return isOver;
    }

    public sealed override void Finish()
    {
        base.Finish();
        Update(0);
    }

    public override void Rewind()
    {
        base.Rewind();
        firstUpdate = true;
    }

    internal static float Evaluate(float[] p, float t)
    {
        var u = 1 - t;
        switch (p.Length)
        {
            case 1:
                return p[0];
            case 2:
                return p[0] + (p[1] - p[0]) * t;
            case 3:
                return 2 * u * t * p[1] + u * u * p[0] + t * t * p[2];
        }
        var (sum, last) = (0f, p.Length - 1);
        for (var j = 0; j <= last; j++)
            sum += MathF.Pow(u, last - j) * MathF.Pow(t, j) * MathUtilities.Binomial(last, j) * p[j];
        return sum;
    }
}

/// <summary>Hands the values to a function.</summary>
public sealed class RunnableBezierAction(float duration, Action<float[]> onUpdate, params float[][] controlPoints)
    : BezierAction(duration, controlPoints)
{
    protected override void Update(float[] values) => onUpdate(values);
}
