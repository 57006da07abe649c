using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>
/// Draws those plants of a field that are close to the camera: see-through, so that leaves and branches fade instead of
/// filling the picture. The shader fades each pixel by its own distance, as `OpacityAt` does.
/// </summary>
public sealed class FadeOutNearCamera : Renderer
{
    public FadeOutNearCamera()
    {
        // Drawn after the fish, which must shine through the leaves.
        (Queue, Order) = (DrawQueue.Transparent, 5);
        StaysKnown = true;
    }

    /// <summary>Metres at which fading begins, and at which nothing is left.</summary>
    public float FarFadeDistance
    {
        get => Clears?.Clearance + LineOfSight.Softness ?? field;
        init;
    } = 3;
    public float NearFadeDistance
    {
        get => Clears?.Clearance ?? field;
        init;
    } = 1;

    /// <summary>
    /// The line of sight that large shapes must leave free: they fade wherever they are nearer than the fish, which they would
    /// hide.
    /// </summary>
    public LineOfSight? Clears { get; init; }

    public override Sphere Bounds => Field.Bounds;

    PlantField Field => field ??= Object.Require<PlantField>();

    public float OpacityAt(float distance) => Maths.InverseLerp(NearFadeDistance, FarFadeDistance, distance);

    protected override void OnCreate() => Passes = Field.Passes & ~DrawPass.Reflection;

    protected override void Draw(View view, DrawPass pass) => Field.DrawFading();
}

/// <summary>How far the camera has to see under water.</summary>
public sealed class LineOfSight
{
    /// <summary>Metres over which a large shape fades.</summary>
    public const float Softness = .9f;

    /// <summary>Metres from the eye within which a large shape always fades, because it would fill the picture.</summary>
    const float Nearest = 3.2f;

    /// <summary>Metres from the eye to the far side of lure or fish.</summary>
    public float Clearance
    {
        get => MathF.Max(field, Nearest);
        set;
    }
}
