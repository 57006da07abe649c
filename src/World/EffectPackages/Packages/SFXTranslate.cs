using System.Numerics;
using Vantor.Engine;

namespace Halvik;

/// <summary>Moves the anchor along a curve: once for a trigger, over and over while toggled on.</summary>
public sealed class SFXTranslate : SFXPackage
{
    SFXApplier_Translate? loopingIn;
    int loopID;

    public float DecayRate { get; init; } = 3;
    public Vector2 DirectionVector { get; init; }

    /// <summary>The displacement in interface units, over seconds.</summary>
    public Curve ValueCurve { get; init; } = Steady;

    public override void Trigger(SceneObject? anchor)
    {
        base.Trigger(anchor);
        SetFactor(loops: false);
    }

    public override void Toggle(bool toggleState, SceneObject? anchor)
    {
        var wasOn = ToggleState;
        base.Toggle(toggleState, anchor);
        if (!toggleState)
            EndLoop();
        else if (!wasOn)
            BeginLoop();
    }

    protected override void OnEnable()
    {
        if (!ToggleState)
            return;
        IncrementSfxID();
        BeginLoop();
    }

    /// <summary>Ends a looping move, which never decays and would outlive its effect.</summary>
    protected override void OnDisable() => EndLoop();

    void BeginLoop() => (loopingIn, loopID) = (SetFactor(loops: true), SfxID);

    void EndLoop() => loopingIn?.EndFactor(loopID);

    SFXApplier_Translate? SetFactor(bool loops)
    {
        var applier = Applier<SFXApplier_Translate>();
        applier?.SetTranslateFactor(SfxID, DirectionVector, ValueCurve, DecayRate, loops);
        return applier;
    }
}
