using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Leans a flat thing into its movement.</summary>
public sealed class AutoTilt2D : Component
{
    const int MostTilts = 60;

    /// <summary>Degrees for each unit a second.</summary>
    public float moveTilt { get; set; }
    public float xTiltMultiplier { get; set; } = 1;
    public float tiltCap { get; set; } = 999999;

    /// <summary>The share of the last frame's tilt that is kept, so that the lean follows smoothly.</summary>
    public float tiltSmoothing { get; set; } = .9f;
    public bool isFacingRight { get; set; }

    readonly Queue<float> lastTilts = new(MostTilts);
    Vector2 lastPosition;

    protected override void OnUpdate()
    {
        if (Clock.DeltaTime == 0)
            return;
        var position = new Vector2(Transform.Position.X, Transform.Position.Y);
        var speed = (position - lastPosition) / Clock.UnscaledDeltaTime;
        lastPosition = position;
        if (lastTilts.Count >= MostTilts)
            lastTilts.Dequeue();
        lastTilts.Enqueue(-speed.Y * moveTilt - speed.X * moveTilt * xTiltMultiplier);

        var (sum, weight) = (0f, 0f);
        foreach (var tilt in lastTilts)
            (sum, weight) = ((sum + tilt) * tiltSmoothing, (weight + 1) * tiltSmoothing);
        var mean = weight > 0 ? Math.Clamp(sum / weight, -tiltCap, tiltCap) : 0;
        Transform.Rotation = Maths.Euler(0, 0, isFacingRight ? -mean : mean);
    }
}
