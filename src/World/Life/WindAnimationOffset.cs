using Vantor.Engine;
using Vantor.Engine.Graphics;

/// <summary>Gives what its renderer shows a moment of its own in the wind.</summary>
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
