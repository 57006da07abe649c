using Vantor.Engine;
using Vantor.Engine.Graphics;

namespace Halvik;

/// <summary>Takes its object away when the last particle is gone.</summary>
public sealed class AutoDestroyParticle : Component
{
    ParticleSystem? ps;

    protected override void OnCreate() => ps = Get<ParticleSystem>();

    protected override void OnUpdate()
    {
        if (ps is { IsAlive: false })
            Object.Destroy();
    }
}
