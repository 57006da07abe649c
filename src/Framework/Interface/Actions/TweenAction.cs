using System.Numerics;

namespace Vantor.Ui;

/// <summary>
/// Moves something that can be read and written as a few numbers. `Tween` makes them for all that screens animate.
/// What an offset needs is read when the action begins, not when it is built: a move queued behind another starts where that one ends.
/// </summary>
public class TweenAction : BezierAction
{
    public delegate void Reader(Span<float> values);
    public delegate void Writer(ReadOnlySpan<float> values);

    readonly float[][] given;
    readonly Reader read;
    readonly Writer write;
    readonly OffsetType offset;

    public TweenAction(float duration, float[][] points, Reader read, Writer write, OffsetType offset = OffsetType.Absolute)
        : base(duration, points)
    {
        given = points;
        this.read = read;
        this.write = write;
        this.offset = offset;
        if (offset != OffsetType.Absolute)
            ControlPoints = Array.ConvertAll(points, static curve => (float[])curve.Clone());
    }

    protected sealed override void PrepareForFirstUpdate()
    {
        if (offset == OffsetType.Absolute)
            return;
        Span<float> now = stackalloc float[given.Length];
        read(now);
        if (offset == OffsetType.Relative)
            Relate(given, now, ControlPoints);
        else
            for (var i = 0; i < given.Length; i++)
                ControlPoints[i][offset == OffsetType.FirstPointUnknown ? 0 : ^1] = now[i];
    }

    /// <summary>Turns points that are counted from the present state into real ones.</summary>
    protected virtual void Relate(float[][] points, ReadOnlySpan<float> now, float[][] result)
    {
        for (var i = 0; i < points.Length; i++)
        for (var j = 0; j < points[i].Length; j++)
            result[i][j] = points[i][j] + now[i];
    }

    protected sealed override void Update(float[] values) => write(values);
}

/// <summary>Moves a rotation, for which relative points are combined, not added up.</summary>
sealed class TurnAction(float duration, float[][] points, TweenAction.Reader read, TweenAction.Writer write, BezierAction.OffsetType offset)
    : TweenAction(duration, points, read, write, offset)
{
    protected override void Relate(float[][] points, ReadOnlySpan<float> now, float[][] result)
    {
        var from = new Quaternion(now[0], now[1], now[2], now[3]);
        for (var j = 0; j < points[0].Length; j++)
        {
            var turned = new Quaternion(points[0][j], points[1][j], points[2][j], points[3][j]) * from;
            (result[0][j], result[1][j], result[2][j], result[3][j]) = (turned.X, turned.Y, turned.Z, turned.W);
        }
    }
}
