using Vantor.Engine;

namespace Halvik;

/// <summary>
/// One part of an effect, such as its shake or its sound. A trigger is a single stroke that fades; a toggle holds until
/// it is switched off. Without an anchor a package that needs one does nothing.
/// </summary>
public abstract class SFXPackage : Component
{
    protected static readonly Curve UsualEaseIn = new(new CurveKey(0, 0, 4, 4), new CurveKey(.45f, 1));
    protected static readonly Curve Steady = Curve.EaseInOut(0, 1, 1, 1);

    static int nextSfxID;

    static SFXPackage() => FreshStart.Add(static () => nextSfxID = 0);

    /// <summary>The controller on the same object, which sets this itself.</summary>
    public SFXPackageController? Controller { get; internal set; }
    public bool ToggleState { get; protected set; }

    /// <summary>The object that the effect is about.</summary>
    public SceneObject? Anchor
    {
        get => field.OrNull();
        set;
    }

    /// <summary>The id of the last trigger or switch-on. Ids are never used twice, so each of those has a factor of its own.</summary>
    public int SfxID { get; private set; } = -1;

    /// <summary>Seconds since the controller was switched on.</summary>
    protected float TimeOn => Controller?.Timer ?? 0;

    /// <summary>A null anchor keeps the current one, here and in `Trigger` and `Toggle`.</summary>
    public virtual void SetUp(SceneObject? anchor) => Anchor = anchor ?? Anchor;

    public virtual void Trigger(SceneObject? anchor)
    {
        IncrementSfxID();
        Anchor = anchor ?? Anchor;
    }

    public virtual void Toggle(bool toggleState, SceneObject? anchor)
    {
        if (toggleState && !ToggleState)
            IncrementSfxID();
        ToggleState = toggleState;
        Anchor = anchor ?? Anchor;
    }

    /// <summary>Copies a package of a record, which belongs to no object, so that the copy can be added to one.</summary>
    internal SFXPackage Copy() => (SFXPackage)MemberwiseClone();

    protected void IncrementSfxID() => SfxID = nextSfxID++;

    /// <summary>The anchor's applier of that kind. Null while the anchor is hidden or gone, when factors would only pile up.</summary>
    protected T? Applier<T>()
        where T : SFXApplier, new() =>
        Anchor is { IsAlive: true, ActiveInHierarchy: true } anchor ? anchor.Get<T>() ?? anchor.Add<T>() : null;
}

/// <summary>A package whose factor decays after a trigger, and is set anew in every frame while it is toggled on.</summary>
public abstract class SFXDecayingPackage : SFXPackage
{
    /// <summary>How fast the effect decays after a trigger: the exponent for each second.</summary>
    public float DecayRate { get; init; } = 3;

    public override void Trigger(SceneObject? anchor)
    {
        base.Trigger(anchor);
        SetFactor(0);
    }

    protected abstract void SetFactor(float time);

    protected override void OnUpdate()
    {
        if (ToggleState)
            SetFactor(TimeOn);
    }
}

/// <summary>Flashes the whole screen. The colors' alphas say how strongly.</summary>
public sealed class SFXLighting : SFXDecayingPackage
{
    public Colour OverColor { get; init; } = Colour.Clear;
    public Colour UnderColor { get; init; } = Colour.Clear;
    public Curve EaseInCurve { get; init; } = UsualEaseIn;

    protected override void SetFactor(float time) =>
        SFXLightingManager.Instance?.SetLightingFactor(SfxID, OverColor, UnderColor, DecayRate, EaseInCurve);
}

/// <summary>Makes the anchor tremble.</summary>
public sealed class SFXShakeObject : SFXDecayingPackage
{
    /// <summary>How far the anchor shakes, in interface units.</summary>
    public float ValueMultiplier { get; init; } = 5;
    public Curve ValueCurve { get; init; } = Steady;

    protected override void SetFactor(float time) =>
        Applier<SFXApplier_Translate>()?.SetShakeFactor(SfxID, ValueCurve.Evaluate(time) * ValueMultiplier, DecayRate);
}

/// <summary>Lets the anchor swell and shrink. While toggled on its size follows `ValueCurve` and doesn't swing.</summary>
public sealed class SFXSizePulse : SFXDecayingPackage
{
    /// <summary>The share of its size that the anchor gains.</summary>
    public float ValueMultiplier { get; init; } = .6f;
    public Curve ValueCurve { get; init; } = Steady;
    public Curve EaseInCurve { get; init; } = UsualEaseIn;
    public float WaveFrequency { get; init; } = 1;

    protected override void SetFactor(float time) =>
        Applier<SFXApplier_SizePulse>()
            ?.SetPulseFactor(SfxID, ValueCurve.Evaluate(time) * ValueMultiplier, DecayRate, EaseInCurve, WaveFrequency);
}
