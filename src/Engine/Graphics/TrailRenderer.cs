using System.Numerics;

namespace Vantor.Engine.Graphics;

/// <summary>Draws the way that its object came as a ribbon that ends after some seconds.</summary>
[LateOrder(LateStep.Trails)]
public sealed class TrailRenderer(LineRenderer line) : Component
{
    const int Most = 48;

    Vector3[] places = [];
    float[] times = [];
    Vector3[] drawn = [];
    int count;

    /// <summary>Seconds that the ribbon reaches back.</summary>
    public float Time { get; set; } = 1;

    /// <summary>Metres between the points of the ribbon.</summary>
    public float Step { get; init; } = .05f;

    protected override void OnCreate() => (places, times, drawn) = (new Vector3[Most], new float[Most], new Vector3[Most + 1]);

    protected override void OnEnable() => count = 0;

    protected override void OnLateUpdate()
    {
        // The newest point comes first.
        var here = Transform.Position;
        if (count == 0 || Vector3.DistanceSquared(places[0], here) > Step * Step)
        {
            count = Math.Min(count + 1, Most);
            Array.Copy(places, 0, places, 1, count - 1);
            Array.Copy(times, 0, times, 1, count - 1);
            (places[0], times[0]) = (here, Clock.Time);
        }
        while (count > 0 && Clock.Time - times[count - 1] > Time)
            count--;
        drawn[0] = here;
        places.AsSpan(0, count).CopyTo(drawn.AsSpan(1));
        line.Set(count > 0 ? drawn.AsSpan(0, count + 1) : default);
    }
}
