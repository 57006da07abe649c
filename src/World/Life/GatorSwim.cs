/*
 * Swims its object straight ahead along its forward axis and removes it once a delay has passed
 * and its renderer is not visible.
 */
using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>An alligator that crosses the view once.</summary>
public sealed class GatorSwim : Component
{
    /// <summary>Seconds before the alligator may disappear.</summary>
    public float delay { get; init; } = 20;
    public float speed { get; init; } = 1;
    public Renderer? GatorBody { get; private set; }
    public bool live { get; private set; }

    protected override void OnStart()
    {
        GatorBody = Object.GetBelow<Renderer>();
        Invoke(FlagIt, delay);
    }

    public void FlagIt() => live = true;

    protected override void OnUpdate()
    {
        Transform.Position += Transform.Forward * (speed * Clock.DeltaTime);
        // The pattern also holds when no renderer was found, and then the object goes as soon as
        // live is set.
        if (live && GatorBody is not { IsVisible: true })
            Object.Destroy();
    }
}
