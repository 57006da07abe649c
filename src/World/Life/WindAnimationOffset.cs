using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Shifts the wind's animation for its renderer, so that neighbours do not sway in step.</summary>
public sealed class WindAnimationOffset : Component
{
    MeshRenderer? target;
    float prevOffset;

    public float AnimationOffset { get; set; }

    protected override void OnCreate() => target = Get<MeshRenderer>();

    protected override void OnUpdate()
    {
        if (AnimationOffset == prevOffset)
            return;
        target!.Material.Set("animationOffset", AnimationOffset);
        prevOffset = AnimationOffset;
    }
}
