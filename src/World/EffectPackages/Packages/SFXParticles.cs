using Vantor.Engine;
using Vantor.Engine.Interface;

namespace Halvik;

/// <summary>Runs the particles below its object. A trigger throws at once as many as their `Rate` makes in a second.</summary>
public sealed class SFXParticles : SFXPackage
{
    Particles[] systemList = [];
    Canvas? lift;

    /// <summary>Lifts the anchor in front of the whole interface, for as long as the effect exists.</summary>
    public bool RendersUnderAnchor { get; init; } = true;

    public override void SetUp(SceneObject? anchor)
    {
        base.SetUp(anchor);
        if (Anchor is not { } around)
            return;
        systemList = [.. Object.GetAllBelow<Particles>(includeInactive: false)];
        if (RendersUnderAnchor && around.Get<Canvas>() == null)
        {
            lift?.Destroy();
            lift = around.Add(new Canvas { Order = EffectStage.LiftedOrder });
        }
    }

    public override void Trigger(SceneObject? anchor)
    {
        base.Trigger(anchor);
        foreach (var system in systemList)
            if (system.IsRunning)
                system.Emit((int)system.Rate);
    }

    public override void Toggle(bool toggleState, SceneObject? anchor)
    {
        base.Toggle(toggleState, anchor);
        foreach (var system in systemList)
            system.IsEmitting = toggleState;
    }

    protected override void OnDestroy() => lift?.Destroy();
}
